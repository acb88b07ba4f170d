using Veltrix.Inputs;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

/// <summary>
/// A tutorial. It runs its steps one after another, each with a text on a board, a voice-over and a handler that detects its end. The
/// progress is saved on the server. Starts with <see cref="PlayTutorial"/> or <see cref="ShowTutorial()"/>; its object is destroyed
/// at the end.
/// </summary>
public partial class TutorialManager : VlxBehaviour
{
    private const string ARROW = "Arrow";
    private const string LOADING = "Loading";
    private const float BLINK_SECONDS = 0.5f;

    /// <summary>Whether tutorials save anything.</summary>
    public static bool _Save = true;

    /// <summary>Object of the tutorial that was shown last.</summary>
    public static SceneObject? _CurrentActiveTutorialObject;

    /// <summary>Key of the data group that holds the progress.</summary>
    public string _PairDataKey = "Tutorial";

    /// <summary>
    /// Name under which the current step is saved, and that the tutorial is complete. If it is empty, the tutorial can be played any
    /// number of times.
    /// </summary>
    public string _TutIndexKeyName = "";

    public TutorialStep[] _TutSteps = [];

    /// <summary>Whether a step is restarted if it has not ended after <see cref="_IdleRepeatInterval"/> seconds.</summary>
    public bool _CanRepeatOnIdle = true;

    public float _IdleRepeatInterval = 30f;
    public bool _IsSavedStepToBeLoaded = true;
    public Vector2 _TutorialBoardPos;
    public LocaleString _TutorialDBHeader = new("Tutorial");
    public string _TutorialDBResMobile = "";

    /// <summary>Prefab of the board; empty for a tutorial without texts.</summary>
    public string _TutorialDBRes = "RS_DATA/PfUiTutMsgDB.movara3d/PfUiTutMsgDB";

    /// <summary>Name under which the number of times that the tutorial was shown is saved.</summary>
    public string _RecordIdxName = "";

    /// <summary>Number of times that the tutorial is shown before it counts as complete.</summary>
    public int _MaxTimesToBeShown = 1;

    public LocaleString _CloseMessage = new("Do you want to skip tutorial?");

    public Action? _TutStartEvent;
    public StepStartedEvent? _StepStartedEvent;
    public StepEndedEvent? _StepEndedEvent;

    /// <summary>Called when the tutorial counts as complete.</summary>
    public TutorialCompleteEvent? _TutorialCompleteEvent;

    /// <summary>Called when the tutorial has ended, complete or not.</summary>
    public WaitEndEvent? _WaitEnd;

    private bool mIsTutorialPaused = true;
    private bool mInitShowTutorial;
    private bool mIsShowingTutorial;
    private bool mCompletedTutorial;
    private float mIdleRepeatTimer;
    private bool mBlinkShown;

    /// <summary>Raised with true when a board appears, and with false when a tutorial ends.</summary>
    public static event TutorialDialogShow? OnTutorialDialogShowEvent;

    /// <summary>Raised twice a second with whether blinking elements are visible now.</summary>
    public static event BlinkTextEvent? _BlinkEvent;

    public bool pIsTutorialPaused => mIsTutorialPaused;

    public bool IsShowingTutorial() => mIsShowingTutorial;

    public virtual bool TutorialComplete() => _TutIndexKeyName.Length > 0 && UserState.TutorialComplete(_TutIndexKeyName);

    public virtual void ShowTutorial() => ShowTutorial(0, setExclusive: true);

    /// <summary>Starts the tutorial at its current step, as soon as the board is loaded. The parameters have no effect.</summary>
    public virtual void ShowTutorial(int id, bool setExclusive)
    {
        mInitShowTutorial = true;
        if (mIsShowingTutorial || mDownloadError || (_TutorialDBRes.Length > 0 && mTutorialDBObj == null))
        {
            return;
        }
        _CurrentActiveTutorialObject = Owner;
        UICursorManager.SetCursor(LOADING, showHideSystemCursor: true);
        // Set before the start, because the tutorial can already end during its first step.
        mIsShowingTutorial = true;
        mInitShowTutorial = false;
        PlayTutorial();
    }

    /// <summary>Starts the tutorial if <see cref="ShowTutorial()"/> was called before the board was loaded.</summary>
    public void CanPlayTutorial()
    {
        if (mInitShowTutorial)
        {
            ShowTutorial();
        }
    }

    public virtual void PlayTutorial()
    {
        mIsTutorialPaused = false;
        _TutStartEvent?.Invoke();
        StartTutorialStep();
    }

    /// <summary>Stops the voice-over, and starts no further step until the tutorial is played again.</summary>
    public virtual void PauseTutorial()
    {
        mIsTutorialPaused = true;
        SoundChannel.StopPool(VOICE_POOL);
    }

    /// <summary>Resets the tutorial to its first step.</summary>
    public void InitTutorial(bool isFilterSteps)
    {
        if (isFilterSteps)
        {
            FilterSteps();
        }
        mCurrentTutIndex = 0;
        mCompletedTutorial = false;
        mIsShowingTutorial = false;
    }

    public virtual void DeleteInstance() => Destroy(Owner);

    /// <summary>Ends the current step and the tutorial.</summary>
    public virtual void Exit()
    {
        FinishStep(isLeft: true);
        EnableAllItems();
        End();
    }

    /// <summary>Removes the board, saves the result and destroys the tutorial's object.</summary>
    protected void End()
    {
        OnTutorialDialogShowEvent?.Invoke(false);
        RemoveBoard();
        mTutorialStepHandler = null;
        mIsShowingTutorial = false;
        mIsTutorialPaused = true;
        RestoreUI();
        SaveCompletion();
        _WaitEnd?.Invoke();
        DeleteInstance();
    }

    /// <summary>Called at the end; derived tutorials undo their own changes here.</summary>
    protected virtual void RestoreUI()
    {
    }

    protected override void OnCreated()
    {
        if (_TutorialDBResMobile.Length > 0)
        {
            _TutorialDBRes = _TutorialDBResMobile;
        }
        FilterSteps();
        if (TutorialComplete())
        {
            DeleteInstance();
        }
        else if (_TutorialDBRes.Length > 0)
        {
            string boardName = _TutorialDBRes[(_TutorialDBRes.LastIndexOf('/') + 1)..];
            SetBoardTemplate(ResourceManager.LoadAssetFromResources(boardName, typeof(SceneObject)) as SceneObject);
        }
    }

    protected override void OnStarted() => RequestPairData();

    protected override void OnFrame()
    {
        if (mPairData is not null && !mIsPairDataLoaded)
        {
            mIsPairDataLoaded = true;
            InitializePairDataValues();
        }
        UpdateBlinking();
        if (mIsTutorialPaused || pStep is null || mUiGenericDBObj != null)
        {
            return;
        }
        if (VlxInput.GetKeyDown(KeyCode.Space) && !UIManager.IsTyping())
        {
            SkipVoice();
        }
        UpdateStep();
        // A timed step ends by itself. If it were restarted, one that is longer than the interval would never end.
        if (_CanRepeatOnIdle && !mIsTutorialPaused && pStep is { _StepDetails._StepType: not TutorialStepTypes.STEP_TYPE_TIMED_STEP })
        {
            mIdleRepeatTimer -= Runtime.Current.Time.Delta;
            if (mIdleRepeatTimer < 0f)
            {
                StartTutorialStep();
            }
        }
    }

    protected override void OnLateFrame() => mTutorialStepHandler?.StepLateUpdate();

    protected override void OnEnabled() => mTutorialStepHandler?.SwitchBlinking(true);

    protected override void OnDisabled() => mTutorialStepHandler?.SwitchBlinking(false);

    /// <summary>Removes the board and makes all screens interactive again if the object is destroyed before the tutorial has ended.</summary>
    protected override void OnDestroyed()
    {
        if (mTutorialStepHandler is not null)
        {
            mTutorialStepHandler.Release();
            EnableAllItems();
        }
        RemoveBoard();
        if (ReferenceEquals(_CurrentActiveTutorialObject, Owner))
        {
            _CurrentActiveTutorialObject = null;
        }
    }

    /// <summary>Uses the game's clock, so that all tutorials blink at the same time.</summary>
    private void UpdateBlinking()
    {
        bool isShown = (int)(Runtime.Current.Time.Now / BLINK_SECONDS) % 2 == 0;
        if (mBlinkShown != isShown)
        {
            mBlinkShown = isShown;
            _BlinkEvent?.Invoke(isShown);
        }
    }

    /// <summary>Removes the steps that are meant for another kind of device.</summary>
    private void FilterSteps()
    {
        bool isTouchDevice = VlxInput.IsTouchInput();
        _TutSteps = Array.FindAll(_TutSteps, step => step._IsMobileOnly == step._IsWebOnly || (isTouchDevice ? step._IsMobileOnly : step._IsWebOnly));
    }
}
