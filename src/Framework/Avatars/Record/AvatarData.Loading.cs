namespace Veltrix.Avatars;

// How records come to figures.
public partial class AvatarData
{
    private const string CACHED = "_AvatarData";

    /// <summary>Who waits for a player's record, by the player.</summary>
    private static readonly Dictionary<string, ServiceEventHandler> mGetAvatarCache = [];

    /// <summary>The player's own record; who asks first has it fetched.</summary>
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

    /// <summary>Fetches the player's own record, once; what could not be had is asked for again.</summary>
    public static void Init()
    {
        if (!pInitialized || (pIsReady && pInstanceInfo.pIsMadeUp))
        {
            Begin();
            AvatarService.GetAvatarData(pInstanceInfo.OnOwnRecord, null);
        }
    }

    /// <summary>Dresses the player's own figure in a record that is at hand.</summary>
    public static void Init(AvatarData? data, string countryURL, string moodURL)
    {
        Reset();
        Begin();
        pInstanceInfo.ServiceEventHandler(AvatarService.GET_AVATAR, ServiceEvent.COMPLETE, 1f, data, null);
    }

    /// <summary>Sends the player's own record to the services, unless it is being changed.</summary>
    public static void Save()
    {
        if (pInstanceInfo.pIsMadeUp)
        {
            VlxDebug.LogError("The figure is not saved yet: it would take the place of the player's own, which could not be read.");
            pInstanceInfo.pIsChosenBlindly = true;
        }
        else if (pIsReady && pInstanceInfo.mInstance is { } record)
        {
            pInstanceInfo.mInitializedFromPreviousSave = true;
            pInstanceInfo.mSaveCount++;
            KeptNote.Write(pNoteName, Utilities.ProcessSendObject(record));
            AvatarService.SetAvatar(record, pInstanceInfo.ServiceEventHandler, null);
        }
    }

    /// <summary>Saves the player's own record, while the figure is being dressed as soon as that is done.</summary>
    public static void SaveWhenReady()
    {
        pInstanceInfo.mSave |= !pIsReady;
        Save();
    }

    /// <summary>Sends again what the services have not kept.</summary>
    public static void Resume()
    {
        if (pInstanceInfo.pIsUnsaved && !pIsSaving)
        {
            Save();
        }
        else if (pInstanceInfo.pIsChosenBlindly && AvAvatar.pObject != null && !AvAvatar.pObject.IsActive)
        {
            // Where nobody sees the figure, nothing is in the way of its own record.
            Init();
        }
    }

    /// <summary>Lets go of what the player's own figure wears.</summary>
    public static void Reset()
    {
        pInstanceInfo.mBundlesReady = false;
        pInstanceInfo.Release();
    }

    /// <summary>Takes everything out of the player's own record.</summary>
    public static void Clear() => pInstanceInfo.mInstance = new AvatarData(VERSION);

    /// <summary>Dresses a figure like a player. Whoever asks for the same player meanwhile waits for the same answer.</summary>
    public static void Load(InstanceInfo inInfo, string inUserID)
    {
        inInfo.Begin();
        inInfo.mInitializedFromPreviousSave = false;
        bool isOwn = inUserID == UserInfo.pInstance?.UserID;
        if (!DataCache.Get(inUserID + CACHED, out AvatarData? record) && isOwn)
        {
            record = pInstance;
        }
        if (record is not null)
        {
            DataCache.Set(inUserID + CACHED, record);
            inInfo.ServiceEventHandler(AvatarService.GET_AVATAR_BY_USER_ID, ServiceEvent.COMPLETE, 1f, record, null);
            return;
        }
        bool isAsked = mGetAvatarCache.TryGetValue(inUserID, out ServiceEventHandler? waiting);
        mGetAvatarCache[inUserID] = waiting + inInfo.ServiceEventHandler;
        // The player's own comes to the player's own figure first.
        if (!isAsked && !(isOwn && pInstanceInfo.mLoading))
        {
            AvatarService.GetAvatarByUserID(inUserID, ServiceEventHandler, inUserID);
        }
    }

    /// <summary>Dresses a figure in a record that is at hand.</summary>
    public static void Load(InstanceInfo inInfo, AvatarData inAvatarData)
    {
        inInfo.Begin();
        inInfo.mInstance = inAvatarData;
        inInfo.mInitializedFromPreviousSave = true;
        inInfo.OnLoadBundlesAndUpdateAvatar();
    }

    /// <summary>Dresses another figure like the player's own, at once.</summary>
    public static InstanceInfo? ApplyCurrent(SceneObject inAvatar) => ApplyCurrent(inAvatar, null, false);

    /// <summary>Dresses another figure like the player's own, but only in some parts, or in all others.</summary>
    public static InstanceInfo? ApplyCurrent(SceneObject inAvatar, string[]? inFilter, bool inIncludeFilter)
    {
        if (!pInitialized)
        {
            VlxDebug.LogError("ERROR: Avatar data not initialized, can not apply current avatar to object!!");
            return null;
        }
        if (pInstanceInfo.mInstance is not { } record)
        {
            VlxDebug.LogError("ERROR: Avatar data instance is null, can not apply current avatar to object!!");
            return null;
        }
        var instance = new InstanceInfo
        {
            mAvatar = inAvatar,
            mInstance = inFilter is null ? record : CreateFilteredData(record, inFilter, inIncludeFilter),
            mBundlesReady = true,
            mMergeWithDefault = true,
        };
        instance.UpdateAvatar();
        return instance;
    }

    /// <summary>Hands a player's record to all who wait for it.</summary>
    public static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inUserData is not string user || !mGetAvatarCache.TryGetValue(user, out ServiceEventHandler? waiting))
        {
            return;
        }
        if (inEvent.IsFinal())
        {
            // Who asks from now on begins anew, also out of one of these calls.
            mGetAvatarCache.Remove(user);
        }
        if (inEvent == ServiceEvent.COMPLETE && inObject is AvatarData record)
        {
            DataCache.Set(user + CACHED, record);
        }
        waiting(inType, inEvent, inProgress, inObject, null);
    }

    /// <summary>Keeps what the player's own figure wears for the next scenes, or no longer.</summary>
    public static void SetDontDestroyOnBundles(bool inDontDestroy)
    {
        if (!pIsReady || pInstanceInfo.mInstance is not { } record)
        {
            return;
        }
        List<string> names = [];
        AddBundles(record, names);
        foreach (string name in names)
        {
            string bundle = DATA_LOCATION_PREFIX + name.Split('/')[0];
            if (!ResourceManager.SetDontDestroy(bundle, inDontDestroy))
            {
                VlxDebug.LogError("ERROR: PART BUNDLE DESTROY FLAG NOT SET: " + bundle);
            }
        }
    }

    private static void Begin()
    {
        pInitialized = true;
        DeviceStore device = Runtime.Current.Store;
        pControlMode = device.GetInt("AvatarControlMode");
        if (UserInfo.pInstance is { } user)
        {
            pDisplayYourName = device.GetInt("DYN" + user.UserID) == 1;
            pDisplayOtherName = device.GetInt("DON" + user.UserID, 1) == 1;
        }
        pInstanceInfo.Begin();
    }
}
