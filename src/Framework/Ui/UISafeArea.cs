namespace Veltrix.Ui;

/// <summary>
/// Fits a screen's content into the part of the display that is not covered, for example by a notch. Elements in the lower corners
/// stay at the lower edge of the display.
/// </summary>
public class UISafeArea : VlxBehaviour
{
    private const string SAFE_AREA = "SafeArea";

    /// <summary>Whether elements in the lower corners move up with the rest.</summary>
    public bool _CanBottomCornerWidgetsMoveUp;

    /// <summary>Width of the bands at both sides in which elements count as being in a corner, as a fraction of the screen.</summary>
    public float _IgnoreThresholdFromEdges = 0.2f;

    public ElementRect? _SafeAreaTransform;

    private bool mIsPortrait;
    private Rect mLastSafeArea;
    private ElementRect? mCanvas;
    private Rect mForceSafeAreaRect;

    public event Action? OnOrientationChanged;

    private static ScreenState pScreen => Runtime.Current.Screen;

    private static bool pIsScreenPortrait => pScreen.Height >= pScreen.Width;

    protected override void OnCreated()
    {
        float band = _IgnoreThresholdFromEdges * pScreen.Width;
        // The middle of the screen, between the bands in which elements count as being in a corner.
        mForceSafeAreaRect = new Rect(band, 0f, pScreen.Width - (2f * band), pScreen.Height);
        Canvas? canvas = Get<Canvas>();
        mCanvas = (canvas != null ? canvas.Transform : Transform.Root) as ElementRect;
        mIsPortrait = pIsScreenPortrait;
        if (_SafeAreaTransform == null)
        {
            _SafeAreaTransform = Transform.Find(SAFE_AREA) as ElementRect;
        }
        Apply(pScreen.SafeArea);
    }

    protected override void OnFrame()
    {
        if (mIsPortrait != pIsScreenPortrait)
        {
            mIsPortrait = pIsScreenPortrait;
            OnOrientationChanged?.Invoke();
        }
        if (pScreen.SafeArea != mLastSafeArea)
        {
            Apply(pScreen.SafeArea);
        }
    }

    private void Apply(Rect safeArea)
    {
        if (_SafeAreaTransform == null || mCanvas == null || mCanvas.Size.X <= 0f || mCanvas.Size.Y <= 0f)
        {
            return;
        }
        _SafeAreaTransform.AnchorMin = safeArea.Min / pScreen.Size;
        _SafeAreaTransform.AnchorMax = safeArea.Max / pScreen.Size;
        if (!_CanBottomCornerWidgetsMoveUp)
        {
            MoveCornerWidgets(_SafeAreaTransform, new Vector2(0f, mLastSafeArea.Y - safeArea.Y));
        }
        mLastSafeArea = safeArea;
    }

    private void MoveCornerWidgets(Transform parent, Vector2 offset)
    {
        foreach (Transform child in parent)
        {
            if (child is ElementRect { AnchorMin.Y: 0f } rect && rect.AnchorMin.X == rect.AnchorMax.X && rect.AnchorMin.X is 0f or 1f
                && !rect.WorldRect.Overlaps(mForceSafeAreaRect))
            {
                // Its children move with it.
                rect.AnchoredPosition += offset;
            }
            else
            {
                MoveCornerWidgets(child, offset);
            }
        }
    }
}
