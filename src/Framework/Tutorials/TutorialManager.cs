using Veltrix.Inputs;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Tutorials;

/// <summary>
/// A lesson: it leads through its steps one by one, each with a text on the board, a voice, and a handler that watches for
/// its end. The player's place in it is kept at the services. It begins with <see cref="PlayTutorial"/> or
/// <see cref="ShowTutorial()"/>, and its object goes when it is over.
/// </summary>
public partial class TutorialManager : VlxBehaviour
{
    private const string ARROW = "Arrow";
    private const string LOADING = "Loading";
    private const float BLINK_SECONDS = 0.5f;

    /// <summary>Switches everything off that lessons write.</summary>
    public static bool _Save = true;

    /// <summary>The lesson that was shown last.</summary>
    public static SceneObject? _CurrentActiveTutorialObject;

    /// <summary>The group that holds the player's place in the lesson.</summary>
    public string _PairDataKey = "Tutorial";

    /// <summary>The name under which the place is kept, and that the lesson is done. Without one it can be played for ever.</summary>
    public string _TutIndexKeyName = "";

    public TutorialStep[] _TutSteps = [];

    /// <summary>A step begins anew when nothing has happened for a while.</summary>
    public bool _CanRepeatOnIdle = true;

    public float _IdleRepeatInterval = 30f;
    public bool _IsSavedStepToBeLoaded = true;
    public Vector2 _TutorialBoardPos;
    public LocaleString _TutorialDBHeader = new("Tutorial");
    public string _TutorialDBResMobile = "";

    /// <summary>The board's template; empty for a lesson without texts.</summary>
    public string _TutorialDBRes = "RS_DATA/PfUiTutMsgDB.movara3d/PfUiTutMsgDB";

    /// <summary>The name under which is kept how often the lesson was shown.</summary>
    public string _RecordIdxName = "";

    /// <summary>A lesson that was shown so often counts as done.</summary>
    public int _MaxTimesToBeShown = 1;

    public LocaleString _CloseMessage = new("Do you want to skip tutorial?");

    public Action? _TutStartEvent;
    public StepStartedEvent? _StepStartedEvent;
    public StepEndedEvent? _StepEndedEvent;

    /// <summary>The lesson counts as done.</summary>
    public TutorialCompleteEvent? _TutorialCompleteEvent;

    /// <summary>The lesson is over, whether it is done or not.</summary>
    public WaitEndEvent? _WaitEnd;

    private bool mIsTutorialPaused = true;
    private bool mInitShowTutorial;
    private bool mIsShowingTutorial;
    private bool mCompletedTutorial;
    private float mIdleRepeatTimer;
    private bool mBlinkShown;

    /// <summary>A board has appeared (true), or a lesson has ended.</summary>
    public static event TutorialDialogShow? OnTutorialDialogShowEvent;

    /// <summary>Told twice a second whether what blinks is to be seen.</summary>
    public static event BlinkTextEvent? _BlinkEvent;

    public bool pIsTutorialPaused => mIsTutorialPaused;

    public bool IsShowingTutorial() => mIsShowingTutorial;

    public virtual bool TutorialComplete() => _TutIndexKeyName.Length > 0 && UserState.TutorialComplete(_TutIndexKeyName);

    public virtual void ShowTutorial() => ShowTutorial(0, setExclusive: true);

    /// <summary>Plays the lesson from its present step, as soon as there is a board.</summary>
    public virtual void ShowTutorial(int id, bool setExclusive)
    {
        mInitShowTutorial = true;
        if (mIsShowingTutorial || mDownloadError || (_TutorialDBRes.Length > 0 && mTutorialDBObj == null))
        {
            return;
        }
        _CurrentActiveTutorialObject = Owner;
        UICursorManager.SetCursor(LOADING, showHideSystemCursor: true);
        // Whatever ends the lesson in its first step has to find it shown.
        mIsShowingTutorial = true;
        mInitShowTutorial = false;
        PlayTutorial();
    }

    /// <summary>Shows the lesson if somebody has asked for it.</summary>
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

    /// <summary>Lets no further step begin until the lesson is played again.</summary>
    public virtual void PauseTutorial()
    {
        mIsTutorialPaused = true;
        SoundChannel.StopPool(VOICES);
    }

    /// <summary>Begins the lesson from its first step.</summary>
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

    /// <summary>Ends the lesson.</summary>
    public virtual void Exit()
    {
        FinishStep(isLeft: true);
        EnableAllItems();
        End();
    }

    /// <summary>What follows when the last step has been left: the board goes, the lesson is noted, and its object goes, too.</summary>
    protected void End()
    {
        OnTutorialDialogShowEvent?.Invoke(false);
        RemoveBoard();
        mTutorialStepHandler = null;
        mIsShowingTutorial = false;
        mIsTutorialPaused = true;
        RestoreUI();
        NoteShown();
        _WaitEnd?.Invoke();
        DeleteInstance();
    }

    /// <summary>Gives back what a lesson of its own kind has changed.</summary>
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
            string board = _TutorialDBRes[(_TutorialDBRes.LastIndexOf('/') + 1)..];
            TakeBoard(ResourceManager.LoadAssetFromResources(board, typeof(SceneObject)) as SceneObject);
        }
    }

    protected override void OnStarted() => RequestPairData();

    protected override void OnFrame()
    {
        if (mPairData is not null && !mIsPairDataTaken)
        {
            mIsPairDataTaken = true;
            InitializePairDataValues();
        }
        Blink();
        if (mIsTutorialPaused || pStep is null || mUiGenericDBObj != null)
        {
            return;
        }
        if (VlxInput.GetKeyDown(KeyCode.Space) && !UIManager.IsTyping())
        {
            SkipVoice();
        }
        UpdateStep();
        // A timed step waits for nobody; begun anew, a long one would never end.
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

    /// <summary>A lesson whose object is taken away in the middle leaves neither a board nor dead buttons.</summary>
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

    /// <summary>All lessons blink by the same clock.</summary>
    private void Blink()
    {
        bool isShown = (int)(Runtime.Current.Time.Now / BLINK_SECONDS) % 2 == 0;
        if (mBlinkShown != isShown)
        {
            mBlinkShown = isShown;
            _BlinkEvent?.Invoke(isShown);
        }
    }

    /// <summary>Drops the steps that are meant for another kind of device.</summary>
    private void FilterSteps()
    {
        bool isTouched = VlxInput.IsTouchInput();
        _TutSteps = Array.FindAll(_TutSteps, step => step._IsMobileOnly == step._IsWebOnly || (isTouched ? step._IsMobileOnly : step._IsWebOnly));
    }
}
