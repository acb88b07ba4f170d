using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A lesson that darkens the screens but for what has to be touched: a copy of it lies on the overlay, and the hand comes to
/// tap it. Nothing is locked by that. A lesson that can't go on ends, and begins anew when the player is back in the forest.
/// </summary>
public abstract class SpotlightTutorial<T> : FeatureTutorial<T> where T : SpotlightTutorial<T>
{
    public float _PointerTweenDuration = 2f;

    /// <summary>Darkens everything but the copy.</summary>
    public UIWidget? _Shade;

    private const string TAPPING = "TapAnim";

    /// <summary>For so many seconds a step waits for something to touch that isn't there.</summary>
    private const float PATIENCE = 3f;

    /// <summary>How far from the middle the finger taps, as a share of the height.</summary>
    private const float TIP = 0.2f;

    private readonly Dictionary<UIBase, WidgetState> mResting = [];
    private readonly List<ScrollView> mStopped = [];
    private GraphPlayer? mPointerAnimator;
    private WidgetMirror? mTargetClone;
    private HubState mPlace;
    private Vector2 mPointerStart;
    private float mPointerTime;
    private float mMissingTime;

    /// <summary>What has to be touched, or is explained.</summary>
    protected abstract UIWidget? pLit { get; }

    /// <summary>What the present step asks for is still on its way.</summary>
    protected virtual bool pIsComing => StateManager.pInstance != null && StateManager.pInstance.pState != mPlace;

    /// <summary>Lets something take no input as long as the lesson lasts.</summary>
    public void LetRest(UIBase? element)
    {
        if (element != null)
        {
            mResting.TryAdd(element, element.pState);
            element.pState = WidgetState.DISABLED;
        }
    }

    /// <summary>Keeps a list from being scrolled as long as the lesson lasts.</summary>
    public void HoldStill(ScrollView? list)
    {
        if (list != null && list.Enabled)
        {
            mStopped.Add(list);
            list.Enabled = false;
        }
    }

    /// <summary>Whether the lesson goes on at a place of the hub to which the player has gone.</summary>
    protected abstract bool LeadsTo(HubState place);

    protected override void OnCreated()
    {
        base.OnCreated();
        mPointerAnimator = _Pointer.Transform.ChildCount > 0 ? _Pointer.Transform.ChildAt(0).Get<GraphPlayer>() : null;
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged += OnPlaceChanged;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        StartRoutine(ShowTarget());
    }

    protected override void OnDestroyed()
    {
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnPlaceChanged;
        }
        foreach ((UIBase element, WidgetState state) in mResting)
        {
            if (element != null)
            {
                element.pState = state;
            }
        }
        mStopped.FindAll(static list => list != null).ForEach(static list => list.Enabled = true);
        base.OnDestroyed();
    }

    protected override void PrepareStep(string step)
    {
        mPlace = StateManager.pInstance == null ? HubState.NONE : StateManager.pInstance.pState;
        mMissingTime = 0f;
        Darken();
    }

    private void OnPlaceChanged(HubState place, List<object?> parameters)
    {
        // In the forest it has just begun.
        if (place is not (HubState.MAIN or HubState.SCENE_TRANSITION) && !LeadsTo(place))
        {
            DeleteInstance();
        }
    }

    /// <summary>Follows what is lit when the frame has put everything into its place.</summary>
    private IEnumerator ShowTarget()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            if (pIsTutorialPaused || pStep is not { } step)
            {
                Darken();
                continue;
            }
            UIWidget? target = pLit;
            bool isThere = target != null && target.Owner.ActiveInHierarchy && target.pVisibleInHierarchy;
            bool isLit = isThere && (!step.pIsInteractive || IsInReach(target!));
            if (step.pIsInteractive)
            {
                SetTutorialBoardVisible(isLit && step._StepText.GetLocalizedString().Length > 0);
                mMissingTime = isThere || pIsComing ? 0f : mMissingTime + Runtime.Current.Time.Delta;
            }
            if (isLit)
            {
                Light(target!);
            }
            else
            {
                Darken();
            }
            if (mMissingTime > PATIENCE)
            {
                VlxDebug.LogWarning($"{_TutIndexKeyName}: there is nothing to touch in the step {step._Name}. The lesson begins anew next time.");
                DeleteInstance();
                yield break;
            }
        }
    }

    private void Light(UIWidget target)
    {
        ElementRect hand = _Pointer.pRectTransform;
        if (mTargetClone is null || mTargetClone.pOriginal != target)
        {
            Darken();
            LieAbove(target);
            mTargetClone = new WidgetMirror(target, pOverlay);
            Rect overlay = pOverlay.pRectTransform.LocalRect;
            mPointerStart = new Vector2((overlay.Width / 2f) + hand.Size.X, overlay.Y);
            UIBase.SetVisible(_Shade, visible: true);
            _Pointer.pVisible = true;
            hand.SiblingIndex = int.MaxValue;
        }
        mTargetClone.Follow();
        mPointerTime += Runtime.Current.Time.Delta;
        float way = _PointerTweenDuration > 0f ? Math.Min(1f, mPointerTime / _PointerTweenDuration) : 1f;
        hand.AnchoredPosition = Vector2.Lerp(mPointerStart, PlaceHand(mTargetClone.pMiddle, mTargetClone.pSize.Y), EaseCurve.EaseInOutQuad(0f, 1f, way));
        // What is only explained can't be used yet.
        Tap(way >= 1f && pStep is { pIsInteractive: true });
    }

    /// <summary>Where the hand taps: its finger points at the lower half from below, or at the upper half from above where there is no room.</summary>
    private Vector2 PlaceHand(Vector2 middle, float height)
    {
        float length = _Pointer.pSize.Y;
        float way = Math.Min(height * TIP, length * TIP) + (length / 2f);
        bool isBelow = middle.Y - way - (length / 2f) >= pOverlay.pRectTransform.LocalRect.Y;
        _Pointer.pLocalScale = new Vector3(1f, isBelow ? 1f : -1f, 1f);
        return middle + new Vector2(0f, isBelow ? -way : way);
    }

    /// <summary>Whether a tap would reach a widget, if it weren't for the board.</summary>
    private bool IsInReach(UIWidget target)
    {
        SceneObject? top = Runtime.Current.Pointer.CastTop(ScreenPlaces.MiddleOf(target.pRectTransform)).Target;
        return top != null && (top.Transform.IsBelow(target.Transform) || (pBoard != null && top.Transform.IsBelow(pBoard.Transform)));
    }

    private void Darken()
    {
        mTargetClone?.Remove();
        mTargetClone = null;
        mPointerTime = 0f;
        Tap(false);
        _Pointer.pVisible = false;
        UIBase.SetVisible(_Shade, visible: false);
    }

    private void Tap(bool isTapping)
    {
        if (mPointerAnimator != null)
        {
            mPointerAnimator.SetBool(TAPPING, isTapping);
        }
    }
}
