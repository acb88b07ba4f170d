using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A tutorial on the game's own screens, with a hand that shows what to touch. The player can leave at any time: a tutorial that
/// can't continue ends, restores what it has locked, and starts over when the player is back in the forest.
/// </summary>
public abstract class PointerTutorial : Veltrix.Tutorials.TutorialManager
{
    /// <summary>The hand that shows what to touch.</summary>
    public UIWidget _Pointer = null!;

    private const string TAPPING = "TapAnim";
    private const string LOADING_GEAR = "PfUILoadingGears";

    /// <summary>Lowest sorting order of a tutorial's overlay.</summary>
    private const int MIN_SORTING_ORDER = 12000;

    /// <summary>Seconds that a step waits for a missing target. The time doesn't count while something is loading or a question is open.</summary>
    private const float TARGET_TIMEOUT_SECONDS = 3f;

    /// <summary>The widgets that the tutorial has locked, with the state to restore.</summary>
    private readonly Dictionary<UIBase, WidgetState> mLockedWidgets = [];
    private readonly List<ScrollView> mLockedLists = [];
    private float mMissingTime;

    /// <summary>The widget that the player has to touch, or that is being explained.</summary>
    public UIWidget? pTarget { get; set; }

    /// <summary>The overlay that contains the hand.</summary>
    protected abstract UI pOverlay { get; }

    /// <summary>Whether the current step waits until the target is touched.</summary>
    protected virtual bool pWaitsForTouch => pStep is { pIsInteractive: true };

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

    /// <summary>Puts a widget into a state until the tutorial ends or <see cref="UnlockAll"/> is called.</summary>
    /// <param name="after">The state to restore; by default the one that the widget had before.</param>
    public void LockWidget(UIBase? element, WidgetState state = WidgetState.DISABLED, WidgetState? after = null)
    {
        if (element != null)
        {
            mLockedWidgets[element] = after ?? mLockedWidgets.GetValueOrDefault(element, element.pState);
            element.pState = state;
        }
    }

    /// <summary>Prevents a list from being scrolled until the tutorial ends or <see cref="UnlockAll"/> is called.</summary>
    public void LockScrolling(ScrollView? list)
    {
        if (list != null && list.Enabled)
        {
            mLockedLists.Add(list);
            list.Enabled = false;
        }
    }

    /// <summary>Restores everything that the tutorial has locked.</summary>
    public void UnlockAll()
    {
        foreach ((UIBase element, WidgetState state) in mLockedWidgets)
        {
            if (element != null)
            {
                element.pState = state;
            }
        }
        mLockedLists.FindAll(static list => list != null).ForEach(static list => list.Enabled = true);
        mLockedWidgets.Clear();
        mLockedLists.Clear();
    }

    /// <summary>Whether the tutorial continues in a hub state that the player has entered.</summary>
    protected abstract bool ContinuesIn(HubState place);

    /// <summary>Shows the hand at a widget, or hides it if null. Called at the end of each frame, when all widgets are in position.</summary>
    protected abstract void ShowHand(UIWidget? shown);

    /// <summary>Only explanations can be read again, not instructions that the player has already followed.</summary>
    protected override bool CanPageBackTo(Veltrix.Tutorials.TutorialStep step) => !step._DisableBoardButtons && base.CanPageBackTo(step);

    /// <summary>Called before a step starts.</summary>
    protected virtual void PrepareStep(string step)
    {
    }

    /// <summary>Called when the player enters a hub state in which the tutorial doesn't continue.</summary>
    protected virtual void OnPlayerLeft() => DeleteInstance();

    /// <summary>Called when a step has waited too long for its target.</summary>
    protected virtual void OnTargetMissing()
    {
        VlxDebug.LogWarning($"{_TutIndexKeyName}: the target of step {GetStepName()} is missing. The tutorial starts again next time.");
        DeleteInstance();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _TutorialCompleteEvent += () => AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, _TutIndexKeyName, pStepIndex);
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged += OnHubStateChanged;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        StartRoutine(WatchTarget());
    }

    protected override void OnDestroyed()
    {
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnHubStateChanged;
        }
        UnlockAll();
        base.OnDestroyed();
    }

    /// <summary>
    /// Moves the overlay, and the message board with it, above the screen that contains the target, even a modal one. Screens that
    /// open later cover them.
    /// </summary>
    protected void BringOverlayAbove(UIWidget target)
    {
        int order = MIN_SORTING_ORDER;
        for (Transform? ancestor = target.Transform; ancestor != null; ancestor = ancestor.Parent)
        {
            Canvas? screen = ancestor.Owner.Get<Canvas>();
            order = Math.Max(order, screen == null ? 0 : screen.SortingOrder);
        }
        SetSortingOrder(pOverlay, order);
        if (pBoard != null && pStep is { pIsInteractive: true })
        {
            SetSortingOrder(pBoard, order);
        }
    }

    protected void SetTapping(bool isTapping)
    {
        GraphPlayer? handAnimation = _Pointer.GetBelow<GraphPlayer>(includeInactive: true);
        if (handAnimation != null)
        {
            handAnimation.SetBool(TAPPING, isTapping);
        }
    }

    private static void SetSortingOrder(UI screen, int order)
    {
        screen.pCanvas.SortingOrder = order;
        screen.Transform.Root.SiblingIndex = int.MaxValue;
    }

    /// <summary>Whether something is loading, or a dialog with a question or an error is open.</summary>
    private static bool IsBlocked() =>
        UI._GlobalExclusiveUI is UIGenericDB or UIErrorHandler
            || Finder.ByName(LOADING_GEAR) != null
            || (StateManager.pInstance != null && StateManager.pInstance.pState == HubState.SCENE_TRANSITION);

    private void OnHubStateChanged(HubState state, List<object?> parameters)
    {
        // The forest is where tutorials start, so entering it doesn't end them.
        if (this != null && state is not (HubState.MAIN or HubState.SCENE_TRANSITION) && !ContinuesIn(state))
        {
            OnPlayerLeft();
        }
    }

    private IEnumerator WatchTarget()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            if (pIsTutorialPaused || pStep is not { } step)
            {
                ShowHand(null);
                continue;
            }
            bool isTargetVisible = pTarget != null && pTarget.Owner.ActiveInHierarchy && pTarget.pVisibleInHierarchy;
            bool isShown = isTargetVisible && (!pWaitsForTouch || IsInReach(pTarget!));
            ShowHand(isShown ? pTarget : null);
            if (pWaitsForTouch)
            {
                SetTutorialBoardVisible(isShown && step._StepText.GetLocalizedString().Length > 0);
                mMissingTime = isTargetVisible || IsBlocked() ? 0f : mMissingTime + Runtime.Current.Time.Delta;
                if (mMissingTime > TARGET_TIMEOUT_SECONDS)
                {
                    OnTargetMissing();
                }
            }
        }
    }

    /// <summary>Whether a tap would reach the widget, ignoring the tutorial's message board.</summary>
    private bool IsInReach(UIWidget target)
    {
        SceneObject? topObject = target.pInteractableInHierarchy
            ? Runtime.Current.Pointer.CastTop(ScreenCoordinates.GetCenter(target.pRectTransform)).Target
            : null;
        return topObject != null
            && (topObject.Transform.IsSameOrBelow(target.Transform) || (pBoard != null && topObject.Transform.IsSameOrBelow(pBoard.Transform)));
    }
}
