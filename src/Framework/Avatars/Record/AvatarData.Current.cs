namespace Veltrix.Avatars;

// The record that the player's own figure is dressed in.
public partial class AvatarData
{
    private static AvatarData? mDefault;

    /// <summary>What steers the figure, as the device keeps it.</summary>
    public static int pControlMode { get; set; }

    /// <summary>Whether the player's own name stands above the figure.</summary>
    public static bool pDisplayYourName { get; set; }

    /// <summary>Whether other players' names stand above theirs.</summary>
    public static bool pDisplayOtherName { get; set; }

    /// <summary>The player's own record has been asked for, or set.</summary>
    public static bool pInitialized { get; set; }

    /// <summary>The player's own figure; it is always there, though it may have no record yet.</summary>
    public static InstanceInfo pInstanceInfo { get; private set; } = new();

    public static bool pIsReady => pInstanceInfo.pIsReady;

    public static bool pIsSaving => pInstanceInfo.pIsSaving;

    public static bool pInitializedFromPreviousSave => pInstanceInfo.mInitializedFromPreviousSave;

    /// <summary>The record of whoever has none.</summary>
    public static AvatarData pDefault => mDefault ??= CreateDefault(Gender.Unknown);

    /// <summary>The gender of the player's own figure; without a record, that of new ones.</summary>
    public static Gender GetGender() => pInstanceInfo.mInstance?.GenderType ?? AvatarDefault.DEFAULT_GENDER;

    /// <summary>Forgets a player who signs out.</summary>
    public static void Forget()
    {
        pInstanceInfo.Release();
        pInstanceInfo = new InstanceInfo();
        mGetAvatarCache.Clear();
        DataCache.RemoveAll(static key => key.EndsWith(CACHED, StringComparison.Ordinal));
        CustomAvatarState.mCurrentInstance = null;
        mDefault = null;
        pInitialized = pDisplayYourName = pDisplayOtherName = false;
        pControlMode = 0;
    }

    /// <summary>Has no effect: who shows names decides when.</summary>
    public static void SetDisplayNameVisible(SceneObject? inAvatar, bool inVisible)
    {
    }

    /// <summary>A figure, the record that it is dressed in, and how far this has come.</summary>
    public partial class InstanceInfo
    {
        public SceneObject? mAvatar;
        public AvatarData? mInstance;
        public AssetLoader? mBundleLoader;

        /// <summary>The names of what is being downloaded.</summary>
        public List<string> mAssetsToDownload = [];

        public bool mLoading;
        public bool mLoadingCountry;
        public bool mLoadingMood;

        /// <summary>Whether all that the record names has arrived, or nothing had to.</summary>
        public bool mBundlesReady;

        public bool mTexturesReady;

        /// <summary>How many saves have no answer yet.</summary>
        public int mSaveCount;

        /// <summary>The record was kept, and not made up.</summary>
        public bool mInitializedFromPreviousSave;

        /// <summary>Parts that the record lacks come from the default one.</summary>
        public bool mMergeWithDefault;

        /// <summary>A tail is in the place of the legs.</summary>
        public bool _CurrentTail;

        public string mMoodTextureURL = "";
        public string mCountryTextureURL = "";

        /// <summary>How many items are still awaited before a change is complete.</summary>
        public int mNumItemToBeLoaded;

        /// <summary>The record is saved when the change is complete.</summary>
        public bool mSave;

        /// <summary>The item whose group is being put on.</summary>
        public int mParentItemID;

        /// <summary>The colours and textures that the figure shows.</summary>
        public CustomAvatarState? mCustomAvatarState;

        /// <summary>Only then the record can be changed.</summary>
        public bool pIsReady => mBundlesReady && !mLoading && !mLoadingCountry && !mLoadingMood;

        public bool pIsSaving => mSaveCount > 0;

        /// <summary>Counts what was put on and taken off, and new colours. Who shows the figure elsewhere sees by it whether that is still right.</summary>
        public int pChangeCount { get; internal set; }

        /// <summary>The last saving did not reach the services.</summary>
        public bool pIsUnsaved { get; internal set; }
    }
}
