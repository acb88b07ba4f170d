namespace Veltrix.Avatars;

// The avatar data of the player's own figure.
public partial class AvatarData
{
    private static AvatarData? mDefault;

    /// <summary>The input that steers the figure, as saved on the device.</summary>
    public static int pControlMode { get; set; }

    /// <summary>Whether the player has chosen to show a name above the own figure.</summary>
    public static bool pDisplayYourName { get; set; }

    /// <summary>Whether the player has chosen to show names above the figures of other players.</summary>
    public static bool pDisplayOtherName { get; set; }

    /// <summary>Whether the player's own avatar data has been requested or set.</summary>
    public static bool pInitialized { get; set; }

    /// <summary>The player's own figure. Never null, but it may have no avatar data yet.</summary>
    public static InstanceInfo pInstanceInfo { get; private set; } = new();

    public static bool pIsReady => pInstanceInfo.pIsReady;

    public static bool pIsSaving => pInstanceInfo.pIsSaving;

    public static bool pInitializedFromPreviousSave => pInstanceInfo.mInitializedFromPreviousSave;

    /// <summary>Avatar data of players who have none.</summary>
    public static AvatarData pDefault => mDefault ??= CreateDefault(Gender.Unknown);

    /// <summary>Returns the gender of the player's own figure, or the default one if there is no avatar data.</summary>
    public static Gender GetGender() => pInstanceInfo.mInstance?.GenderType ?? AvatarDefault.DEFAULT_GENDER;

    /// <summary>Clears the data of a player who logs out.</summary>
    public static void ClearAll()
    {
        pInstanceInfo.Release();
        pInstanceInfo = new InstanceInfo();
        mGetAvatarCache.Clear();
        DataCache.RemoveAll(static key => key.EndsWith(CACHE_KEY_SUFFIX, StringComparison.Ordinal));
        CustomAvatarState.mCurrentInstance = null;
        mDefault = null;
        pInitialized = pDisplayYourName = pDisplayOtherName = false;
        pControlMode = 0;
    }

    /// <summary>Has no effect, because no names are shown above figures.</summary>
    public static void SetDisplayNameVisible(SceneObject? inAvatar, bool inVisible)
    {
    }

    /// <summary>A figure, its avatar data, and the state of its loading.</summary>
    public partial class InstanceInfo
    {
        public SceneObject? mAvatar;
        public AvatarData? mInstance;
        public AssetLoader? mBundleLoader;

        /// <summary>Names of the assets that are being downloaded.</summary>
        public List<string> mAssetsToDownload = [];

        public bool mLoading;
        public bool mLoadingCountry;
        public bool mLoadingMood;

        /// <summary>Whether all assets in the avatar data have been loaded, or none were needed.</summary>
        public bool mBundlesReady;

        public bool mTexturesReady;

        /// <summary>Number of saves that have no response yet.</summary>
        public int mSaveCount;

        /// <summary>Whether the avatar data was saved before, and is not the default.</summary>
        public bool mInitializedFromPreviousSave;

        /// <summary>Whether missing parts are taken from the default figure.</summary>
        public bool mMergeWithDefault;

        /// <summary>Whether a tail replaces the legs.</summary>
        public bool _CurrentTail;

        public string mMoodTextureURL = "";
        public string mCountryTextureURL = "";

        /// <summary>Number of items that must still load before a change is complete.</summary>
        public int mNumItemToBeLoaded;

        /// <summary>Whether the avatar data is saved when the change is complete.</summary>
        public bool mSave;

        /// <summary>ID of the outfit that is being put on.</summary>
        public int mParentItemID;

        /// <summary>The colours and textures that the figure shows.</summary>
        public CustomAvatarState? mCustomAvatarState;

        /// <summary>Whether the avatar data can be changed; not while something is loading.</summary>
        public bool pIsReady => mBundlesReady && !mLoading && !mLoadingCountry && !mLoadingMood;

        public bool pIsSaving => mSaveCount > 0;

        /// <summary>Counts changes of parts and colours. Code that shows a copy of the figure compares it to find out whether the copy is outdated.</summary>
        public int pChangeCount { get; internal set; }

        /// <summary>Whether the last save did not reach the server.</summary>
        public bool pIsUnsaved { get; internal set; }
    }
}
