using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A lesson on the game's own screens, with a hand that shows what to touch. The player can go elsewhere at any time: a lesson
/// that can't go on ends, gives back what it holds, and begins anew when the player is back in the forest.
/// </summary>
public abstract class PointerTutorial : Veltrix.Tutorials.TutorialManager
{
    /// <summary>The hand.</summary>
    public UIWidget _Pointer = null!;

    private const string TAPPING = "TapAnim";
    private const string GEAR = "PfUILoadingGears";

    /// <summary>The lowest place among all screens at which lessons lie.</summary>
    private const int ORDER = 12000;

    /// <summary>For so many seconds a step waits for something to touch that isn't there, when nothing is loaded and no question is open.</summary>
    private const float PATIENCE = 3f;

    /// <summary>What the lesson holds, with the state that each gets back.</summary>
    private readonly Dictionary<UIBase, WidgetState> mHeld = [];
    private readonly List<ScrollView> mStopped = [];
    private float mMissingTime;

    /// <summary>What has to be touched, or is explained.</summary>
    public UIWidget? pTarget { get; set; }

    /// <summary>The overlay in which the hand lies, whatever a lesson calls it.</summary>
    protected abstract UI pOverlay { get; }

    /// <summary>The present step waits until the target is touched.</summary>
    protected virtual bool pAsksForTouch => pStep is { pIsInteractive: true };

    public override void StartTutorialStep()
    {
        if (!pIsTutorialPaused && pStep is not null)
        {
            AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_STEP, _TutIndexKeyName, pStepIndex);
            mMissingTime = 0f;
            PrepareStep(pStep._Name);
        }
        base.StartTutorialStep();
    }

    /// <summary>Holds something in a state until the lesson is over, or lets go of it.</summary>
    /// <param name="after">What it gets back, for what has just changed; otherwise the state that it had before.</param>
    public void Hold(UIBase? element, WidgetState state = WidgetState.DISABLED, WidgetState? after = null)
    {
        if (element != null)
        {
            mHeld[element] = after ?? mHeld.GetValueOrDefault(element, element.pState);
            element.pState = state;
        }
    }

    /// <summary>Keeps a list from being scrolled.</summary>
    public void HoldStill(ScrollView? list)
    {
        if (list != null && list.Enabled)
        {
            mStopped.Add(list);
            list.Enabled = false;
        }
    }

    /// <summary>Gives back all that the lesson holds.</summary>
    public void LetGo()
    {
        foreach ((UIBase element, WidgetState state) in mHeld)
        {
            if (element != null)
            {
                element.pState = state;
            }
        }
        mStopped.FindAll(static list => list != null).ForEach(static list => list.Enabled = true);
        mHeld.Clear();
        mStopped.Clear();
    }

    /// <summary>Whether the lesson goes on at a place of the hub to which the player has gone.</summary>
    protected abstract bool LeadsTo(HubState place);

    /// <summary>Shows the hand at something; hides it when there is nothing to show. Called each frame, when everything is in its place.</summary>
    protected abstract void ShowHand(UIWidget? shown);

    /// <summary>What the player was told to do is done: only explanations are read again.</summary>
    protected override bool CanReadAgain(Veltrix.Tutorials.TutorialStep step) => !step._DisableBoardButtons && base.CanReadAgain(step);

    /// <summary>What a lesson does of its own before one of its steps begins.</summary>
    protected virtual void PrepareStep(string step)
    {
    }

    /// <summary>The player is where the lesson doesn't lead.</summary>
    protected virtual void OnLeft() => DeleteInstance();

    /// <summary>What has to be touched isn't there.</summary>
    protected virtual void OnMissing()
    {
        VlxDebug.LogWarning($"{_TutIndexKeyName}: there is nothing to touch in the step {GetStepName()}. The lesson begins anew next time.");
        DeleteInstance();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _TutorialCompleteEvent += () => AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, _TutIndexKeyName, pStepIndex);
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged += OnPlaceChanged;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        StartRoutine(Watch());
    }

    protected override void OnDestroyed()
    {
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnPlaceChanged;
        }
        LetGo();
        base.OnDestroyed();
    }

    /// <summary>Puts the overlay, and the board upon it, above the screen that they explain, also above a modal one. What opens later covers them.</summary>
    protected void LieAbove(UIWidget target)
    {
        int order = ORDER;
        for (Transform? part = target.Transform; part != null; part = part.Parent)
        {
            Canvas? screen = part.Owner.Get<Canvas>();
            order = Math.Max(order, screen == null ? 0 : screen.SortingOrder);
        }
        LieAt(pOverlay, order);
        if (pBoard != null && pStep is { pIsInteractive: true })
        {
            LieAt(pBoard, order);
        }
    }

    protected void Tap(bool isTapping)
    {
        GraphPlayer? motion = _Pointer.GetBelow<GraphPlayer>(includeInactive: true);
        if (motion != null)
        {
            motion.SetBool(TAPPING, isTapping);
        }
    }

    private static void LieAt(UI screen, int order)
    {
        screen.pCanvas.SortingOrder = order;
        screen.Transform.Root.SiblingIndex = int.MaxValue;
    }

    /// <summary>Whether the player is being shown that something is on its way, or is asked something.</summary>
    private static bool IsHeldUp() =>
        UI._GlobalExclusiveUI is UIGenericDB or UIErrorHandler || Finder.ByName(GEAR) != null || (StateManager.pInstance != null && StateManager.pInstance.pState == HubState.SCENE_TRANSITION);

    private void OnPlaceChanged(HubState place, List<object?> parameters)
    {
        // In the forest it has just begun.
        if (this != null && place is not (HubState.MAIN or HubState.SCENE_TRANSITION) && !LeadsTo(place))
        {
            OnLeft();
        }
    }

    private IEnumerator Watch()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            if (pIsTutorialPaused || pStep is not { } step)
            {
                ShowHand(null);
                continue;
            }
            bool isThere = pTarget != null && pTarget.Owner.ActiveInHierarchy && pTarget.pVisibleInHierarchy;
            bool isShown = isThere && (!pAsksForTouch || IsInReach(pTarget!));
            ShowHand(isShown ? pTarget : null);
            if (pAsksForTouch)
            {
                SetTutorialBoardVisible(isShown && step._StepText.GetLocalizedString().Length > 0);
                mMissingTime = isThere || IsHeldUp() ? 0f : mMissingTime + Runtime.Current.Time.Delta;
                if (mMissingTime > PATIENCE)
                {
                    OnMissing();
                }
            }
        }
    }

    /// <summary>Whether a tap would reach a widget, if it weren't for the board.</summary>
    private bool IsInReach(UIWidget target)
    {
        SceneObject? top = target.pInteractableInHierarchy ? Runtime.Current.Pointer.CastTop(ScreenPlaces.MiddleOf(target.pRectTransform)).Target : null;
        return top != null && (top.Transform.IsBelow(target.Transform) || (pBoard != null && top.Transform.IsBelow(pBoard.Transform)));
    }
}
