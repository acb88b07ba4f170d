using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>A turntable for the player's figure, which can also be looked at from close by.</summary>
public class UIAvatarDisplay : UI
{
    private const float NORMAL_SCALE = 0.8f;
    private const float ZOOMED_SCALE = 2f;

    /// <summary>The share of the way that is gone in a second.</summary>
    private const float SPEED = 4f;

    /// <summary>From farther away the figure doesn't glide to its place.</summary>
    private const float FAR = 5f;

    public UIButton _RotateLeftButton;
    public UIButton _RotateRightButton;

    /// <summary>Dragging on it turns the figure.</summary>
    public UIWidget _DragWidget;

    /// <summary>Where the figure stands; the scene has the place.</summary>
    public Transform? _StartMarker;

    /// <summary>Where it stands when it is seen from close by.</summary>
    public Transform? _ZoomMarker;

    /// <summary>In degrees a second.</summary>
    public float _RotationSpeed = 40f;

    private bool mIsInitialized;

    /// <summary>Whether the figure is seen from close by.</summary>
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

    /// <summary>Leaves the figure alone from now on.</summary>
    public void ReleaseAvatar() => mIsInitialized = false;

    protected override void OnFrame()
    {
        Transform? figure = AvAvatar.mTransform;
        Transform? marker = pZoomed ? _ZoomMarker : _StartMarker;
        if (!mIsInitialized || figure == null || marker == null)
        {
            return;
        }
        Vector3 place = marker.Position;
        // A long frame doesn't lead past the place.
        float share = Math.Min(1f, Runtime.Current.Time.Delta * SPEED);
        var nearer = Vector3.Lerp(figure.LocalPosition, place, share);
        figure.LocalPosition = Vector3.Distance(nearer, place) > FAR ? place : nearer;
        figure.LocalScale = new Vector3(float.Lerp(figure.LocalScale.X, pZoomed ? ZOOMED_SCALE : NORMAL_SCALE, share));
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

    /// <param name="times">How much faster than the table turns by itself.</param>
    private void Turn(float times)
    {
        Transform? figure = AvAvatar.mTransform;
        if (figure != null)
        {
            figure.Rotate(new Vector3(0f, _RotationSpeed * Runtime.Current.Time.Delta * times, 0f));
        }
    }
}
