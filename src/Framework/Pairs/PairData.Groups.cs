using System.Linq;

namespace Veltrix.Accounts;

/// <summary>Gets a group, or none when it could not be loaded.</summary>
public delegate void PairDataEventHandler(PairData? pData, object? inUserData);

// The signed-in user's groups: everyone who loads a number gets the same object.
public partial class PairData
{
    private static Dictionary<int, PairDataInstance> mPairData = [];
    private static List<Action<bool>> mSaveWaiters = [];

    private static IEnumerable<PairData> pGroups => mPairData.Values.Select(static loader => loader._Data).OfType<PairData>();

    public static bool IsReady(int dataID) => mPairData.GetValueOrDefault(dataID)?._DataReady ?? false;

    /// <summary>Hands a group over, loading it when nobody has yet. A forced load reads it anew, unless it is just being read.</summary>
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

    /// <summary>Sends a group when it holds changes.</summary>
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
    /// Sends all values that the server has not confirmed. The callback hears once all calls are answered whether none is
    /// left; when the user is forgotten before, it hears nothing.
    /// </summary>
    public static void SaveAll(Action<bool>? callback = null)
    {
        SendAllUnsent();
        if (callback is not null)
        {
            mSaveWaiters.Add(callback);
            AnswerSaveWaiters();
        }
    }

    /// <summary>Sends again what has failed, and keeps what has been without an answer for long.</summary>
    public static void Resume()
    {
        if (pGroups.Any(static group => group.mCalls > 0 && Runtime.Current.Time.UnscaledNow > group.mWaitingSince + LONG_WAIT))
        {
            KeepUnsent();
        }
        foreach ((int dataID, PairDataInstance loader) in mPairData)
        {
            if (loader._Data is { mDue.Count: > 0 } group)
            {
                group.Send(dataID, group.pUnsent.Where(pair => group.mDue.Contains(pair.PairKey)));
            }
        }
    }

    /// <summary>
    /// Sends what is left when the game closes. No answer will come any more, so nothing waits for an earlier call, and the device
    /// keeps it all.
    /// </summary>
    public static void SaveLast()
    {
        foreach (PairData group in pGroups)
        {
            group.mUnderWay.Clear();
        }
        SendAllUnsent();
        KeepUnsent();
    }

    /// <summary>Empties a group, here and on the server.</summary>
    public static void DeleteData(int dataID)
    {
        if (mPairData.ContainsKey(dataID))
        {
            mPairData[dataID] = new PairDataInstance { _DataID = dataID, _Data = new PairData { _DataID = dataID, pPairList = [] } };
        }
        UserService.DeleteKeyValuePair(dataID, null, null);
    }

    /// <summary>Forgets the groups of the user who signs out. What is still on its way reaches nobody.</summary>
    public static void Reset()
    {
        foreach (PairDataInstance loader in mPairData.Values)
        {
            loader.Forget();
        }
        mPairData = [];
        mSaveWaiters = [];
    }

    private static void SendAllUnsent()
    {
        foreach ((int dataID, PairDataInstance loader) in mPairData)
        {
            loader._Data?.SendUnsent(dataID);
        }
    }

    private static void AnswerSaveWaiters()
    {
        if (mSaveWaiters.Count == 0 || pGroups.Any(static group => group.mCalls > 0))
        {
            return;
        }
        List<Action<bool>> waiters = mSaveWaiters;
        mSaveWaiters = [];
        bool isAllSaved = pGroups.All(static group => group.mChanges.Count == 0);
        waiters.ForEach(waiter => waiter(isAllSaved));
    }
}
