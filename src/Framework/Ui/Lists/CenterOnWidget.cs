namespace Veltrix.Ui;

/// <summary>Scrolls a strip of items so that the one nearest to the centre stops there after a drag. The mouse wheel moves to the next item.</summary>
public class CenterOnWidget : Component, IBeginDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>Raised every frame with the index of the centred item, by every strip that is not being dragged.</summary>
    public static event Action<int>? mPageChangeCallBack;

    /// <summary>Element from which the positions of items in a vertical strip are measured.</summary>
    public ElementRect? _CenterToCompare;

    public GridLayout? _ProxyContent;
    public float _ScrollSpeed = 10f;

    /// <summary>The element that contains the items; null until they have been measured.</summary>
    protected ElementRect? mProxyRectTransform;

    /// <summary>For each item, how far the content has moved when the item is at the centre.</summary>
    protected float[] mDistancesToCenter = [];

    protected bool mDragging;
    protected int mCurrentItemIndex;

    /// <summary>Position at which the content will stop.</summary>
    protected float mDestinationPosition;

    private const float CACHE_DELAY_SECONDS = 0.5f;

    private Routine? mCaching;
    private WheelSteps mWheel;

    protected int mChildCount => mDistancesToCenter.Length;

    public virtual void StartDrag() => mDragging = true;

    public virtual void EndDrag()
    {
        mDragging = false;
        if (mChildCount > 0)
        {
            GoToNearestItem();
            mPageChangeCallBack?.Invoke(mCurrentItemIndex);
        }
    }

    /// <summary>Measures the items again after a short delay, when their layout is final.</summary>
    public void UpdateCache()
    {
        if (IsActiveAndEnabled)
        {
            StopRoutine(mCaching);
            mCaching = StartRoutine(CacheValues());
        }
    }

    // Called for drags that start beside the items. The menu receives drags on items and passes them on.
    void IBeginDragHandler.OnBeginDrag(PointerEvent pointer) => StartDrag();

    void IEndDragHandler.OnEndDrag(PointerEvent pointer) => EndDrag();

    void IScrollHandler.OnScroll(PointerEvent pointer)
    {
        int steps = mWheel.ReadSteps(pointer, isHorizontal: true);
        if (mChildCount > 0)
        {
            GoToItem(Math.Clamp(mCurrentItemIndex + steps, 0, mChildCount - 1));
        }
    }

    protected override void OnStarted()
    {
        if (TryGet(out ScrollView? view))
        {
            view.WheelStep = 0f;
        }
    }

    protected override void OnFrame()
    {
        if (mDragging || mChildCount == 0 || mProxyRectTransform == null)
        {
            return;
        }
        Vector2 position = mProxyRectTransform.AnchoredPosition;
        float factor = Math.Min(1f, Runtime.Current.Time.Delta * _ScrollSpeed);
        mProxyRectTransform.AnchoredPosition = position with { X = float.Lerp(position.X, mDestinationPosition, factor) };
        mPageChangeCallBack?.Invoke(mCurrentItemIndex);
    }

    protected virtual void GoToItem(int index)
    {
        mCurrentItemIndex = index;
        mDestinationPosition = -mDistancesToCenter[index];
    }

    private IEnumerator CacheValues()
    {
        yield return Wait.Seconds(CACHE_DELAY_SECONDS);
        if (_ProxyContent == null)
        {
            yield break;
        }
        mProxyRectTransform = (ElementRect)_ProxyContent.Transform;
        mDistancesToCenter = new float[mProxyRectTransform.ChildCount];
        for (int i = 0; i < mDistancesToCenter.Length; i++)
        {
            mDistancesToCenter[i] = _ProxyContent.FillsColumns && _CenterToCompare != null
                ? Math.Abs(_CenterToCompare.LocalPosition.Y - mProxyRectTransform.ChildAt(i).LocalPosition.Y)
                : _ProxyContent.CellSize.X * i;
        }
        EndDrag();
    }

    private void GoToNearestItem()
    {
        float scrolledDistance = Math.Abs(mProxyRectTransform!.AnchoredPosition.X);
        int next = Array.FindIndex(mDistancesToCenter, distance => distance > scrolledDistance);
        if (next < 0)
        {
            GoToItem(mChildCount - 1);
            return;
        }
        bool isNextNearer = scrolledDistance > mDistancesToCenter[next] - (_ProxyContent!.CellSize.X / 2f);
        GoToItem(isNextNearer ? next : Math.Max(0, next - 1));
    }
}
