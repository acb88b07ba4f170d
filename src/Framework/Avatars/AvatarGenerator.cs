using Veltrix.Store;

namespace Veltrix.Avatars;

/// <summary>Creates figures for characters who are not players, such as passers-by.</summary>
public class AvatarGenerator : Component
{
    /// <summary>IDs of the stores that sell wearable items.</summary>
    public int[] _PartStoreIDs = [];

    private readonly List<StoreData?> mStoreData = [];
    private Color[]? mCustomColors;
    private bool mIsStarted;

    /// <summary>Whether all stores are loaded.</summary>
    public bool pIsReady => mIsStarted && mStoreData.Count >= _PartStoreIDs.Length;

    /// <summary>Whether the player may wear an item. Sub-parts are always allowed; other items may require the player to own another item.</summary>
    public static bool PrereqCheck(ItemData item) =>
        item.IsSubPart() || item.GetIDFromRelationship("Prereq") is not (> 0 and var requiredItem) || StoreItemData.IsOwned(requiredItem);

    /// <summary>Sets a colour of a part, if the part has one at the index.</summary>
    public static void SetPartOffset(AvatarDataPart? part, int index, Color c)
    {
        if (part?.Offsets is { } colors && index < colors.Length)
        {
            colors[index] = new AvatarDataPartOffset { X = c.R, Y = c.G, Z = c.B };
        }
    }

    /// <summary>Sets the colours of the next generated figure.</summary>
    public void SetCustomColors(Color skinColor, Color hairColor, Color eyeColor, Color warpaintColor)
    {
        var look = new CustomAvatarState();
        look.SetColors(skinColor, hairColor, eyeColor, warpaintColor);
        mCustomColors = look.mColors;
    }

    /// <summary>
    /// Dresses an object in the default clothes of a gender; with Unknown, the gender is random. Returns null before the stores are
    /// requested.
    /// </summary>
    public AvatarData.InstanceInfo? GenerateRandomAvatar(SceneObject obj, Gender genderType, bool useCustomColors)
    {
        if (!mIsStarted)
        {
            return null;
        }
        if (genderType == Gender.Unknown)
        {
            genderType = Runtime.Current.Random.Range(0, 2) == 0 ? Gender.Female : Gender.Male;
        }
        var instance = new AvatarData.InstanceInfo { mAvatar = obj, mInstance = AvatarData.CreateDefault(genderType), mBundlesReady = true };
        var look = new CustomAvatarState();
        look.FromAvatarData(instance.mInstance, bVersionCheck: true);
        look.ToAvatarData(instance);
        if (useCustomColors && mCustomColors is { } colors)
        {
            mCustomColors = null;
            for (int i = 0; i < colors.Length; i++)
            {
                SetPartOffset(instance.FindPart(AvatarData.pPartSettings.AVATAR_PART_HEAD), i, colors[i]);
            }
        }
        instance.LoadBundlesAndUpdateAvatar();
        return instance;
    }

    protected override void OnStarted()
    {
        mIsStarted = true;
        Array.ForEach(_PartStoreIDs, store => ItemStoreDataLoader.Load(store, mStoreData.Add, -1f));
    }
}
