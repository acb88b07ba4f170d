using System.Linq;

namespace Veltrix.Accounts;

/// <summary>Receives a group of pairs, or null if it could not be loaded.</summary>
public delegate void PairDataEventHandler(PairData? pData, object? inUserData);

// The logged-in user's groups. All callers that load the same id get the same object.
public partial class PairData
{
    private static Dictionary<int, PairDataInstance> mPairData = [];
    private static List<Action<bool>> mSaveCallbacks = [];

    private static IEnumerable<PairData> pGroups => mPairData.Values.Select(static loader => loader._Data).OfType<PairData>();

    public static bool IsReady(int dataID) => mPairData.GetValueOrDefault(dataID)?._DataReady ?? false;

    /// <summary>
    /// Passes a group to the callback, and loads it first if necessary. A forced load reads it from the server again, unless it is
    /// being loaded already.
    /// </summary>
    public static void Load(int dataID, PairDataEventHandler? callback, object? userData = null, bool forceLoad = false)
    {
        PairDataInstance? loader = mPairData.GetValueOrDefault(dataID);
        if (loader is null || (forceLoad && !loader.pIsLoading))
        {
            loader = new PairDataInstance();
            mPairData[dataID] = loader;
        }
        loader.Load(dataID, callback, userData);
    }

    /// <summary>Sends a group to the server if it has changes.</summary>
    public static void Save(int dataID)
    {
        if (!mPairData.TryGetValue(dataID, out PairDataInstance? loader))
        {
            VlxDebug.LogError($"PairData[{dataID}] does not exist.");
        }
        else if (!loader._DataReady)
        {
            VlxDebug.LogError($"PairData[{dataID}] not ready for save yet.");
        }
        else
        {
            loader.Save();
        }
    }

    /// <summary>
    /// Sends all values that the server has not confirmed. The callback is called when all calls are answered, with whether
    /// everything is saved; it is not called if the user logs out before that.
    /// </summary>
    public static void SaveAll(Action<bool>? callback = null)
    {
        SendAllUnsent();
        if (callback is not null)
        {
            mSaveCallbacks.Add(callback);
            InvokeSaveCallbacks();
        }
    }

    /// <summary>Sends failed values again, and stores values on the device if their response takes long.</summary>
    public static void Resume()
    {
        if (pGroups.Any(static group => group.mRunningCallCount > 0 && Runtime.Current.Time.UnscaledNow > group.mWaitingSince + SECONDS_BEFORE_STORING))
        {
            StoreUnsent();
        }
        foreach ((int dataID, PairDataInstance loader) in mPairData)
        {
            if (loader._Data is { mKeysToSendNext.Count: > 0 } group)
            {
                group.Send(dataID, group.pUnsent.Where(pair => group.mKeysToSendNext.Contains(pair.PairKey)));
            }
        }
    }

    /// <summary>
    /// Sends all unsaved values when the game closes. No more responses will arrive, so it doesn't wait for earlier calls, and stores
    /// all values on the device.
    /// </summary>
    public static void SaveOnExit()
    {
        foreach (PairData group in pGroups)
        {
            group.mSentChanges.Clear();
        }
        SendAllUnsent();
        StoreUnsent();
    }

    /// <summary>Empties a group on this device and on the server.</summary>
    public static void DeleteData(int dataID)
    {
        if (mPairData.ContainsKey(dataID))
        {
            mPairData[dataID] = new PairDataInstance { _DataID = dataID, _Data = new PairData { _DataID = dataID, pPairList = [] } };
        }
        UserService.DeleteKeyValuePair(dataID, null, null);
    }

    /// <summary>Drops the groups of the user who logs out; responses that arrive later are ignored.</summary>
    public static void Reset()
    {
        foreach (PairDataInstance loader in mPairData.Values)
        {
            loader.Discard();
        }
        mPairData = [];
        mSaveCallbacks = [];
    }

    private static void SendAllUnsent()
    {
        foreach ((int dataID, PairDataInstance loader) in mPairData)
        {
            loader._Data?.SendUnsent(dataID);
        }
    }

    private static void InvokeSaveCallbacks()
    {
        if (mSaveCallbacks.Count == 0 || pGroups.Any(static group => group.mRunningCallCount > 0))
        {
            return;
        }
        List<Action<bool>> callbacks = mSaveCallbacks;
        mSaveCallbacks = [];
        bool isAllSaved = pGroups.All(static group => group.mChanges.Count == 0);
        callbacks.ForEach(callback => callback(isAllSaved));
    }
}
