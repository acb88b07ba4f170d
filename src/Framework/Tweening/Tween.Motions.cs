namespace Veltrix.Tweening;

// Motions from where an object is: they slow down towards their end.
public static partial class Tween
{
    public static void MoveFromHere(SceneObject tweenObject, Vector3 to, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        MoveTo(tweenObject, tweenObject.Transform.Position, to, Easing(seconds, delay, onComplete));

    public static void MoveLocalFromHere(SceneObject tweenObject, Vector3 to, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        MoveLocalTo(tweenObject, tweenObject.Transform.LocalPosition, to, Easing(seconds, delay, onComplete));

    public static void ScaleFromHere(SceneObject tweenObject, Vector3 to, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        ScaleTo(tweenObject, tweenObject.Transform.LocalScale, to, Easing(seconds, delay, onComplete));

    public static void JumpLocalFromHere(SceneObject tweenObject, Vector3 to, float height, int jumps, float seconds, float delay = 0f, OnAnimationCompleteCallback? onComplete = null) =>
        Start(new JumpLocal(tweenObject, tweenObject.Transform.LocalPosition, to, height, jumps), 1f / seconds, Easing(seconds, delay, onComplete));

    public static void PunchScale(SceneObject tweenObject, Vector3 strength, float seconds, int vibrations, float elasticity, float delay = 0f) =>
        Start(new PunchScale(tweenObject, strength, vibrations, elasticity), 1f / seconds, new TweenParam(seconds, delay, 1, false, EaseType.Linear));

    /// <summary>Takes an object's tweens to their ends at once; who waits for them is called.</summary>
    public static void Complete(SceneObject tweenObject) => TweenUpdater.pInstance.CompleteAllOf(tweenObject);

    private static TweenParam Easing(float seconds, float delay, OnAnimationCompleteCallback? onComplete) =>
        new(seconds, delay, 1, false, EaseType.EaseOutQuad, onComplete);
}
