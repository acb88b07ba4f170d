using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A lesson whose hand lies right beside what has to be touched, and follows it. One that can't go on ends, and begins anew
/// when the player is back in the forest.
/// </summary>
public abstract class HandTutorial<T> : FeatureTutorial<T> where T : HandTutorial<T>
{
    private const string TAPPING = "TapAnim";
    private const string GEAR = "PfUILoadingGears";

    /// <summary>For so many seconds a step waits for something to touch that isn't there, when no gear turns and no question is open.</summary>
    private const float PATIENCE = 3f;

    /// <summary>How much of the finger lies on what it shows, as a share of the hand.</summary>
    private const float TIP = 0.2f;

    /// <summary>What the lesson holds, with the state that each gets back.</summary>
    private readonly Dictionary<UIBase, WidgetState> mHeld = [];
    private readonly List<ScrollView> mStopped = [];
    private UIWidget? mShown;
    private float mShownTime;
    private float mMissingTime;

    /// <summary>What has to be touched.</summary>
    protected UIWidget? pShown
    {
        get => mShown;
        set
        {
            mShown = value;
            mShownTime = 0f;
            mMissingTime = 0f;
            _Pointer.pVisible = false;
        }
    }

    /// <summary>Seconds until the hand comes.</summary>
    protected virtual float pDelay => 0f;

    /// <summary>The hand lies below what it shows, and points up.</summary>
    protected virtual bool pIsBelow => false;

    /// <summary>The present step has something to touch.</summary>
    protected virtual bool pHasTarget => pStep is { pIsInteractive: true };

    /// <summary>Holds something in a state until the lesson is over, or lets go of it.</summary>
    /// <param name="after">What it gets back, for what has just changed; otherwise the state that it had before.</param>
    public void Hold(UIBase? element, WidgetState state, WidgetState? after = null)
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

    /// <summary>Gives back all that the lesson has held.</summary>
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
        StartRoutine(Point());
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

    private void OnPlaceChanged(HubState place, List<object?> parameters)
    {
        // In the forest it has just begun.
        if (this != null && place is not (HubState.MAIN or HubState.SCENE_TRANSITION) && !LeadsTo(place))
        {
            OnLeft();
        }
    }

    /// <summary>Follows what is shown when the frame has put everything into its place.</summary>
    private IEnumerator Point()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            if (pIsTutorialPaused || pStep is not { } step)
            {
                _Pointer.pVisible = false;
                continue;
            }
            float seconds = Runtime.Current.Time.Delta;
            bool isThere = mShown != null && mShown.Owner.ActiveInHierarchy && mShown.pVisibleInHierarchy;
            bool isInReach = isThere && mShown!.pInteractableInHierarchy && IsInReach(mShown);
            mShownTime = isInReach ? mShownTime + seconds : 0f;
            _Pointer.pVisible = pHasTarget && isInReach && mShownTime >= pDelay;
            if (_Pointer.pVisible)
            {
                LieAbove(mShown!);
                PlacePointer(mShown!);
            }
            if (!pHasTarget)
            {
                continue;
            }
            SetTutorialBoardVisible(isInReach && step._StepText.GetLocalizedString().Length > 0);
            mMissingTime = isThere || UI._GlobalExclusiveUI is UIGenericDB or UIErrorHandler || Finder.ByName(GEAR) != null ? 0f : mMissingTime + seconds;
            if (mMissingTime > PATIENCE)
            {
                OnMissing();
            }
        }
    }

    /// <summary>Puts the hand right above what it shows, or below where it is to lie there or has no room above.</summary>
    private void PlacePointer(UIWidget target)
    {
        Rect seen = target.pRectTransform.WorldRect;
        Vector2 middle = PlaceOf(target);
        float way = ((_Pointer.pSize.Y + seen.Height) / 2f) - (TIP * _Pointer.pSize.Y);
        bool isBelow = pIsBelow || middle.Y + way + (_Pointer.pSize.Y / 2f) > pOverlay.pRectTransform.LocalRect.Top;
        _Pointer.pLocalScale = new Vector3(1f, isBelow ? -1f : 1f, 1f);
        _Pointer.pRectTransform.AnchoredPosition = middle + new Vector2(0f, isBelow ? -way : way);
        GraphPlayer? motion = _Pointer.GetBelow<GraphPlayer>();
        if (motion != null)
        {
            motion.SetBool(TAPPING, true);
        }
    }

    /// <summary>Whether a tap would reach a widget, if it weren't for the board.</summary>
    private bool IsInReach(UIWidget target)
    {
        SceneObject? top = Runtime.Current.Pointer.CastTop(ScreenPlaces.MiddleOf(target.pRectTransform)).Target;
        return top != null && (top.Transform.IsBelow(target.Transform) || (pBoard != null && top.Transform.IsBelow(pBoard.Transform)));
    }
}
