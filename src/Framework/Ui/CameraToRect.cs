namespace Veltrix.Ui;

/// <summary>Limits what a camera draws to the area of a UI element, so that a 3D view appears inside a panel.</summary>
public class CameraToRect : Component
{
    /// <summary>The camera whose viewport is limited.</summary>
    public Camera? _Camera;

    public Camera? _UICamera;

    public void SetCameraRect()
    {
        if (_Camera == null || _UICamera == null || Transform is not ElementRect rect)
        {
            return;
        }
        Vector3 min = _UICamera.WorldToViewport(rect.GetCornerWorldPosition(RectTransformExtensions.Corner.BOTTOMLEFT));
        Vector3 max = _UICamera.WorldToViewport(rect.GetCornerWorldPosition(RectTransformExtensions.Corner.TOPRIGHT));
        _Camera.Viewport = new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    public void ScreenSizeChanged() => SetCameraRect();

    protected override void OnEnabled()
    {
        Runtime.Current.Screen.Changed += SetCameraRect;
        SetCameraRect();
    }

    protected override void OnStarted() => SetCameraRect();

    protected override void OnDisabled() => Runtime.Current.Screen.Changed -= SetCameraRect;
}
