using Veltrix.Store;

namespace Veltrix.Avatars;

/// <summary>Makes figures for those who are no players, such as passers-by.</summary>
public class AvatarGenerator : Component
{
    /// <summary>The stores with what can be worn.</summary>
    public int[] _PartStoreIDs = [];

    private readonly List<StoreData?> mStoreData = [];
    private Color[]? mCustomColors;
    private bool mIsStarted;

    /// <summary>Whether all stores have come.</summary>
    public bool pIsReady => mIsStarted && mStoreData.Count >= _PartStoreIDs.Length;

    /// <summary>Whether the player may wear an item: parts of others always, and what needs another item only with that one.</summary>
    public static bool PrereqCheck(ItemData item) => item.IsSubPart() || item.GetIDFromRelationship("Prereq") is not (> 0 and var needed) || StoreItemData.IsOwned(needed);

    /// <summary>Changes a colour that a part has.</summary>
    public static void SetPartOffset(AvatarDataPart? part, int index, Color c)
    {
        if (part?.Offsets is { } colors && index < colors.Length)
        {
            colors[index] = new AvatarDataPartOffset { X = c.R, Y = c.G, Z = c.B };
        }
    }

    /// <summary>Chooses the colours of the next figure.</summary>
    public void SetCustomColors(Color skinColor, Color hairColor, Color eyeColor, Color warpaintColor)
    {
        var look = new CustomAvatarState();
        look.SetColors(skinColor, hairColor, eyeColor, warpaintColor);
        mCustomColors = look.mColors;
    }

    /// <summary>Dresses an object like a beginner of a gender, or of any; none before the stores were asked for.</summary>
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
