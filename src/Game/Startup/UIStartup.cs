using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The first screen: starts the services, plays the intro and loads the first scene when all is ready.</summary>
public partial class UIStartup : UI
{
    public string _StartLevel = "";

    /// <summary>Name of the load screen's template until the first scene is ready; if it is empty, the usual load screen is shown.</summary>
    public string _LoadScreen = "";

    /// <summary>Shows the version of the game.</summary>
    public UIWidget? _Version;

    /// <summary>Plays the intro, which calls <see cref="OnAnimationEndTrigger"/> at its end.</summary>
    public GraphPlayer? _Animator;

    public string _StartAnimParam = "";
    public float _AnimationStartDelay;
    public float _DelayAfterAnimation;

    /// <summary>Seconds to wait for advertisements. Those that arrive later can still be used.</summary>
    private const float AD_TIMEOUT = 5f;

    private bool mIsProductConfigInitialized;
    private bool mLoadingFirstScene;
    private bool mAdInitialized;
    private float mAdsWaitTime;
    private bool mLoadFirstScene = true;

    /// <summary>The first scene that a developer has chosen at launch, or empty.</summary>
    private static string pRequestedScene => LaunchSettings.Get(LaunchSettings.FirstScene);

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
            if (pRequestedScene.Length == 0)
            {
                ResourceManager.PreloadLevel(_StartLevel, null);
            }
            CheckDevice();
        }
        if (mGenericDB != null)
        {
            return;
        }
        if (ProductStartup.pState != ProductStartup.State.ENVIRONMENT_CHECK && !mIsProductConfigInitialized && AreServicesAvailable())
        {
            mIsProductConfigInitialized = true;
            ProductConfig.Init();
        }
        ShowVersion();
        if (ProductStartup.pCanLogin && !mLoadingFirstScene && AreInputAndAdsReady() && mLoadFirstScene && ProductStartup.pIsReady)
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

    /// <summary>Starts the advertisements if necessary. Returns whether the input is ready, and the advertisements are ready or have taken too long.</summary>
    private bool AreInputAndAdsReady()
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
        mAdsWaitTime += Runtime.Current.Time.UnscaledDelta;
        return (AdData.pIsReady || mAdsWaitTime > AD_TIMEOUT) && VlxInput.pInstance.pIsReady;
    }

    private void LoadFirstScene()
    {
        mLoadingFirstScene = true;
        mLoadFirstScene = false;
        pVisible = false;
        ResourceManager.ShowLoadScreen(_LoadScreen);
        ResourceManager.LoadLevel(pRequestedScene.Length > 0 ? pRequestedScene : _StartLevel);
    }
}
