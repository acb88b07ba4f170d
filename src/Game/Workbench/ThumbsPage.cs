using Brindlemoor.SceneParts;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A figure that walks by the joystick on the screen or the arrow keys, and hops by the button or the space bar.</summary>
public class ThumbsPage : UI
{
    private const string WALK = "WorkbenchWalk";
    private const string CLIMB = "WorkbenchClimb";
    private const string HOP = "WorkbenchHop";

    public UIJoystick _Joystick;
    public InputManager _Inputs;
    public ElementRect _Figure;
    public ElementRect _Meadow;
    public ClipPlayer _Player;
    public UIWidget _Report;
    public float _Speed = 500f;

    private int mLandings;

    protected override void OnStarted()
    {
        base.OnStarted();
        VlxInput.pInstance.JoystickPresentInScene(_Joystick.Name);
        _Joystick.pVisible = true;
        _Inputs.UpdateInputs();
        AnimationEventManager.OnAnimationEventTriggered += OnFigureEvent;
    }

    protected override void OnDestroyed()
    {
        AnimationEventManager.OnAnimationEventTriggered -= OnFigureEvent;
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var way = new Vector2(VlxInput.GetAxis(WALK), VlxInput.GetAxis(CLIMB));
        Vector2 room = (_Meadow.Size - _Figure.Size) / 2f;
        _Figure.AnchoredPosition = Vector2.Clamp(_Figure.AnchoredPosition + (way * _Speed * Runtime.Current.Time.Delta), -room, room);
        if (VlxInput.GetButtonDown(HOP))
        {
            _Player.Play(HOP);
        }
        _Report.pText = $"Right {way.X:0.0}, up {way.Y:0.0}, hops {mLandings}";
    }

    private void OnFigureEvent(ClipEvent what) => mLandings += what.Text == "Land" ? 1 : 0;
}
