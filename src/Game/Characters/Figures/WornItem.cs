using System.Linq;

namespace Brindlemoor.Creatures;

/// <summary>An item as creatures of one species wear it. Its pictures, and what it hides, come a little later.</summary>
internal sealed class WornItem(ItemData species, ItemData item, Action changed)
{
    /// <summary>Stands for the species in the paths of pictures.</summary>
    public const string SPECIES = "[species]";

    private readonly Dictionary<string, EngineObject> mPictures = [];
    private readonly List<string> mHeld = [];
    private WumblePartConfig? mConfig;
    private int mAwaited;
    private bool mIsReleased;

    public ItemData pItem { get; } = item;

    public ItemData pSpecies { get; } = species;

    /// <summary>It is only worn until what comes in its place is there.</summary>
    public bool pIsTakenOff { get; set; }

    public bool pIsLoading => mAwaited > 0;

    /// <summary>The layers whose pictures have come: sprites for scenery, parts of figures for all others.</summary>
    public IReadOnlyDictionary<string, EngineObject> pPictures => mPictures;

    public bool Hides(string layer) => mConfig != null && mConfig._RestrictedParts.Exists(part => part._Name == layer);

    /// <param name="isScenery">Whether its pictures are the same for all species.</param>
    public void Load(bool isScenery)
    {
        ItemDataTexture[] textures = pItem.Texture ?? [];
        // Nothing is told before all has been asked for.
        mAwaited = textures.Length + (pItem.AssetName.Length > 0 ? 1 : 0);
        foreach (ItemDataTexture texture in textures)
        {
            string path = isScenery ? texture.TextureName : ForSpecies(pSpecies, texture.TextureName);
            Load(path, isScenery ? typeof(Sprite) : typeof(SceneObject), picture => mPictures[texture.TextureTypeName] = picture, null);
        }
        if (pItem.AssetName.Length > 0)
        {
            // The shop has its own use for the path of items that hide nothing.
            Load(ForSpecies(pSpecies, pItem.AssetName), typeof(EngineObject), config => mConfig = config as WumblePartConfig, "Wumble PartConfig could not be loaded");
        }
    }

    /// <summary>Lets the pictures go; what is still under way is let go when it comes.</summary>
    public void Release()
    {
        mIsReleased = true;
        mPictures.Clear();
        mHeld.ForEach(static path => ResourceManager.Unload(path));
        mHeld.Clear();
    }

    /// <summary>Puts a species' name into a path: first in small letters, then as it is written. A path that begins with the placeholder keeps it.</summary>
    internal static string ForSpecies(ItemData species, string path)
    {
        string name = (Singleton<DataManager>.pInstance == null ? null : DataManager.pInstance.GetCharacterStats(species.ItemID))?._Name.Replace(" ", "", StringComparison.Ordinal) ?? "";
        return new[] { name.ToLowerInvariant(), name }.Aggregate(path, static (text, word) =>
            text.IndexOf(SPECIES, StringComparison.Ordinal) is > 0 and var at ? text[..at] + word + text[(at + SPECIES.Length)..] : text);
    }

    private void Load(string path, Type type, Action<EngineObject> keep, string? problem) => ResourceManager.LoadAssetFromBundle(
        path,
        (_, loadEvent, _, loaded, _) =>
        {
            if (!loadEvent.IsFinal())
            {
                return;
            }
            mAwaited--;
            if (loadEvent == ResourceLoadEvent.COMPLETE && mIsReleased)
            {
                ResourceManager.Unload(path);
            }
            else if (loadEvent == ResourceLoadEvent.COMPLETE && loaded is EngineObject asset)
            {
                mHeld.Add(path);
                keep(asset);
            }
            else if (problem is not null)
            {
                VlxDebug.LogError(problem);
            }
            if (!mIsReleased)
            {
                changed();
            }
        },
        type);
}
