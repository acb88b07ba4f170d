namespace Veltrix.Accounts;

/// <summary>One of the user's groups, loaded once for each sign-in.</summary>
internal sealed class PairGroup(string name)
{
    private bool mInitialized;

    public event Action? OnReady;

    public string Name => name;

    public PairData? pData { get; private set; }

    public bool pHasFailed { get; private set; }

    public void Init(bool forceLoad)
    {
        if (!mInitialized)
        {
            mInitialized = true;
            pHasFailed = false;
            PairDataConfig.pInstance.Load(name, Take, null, forceLoad);
        }
    }

    /// <summary>Takes what a load has brought: none when it failed, and then the next start loads again.</summary>
    public void Take(PairData? data, object? userData)
    {
        pData = data;
        pHasFailed = data is null;
        mInitialized = !pHasFailed;
        if (data is not null)
        {
            OnReady?.Invoke();
        }
    }

    public void Reset()
    {
        pData = null;
        pHasFailed = false;
        mInitialized = false;
    }

    public void Save()
    {
        if (pData is not null)
        {
            PairDataConfig.Save(name);
        }
    }
}
