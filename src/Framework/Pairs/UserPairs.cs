namespace Veltrix.Accounts;

/// <summary>A group of the user's pairs, loaded once for each sign-in. Each is a class of its own.</summary>
public abstract class UserPairs<T> where T : UserPairs<T>, IUserPairs
{
    private static bool mInitialized;

    /// <summary>Told each time the group arrives.</summary>
    public static event Action? OnReady;

    public static PairData? pPairData { get; private set; }

    public static bool pIsReady => pPairData is not null;

    /// <summary>The group did not arrive; <see cref="Init"/> loads it again.</summary>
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

    /// <summary>Takes what a load has brought: none when it failed, and then the next start loads again.</summary>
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

/// <summary>Tells how the configuration of the pairs calls a group.</summary>
public interface IUserPairs
{
    static abstract string GroupName { get; }
}
