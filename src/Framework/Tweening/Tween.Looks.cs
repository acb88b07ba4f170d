/*
 * Starts tweens of colour, alpha, counting text, shaking, clips and plain delays. Colour, alpha
 * and text first look for a component on the object that can show the value, then pass the
 * tweener, or null, to StartOrReport, which starts it or logs what is missing. PlayAnim does its
 * own check and adds its tweener to the updater's list without Start, because the clip and not a
 * rate sets its progress.
 */
namespace Veltrix.Tweening;

public static partial class Tween
{
    public static void ColorTo(SceneObject tweenObject, Color from, Color to, TweenParam param) => Color(tweenObject, from, to, param, isTimeDependent: true);

    /// <summary>
    /// The end value is absolute here too; only the meaning of _DurationOrSpeed differs from
    /// ColorTo.
    /// </summary>
    public static void ColorBy(SceneObject tweenObject, Color from, Color to, TweenParam param) => Color(tweenObject, from, to, param, isTimeDependent: false);

    public static void AlphaTo(SceneObject tweenObject, float from, float to, TweenParam param) => Alpha(tweenObject, from, to, param, isTimeDependent: true);

    public static void AlphaBy(SceneObject tweenObject, float from, float to, TweenParam param) => Alpha(tweenObject, from, to, param, isTimeDependent: false);

    public static void TextCounterTo(SceneObject tweenObject, float from, float to, TweenParam param) =>
        TextCounter(tweenObject, from, to, param, isTimeDependent: true);

    public static void TextCounterBy(SceneObject tweenObject, float from, float to, TweenParam param) =>
        TextCounter(tweenObject, from, to, param, isTimeDependent: false);

    public static void Color(SceneObject tweenObject, Color from, Color to, TweenParam param, bool isTimeDependent)
    {
        // The first match wins, so an object with both a WorldRenderer and a Graphic only has its
        // renderer coloured.
        Tweener? tweener = tweenObject.TryGet(out WorldRenderer? renderer) ? new Colour(tweenObject, renderer, from, to)
            : tweenObject.TryGet(out WorldText? textMesh) ? new TextMeshColor(tweenObject, textMesh, from, to)
            : tweenObject.TryGet(out Graphic? graphic) ? new GraphicColor(tweenObject, graphic, from, to)
            : null;
        // Speed is measured over all four channels together: opaque black to opaque white is a
        // distance of about 1.73, so a speed of 1 takes 1.73 seconds.
        float distance = Vector4.Distance(new Vector4(from.R, from.G, from.B, from.A), new Vector4(to.R, to.G, to.B, to.A));
        StartOrReport(tweener, "Color", tweenObject, isTimeDependent ? GetRateByTime(param) : GetRateBySpeed(param, distance), param);
    }

    /// <summary>
    /// Only a WorldRenderer will do here; text and Graphic objects are reported as missing one. Abs
    /// keeps the rate positive when fading out, since with a negative rate the progress would never
    /// reach 1 and the tween would not end.
    /// </summary>
    public static void Alpha(SceneObject tweenObject, float from, float to, TweenParam param, bool isTimeDependent) => StartOrReport(
        tweenObject.TryGet(out WorldRenderer? renderer) ? new Alpha(tweenObject, renderer, from, to) : null,
        "Renderer",
        tweenObject,
        isTimeDependent ? GetRateByTime(param) : GetRateBySpeed(param, MathF.Abs(to - from)),
        param);

    public static void TextCounter(SceneObject tweenObject, float from, float to, TweenParam param, bool isTimeDependent)
    {
        // The delegate holds on to the component found now, so Count needs no knowledge of which
        // kind of text it writes to.
        Action<string>? show = tweenObject.TryGet(out TextElement? text) ? value => text.Text = value
            : tweenObject.TryGet(out WorldText? textMesh) ? value => textMesh.Text = value
            : null;
        StartOrReport(
            show is null ? null : new Count(tweenObject, show, from, to),
            "Text",
            tweenObject,
            isTimeDependent ? GetRateByTime(param) : GetRateBySpeed(param, MathF.Abs(to - from)),
            param);
    }

    /// <summary>
    /// The tweener records the rest position when it is constructed, so call this while the object
    /// is at rest. The settings must stay without ping-pong, because Shake has no reverse and would
    /// throw.
    /// </summary>
    public static void Shake(SceneObject tweenObject, float duration, float shakeAmount, OnAnimationCompleteCallback? onComplete = null) =>
        Start(new Shake(tweenObject, shakeAmount), 1f / duration, new TweenParam(duration, onComplete));

    public static void Shake2D(SceneObject tweenObject, float duration, float shakeAmount, OnAnimationCompleteCallback? onComplete = null) =>
        Start(new Shake2D(tweenObject, shakeAmount), 1f / duration, new TweenParam(duration, onComplete));

    /// <summary>Plays a clip on the object's clip player, and calls back when it has played once.</summary>
    public static void PlayAnim(SceneObject tweenObject, string name, OnAnimationCompleteCallback? onComplete = null)
    {
        if (tweenObject.TryGet(out ClipPlayer? player))
        {
            // Without SetData the rate and delay are 0 and the loop count is 1. DoUpdate still
            // calls DoAnim, which copies the clip's normalized time into mValue, and the tween
            // ends once that reaches 1.
            TweenUpdater.pTweeners.Add(new AnimatoinComp(tweenObject, player, name) { pOnAnimationCompleteCallback = onComplete });
        }
        else
        {
            // Nothing is started, so onComplete is not called. If only the clip is missing, the
            // tween ends at its first update and does call it.
            EngineLog.Info("Aniamtion component has not been attached to this game object: " + tweenObject.Name, tweenObject);
        }
    }

    /// <summary>Calls back after a number of seconds of game time.</summary>
    public static void Timer(float delay, OnAnimationCompleteCallback onDelayReaches) =>
        Start(new Timer(), 1f / delay, new TweenParam(delay, onDelayReaches));

    private static void StartOrReport(Tweener? tweener, string missing, SceneObject tweenObject, float deltaMove, TweenParam param)
    {
        if (tweener is null)
        {
            // The callback in param is not called in this case, so callers must not rely on it to
            // continue.
            EngineLog.Info($"================  {missing} Component Not Available ================= {tweenObject.Name}", tweenObject);
            return;
        }
        Start(tweener, deltaMove, param);
    }
}
