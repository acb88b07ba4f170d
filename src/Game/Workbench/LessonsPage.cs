/*
 * Runs two tutorials on the page, each as a fresh copy of an inactive object. The page first logs
 * in and loads the user's state and money, then offers the start buttons, which are hidden again
 * while a lesson runs. OnStep follows the main lesson: it reports the step and picks the object
 * that the hand points at, and OnFrame moves the hand there. When a copy raises _WaitEnd,
 * ShowStartButtons returns the page to its idle state.
 */
using System.Linq;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Plays a tutorial with every kind of step. Its steps are named after the objects on the page that they are about.</summary>
public class LessonsPage : UI
{
    /// <summary>
    /// Has to equal the name of the tutorial step that waits for the flight, because OnStep
    /// compares the two.
    /// </summary>
    private const string FLIGHT_STEP = "Owl";
    private const string TAPPING_PARAMETER = "TapAnim";
    private const float FLIGHT_SECONDS = 3f;

    /// <summary>Inactive in the page; a copy is made each time it is played.</summary>
    public Veltrix.Tutorials.TutorialManager _Lesson;

    public SceneObject _Overlay;
    public UIWidget _Letter;
    public UIWidget _Owl;
    public UIWidget _Report;
    public UIWidget _Purse;
    public UIButton _BtnBegin;

    /// <summary>The tutorial on a pet's health, copied in the same way.</summary>
    public Veltrix.Pet.PetWeaponTutorial _HealthLesson;
    public UIWidget _HealthPointer;
    public UIButton _BtnHealth;

    /// <summary>Position of the hand relative to the centre of its target.</summary>
    public Vector2 _HandOffset;

    private UIWidget mHand;
    /// <summary>
    /// The object the player has to act on; null hides the hand.
    /// </summary>
    private SceneObject? mHandTarget;
    /// <summary>
    /// The copy being played, which OnStep and Fly use to reach the tutorial.
    /// </summary>
    private Veltrix.Tutorials.TutorialManager? mLesson;

    protected override IEnumerator OnStartedRoutine()
    {
        mHand = Instantiate(_Overlay).Get<UI>()!.pChildWidgets[0];
        _BtnBegin.pVisible = _BtnHealth.pVisible = false;
        _Report.pText = "The guide is on his way...";
        yield return WorkbenchGuest.LogIn();
        if (WorkbenchGuest.pIsReady)
        {
            UserState.Init();
            Money.Init();
            // A failed load also counts as finished, so ready user state with failed money ends
            // the wait. Losing the guest ends it too, so the page can't hang here.
            yield return Wait.While(static () =>
                WorkbenchGuest.pIsReady && !((UserState.pIsReady || UserState.pHasFailed) && (Money.pIsReady || Money.pHasFailed)));
        }
        // Reached after a failed login as well, so the buttons appear in either case.
        ShowStartButtons("Shall we begin?");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _Purse.pText = Money.pIsReady ? $"{Money.pGameCurrency} coins" : "";
        // An exclusive screen hides the hand, which would otherwise point at something the player
        // can't use.
        mHand.pVisible = mHandTarget != null && _GlobalExclusiveUI == null;
        if (mHandTarget != null)
        {
            // Set anew in each frame, so the hand follows a target that moves, such as the letter
            // while it is dragged.
            mHand.pPosition = mHandTarget.Transform.Position + new Vector3(_HandOffset, 0f);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnBegin)
        {
            StartRoutine(StartLesson());
        }
        else if (widget == _BtnHealth)
        {
            StartHealthLesson();
        }
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _Letter)
        {
            _Letter.pRectTransform.AnchoredPosition += eventData.Delta;
        }
    }

    private IEnumerator StartLesson()
    {
        _BtnBegin.pVisible = _BtnHealth.pVisible = false;
        // Asked before the reset, because the result of the earlier run decides whether the copy
        // loads its saved step: a completed lesson starts afresh, an unfinished one goes on.
        bool isCompleted = UserState.TutorialComplete(_Lesson._TutIndexKeyName);
        UserState.ResetTutorial(_Lesson._TutIndexKeyName);
        // The copy is inactive like its source, which leaves time to set its options and handlers
        // before it is activated.
        Veltrix.Tutorials.TutorialManager lesson = mLesson = Instantiate(_Lesson.Owner).Get<Veltrix.Tutorials.TutorialManager>()!;
        lesson._IsSavedStepToBeLoaded = !isCompleted;
        lesson._StepStartedEvent += OnStep;
        lesson._WaitEnd += () => ShowStartButtons("That was the lesson. Once more?");
        lesson.Owner.IsActive = true;
        // Also ends when the guest is lost, since the lesson might then never become ready.
        yield return Wait.While(() => WorkbenchGuest.pIsReady && !lesson.pIsReady);
        lesson.ShowTutorial();
    }

    private void StartHealthLesson()
    {
        _Report.pText = "A pet's health";
        _BtnBegin.pVisible = _BtnHealth.pVisible = false;
        Veltrix.Pet.PetWeaponTutorial lesson = Instantiate(_HealthLesson.Owner).Get<Veltrix.Pet.PetWeaponTutorial>()!;
        mLesson = lesson;
        // This lesson brings its own pointer. OnStep isn't attached, so mHandTarget stays null and
        // the hand stays hidden.
        lesson.mPointerArrow = _HealthPointer;
        lesson._WaitEnd += () => ShowStartButtons("That was the pet's health.");
        lesson.Owner.IsActive = true;
        lesson.ShowTutorial();
    }

    /// <summary>Shows the buttons that start a lesson.</summary>
    private void ShowStartButtons(string report)
    {
        mHandTarget = null;
        _Report.pText = report;
        _BtnBegin.pVisible = _BtnHealth.pVisible = true;
    }

    private void OnStep(int index, string? name)
    {
        TutorialStep step = mLesson!._TutSteps[index];
        _Report.pText = $"Step {index + 1} of {mLesson._TutSteps.Length}";
        // Timed and asynchronous steps go on without the player, so they get no hand even if they
        // are interactive.
        bool hasToAct = step.pIsInteractive && step._StepDetails._StepType is not (TutorialStepTypes.STEP_TYPE_TIMED_STEP or TutorialStepTypes.STEP_TYPE_ASYNC);
        // The step's name is looked up below the page, so renaming an object means renaming its
        // step.
        mHandTarget = hasToAct ? Transform.Find(name!)!.Owner : null;
        mHand.GetBelow<GraphPlayer>()!.SetBool(TAPPING_PARAMETER, true);
        if (name == FLIGHT_STEP)
        {
            StartRoutine(Fly());
        }
    }

    /// <summary>Flies the owl in a circle, and notifies the tutorial when it is back.</summary>
    private IEnumerator Fly()
    {
        ElementRect owl = _Owl.pRectTransform;
        Vector2 home = owl.AnchoredPosition;
        for (float elapsed = 0f; elapsed < FLIGHT_SECONDS; elapsed += Runtime.Current.Time.Delta)
        {
            // One full turn in three seconds: after 0.75 seconds the owl is 300 to the side and
            // 130 up, after 1.5 seconds it is 260 above home.
            float angle = elapsed / FLIGHT_SECONDS * MathF.Tau;
            owl.AnchoredPosition = home + new Vector2(MathF.Sin(angle) * 300f, (1f - MathF.Cos(angle)) * 130f);
            yield return null;
        }
        // The last frame seldom falls exactly on the end of the turn, so the owl is put back
        // precisely.
        owl.AnchoredPosition = home;
        // The tutorial may be gone by the end of the flight.
        if (mLesson != null)
        {
            mLesson.TutorialManagerAsyncMessage("OwlIsBack");
        }
    }
}

/// <summary>Reports how many lanterns are lit as the progress of a tutorial step.</summary>
public class LanternsLit : CustomStepHandlerInterface
{
    public List<UIToggleButton> _Lanterns = [];

    /// <summary>
    /// Counted afresh at each call, so putting a lantern out lowers the progress: two lit of five
    /// gives 2 and 5.
    /// </summary>
    public override TutorialStepProgress GetTutorialStepProgress() => new(_Lanterns.Count(static lantern => lantern.pChecked), _Lanterns.Count);
}
