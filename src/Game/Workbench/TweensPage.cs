/*
 * Fills a menu with one cell per kind of tween and keeps each cell moving. OnStarted gives
 * AddSample a label and a start function, which runs only after the menu has laid out the new
 * cell. Most samples repeat through the parameters from Loop, while the shakes and the timer start
 * themselves again from their own callbacks. Pausing applies to all tweens together.
 */
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>One sample of each kind of tween, repeated endlessly.</summary>
public class TweensPage : UI
{
    private const float SECONDS = 1.2f;

    public UIMenu _Samples;
    public UIButton _BtnPause;
    public UIWidget _Otter;
    public UIButton _BtnHop;
    public List<Sprite> _Sprites = [];

    private bool mIsPaused;

    protected override void OnStarted()
    {
        base.OnStarted();
        var left = new Vector3(-80f, 0f, 0f);
        var right = new Vector3(80f, 0f, 0f);
        AddSample("Move", o => Tween.MoveTo(o, o.Transform.Position + left, o.Transform.Position + right, Loop(SECONDS)));
        AddSample("Move by speed", o => Tween.MoveLocalBy(o, left, right, Loop(300f)));
        AddSample("Move in the plane", o => Tween.MoveLocalTo(o, new Vector2(-80f, -20f), new Vector2(80f, 30f), Loop(SECONDS)));
        AddSample("Scale", o => Tween.ScaleTo(o, Vector3.One * 0.5f, Vector3.One * 1.2f, Loop(SECONDS)));
        AddSample("Stretch", o => Tween.ScaleTo(o, new Vector2(1.5f, 0.6f), new Vector2(0.7f, 1.2f), Loop(SECONDS)));
        // A full turn ends where it began, so each repeat can start from zero without a visible
        // jump.
        AddSample("Turn", o => Tween.RotateLocalTo(o, Vector3.Zero, new Vector3(0f, 0f, 360f), new TweenParam(SECONDS, 0f, -1, false, EaseType.EaseInOutQuad)));
        AddSample("Colour", o => Tween.ColorTo(o, Color.White, new Color(1f, 0.4f, 0.4f), Loop(SECONDS)));
        AddSample("Fade", o => Tween.ColorTo(o, Color.White, Color.White.WithAlpha(0f), Loop(SECONDS)));
        // Counts in the cell's own text, found through the picture's parent, so the numbers
        // replace the label.
        AddSample("Count", o => Tween.TextCounterTo(o.Transform.Parent!.GetBelow<TextElement>()!.Owner, 0f, 999f, Loop(4f * SECONDS)));
        AddSample("Shake", ShakeAgain);
        AddSample("Shake in the plane", ShakeInPlaneAgain);
        AddSample("Wait", HideAndShow);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnPause)
        {
            Pause(!mIsPaused);
        }
        else if (widget == _BtnHop)
        {
            // Disabled until the animation's callback, so that a second click can't start the hop
            // again midway.
            _BtnHop.pState = WidgetState.DISABLED;
            Tween.PlayAnim(_Otter.Owner, "WorkbenchHop", _ => _BtnHop.pState = WidgetState.INTERACTIVE);
        }
    }

    protected override void OnDestroyed()
    {
        // The pause isn't limited to this page's tweens, so it must not outlast the page.
        Pause(false);
        base.OnDestroyed();
    }

    private static TweenParam Loop(float durationOrSpeed) => new(durationOrSpeed, 0f, -1, true, EaseType.EaseInOutSine);

    private static void ShakeAgain(SceneObject sample) => Tween.Shake(sample, SECONDS, 12f, _ => ShakeAgain(sample));

    private static void ShakeInPlaneAgain(SceneObject sample) => Tween.Shake2D(sample, SECONDS, 12f, _ => ShakeInPlaneAgain(sample));

    private static void HideAndShow(SceneObject sample) => Tween.Timer(SECONDS / 2f, _ =>
    {
        // The timer isn't tied to the sample, so it can fire after the sample is destroyed; this
        // check then ends the chain.
        if (sample != null)
        {
            sample.IsActive = !sample.IsActive;
            HideAndShow(sample);
        }
    });

    private void AddSample(string kind, Action<SceneObject> start)
    {
        // Read before the cell is added, so the count is the new cell's index. With 5 sprites, the
        // seventh sample has index 6 and gets sprite 1. An empty list would divide by zero.
        Sprite picture = _Sprites[_Samples.pChildWidgets.Count % _Sprites.Count];
        UIWidget cell = _Samples.AddWidget(kind)!;
        cell.pText = kind;
        cell.pSprite = picture;
        StartRoutine(StartAfterLayout());

        // The menu positions its items at the end of the frame.
        IEnumerator StartAfterLayout()
        {
            yield return Wait.EndOfFrame;
            start(cell._Background!.Owner);
        }
    }

    private void Pause(bool paused)
    {
        mIsPaused = paused;
        Tween.PauseAll(paused);
        _BtnPause.pText = paused ? "Go on" : "Pause all";
    }
}
