namespace Veltrix.Avatars;

// Loads and saves avatar data.
public partial class AvatarData
{
    private const string CACHE_KEY_SUFFIX = "_AvatarData";

    /// <summary>Callbacks that wait for a player's avatar data, by user ID.</summary>
    private static readonly Dictionary<string, ServiceEventHandler> mGetAvatarCache = [];

    /// <summary>The player's own avatar data. The first access starts to load it.</summary>
    public static AvatarData? pInstance
    {
        get
        {
            if (!pIsReady)
            {
                Init();
            }
            return pInstanceInfo.mInstance;
        }
    }

    /// <summary>Loads the player's own avatar data once. If that has failed, it can be called again.</summary>
    public static void Init()
    {
        if (!pInitialized || (pIsReady && pInstanceInfo.pIsFallbackData))
        {
            BeginLoading();
            AvatarService.GetAvatarData(pInstanceInfo.OnOwnDataLoaded, null);
        }
    }

    /// <summary>Dresses the player's own figure in avatar data that is already loaded.</summary>
    public static void Init(AvatarData? data, string countryURL, string moodURL)
    {
        Reset();
        BeginLoading();
        pInstanceInfo.ServiceEventHandler(AvatarService.GET_AVATAR, ServiceEvent.COMPLETE, 1f, data, null);
    }

    /// <summary>Saves the player's own avatar data on the server, unless it is being changed.</summary>
    public static void Save()
    {
        if (pInstanceInfo.pIsFallbackData)
        {
            VlxDebug.LogError("The avatar is not saved yet: the player's own avatar could not be loaded and would be overwritten.");
            pInstanceInfo.pHasUnmergedChanges = true;
        }
        else if (pIsReady && pInstanceInfo.mInstance is { } avatarData)
        {
            pInstanceInfo.mInitializedFromPreviousSave = true;
            pInstanceInfo.mSaveCount++;
            EncryptedStorage.Write(pStorageKey, Utilities.ProcessSendObject(avatarData));
            AvatarService.SetAvatar(avatarData, pInstanceInfo.ServiceEventHandler, null);
        }
    }

    /// <summary>Saves the player's own avatar data; if the figure is still being dressed, as soon as that is done.</summary>
    public static void SaveWhenReady()
    {
        pInstanceInfo.mSave |= !pIsReady;
        Save();
    }

    /// <summary>Repeats a failed save. If the avatar data could not be loaded, tries that again while the figure is hidden.</summary>
    public static void Resume()
    {
        if (pInstanceInfo.pIsUnsaved && !pIsSaving)
        {
            Save();
        }
        else if (pInstanceInfo.pHasUnmergedChanges && AvAvatar.pObject != null && !AvAvatar.pObject.IsActive)
        {
            // The figure is hidden, so the player does not see how its look changes.
            Init();
        }
    }

    /// <summary>Releases the assets of the player's own figure.</summary>
    public static void Reset()
    {
        pInstanceInfo.mBundlesReady = false;
        pInstanceInfo.Release();
    }

    /// <summary>Removes all parts from the player's own avatar data.</summary>
    public static void Clear() => pInstanceInfo.mInstance = new AvatarData(VERSION);

    /// <summary>Dresses a figure like a player. Simultaneous requests for the same player share one response.</summary>
    public static void Load(InstanceInfo inInfo, string inUserID)
    {
        inInfo.MarkAsLoading();
        inInfo.mInitializedFromPreviousSave = false;
        bool isOwn = inUserID == UserInfo.pInstance?.UserID;
        if (!DataCache.Get(inUserID + CACHE_KEY_SUFFIX, out AvatarData? avatarData) && isOwn)
        {
            avatarData = pInstance;
        }
        if (avatarData is not null)
        {
            DataCache.Set(inUserID + CACHE_KEY_SUFFIX, avatarData);
            inInfo.ServiceEventHandler(AvatarService.GET_AVATAR_BY_USER_ID, ServiceEvent.COMPLETE, 1f, avatarData, null);
            return;
        }
        bool isRequested = mGetAvatarCache.TryGetValue(inUserID, out ServiceEventHandler? callbacks);
        mGetAvatarCache[inUserID] = callbacks + inInfo.ServiceEventHandler;
        // The player's own data is already being loaded for the player's figure; that response is shared.
        if (!isRequested && !(isOwn && pInstanceInfo.mLoading))
        {
            AvatarService.GetAvatarByUserID(inUserID, ServiceEventHandler, inUserID);
        }
    }

    /// <summary>Dresses a figure in avatar data that is already loaded.</summary>
    public static void Load(InstanceInfo inInfo, AvatarData inAvatarData)
    {
        inInfo.MarkAsLoading();
        inInfo.mInstance = inAvatarData;
        inInfo.mInitializedFromPreviousSave = true;
        inInfo.OnLoadBundlesAndUpdateAvatar();
    }

    /// <summary>Dresses another figure like the player's own, at once.</summary>
    public static InstanceInfo? ApplyCurrent(SceneObject inAvatar) => ApplyCurrent(inAvatar, null, false);

    /// <summary>Dresses another figure like the player's own, with only the given parts or with all others.</summary>
    public static InstanceInfo? ApplyCurrent(SceneObject inAvatar, string[]? inFilter, bool inIncludeFilter)
    {
        if (!pInitialized)
        {
            VlxDebug.LogError("ERROR: Avatar data not initialized, can not apply current avatar to object!!");
            return null;
        }
        if (pInstanceInfo.mInstance is not { } avatarData)
        {
            VlxDebug.LogError("ERROR: Avatar data instance is null, can not apply current avatar to object!!");
            return null;
        }
        var instance = new InstanceInfo
        {
            mAvatar = inAvatar,
            mInstance = inFilter is null ? avatarData : CreateFilteredData(avatarData, inFilter, inIncludeFilter),
            mBundlesReady = true,
            mMergeWithDefault = true,
        };
        instance.UpdateAvatar();
        return instance;
    }

    /// <summary>Passes a player's avatar data to all callbacks that wait for it.</summary>
    public static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inUserData is not string user || !mGetAvatarCache.TryGetValue(user, out ServiceEventHandler? callbacks))
        {
            return;
        }
        if (inEvent.IsFinal())
        {
            // Removed before the callbacks are called, because they may request the same player again.
            mGetAvatarCache.Remove(user);
        }
        if (inEvent == ServiceEvent.COMPLETE && inObject is AvatarData avatarData)
        {
            DataCache.Set(user + CACHE_KEY_SUFFIX, avatarData);
        }
        callbacks(inType, inEvent, inProgress, inObject, null);
    }

    /// <summary>Sets whether the assets of the player's own figure stay loaded when the scene changes.</summary>
    public static void SetDontDestroyOnBundles(bool inDontDestroy)
    {
        if (!pIsReady || pInstanceInfo.mInstance is not { } avatarData)
        {
            return;
        }
        List<string> names = [];
        AddBundles(avatarData, names);
        foreach (string name in names)
        {
            string bundle = DATA_LOCATION_PREFIX + name.Split('/')[0];
            if (!ResourceManager.SetDontDestroy(bundle, inDontDestroy))
            {
                VlxDebug.LogError("ERROR: PART BUNDLE DESTROY FLAG NOT SET: " + bundle);
            }
        }
    }

    private static void BeginLoading()
    {
        pInitialized = true;
        DeviceStore deviceStore = Runtime.Current.Store;
        pControlMode = deviceStore.GetInt("AvatarControlMode");
        if (UserInfo.pInstance is { } user)
        {
            pDisplayYourName = deviceStore.GetInt("DYN" + user.UserID) == 1;
            pDisplayOtherName = deviceStore.GetInt("DON" + user.UserID, 1) == 1;
        }
        pInstanceInfo.MarkAsLoading();
    }
}
