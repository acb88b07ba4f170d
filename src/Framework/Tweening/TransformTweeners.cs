/*
 * Applies eased progress to one transform property per class, in world space or relative to the
 * parent. The update passes progress to DoAnim of TweenerV2 or TweenerV3, which mixes from and to
 * and hands the result to Write. Write sets an absolute value, so of two tweens on the same
 * property the one started later wins in each frame.
 */
namespace Veltrix.Tweening;

public sealed class Move(SceneObject tweenObject, Vector3 from, Vector3 to) : TweenerV3(tweenObject, from, to)
{
    /// <summary>
    /// DoUpdate and CompleteAllOf test the object for null before they apply progress, so there is
    /// no check here.
    /// </summary>
    protected override void Write(Vector3 value) => pTweenObject!.Transform.Position = value;
}

public sealed class MoveLocal(SceneObject tweenObject, Vector3 from, Vector3 to) : TweenerV3(tweenObject, from, to)
{
    protected override void Write(Vector3 value) => pTweenObject!.Transform.LocalPosition = value;
}

public sealed class Move2D(SceneObject tweenObject, Vector2 from, Vector2 to) : TweenerV2(tweenObject, from, to)
{
    protected override void Write(Vector2 value) => pTweenObject!.Transform.SetPosition(value);
}

public sealed class MoveLocal2D(SceneObject tweenObject, Vector2 from, Vector2 to) : TweenerV2(tweenObject, from, to)
{
    protected override void Write(Vector2 value) => pTweenObject!.Transform.SetLocalPosition(value);
}

public sealed class Scale(SceneObject tweenObject, Vector3 from, Vector3 to) : TweenerV3(tweenObject, from, to)
{
    /// <summary>
    /// A curve that overshoots can take the scale below zero: from 1 to 0, a progress of 1.1 gives
    /// -0.1.
    /// </summary>
    protected override void Write(Vector3 value) => pTweenObject!.Transform.LocalScale = value;
}

public sealed class Scale2D(SceneObject tweenObject, Vector2 from, Vector2 to) : TweenerV2(tweenObject, from, to)
{
    protected override void Write(Vector2 value) => pTweenObject!.Transform.SetLocalScale(value);
}

/// <summary>Interpolates the Euler angles themselves, so from 350 to 10 degrees the object turns back by 340 degrees.</summary>
public sealed class Rotate(SceneObject tweenObject, Vector3 from, Vector3 to) : TweenerV3(tweenObject, from, to)
{
    protected override void Write(Vector3 value) => pTweenObject!.Transform.SetRotation(value);
}

public sealed class RotateLocal(SceneObject tweenObject, Vector3 from, Vector3 to) : TweenerV3(tweenObject, from, to)
{
    /// <summary>
    /// Half way from 350 to 10 is 180. To turn the short way, pass 370 as the end.
    /// </summary>
    protected override void Write(Vector3 value) => pTweenObject!.Transform.SetLocalRotation(value);
}
