namespace Brindlemoor.Battles;

public partial class GridCamera
{
    private bool mIsInitialized;
    private bool mIsTablet;
    private float mZoomedInSize = 1f;
    private float mZoomedOutSize = 1f;
    private Vector3 mDefaultPosition;

    /// <summary>Area of the world that the band shows while zoomed out.</summary>
    private Rect mDefaultView;

    /// <summary>Offset from the centre of <see cref="mDefaultView"/> to the camera.</summary>
    private Vector2 mViewOffset;

    /// <summary>Fits the whole board into its band of the screen.</summary>
    public void Init(ElementRect gridRectTransform)
    {
        Vector2 screen = Runtime.Current.Screen.Size;
        Rect grid = gridRectTransform.WorldRect;
        var padding = new Vector2(_Padding._Horizontal, _Padding._Vertical);
        Fit(Rect.FromCorners(grid.Min - padding, grid.Max + padding));
        mZoomedOutSize = pCamera.OrthographicSize;
        mZoomedInSize = mZoomedOutSize / _ZoomMultiplier;
        pCamera.ClipArea = new Rect(0f, GRID_VIEWPORT_POS_Y_MIN * screen.Y, screen.X, (GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN) * screen.Y);
        mIsTablet = MathF.Round(screen.X / screen.Y * 100f) == TABLET_WIDTH_PERCENT;
        if (mIsTablet)
        {
            ClampPosition();
        }
        mDefaultPosition = Transform.Position;
        mIsInitialized = true;
    }

    public void SetDefaultPositionToMinScroll() => mDefaultPosition.Y += _MinZoomInScroll;

    /// <summary>Whether a point of the screen lies in the band that shows the board.</summary>
    public bool IsInBoardArea(Vector2 screenPoint) => pCamera.ClipArea is not { } band || band.Contains(screenPoint);

    /// <summary>Zooms until the grid fills the board's band of the screen, centres it there, and stores the area that the band shows.</summary>
    private void Fit(Rect grid)
    {
        if (IsCornerInBoardArea(grid))
        {
            while (IsCornerInBoardArea(grid) && pCamera.OrthographicSize > ZOOM_ACCURACY)
            {
                pCamera.OrthographicSize -= ZOOM_ACCURACY;
            }
        }
        else
        {
            while (!IsCornerInBoardArea(grid) && pCamera.OrthographicSize < pCamera.FarPlane)
            {
                pCamera.OrthographicSize += ZOOM_ACCURACY;
            }
        }
        float top = pCamera.WorldToViewport(new Vector3(grid.X, grid.Top, 0f)).Y;
        float bottom = pCamera.WorldToViewport(new Vector3(grid.X, grid.Y, 0f)).Y;
        float targetY = GRID_VIEWPORT_POS_Y_MAX - ((GRID_VIEWPORT_POS_Y_MAX - top + (bottom - GRID_VIEWPORT_POS_Y_MIN)) / 2f);
        Transform.Position += new Vector3(0f, grid.Top - pCamera.ViewportToWorld(new Vector3(0.5f, targetY, 0f)).Y, 0f);
        Vector3 corner = pCamera.ViewportToWorld(new Vector3(0f, GRID_VIEWPORT_POS_Y_MIN, 0f));
        float size = pCamera.OrthographicSize;
        mDefaultView = new Rect(corner.X, corner.Y, 2f * size * pCamera.Aspect, 2f * size * (GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN));
        mViewOffset = new Vector2(Transform.Position.X, Transform.Position.Y) - mDefaultView.Center;
    }

    private bool IsCornerInBoardArea(Rect grid)
    {
        Vector3 corner = pCamera.WorldToViewport(new Vector3(grid.X, grid.Top, 0f));
        return corner.X is >= 0f and <= 1f && corner.Y is >= GRID_VIEWPORT_POS_Y_MIN and <= GRID_VIEWPORT_POS_Y_MAX;
    }

    /// <summary>Keeps the visible area within the one that is shown while zoomed out.</summary>
    private void ClampPosition()
    {
        float size = pCamera.OrthographicSize;
        Vector2 offset = mViewOffset * (size / mZoomedOutSize);
        Vector3 position = Transform.Position;
        float x = ClampToEdges(position.X, offset.X + mDefaultView.X, offset.X + mDefaultView.Right, size * pCamera.Aspect);
        float y = mIsTablet
            ? Math.Clamp(position.Y, _MinZoomOutScroll, _MaxZoomOutScroll)
            : ClampToEdges(position.Y, offset.Y + mDefaultView.Y, offset.Y + mDefaultView.Top, size * (GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN));
        Transform.Position = new Vector3(x, y, position.Z);
    }

    /// <summary>Limits a camera position so that the visible area stays between two edges. An area that is too large for that is centred.</summary>
    private static float ClampToEdges(float position, float min, float max, float halfSize)
    {
        float low = min + halfSize;
        float high = max - halfSize;
        return low >= high ? (low + high) / 2f : Math.Clamp(position, low, high);
    }
}
