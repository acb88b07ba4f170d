using Veltrix.Tweening;

namespace Veltrix.Ui;

/// <summary>Turns a grid menu into pages: after a drag, a turn of the wheel or a press on an arrow the content comes to rest on a whole page.</summary>
public class PageFlip : Component, IBeginDragHandler, IEndDragHandler, IScrollHandler
{
    public Action<int>? OnPageCountUpdated;
    public Action<int>? OnPageChange;
    public UIWidget? _Previous;
    public UIWidget? _Next;

    /// <summary>The seconds in which the content moves to its page.</summary>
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
    private WheelTurns mWheel;

    public int pTotalPage { get; private set; }

    public int pCurrentPage { get; private set; }

    /// <summary>Binds the pages to the menu's scroll view, which then moves only to whole pages.</summary>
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

    /// <summary>Counts the pages anew; before the first frame there is nothing to count by.</summary>
    public void UpdatePageCount()
    {
        if (!mIsMeasured)
        {
            return;
        }
        int items = 0;
        foreach (Transform child in mContent)
        {
            items += child.Owner.IsActive ? 1 : 0;
        }
        Vector2 pitch = mGridLayoutGroup!.CellSize + mGridLayoutGroup.Spacing;
        float length = (mIsHorizontal ? pitch.X : pitch.Y) * items / Math.Max(1, mGridLayoutGroup.Count);
        pTotalPage = Math.Max(1, (int)MathF.Ceiling(length / mPageSize));
        OnPageCountUpdated?.Invoke(pTotalPage);
        GoTo(Math.Clamp(pCurrentPage, 1, pTotalPage));
    }

    /// <summary>Moves to a page; the first is 1.</summary>
    public void GoTo(int pageNumber)
    {
        float way = mPageSize * (pageNumber - 1);
        Vector3 target = mContentInitialPosition + (mIsHorizontal ? new Vector3(-way, 0f, 0f) : new Vector3(0f, way, 0f));
        Tween.Stop(mContent.Owner);
        Tween.MoveLocalTo(mContent.Owner, mContent.LocalPosition, target, new TweenParam(_SnapDuration));
        pCurrentPage = pageNumber;
        UpdateArrows();
        OnPageChange?.Invoke(pageNumber);
    }

    /// <summary>A content that still comes to rest follows the pointer from here on.</summary>
    public void OnBeginDrag(PointerEvent eventData) => Tween.Stop(mContent.Owner);

    public void OnEndDrag(PointerEvent eventData)
    {
        if (!mIsMeasured)
        {
            return;
        }
        float way = mIsHorizontal ? mContentInitialPosition.X - mContent.LocalPosition.X : mContent.LocalPosition.Y - mContentInitialPosition.Y;
        GoTo(Math.Clamp((int)MathF.Round(way / mPageSize), 0, pTotalPage - 1) + 1);
    }

    public void OnScroll(PointerEvent pointer)
    {
        int page = Math.Clamp(pCurrentPage + mWheel.Take(pointer, mIsHorizontal), 1, Math.Max(1, pTotalPage));
        if (mIsMeasured && page != pCurrentPage)
        {
            GoTo(page);
        }
    }

    // The arrows are no items of the menu, so it passes on to them what its items inherit.
    public void OnMenuVisibleChanged(bool visible)
    {
        ForArrows(arrow => arrow.OnParentSetVisible(visible));
    }

    public void OnMenuStateChanged(WidgetState state)
    {
        ForArrows(arrow => arrow.OnParentSetState(state));
    }

    protected override void OnStarted()
    {
        mContentInitialPosition = mContent.LocalPosition;
        UIMenu? menu = Get<UIMenu>();
        ForArrows(arrow =>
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
        ForArrows(arrow => arrow.pVisible = pTotalPage > 1);
        _Next.pState = pCurrentPage < pTotalPage ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        _Previous.pState = pCurrentPage < 2 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    private void ForArrows(Action<UIWidget> act)
    {
        if (_Previous != null)
        {
            act(_Previous);
        }
        if (_Next != null)
        {
            act(_Next);
        }
    }
}
