using System.Linq;

namespace Brindlemoor.Creatures;

/// <summary>An item as creatures of one species wear it. Its pictures and the list of layers that it hides are loaded after its creation.</summary>
internal sealed class WornItem(ItemData species, ItemData item, Action changed)
{
    /// <summary>Placeholder for the species in the paths of pictures.</summary>
    public const string SPECIES = "[species]";

    private readonly Dictionary<string, EngineObject> mPictures = [];
    private readonly List<string> mLoadedPaths = [];
    private WumblePartConfig? mConfig;
    private int mPendingLoads;
    private bool mIsReleased;

    public ItemData pItem { get; } = item;

    public ItemData pSpecies { get; } = species;

    /// <summary>Whether the item was taken off. It stays visible until its replacement is loaded.</summary>
    public bool pIsTakenOff { get; set; }

    public bool pIsLoading => mPendingLoads > 0;

    /// <summary>Loaded pictures by layer: sprites for scenery, parts of figures for all other items.</summary>
    public IReadOnlyDictionary<string, EngineObject> pPictures => mPictures;

    public bool Hides(string layer) => mConfig != null && mConfig._RestrictedParts.Exists(part => part._Name == layer);

    /// <param name="isScenery">Whether the item's pictures are the same for all species.</param>
    public void Load(bool isScenery)
    {
        ItemDataTexture[] textures = pItem.Texture ?? [];
        // Count all loads before the first one starts, so that the item is not considered loaded too early.
        mPendingLoads = textures.Length + (pItem.AssetName.Length > 0 ? 1 : 0);
        foreach (ItemDataTexture texture in textures)
        {
            string path = isScenery ? texture.TextureName : InsertSpecies(pSpecies, texture.TextureName);
            Load(path, isScenery ? typeof(Sprite) : typeof(SceneObject), picture => mPictures[texture.TextureTypeName] = picture, null);
        }
        if (pItem.AssetName.Length > 0)
        {
            // For items that hide no layer, this path leads to something else, such as the picture in the shop's preview.
            Load(
                InsertSpecies(pSpecies, pItem.AssetName),
                typeof(EngineObject),
                config => mConfig = config as WumblePartConfig,
                "Wumble PartConfig could not be loaded");
        }
    }

    /// <summary>Releases the pictures. Those that are still loading are released when they arrive.</summary>
    public void Release()
    {
        mIsReleased = true;
        mPictures.Clear();
        mLoadedPaths.ForEach(static path => ResourceManager.Unload(path));
        mLoadedPaths.Clear();
    }

    /// <summary>
    /// Inserts the name of a species into a path: in lower case for the first placeholder, unchanged for the second. A placeholder at
    /// the beginning of the path is kept.
    /// </summary>
    internal static string InsertSpecies(ItemData species, string path)
    {
        CharacterStatsImportData? row = Singleton<DataManager>.pInstance == null ? null : DataManager.pInstance.GetCharacterStats(species.ItemID);
        string name = row?._Name.Replace(" ", "", StringComparison.Ordinal) ?? "";
        return new[] { name.ToLowerInvariant(), name }.Aggregate(path, static (text, word) =>
            text.IndexOf(SPECIES, StringComparison.Ordinal) is > 0 and var index ? text[..index] + word + text[(index + SPECIES.Length)..] : text);
    }

    private void Load(string path, Type type, Action<EngineObject> onLoaded, string? errorMessage) => ResourceManager.LoadAssetFromBundle(
        path,
        (_, loadEvent, _, loaded, _) =>
        {
            if (!loadEvent.IsFinal())
            {
                return;
            }
            mPendingLoads--;
            if (loadEvent == ResourceLoadEvent.COMPLETE && mIsReleased)
            {
                ResourceManager.Unload(path);
            }
            else if (loadEvent == ResourceLoadEvent.COMPLETE && loaded is EngineObject asset)
            {
                mLoadedPaths.Add(path);
                onLoaded(asset);
            }
            else if (errorMessage is not null)
            {
                VlxDebug.LogError(errorMessage);
            }
            if (!mIsReleased)
            {
                changed();
            }
        },
        type);
}
