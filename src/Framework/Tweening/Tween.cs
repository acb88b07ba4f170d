/*
 * Turns each request into a tweener and a rate, the progress per second, and hands both to Start,
 * which configures the tweener and appends it to the list in TweenUpdater. From then on the
 * updater advances it every frame until it ends, is stopped or loses its object. That list is the
 * shared state: Stop, Pause and IsRunning search it by object, Restart by tweener. Easing curves
 * are also looked up here, when SetData reads them from a TweenParam.
 */
namespace Veltrix.Tweening;

/// <summary>
/// Moves, scales, rotates and colours scene objects over time. Methods that end in To take a duration, those that end in By a speed.
/// A new tween does not end the running ones of an object: stop them first.
/// </summary>
public static partial class Tween
{
    /// <summary>
    /// Indexed by the value of EaseType, which works only while its values run from 0 without gaps
    /// or duplicates. Each name needs one public method of the same name in EaseCurve with the
    /// signature of CustomCurve; otherwise the static initializer throws and the whole class
    /// becomes unusable.
    /// </summary>
    private static readonly CustomCurve[] Curves = Array.ConvertAll(
        Enum.GetNames<EaseType>(),
        name => typeof(EaseCurve).GetMethod(name)!.CreateDelegate<CustomCurve>());

    /// <summary>
    /// The duration is that of one pass: 2 seconds give a rate of 0.5, and with ping-pong and 3
    /// loops the tween takes 12 seconds.
    /// </summary>
    public static void MoveTo(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new Move(tweenObject, from, to), GetRateByTime(param), param);

    /// <summary>
    /// A speed of 5 over a distance of 10 gives a rate of 0.5, so 2 seconds. If both ends are equal
    /// the rate is infinite, and the tween ends at the first update in which time has passed.
    /// </summary>
    public static void MoveBy(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new Move(tweenObject, from, to), GetRateBySpeed(param, Vector3.Distance(from, to)), param);

    public static void MoveLocalTo(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new MoveLocal(tweenObject, from, to), GetRateByTime(param), param);

    public static void MoveLocalBy(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new MoveLocal(tweenObject, from, to), GetRateBySpeed(param, Vector3.Distance(from, to)), param);

    public static void MoveTo(SceneObject tweenObject, Vector2 from, Vector2 to, TweenParam param) =>
        Start(new Move2D(tweenObject, from, to), GetRateByTime(param), param);

    public static void MoveBy(SceneObject tweenObject, Vector2 from, Vector2 to, TweenParam param) =>
        Start(new Move2D(tweenObject, from, to), GetRateBySpeed(param, Vector2.Distance(from, to)), param);

    public static void MoveLocalTo(SceneObject tweenObject, Vector2 from, Vector2 to, TweenParam param) =>
        Start(new MoveLocal2D(tweenObject, from, to), GetRateByTime(param), param);

    public static void MoveLocalBy(SceneObject tweenObject, Vector2 from, Vector2 to, TweenParam param) =>
        Start(new MoveLocal2D(tweenObject, from, to), GetRateBySpeed(param, Vector2.Distance(from, to)), param);

    public static void ScaleTo(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new Scale(tweenObject, from, to), GetRateByTime(param), param);

    /// <summary>
    /// Speed applies to the length of the change over all axes: from (1, 1, 1) to (2, 2, 2) is
    /// about 1.73, not 1.
    /// </summary>
    public static void ScaleBy(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new Scale(tweenObject, from, to), GetRateBySpeed(param, Vector3.Distance(from, to)), param);

    public static void ScaleTo(SceneObject tweenObject, Vector2 from, Vector2 to, TweenParam param) =>
        Start(new Scale2D(tweenObject, from, to), GetRateByTime(param), param);

    public static void ScaleBy(SceneObject tweenObject, Vector2 from, Vector2 to, TweenParam param) =>
        Start(new Scale2D(tweenObject, from, to), GetRateBySpeed(param, Vector2.Distance(from, to)), param);

    public static void RotateTo(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new Rotate(tweenObject, from, to), GetRateByTime(param), param);

    /// <summary>
    /// Speed is in degrees per second along the angles as given: from 350 to 10 at 90 takes 340 /
    /// 90, about 3.8 seconds.
    /// </summary>
    public static void RotateBy(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new Rotate(tweenObject, from, to), GetRateBySpeed(param, Vector3.Distance(from, to)), param);

    public static void RotateLocalTo(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new RotateLocal(tweenObject, from, to), GetRateByTime(param), param);

    public static void RotateLocalBy(SceneObject tweenObject, Vector3 from, Vector3 to, TweenParam param) =>
        Start(new RotateLocal(tweenObject, from, to), GetRateBySpeed(param, Vector3.Distance(from, to)), param);

    /// <summary>
    /// An undefined value falls back to linear instead of indexing outside the table. A started
    /// tween keeps its curve, even if the type in its TweenParam changes later.
    /// </summary>
    public static CustomCurve GetCustomCurve(EaseType easeType) => Enum.IsDefined(easeType) ? Curves[(int)easeType] : EaseCurve.Linear;

    /// <summary>Restarts a tween, even if it has ended.</summary>
    public static void Restart(Tweener tweener)
    {
        // This also resumes a paused tween. Rate, loop count and callback stay as SetData left
        // them.
        tweener.Rewind();
        // A second entry in the list would advance the tween twice per frame. A tween that has
        // ended is no longer in the list, even while its callback runs, so a callback can restart
        // its own tween.
        if (!TweenUpdater.pTweeners.Contains(tweener))
        {
            TweenUpdater.pTweeners.Add(tweener);
        }
    }

    /// <summary>Removes an object's tweens. The object stays as it is, and no callbacks are called.</summary>
    public static void Stop(SceneObject tweenObject) => TweenUpdater.pInstance.RemoveAllOf(tweenObject);

    /// <summary>
    /// Pass false to resume. A paused tween also stops counting its delay, and later continues from
    /// where it was.
    /// </summary>
    public static void Pause(SceneObject tweenObject, bool state)
    {
        foreach (Tweener tweener in TweenUpdater.pTweeners)
        {
            if (tweener.pTweenObject == tweenObject)
            {
                tweener.pState = state ? TweenState.PAUSE : TweenState.RUNNING;
            }
        }
    }

    /// <summary>
    /// A tween that is still waiting for its delay counts as running; a paused one does not.
    /// </summary>
    public static bool IsRunning(SceneObject tweenObject) =>
        TweenUpdater.pTweeners.Exists(tweener => tweener.pTweenObject == tweenObject && tweener.pState == TweenState.RUNNING);

    /// <summary>
    /// Switches the updater and leaves the state of each tween alone. Tweens paused with Pause
    /// therefore stay paused after PauseAll(false), and IsRunning does not reflect this switch.
    /// </summary>
    public static void PauseAll(bool state) => TweenUpdater.pInstance.Enabled = !state;

    /// <summary>Returns the progress per second of a tween with a given duration.</summary>
    private static float GetRateByTime(TweenParam param) => 1f / param._DurationOrSpeed;

    /// <summary>Returns the progress per second of a tween with a given speed.</summary>
    private static float GetRateBySpeed(TweenParam param, float distance) => param._DurationOrSpeed / distance;

    /// <summary>
    /// Nothing is written to the object until the next update. SetData copies the settings, so a
    /// TweenParam can be reused for several tweens. When called from a callback during an update,
    /// the new tween still gets its first step in that same frame, because the updater checks the
    /// list's count again at each step.
    /// </summary>
    private static void Start(Tweener tweener, float deltaMove, TweenParam param)
    {
        tweener.SetData(deltaMove, param);
        TweenUpdater.pTweeners.Add(tweener);
    }
}
