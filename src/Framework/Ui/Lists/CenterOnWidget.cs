namespace Veltrix.Ui;

/// <summary>Eases a strip of items so that the one nearest the centre comes to rest there after a drag; the wheel brings the next one.</summary>
public class CenterOnWidget : Component, IBeginDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>Told every frame which item lies at the centre of whichever strip is at rest.</summary>
    public static event Action<int>? mPageChangeCallBack;

    /// <summary>What the items of a vertical strip are measured from.</summary>
    public ElementRect? _CenterToCompare;

    public GridLayout? _ProxyContent;
    public float _ScrollSpeed = 10f;

    /// <summary>The content's rectangle; none before the items were measured.</summary>
    protected ElementRect? mProxyRectTransform;

    /// <summary>How far the content has moved when each item lies at the centre.</summary>
    protected float[] mDistancesToCenter = [];

    protected bool mDragging;
    protected int mCurrentItemIndex;

    /// <summary>Where the content comes to rest.</summary>
    protected float mDestinationPosition;

    private const float CACHE_DELAY = 0.5f;

    private Routine? mCaching;
    private WheelTurns mWheel;

    protected int mChildCount => mDistancesToCenter.Length;

    public virtual void StartDrag() => mDragging = true;

    public virtual void EndDrag()
    {
        mDragging = false;
        if (mChildCount > 0)
        {
            FindCenter();
            mPageChangeCallBack?.Invoke(mCurrentItemIndex);
        }
    }

    /// <summary>Measures the items anew once they have settled.</summary>
    public void UpdateCache()
    {
        if (IsActiveAndEnabled)
        {
            StopRoutine(mCaching);
            mCaching = StartRoutine(CacheValues());
        }
    }

    // Drags on an item reach the menu, which passes them on; these begin beside the items.
    void IBeginDragHandler.OnBeginDrag(PointerEvent pointer) => StartDrag();

    void IEndDragHandler.OnEndDrag(PointerEvent pointer) => EndDrag();

    void IScrollHandler.OnScroll(PointerEvent pointer)
    {
        int steps = mWheel.Take(pointer, isHorizontal: true);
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
        Vector2 place = mProxyRectTransform.AnchoredPosition;
        float factor = Math.Min(1f, Runtime.Current.Time.Delta * _ScrollSpeed);
        mProxyRectTransform.AnchoredPosition = place with { X = float.Lerp(place.X, mDestinationPosition, factor) };
        mPageChangeCallBack?.Invoke(mCurrentItemIndex);
    }

    protected virtual void GoToItem(int index)
    {
        mCurrentItemIndex = index;
        mDestinationPosition = -mDistancesToCenter[index];
    }

    private IEnumerator CacheValues()
    {
        yield return Wait.Seconds(CACHE_DELAY);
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

    private void FindCenter()
    {
        float way = Math.Abs(mProxyRectTransform!.AnchoredPosition.X);
        int next = Array.FindIndex(mDistancesToCenter, distance => distance > way);
        if (next < 0)
        {
            GoToItem(mChildCount - 1);
            return;
        }
        bool isNextNearer = way > mDistancesToCenter[next] - (_ProxyContent!.CellSize.X / 2f);
        GoToItem(isNextNearer ? next : Math.Max(0, next - 1));
    }
}
