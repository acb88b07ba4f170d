namespace Brindlemoor.Battles;

public partial class GridCamera
{
    private bool mIsInitialized;
    private bool mIsTablet;
    private float mZoomedInSize = 1f;
    private float mZoomedOutSize = 1f;
    private Vector3 mDefaultPosition;

    /// <summary>The part of the world that fills the band while the whole board is seen.</summary>
    private Rect mDefaultView;

    /// <summary>From the middle of that part to the camera.</summary>
    private Vector2 mViewOffset;

    /// <summary>Lets the board fill its band.</summary>
    public void Init(ElementRect gridRectTransform)
    {
        Vector2 screen = Runtime.Current.Screen.Size;
        Rect grid = gridRectTransform.WorldRect;
        var padding = new Vector2(_Padding._Horizontal, _Padding._Vertical);
        Fit(Rect.FromCorners(grid.Min - padding, grid.Max + padding));
        mZoomedOutSize = pCamera.OrthographicSize;
        mZoomedInSize = mZoomedOutSize / _ZoomMultiplier;
        pCamera.ClipBand = new Rect(0f, GRID_VIEWPORT_POS_Y_MIN * screen.Y, screen.X, (GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN) * screen.Y);
        mIsTablet = MathF.Round(screen.X / screen.Y * 100f) == TABLET;
        if (mIsTablet)
        {
            Confine();
        }
        mDefaultPosition = Transform.Position;
        mIsInitialized = true;
    }

    public void SetDefaultPositionToMinScroll() => mDefaultPosition.Y += _MinZoomInScroll;

    /// <summary>Whether the board can be seen at a point of the screen.</summary>
    public bool IsInBand(Vector2 screenPoint) => pCamera.ClipBand is not { } band || band.Contains(screenPoint);

    private void Fit(Rect grid)
    {
        if (IsCornerInBand(grid))
        {
            while (IsCornerInBand(grid) && pCamera.OrthographicSize > ZOOM_ACCURACY)
            {
                pCamera.OrthographicSize -= ZOOM_ACCURACY;
            }
        }
        else
        {
            while (!IsCornerInBand(grid) && pCamera.OrthographicSize < pCamera.FarPlane)
            {
                pCamera.OrthographicSize += ZOOM_ACCURACY;
            }
        }
        float top = pCamera.WorldToViewport(new Vector3(grid.X, grid.Top, 0f)).Y;
        float bottom = pCamera.WorldToViewport(new Vector3(grid.X, grid.Y, 0f)).Y;
        float wanted = GRID_VIEWPORT_POS_Y_MAX - ((GRID_VIEWPORT_POS_Y_MAX - top + (bottom - GRID_VIEWPORT_POS_Y_MIN)) / 2f);
        Transform.Position += new Vector3(0f, grid.Top - pCamera.ViewportToWorld(new Vector3(0.5f, wanted, 0f)).Y, 0f);
        Vector3 corner = pCamera.ViewportToWorld(new Vector3(0f, GRID_VIEWPORT_POS_Y_MIN, 0f));
        float size = pCamera.OrthographicSize;
        mDefaultView = new Rect(corner.X, corner.Y, 2f * size * pCamera.Aspect, 2f * size * (GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN));
        mViewOffset = new Vector2(Transform.Position.X, Transform.Position.Y) - mDefaultView.Center;
    }

    private bool IsCornerInBand(Rect grid)
    {
        Vector3 corner = pCamera.WorldToViewport(new Vector3(grid.X, grid.Top, 0f));
        return corner.X is >= 0f and <= 1f && corner.Y is >= GRID_VIEWPORT_POS_Y_MIN and <= GRID_VIEWPORT_POS_Y_MAX;
    }

    /// <summary>Keeps the band filled with what it shows while the whole board is seen.</summary>
    private void Confine()
    {
        float size = pCamera.OrthographicSize;
        Vector2 offset = mViewOffset * (size / mZoomedOutSize);
        Vector3 place = Transform.Position;
        float x = Within(place.X, offset.X + mDefaultView.X, offset.X + mDefaultView.Right, size * pCamera.Aspect);
        float y = mIsTablet
            ? Math.Clamp(place.Y, _MinZoomOutScroll, _MaxZoomOutScroll)
            : Within(place.Y, offset.Y + mDefaultView.Y, offset.Y + mDefaultView.Top, size * (GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN));
        Transform.Position = new Vector3(x, y, place.Z);
    }

    /// <summary>Keeps a view of some half length between two ends; one that is as long as the way between them stays in the middle.</summary>
    private static float Within(float place, float from, float to, float half)
    {
        float low = from + half;
        float high = to - half;
        return low >= high ? (low + high) / 2f : Math.Clamp(place, low, high);
    }
}
