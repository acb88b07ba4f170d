/*
 * Reads the start value at the time of the call, not after the delay. Nothing is written during
 * the delay, so an object that is moved meanwhile jumps back to the recorded start. Complete goes
 * through TweenUpdater, which removes the tweens before it calls their callbacks.
 */
namespace Veltrix.Tweening;

// Tweens that start from the object's current position or scale and slow down towards their end.
public static partial class Tween
{
    public static void MoveFromHere(SceneObject tweenObject, Vector3 to, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        MoveTo(tweenObject, tweenObject.Transform.Position, to, CreateParam(seconds, delay, onComplete));

    public static void MoveLocalFromHere(
        SceneObject tweenObject, Vector3 to, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        MoveLocalTo(tweenObject, tweenObject.Transform.LocalPosition, to, CreateParam(seconds, delay, onComplete));

    public static void ScaleFromHere(SceneObject tweenObject, Vector3 to, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        ScaleTo(tweenObject, tweenObject.Transform.LocalScale, to, CreateParam(seconds, delay, onComplete));

    /// <summary>
    /// Easing is applied before the jumps are counted, so later jumps last longer. Each peaks at
    /// half way: 4 * height * 0.5 * 0.5 = height.
    /// </summary>
    public static void JumpLocalFromHere(
        SceneObject tweenObject, Vector3 to, float height, int jumps, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        Start(new JumpLocal(tweenObject, tweenObject.Transform.LocalPosition, to, height, jumps), 1f / seconds, CreateParam(seconds, delay, onComplete));

    /// <summary>
    /// Linear, because the swing fades by itself with 1 - val. With a strength of 0.2 and 2
    /// vibrations, progress 0.125 adds 0.2 * 1 * 0.875 = 0.175 to the scale.
    /// </summary>
    public static void PunchScale(SceneObject tweenObject, Vector3 strength, float seconds, int vibrations, float elasticity, float delay = 0f) =>
        Start(new PunchScale(tweenObject, strength, vibrations, elasticity), 1f / seconds, new TweenParam(seconds, delay, 1, false, EaseType.Linear));

    /// <summary>Finishes an object's tweens at once and calls their callbacks.</summary>
    public static void Complete(SceneObject tweenObject) => TweenUpdater.pInstance.CompleteAllOf(tweenObject);

    /// <summary>
    /// One loop without ping-pong: 0.5 seconds with a delay of 0.2 calls back after about 0.7
    /// seconds.
    /// </summary>
    private static TweenParam CreateParam(float seconds, float delay, OnAnimationCompleteCallback? onComplete) =>
        new(seconds, delay, 1, false, EaseType.EaseOutQuad, onComplete);
}
