using Veltrix.Tweening;

namespace Veltrix.Ui;

/// <summary>Divides a grid menu into pages: after a drag, a turn of the wheel or a click on an arrow, the content stops at a whole page.</summary>
public class PageFlip : Component, IBeginDragHandler, IEndDragHandler, IScrollHandler
{
    public Action<int>? OnPageCountUpdated;
    public Action<int>? OnPageChange;
    public UIWidget? _Previous;
    public UIWidget? _Next;

    /// <summary>Seconds in which the content moves to a page.</summary>
    public float _SnapDuration = 0.5f;

    private readonly UIEvents mEventReceiver = new();
    private bool mInitialized;
    private bool mIsMeasured;
    private bool mWidgetsInitialised;
    private bool mIsHorizontal;
    private ElementRect? mViewport;
    private ElementRect mContent;
    private Vector3 mContentInitialPosition;
    private GridLayout? mGridLayoutGroup;
    private float mPageSize;
    private WheelSteps mWheel;

    public int pTotalPage { get; private set; }

    public int pCurrentPage { get; private set; }

    /// <summary>Connects the pages to the menu's scroll view, which then stops only at whole pages.</summary>
    public void Initialize(ScrollView scrollRect)
    {
        if (!mInitialized)
        {
            mInitialized = true;
            mEventReceiver.OnClick += OnArrowClicked;
        }
        mContent = scrollRect.Content!;
        scrollRect.Limit = ScrollLimit.Unlimited;
        scrollRect.HasInertia = false;
        scrollRect.WheelStep = 0f;
        if (scrollRect.IsHorizontal && scrollRect.IsVertical)
        {
            VlxDebug.LogError("Page flip doesn't work as expected if scroll rect is movable in both horizontal and vertical", 0);
        }
        mIsHorizontal = scrollRect.IsHorizontal;
        mGridLayoutGroup = GetBelow<GridLayout>(includeInactive: true);
        mViewport = scrollRect.Viewport;
    }

    /// <summary>Counts the pages again. Does nothing before the first frame, because the page size is not known yet.</summary>
    public void UpdatePageCount()
    {
        if (!mIsMeasured)
        {
            return;
        }
        int itemCount = 0;
        foreach (Transform child in mContent)
        {
            itemCount += child.Owner.IsActive ? 1 : 0;
        }
        Vector2 cellStep = mGridLayoutGroup!.CellSize + mGridLayoutGroup.Spacing;
        float length = (mIsHorizontal ? cellStep.X : cellStep.Y) * itemCount / Math.Max(1, mGridLayoutGroup.Count);
        pTotalPage = Math.Max(1, (int)MathF.Ceiling(length / mPageSize));
        OnPageCountUpdated?.Invoke(pTotalPage);
        GoTo(Math.Clamp(pCurrentPage, 1, pTotalPage));
    }

    /// <summary>Moves to a page; the first is 1.</summary>
    public void GoTo(int pageNumber)
    {
        float distance = mPageSize * (pageNumber - 1);
        Vector3 target = mContentInitialPosition + (mIsHorizontal ? new Vector3(-distance, 0f, 0f) : new Vector3(0f, distance, 0f));
        Tween.Stop(mContent.Owner);
        Tween.MoveLocalTo(mContent.Owner, mContent.LocalPosition, target, new TweenParam(_SnapDuration));
        pCurrentPage = pageNumber;
        UpdateArrows();
        OnPageChange?.Invoke(pageNumber);
    }

    /// <summary>Stops a movement to a page, so that the content follows the pointer.</summary>
    public void OnBeginDrag(PointerEvent eventData) => Tween.Stop(mContent.Owner);

    public void OnEndDrag(PointerEvent eventData)
    {
        if (!mIsMeasured)
        {
            return;
        }
        float distance = mIsHorizontal ? mContentInitialPosition.X - mContent.LocalPosition.X : mContent.LocalPosition.Y - mContentInitialPosition.Y;
        GoTo(Math.Clamp((int)MathF.Round(distance / mPageSize), 0, pTotalPage - 1) + 1);
    }

    public void OnScroll(PointerEvent pointer)
    {
        int page = Math.Clamp(pCurrentPage + mWheel.ReadSteps(pointer, mIsHorizontal), 1, Math.Max(1, pTotalPage));
        if (mIsMeasured && page != pCurrentPage)
        {
            GoTo(page);
        }
    }

    // The arrows are not items of the menu, so it has to pass its visibility and state on to them.
    public void OnMenuVisibleChanged(bool visible)
    {
        ForEachArrow(arrow => arrow.OnParentSetVisible(visible));
    }

    public void OnMenuStateChanged(WidgetState state)
    {
        ForEachArrow(arrow => arrow.OnParentSetState(state));
    }

    protected override void OnStarted()
    {
        mContentInitialPosition = mContent.LocalPosition;
        UIMenu? menu = Get<UIMenu>();
        ForEachArrow(arrow =>
        {
            arrow.pEventTarget = mEventReceiver;
            arrow.Initialize(menu, null);
        });
        mWidgetsInitialised = true;
        if (mGridLayoutGroup == null || mViewport == null)
        {
            VlxDebug.LogError("Cannot use page flip without a grid layout group!", 0);
            UpdateArrows();
            return;
        }
        mPageSize = mIsHorizontal ? mViewport.Size.X : mViewport.Size.Y;
        mIsMeasured = mPageSize > 0f;
        pCurrentPage = 1;
        UpdatePageCount();
        // The menu opens at its page instead of moving there.
        Tween.Complete(mContent.Owner);
    }

    private void OnArrowClicked(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _Previous)
        {
            GoTo(pCurrentPage - 1);
        }
        else if (widget == _Next)
        {
            GoTo(pCurrentPage + 1);
        }
    }

    private void UpdateArrows()
    {
        if (!mWidgetsInitialised || _Previous == null || _Next == null)
        {
            return;
        }
        ForEachArrow(arrow => arrow.pVisible = pTotalPage > 1);
        _Next.pState = pCurrentPage < pTotalPage ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        _Previous.pState = pCurrentPage < 2 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    private void ForEachArrow(Action<UIWidget> action)
    {
        if (_Previous != null)
        {
            action(_Previous);
        }
        if (_Next != null)
        {
            action(_Next);
        }
    }
}
