using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Runs the start of the game until the first real scene can be loaded. Each frame runs one step, which waits for something or starts
/// the next.
/// </summary>
public partial class ProductStartup : VlxBehaviour
{
    private const string DIALOG = "PfUIGenericDB";

    private static State mState = State.UNINITIALIZED;
    private static bool mIsCompatibilityCheckDone;

    private AssetLoader? mPreloader;

    /// <summary>The steps of the start. They don't run in the order of their values.</summary>
    public enum State
    {
        ENVIRONMENT_CHECK,

        /// <summary>The first step: waits for the configuration, which <see cref="UIStartup"/> loads.</summary>
        UNINITIALIZED,
        WAITING_FOR_SERVER_DOWN,
        WAITING_FOR_MRWSOCIAL_INIT,
        WAITING_FOR_MRWSOCIAL_LOGIN,
        WAITING_FOR_APP_VERSION_CHECK,
        WAITING_FOR_TOKEN_CHECK,
        WAITING_FOR_PREFETCH_CHECK,
        WAITING_FOR_LOCALIZATION,
        WAITING_FOR_FONTBUNDLE,
        WAITING_FOR_INITIALIZATION,
        WAITING_FOR_COMPATIBILITY_CHECK,
        READY,
    }

    public static State pState
    {
        get => mState;
        set => mState = value;
    }

    public static bool pIsReady => mState == State.READY;

    /// <summary>Whether services such as advertisements may start. True after the token check, and also in some early steps, whose values are higher.</summary>
    public static bool pCanLogin => mState > State.WAITING_FOR_TOKEN_CHECK;

    /// <summary>Set by the start screen when the device meets the requirements, or the player has read that it doesn't.</summary>
    public static bool pIsCompatibilityCheckDone
    {
        set => mIsCompatibilityCheckDone = value;
    }

    public void OnGetToken(string token)
    {
        ProductConfig.OnGetToken(token);
        TokenMonitor.pCheckToken = true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        GameUtilities.pDataLifecycles = DataLifecycles.Table;
        Utilities.PrepareSerializers(PreloadedRecordTypes);
        Runtime.Current.Store.SaveFailed += UnsavedNotice.Show;
    }

    protected override void OnFrame()
    {
        switch (mState)
        {
            case State.ENVIRONMENT_CHECK:
                UICursorManager.SetCursor("", showHideSystemCursor: false);
                break;
            case State.UNINITIALIZED:
                UICursorManager.SetCursor("Arrow", showHideSystemCursor: false);
                if (ProductConfig.pIsReady)
                {
                    StartDownloads();
                    LocaleData.Init();
                    mState = State.WAITING_FOR_LOCALIZATION;
                }
                break;
            case State.WAITING_FOR_LOCALIZATION when LocaleData.pIsReady:
                UILoading.LoadLocalizedLoadingScreen();
                mState = State.WAITING_FOR_FONTBUNDLE;
                break;
            case State.WAITING_FOR_FONTBUNDLE:
                mState = State.WAITING_FOR_COMPATIBILITY_CHECK;
                break;
            case State.WAITING_FOR_COMPATIBILITY_CHECK when mIsCompatibilityCheckDone:
                ServerDown.Init();
                mState = State.WAITING_FOR_SERVER_DOWN;
                break;
            case State.WAITING_FOR_SERVER_DOWN when ServerDown.pIsReady:
                EnterApp();
                CheckProductVersion();
                mState = State.WAITING_FOR_APP_VERSION_CHECK;
                break;
            case State.WAITING_FOR_APP_VERSION_CHECK when mIsProductVersionCheckComplete:
                if (mVersionStatus is VersionStatus.NoUpgradeRequired or VersionStatus.UnknownVersion)
                {
                    mState = State.WAITING_FOR_TOKEN_CHECK;
                }
                break;
            case State.WAITING_FOR_TOKEN_CHECK:
                CloseVersionDialog();
                if (ServerDown.pIsDown)
                {
                    StopForServerDown();
                }
                else if (TokenMonitor.pHaveCheckedToken)
                {
                    mState = State.WAITING_FOR_PREFETCH_CHECK;
                }
                break;
            case State.WAITING_FOR_PREFETCH_CHECK:
                Preload();
                LocaleData.Init();
                GameDataConfig.Init();
                mState = State.WAITING_FOR_INITIALIZATION;
                break;
            case State.WAITING_FOR_INITIALIZATION when GameDataConfig.pIsReady && mPreloader is null or { pIsReady: true }:
                mState = State.READY;
                break;
        }
    }

    /// <summary>
    /// Starts the downloads that the next steps need, so that they run at the same time. Each step joins its download, or repeats one
    /// that has failed.
    /// </summary>
    private void StartDownloads()
    {
        ServerDown.Fetch(null);
        ResourceManager.Load(_ProductVersionAssetPath, null, ResourceType.XML, inIgnoreAssetVersion: true);
        GameDataConfig.Fetch(null);
        AdData.Init();
        WWWAsync.StartProductRuleDownload();
    }

    private static void EnterApp()
    {
        if (!ServerDown.pIsDown)
        {
            TokenMonitor.CheckToken();
            AnalyticAgent.LogEvent(AnalyticEvent.ENTER_APP, ProductSettings.pInstance!._ProductName, "");
            AnalyticAgent.LogEvent(AnalyticEvent.ENTER, "Startup", "");
        }
        ReportSystemInfo();
    }

    /// <summary>Sends the properties of the device to the analytics, once for each device.</summary>
    private static void ReportSystemInfo()
    {
        string key = ProductSettings.pInstance!._ProductName + "SystemInfo";
        DeviceStore store = Runtime.Current.Store;
        if (store.GetInt(key) != 0)
        {
            return;
        }
        const int megabyte = 1024 * 1024;
        const bool supportsShadows = false;
        const bool supportsImageEffects = false;
        DeviceInfo device = Runtime.Current.Device;
        GraphicsInfo graphics = device.Graphics;
        string deviceData = FormattableString.Invariant(
            $"{device.OperatingSystemName},{device.ProcessorName},{device.ProcessorCount},{device.TotalMemory / megabyte}");
        string graphicsData = FormattableString.Invariant(
            $"{graphics.Vendor},{graphics.Name},{graphics.MemoryMegabytes},{GameDataConfig.SHADER_LEVEL},{supportsShadows},{supportsImageEffects}");
        AnalyticAgent.LogEvent(AnalyticEvent.SYSTEM_INFO, deviceData + "," + graphicsData, "");
        store.SetInt(key, 1);
    }

    /// <summary>Stops the start and shows a dialog that can't be closed.</summary>
    private void StopForServerDown()
    {
        Enabled = false;
        UICursorManager.pVisibility = true;
        UICursorManager.SetCursor("Arrow", showHideSystemCursor: true);
        UIGenericDB? dialog = GameUtilities.CreateUIGenericDB(DIALOG, "ServerDown");
        if (dialog == null)
        {
            return;
        }
        dialog.SetButtonVisibility(yes: false, no: false, ok: false, close: false);
        // Without any message the dialog would be empty.
        if ((ServerDown.pInstance!.GetMessage() ?? ServerDown.pInstance.GetEnglishMessage()) is { } message)
        {
            dialog.SetTitle(message.Title);
            dialog.SetText(message.Text, interactive: false);
        }
    }

    private void Preload()
    {
        ProductSettings settings = ProductSettings.pInstance!;
        List<string> bundles = [.. settings._PreloadBundles];
        if (settings._Resource.Length > 0)
        {
            bundles.Insert(0, settings._Resource);
        }
        if (bundles.Count > 0)
        {
            mPreloader = new AssetLoader();
            mPreloader.Load([.. bundles], dataLocation: null, callback: null, dontDestroy: true);
        }
    }
}
