namespace Veltrix.Accounts;

/// <summary>Base of the user's groups of pairs, which are loaded once for each login. Each group has its own subclass.</summary>
public abstract class UserPairs<T> where T : UserPairs<T>, IUserPairs
{
    private static bool mInitialized;

    /// <summary>Raised each time the group is loaded.</summary>
    public static event Action? OnReady;

    public static PairData? pPairData { get; private set; }

    public static bool pIsReady => pPairData is not null;

    /// <summary>Whether loading has failed; <see cref="Init"/> tries again.</summary>
    public static bool pHasFailed { get; private set; }

    public static void Init(bool forcePairDataLoad = false)
    {
        if (!mInitialized)
        {
            mInitialized = true;
            pHasFailed = false;
            PairDataConfig.pInstance.Load(T.GroupName, PairDataEventHandler, null, forcePairDataLoad);
        }
    }

    /// <summary>Stores the loaded group. After a failure (null) the next call of Init loads it again.</summary>
    public static void PairDataEventHandler(PairData? pData, object? inUserData)
    {
        pPairData = pData;
        pHasFailed = pData is null;
        mInitialized = !pHasFailed;
        if (pData is not null)
        {
            OnReady?.Invoke();
        }
    }

    public static void Reset()
    {
        pPairData = null;
        pHasFailed = false;
        mInitialized = false;
    }

    public static void Save()
    {
        if (pPairData is not null)
        {
            PairDataConfig.Save(T.GroupName);
        }
    }
}

/// <summary>Provides the name that a group has in the pair data configuration.</summary>
public interface IUserPairs
{
    static abstract string GroupName { get; }
}
