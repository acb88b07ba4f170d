namespace Veltrix.Ui;

/// <summary>Eases a strip of items so that the one nearest the centre comes to rest there after a drag.</summary>
public class CenterOnWidget : Component
{
    /// <summary>Told every frame which item lies at the centre of whichever strip is at rest.</summary>
    public static event Action<int>? mPageChangeCallBack;

    /// <summary>What the items of a vertical strip are measured from.</summary>
    public ElementRect? _CenterToCompare;

    public GridLayout? _ProxyContent;
    public float _ScrollSpeed = 10f;

    private const float CACHE_DELAY = 0.5f;

    private ElementRect? mProxyRectTransform;
    private float[] mDistancesToCenter = [];
    private bool mDragging;
    private int mCurrentItemIndex;
    private float mDestinationPosition;

    public virtual void StartDrag() => mDragging = true;

    public virtual void EndDrag()
    {
        mDragging = false;
        if (mDistancesToCenter.Length > 0)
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
            StartRoutine(CacheValues());
        }
    }

    protected override void OnFrame()
    {
        if (mDragging || mDistancesToCenter.Length == 0 || mProxyRectTransform == null)
        {
            return;
        }
        Vector2 place = mProxyRectTransform.AnchoredPosition;
        float factor = Math.Min(1f, Runtime.Current.Time.Delta * _ScrollSpeed);
        mProxyRectTransform.AnchoredPosition = place with { X = float.Lerp(place.X, mDestinationPosition, factor) };
        mPageChangeCallBack?.Invoke(mCurrentItemIndex);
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
            mCurrentItemIndex = mDistancesToCenter.Length - 1;
        }
        else
        {
            bool isNextNearer = way > mDistancesToCenter[next] - (_ProxyContent!.CellSize.X / 2f);
            mCurrentItemIndex = isNextNearer ? next : Math.Max(0, next - 1);
        }
        mDestinationPosition = -mDistancesToCenter[mCurrentItemIndex];
    }
}
