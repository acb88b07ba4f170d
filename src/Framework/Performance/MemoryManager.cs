/*
 * Polls the free memory, turns it into a MemoryThreshold and sends changes to registered scene
 * objects. OnFrame takes the limits from GameDataConfig once they are available and calls
 * UpdateThreshold at each interval; the setter of pMemoryThreshold then notifies the listeners.
 * Separately from this polling, OnReceivedMemoryWarning cleans up and may open a dialog, which
 * pUIGenericDB holds until OnClickedOK destroys it. The static methods work through pInstance, so
 * a listener passed in before OnCreated has run is not registered.
 */
namespace Veltrix.Device;

/// <summary>The range in which the amount of free memory is; LOW means that there is little.</summary>
public enum MemoryThreshold
{
    LOW,
    MEDIUM,
    HIGH,
    /// <summary>
    /// The initial value, which stays until a measurement falls into one of the ranges.
    /// </summary>
    NONE,
}

/// <summary>Watches the free memory, notifies listeners when its range changes, and warns the player when there is little.</summary>
public class MemoryManager : Component
{
    private const float ONE_MB = 1048576f;
    private const float MIN_SECONDS_BETWEEN_WARNINGS = 1f;

    /// <summary>
    /// The ranges are in megabytes. The gaps between them keep the state from flipping when the
    /// amount hovers around a limit: after LOW, 17 MB is still LOW, and only 20 MB or more leads to
    /// MEDIUM.
    /// </summary>
    public MinMax _LowMemoryThreshold = new(0f, 15f);
    public MinMax _MediumMemoryThreshold = new(20f, 45f);
    public MinMax _HighMemoryThreshold = new(50f, 99999f);
    public float _UpdateInterval = 2.5f;
    /// <summary>Seconds after a warning before the player is warned again.</summary>
    public float _LowMemWarningWaitTime = 600f;
    public LocaleString _LowMemoryWarningText = new("Your device is running low on memory. Please kill apps that you don`t need.");
    public LocaleString _WarningHeaderText = new("Warning!");

    private readonly List<SceneObject> mEventListeners = [];
    private float mElapsedTime;
    private bool mInitialized;
    private float? mTimeOfLastMemoryMessage;
    private float? mTimeOfLastDeviceWarning;
    private MemoryThreshold mMemoryThreshold = MemoryThreshold.NONE;

    public static MemoryManager? pInstance { get; private set; }

    /// <summary>The open warning, or null.</summary>
    public Ui.UIGenericDB? pUIGenericDB { get; private set; }

    public MemoryThreshold pMemoryThreshold
    {
        get => mMemoryThreshold;
        set
        {
            if (mMemoryThreshold != value)
            {
                // Stored before the listeners are called, because Notify sends the field and would
                // otherwise pass on the old range.
                mMemoryThreshold = value;
                mEventListeners.ForEach(Notify);
            }
        }
    }

    /// <summary>Adds an object that receives "OnMemoryThresholdChanged" now and at every change.</summary>
    public static void AddListener(SceneObject? listener)
    {
        if (pInstance != null && listener != null)
        {
            // There is no check for duplicates: an object added twice gets each message twice, and
            // RemoveListener takes out one entry per call.
            pInstance.mEventListeners.Add(listener);
            pInstance.Notify(listener);
        }
    }

    public static bool RemoveListener(SceneObject? listener) => pInstance != null && listener != null && pInstance.mEventListeners.Remove(listener);

    /// <summary>Called when the device is low on memory: frees what can be freed, and warns the player from time to time.</summary>
    public void OnReceivedMemoryWarning(string msg)
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        // Drops warnings that come within a second of the last one handled. On the first call the
        // earlier time is null, which makes the comparison false, so that warning is handled.
        if (now - mTimeOfLastDeviceWarning < MIN_SECONDS_BETWEEN_WARNINGS)
        {
            return;
        }
        mTimeOfLastDeviceWarning = now;
        MemoryProfiler.ForceMemoryCleanUp();
        bool canAsk = !ResourceManager.pLevelLoading && Ui.UI._GlobalExclusiveUI == null && pUIGenericDB == null
            && GameDataConfig.pInstance is { ShowLowMemoryWarning: true };
        // The negation matters: before the first message the time is null and "<" gives false, so
        // the player is warned, whereas ">=" would also give false and block the message for good.
        // The time is stored only when a message is shown, so a suppressed one does not start the
        // wait.
        if (canAsk && !(now - mTimeOfLastMemoryMessage < _LowMemWarningWaitTime))
        {
            mTimeOfLastMemoryMessage = now;
            ShowLowMemoryWarning();
        }
    }

    public void FreeMemory()
    {
        long freeBefore = MobileUtilities.GetFreeMemory();
        ResourceManager.UnloadUnusedAssets(canGCCollect: true);
        // The difference between two readings, which is negative if the free memory shrank in
        // between.
        VlxDebug.Log(FormattableString.Invariant($"Memory recovered : {(MobileUtilities.GetFreeMemory() - freeBefore) / ONE_MB} MB"));
    }

    /// <summary>Called when the player has closed the warning.</summary>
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
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
    }

    /// <summary>
    /// The manager outlives the scenes, so entries that have become null are cleared here to keep
    /// the list from growing. Until then Notify skips them.
    /// </summary>
    protected override void OnSceneLoaded(string sceneName) => mEventListeners.RemoveAll(listener => listener == null);

    protected override void OnFrame()
    {
        // Runs once, in the first frame in which the configuration has its data; until then the
        // values set in the fields apply.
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
            UpdateThreshold(MobileUtilities.GetFreeMemory() / ONE_MB);
        }
    }

    /// <summary>Sets the range. Between two ranges the previous one stays.</summary>
    private void UpdateThreshold(float freeMegabytes) => pMemoryThreshold =
        _LowMemoryThreshold.IsInRange(freeMegabytes) ? MemoryThreshold.LOW
        : _MediumMemoryThreshold.IsInRange(freeMegabytes) ? MemoryThreshold.MEDIUM
        : _HighMemoryThreshold.IsInRange(freeMegabytes) ? MemoryThreshold.HIGH
        : mMemoryThreshold;

    private void Notify(SceneObject listener)
    {
        if (listener != null)
        {
            listener.Send("OnMemoryThresholdChanged", mMemoryThreshold);
        }
    }

    private void ShowLowMemoryWarning()
    {
        VlxDebug.LogError("Not enough memory. Warn user");
        // The dialog reports to Owner by method name, and with destroyOnClick off it is
        // OnClickedOK that removes it. While it is open, canAsk stays false and no second one
        // appears.
        pUIGenericDB = GameUtilities.DisplayGenericDB(
            "PfMrwUIGenericDB",
            _LowMemoryWarningText.GetLocalizedString(),
            _WarningHeaderText.GetLocalizedString(),
            Owner,
            nameof(OnClickedOK),
            destroyOnClick: false);
    }
}
