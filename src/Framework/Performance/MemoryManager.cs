namespace Veltrix.Device;

/// <summary>The band in which the free memory lies; low means that there is little.</summary>
public enum MemoryThreshold
{
    LOW,
    MEDIUM,
    HIGH,
    NONE,
}

/// <summary>Watches the free memory, tells those who listen when its band changes, and warns the player when it is short.</summary>
public class MemoryManager : Component
{
    private const float ONE_MB = 1048576f;
    private const float SHORTEST_WARNING_INTERVAL = 1f;

    public MinMax _LowMemoryThreshold = new(0f, 15f);
    public MinMax _MediumMemoryThreshold = new(20f, 45f);
    public MinMax _HighMemoryThreshold = new(50f, 99999f);
    public float _UpdateInterval = 2.5f;
    public float _LowMemWarningWaitTime = 600f;
    public LocaleString _LowMemoryWarningText = new("Your device is running low on memory. Please kill apps that you don`t need.");
    public LocaleString _WarningHeaderText = new("Warning!");

    private readonly List<SceneObject> mEventListeners = [];
    private float mElapsedTime;
    private bool mInitialized;
    private float? mTimeOfLastMemoryMessage;
    private float? mTimeOfLastMemoryWarning;
    private MemoryThreshold mMemoryThreshold = MemoryThreshold.NONE;

    public static MemoryManager? pInstance { get; private set; }

    /// <summary>The warning that is up.</summary>
    public Ui.UIGenericDB? pUIGenericDB { get; private set; }

    public MemoryThreshold pMemoryThreshold
    {
        get => mMemoryThreshold;
        set
        {
            if (mMemoryThreshold != value)
            {
                mMemoryThreshold = value;
                mEventListeners.ForEach(Tell);
            }
        }
    }

    /// <summary>Lets an object hear "OnMemoryThresholdChanged", now and at every change.</summary>
    public static void AddListener(SceneObject? listener)
    {
        if (pInstance != null && listener != null)
        {
            pInstance.mEventListeners.Add(listener);
            pInstance.Tell(listener);
        }
    }

    public static bool RemoveListener(SceneObject? listener) => pInstance != null && listener != null && pInstance.mEventListeners.Remove(listener);

    /// <summary>The device is short of memory: frees what can be freed, and tells the player now and then.</summary>
    public void OnReceivedMemoryWarning(string msg)
    {
        float now = Runtime.Current.Time.SinceStart;
        if (now - mTimeOfLastMemoryWarning < SHORTEST_WARNING_INTERVAL)
        {
            return;
        }
        mTimeOfLastMemoryWarning = now;
        MemoryProfiler.ForceMemoryCleanUp();
        bool canAsk = !ResourceManager.pLevelLoading && Ui.UI._GlobalExclusiveUI == null && pUIGenericDB == null
            && GameDataConfig.pInstance is { ShowLowMemoryWarning: true };
        if (canAsk && !(now - mTimeOfLastMemoryMessage < _LowMemWarningWaitTime))
        {
            mTimeOfLastMemoryMessage = now;
            ShowLowMemoryWarning();
        }
    }

    public void FreeMemory()
    {
        long before = MobileUtilities.GetFreeMemory();
        ResourceManager.UnloadUnusedAssets(canGCCollect: true);
        VlxDebug.Log(FormattableString.Invariant($"Memory recovered : {(MobileUtilities.GetFreeMemory() - before) / ONE_MB} MB"));
    }

    /// <summary>The player has read the warning.</summary>
    public void OnClickedOK()
    {
        if (pUIGenericDB != null)
        {
            pUIGenericDB.Destroy();
            pUIGenericDB = null;
        }
    }

    protected override void OnCreated()
    {
        pInstance = this;
        Runtime.Current.Scenes.Keep(Owner);
    }

    protected override void OnSceneLoaded(string sceneName) => mEventListeners.RemoveAll(listener => listener == null);

    protected override void OnFrame()
    {
        if (!mInitialized && GameDataConfig.pInstance?.OptimizationData is { } data)
        {
            mInitialized = true;
            _UpdateInterval = data.UpdateFrequency;
            _LowMemoryThreshold = data.LowMemoryThreshold;
            _MediumMemoryThreshold = data.MediumMemoryThreshold;
            _HighMemoryThreshold = data.HighMemoryThreshold;
        }
        mElapsedTime += Runtime.Current.Time.Delta;
        if (mElapsedTime >= _UpdateInterval)
        {
            mElapsedTime = 0f;
            Measure(MobileUtilities.GetFreeMemory() / ONE_MB);
        }
    }

    /// <summary>Between two bands the former one stands.</summary>
    private void Measure(float freeMegabytes) => pMemoryThreshold =
        _LowMemoryThreshold.IsInRange(freeMegabytes) ? MemoryThreshold.LOW
        : _MediumMemoryThreshold.IsInRange(freeMegabytes) ? MemoryThreshold.MEDIUM
        : _HighMemoryThreshold.IsInRange(freeMegabytes) ? MemoryThreshold.HIGH
        : mMemoryThreshold;

    private void Tell(SceneObject listener)
    {
        if (listener != null)
        {
            listener.Send("OnMemoryThresholdChanged", mMemoryThreshold);
        }
    }

    private void ShowLowMemoryWarning()
    {
        VlxDebug.LogError("Not enough memory. Warn user");
        pUIGenericDB = GameUtilities.DisplayGenericDB(
            "PfMrwUIGenericDB",
            _LowMemoryWarningText.GetLocalizedString(),
            _WarningHeaderText.GetLocalizedString(),
            Owner,
            nameof(OnClickedOK),
            destroyOnClick: false);
    }
}
