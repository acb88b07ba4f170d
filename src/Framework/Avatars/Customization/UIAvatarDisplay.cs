using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>A turntable that shows the player's figure and can zoom in on it.</summary>
public class UIAvatarDisplay : UI
{
    private const float NORMAL_SCALE = 0.8f;
    private const float ZOOMED_SCALE = 2f;

    /// <summary>Rate per second at which the figure approaches its position.</summary>
    private const float SMOOTHING_RATE = 4f;

    /// <summary>If the figure is farther away than this, it jumps to its position instead of gliding.</summary>
    private const float SNAP_DISTANCE = 5f;

    public UIButton _RotateLeftButton;
    public UIButton _RotateRightButton;

    /// <summary>Dragging on it turns the figure.</summary>
    public UIWidget _DragWidget;

    /// <summary>Position of the figure, set in the scene.</summary>
    public Transform? _StartMarker;

    /// <summary>Position of the figure when it is zoomed in.</summary>
    public Transform? _ZoomMarker;

    /// <summary>In degrees per second.</summary>
    public float _RotationSpeed = 40f;

    private bool mIsInitialized;

    public bool pZoomed { get; set; }

    /// <summary>Puts the figure on the turntable.</summary>
    public void PositionAvatar()
    {
        if (_StartMarker != null)
        {
            AvAvatar.SetPosition(_StartMarker);
        }
        mIsInitialized = true;
    }

    /// <summary>Stops moving the figure.</summary>
    public void ReleaseAvatar() => mIsInitialized = false;

    protected override void OnFrame()
    {
        Transform? figure = AvAvatar.mTransform;
        Transform? marker = pZoomed ? _ZoomMarker : _StartMarker;
        if (!mIsInitialized || figure == null || marker == null)
        {
            return;
        }
        Vector3 position = marker.Position;
        // At most 1, so that a long frame does not move the figure too far.
        float lerpFactor = Math.Min(1f, Runtime.Current.Time.Delta * SMOOTHING_RATE);
        var newPosition = Vector3.Lerp(figure.LocalPosition, position, lerpFactor);
        figure.LocalPosition = Vector3.Distance(newPosition, position) > SNAP_DISTANCE ? position : newPosition;
        figure.LocalScale = new Vector3(float.Lerp(figure.LocalScale.X, pZoomed ? ZOOMED_SCALE : NORMAL_SCALE, lerpFactor));
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnDrag(widget, eventData);
        if (widget == _DragWidget)
        {
            Turn(-eventData.Delta.X);
        }
    }

    protected override void OnPressRepeated(UIWidget widget)
    {
        base.OnPressRepeated(widget);
        if (widget == _RotateLeftButton)
        {
            Turn(1f);
        }
        else if (widget == _RotateRightButton)
        {
            Turn(-1f);
        }
    }

    private void Turn(float speedFactor)
    {
        Transform? figure = AvAvatar.mTransform;
        if (figure != null)
        {
            figure.Rotate(new Vector3(0f, _RotationSpeed * Runtime.Current.Time.Delta * speedFactor, 0f));
        }
    }
}
