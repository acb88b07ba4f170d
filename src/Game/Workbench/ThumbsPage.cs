using System.Globalization;
using Brindlemoor.SceneParts;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// A figure that walks with the joystick on the screen or the arrow keys, and hops with the button or the space bar. The keys are the
/// game's own, and their settings can be changed.
/// </summary>
public class ThumbsPage : UI
{
    private const string WALK = "WorkbenchWalk";
    private const string CLIMB = "WorkbenchClimb";
    private const string HOP = "WorkbenchHop";
    private const string WALK_KEYS = "Horizontal";
    private const string CLIMB_KEYS = "Vertical";
    private const string HOP_KEY = "Jump";

    public UIJoystick _Joystick;
    public InputManager _Inputs;

    /// <summary>The game's own inputs with their original settings.</summary>
    public InputManager _GameInputs;

    public ElementRect _Figure;
    public ElementRect _Meadow;
    public ClipPlayer _Player;
    public UIWidget _Report;
    public UIButton _BtnTune;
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
        // Changed settings must not affect other pages.
        _GameInputs.UpdateInputs();
        base.OnDestroyed();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var direction = new Vector2(VlxInput.GetAxis(WALK) + VlxInput.GetAxis(WALK_KEYS), VlxInput.GetAxis(CLIMB) + VlxInput.GetAxis(CLIMB_KEYS));
        Vector2 limits = (_Meadow.Size - _Figure.Size) / 2f;
        _Figure.AnchoredPosition = Vector2.Clamp(_Figure.AnchoredPosition + (direction * _Speed * Runtime.Current.Time.Delta), -limits, limits);
        if (VlxInput.GetButtonDown(HOP) || VlxInput.GetButtonDown(HOP_KEY))
        {
            _Player.Play(HOP);
        }
        _Report.pText = string.Create(CultureInfo.InvariantCulture, $"Right {direction.X:0.0}, up {direction.Y:0.0}, hops {mLandings}");
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnTune)
        {
            VlxInput.pInstance.ShowTweak(true);
        }
    }

    private void OnFigureEvent(ClipEvent clipEvent) => mLandings += clipEvent.Text == "Land" ? 1 : 0;
}
