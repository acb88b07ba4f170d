using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The first screen: starts the services, plays the intro and loads the first scene when all is ready.</summary>
public partial class UIStartup : UI
{
    public string _StartLevel = "";

    /// <summary>Shows the version of the game.</summary>
    public UIWidget? _Version;

    /// <summary>Plays the intro; its last moment calls OnAnimationEndTrigger.</summary>
    public GraphPlayer? _Animator;

    public string _StartAnimParam = "";
    public float _AnimationStartDelay;
    public float _DelayAfterAnimation;

    /// <summary>For so many seconds the start waits for advertisements; later ones are welcome, too.</summary>
    private const float AD_PATIENCE = 5f;

    private bool mIsProductConfigInitialized;
    private bool mLoadingFirstScene;
    private bool mAdInitialized;
    private float mAdsAwaited;
    private bool mLoadFirstScene = true;

    /// <summary>The scene with which a developer begins.</summary>
    private static string pWantedScene => LaunchSettings.Get(LaunchSettings.FirstScene);

    public void PlayAnimation() => _Animator!.SetTrigger(_StartAnimParam);

    public void OnAnimationEndTrigger() => CallLater(nameof(SetLoadFirstScene), _DelayAfterAnimation);

    public void SetLoadFirstScene() => mLoadFirstScene = true;

    protected override void OnStarted()
    {
        base.OnStarted();
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
        VlxInput.Init();
        AnalyticAgent.StartSession();
        AnalyticAgent.LogEvent(AnalyticEvent.APP_LAUNCHED);
        if (_Animator != null)
        {
            mLoadFirstScene = false;
            CallLater(nameof(PlayAnimation), _AnimationStartDelay);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ProductStartup.pState == ProductStartup.State.WAITING_FOR_COMPATIBILITY_CHECK && !mCompatibilityChecked)
        {
            mCompatibilityChecked = true;
            ResourceManager.PrepareLoadScreen();
            if (pWantedScene.Length == 0)
            {
                ResourceManager.PreloadLevel(_StartLevel, null);
            }
            CheckDevice();
        }
        if (mGenericDB != null)
        {
            return;
        }
        if (ProductStartup.pState != ProductStartup.State.ENVIRONMENT_CHECK && !mIsProductConfigInitialized && AreServicesKnown())
        {
            mIsProductConfigInitialized = true;
            ProductConfig.Init();
        }
        ShowVersion();
        if (ProductStartup.pCanLogin && !mLoadingFirstScene && AreServicesReady() && mLoadFirstScene && ProductStartup.pIsReady)
        {
            LoadFirstScene();
        }
    }

    private void ShowVersion()
    {
        if (ProductConfig.pInstance is not null && _Version != null && _Version.pText.Length == 0)
        {
            _Version.pText = $"{ProductConfig.pProductVersion}{ProductConfig.pServerType} {ProductSettings.pInstance!.GetChangelistNumber()}";
        }
    }

    /// <summary>Starts the ads where that is due, and tells whether they and the input can be used.</summary>
    private bool AreServicesReady()
    {
        if (!mAdInitialized)
        {
            mAdInitialized = true;
            AdData.Init();
        }
        AdManager? ads = AdManager.pInstance;
        if (ads != null && !ads.pIsReady)
        {
            ads.Init();
        }
        mAdsAwaited += Runtime.Current.Time.UnscaledDelta;
        return (AdData.pIsReady || mAdsAwaited > AD_PATIENCE) && VlxInput.pInstance.pIsReady;
    }

    private void LoadFirstScene()
    {
        mLoadingFirstScene = true;
        mLoadFirstScene = false;
        pVisible = false;
        ResourceManager.LoadLevel(pWantedScene.Length > 0 ? pWantedScene : _StartLevel);
    }
}
