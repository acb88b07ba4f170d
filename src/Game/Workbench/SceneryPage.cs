/*
 * Animates a small scene: colours are copied from the surroundings in each frame, and buttons
 * start the evening, the flight of the bee and the bird, or a bubble. The evening event changes
 * shared surroundings, which OnDestroyed sets back to white.
 */
using Brindlemoor.SceneParts;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>The small components that move objects in a scene, and an event that turns day into evening.</summary>
public class SceneryPage : UI
{
    public UIButton _BtnEvening;
    public UIButton _BtnFly;
    public UIButton _BtnBubble;
    public EventTrigger _Evening;

    /// <summary>Graphics that take on the scene's ambient colour.</summary>
    public Graphic[] _Lit = [];

    public Graphic _Sky;
    public Light _Lantern;
    public Graphic _Glow;
    public MoveLerp _Bee;
    public MoveLerpCurve _Bird;
    public SceneObject _Bubble;

    /// <summary>The pool in which burst bubbles are kept and used again.</summary>
    public ObjectPool _Bubbles;

    public SceneObject _Breath;
    public ElementRect _Stage;

    protected override void OnStarted()
    {
        base.OnStarted();
        StartRoutine(FlyAfterLayout());

        IEnumerator FlyAfterLayout()
        {
            // Fly reads the stage's rectangle, which is settled only after the first layout, so
            // the first flight waits for the end of the frame.
            yield return Wait.EndOfFrame;
            Fly();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Array.ForEach(_Lit, graphic => graphic.Color = Runtime.Current.Surroundings.AmbientColor);
        _Sky.Color = Runtime.Current.Surroundings.SkyColor;
        // The lantern's intensity becomes the glow's opacity, so the glow fades along with the
        // light.
        _Glow.Color = _Lantern.Color.WithAlpha(_Lantern.Intensity);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnEvening)
        {
            _BtnEvening.pState = WidgetState.DISABLED;
            _Evening._EnvironmentEvent.Activate();
            _Evening.ActivateEvent();
            // The button comes back after the event's active time, so a second evening can't be
            // started during the first.
            CallLater(nameof(EndEvening), _Evening._ActiveTime);
        }
        else if (widget == _BtnFly)
        {
            Fly();
        }
        else if (widget == _BtnBubble)
        {
            var position = new Vector2(Runtime.Current.Random.Range(-300f, 300f), -160f);
            // The bubble comes from the pool, while the breath is a new instance; both get the
            // same position so that they appear together.
            _Bubbles.Spawn(_Bubble, _Stage).Element!.AnchoredPosition = position;
            Instantiate(_Breath, _Stage).Element!.AnchoredPosition = position;
        }
    }

    protected override void OnDestroyed()
    {
        // The surroundings don't belong to this page, and the next one would otherwise keep the
        // evening's colours.
        Runtime.Current.Surroundings.AmbientColor = Color.White;
        Runtime.Current.Surroundings.SkyColor = Color.White;
        base.OnDestroyed();
    }

    private void EndEvening() => _BtnEvening.pState = WidgetState.INTERACTIVE;

    private void Fly()
    {
        Rect stage = _Stage.WorldRect;
        _Bee.SetLerp(GetPosition(0.1f, 0.55f), GetPosition(0.85f, 0.7f), 2.5f);
        _Bee.BeginLerp();
        _Bird.SetLerp(GetPosition(0.9f, 0.85f), GetPosition(0.1f, 0.85f), 3f);
        _Bird.BeginLerp();

        // Turns fractions of the stage into a world position, so the paths fit any stage size.
        // With a corner at (0, 0) and a size of 800 by 600, (0.1, 0.55) becomes (80, 330).
        Vector3 GetPosition(float x, float y) => new(stage.Min + (stage.Size * new Vector2(x, y)), 0f);
    }
}
