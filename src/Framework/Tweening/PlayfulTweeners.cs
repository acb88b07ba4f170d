namespace Veltrix.Tweening;

/// <summary>Hops from place to place, relative to the parent.</summary>
public sealed class JumpLocal(SceneObject tweenObject, Vector3 from, Vector3 to, float height, int jumps) : TweenerV3(tweenObject, from, to)
{
    protected override void DoAnim(float val)
    {
        base.DoAnim(val);
        float hop = val * Math.Max(jumps, 1) % 1f;
        pTweenObject!.Transform.LocalPosition += new Vector3(0f, 4f * height * hop * (1f - hop), 0f);
    }

    protected override void Write(Vector3 value) => pTweenObject!.Transform.LocalPosition = value;
}

/// <summary>Swings an object's size about what it was, ever less, and leaves it at that.</summary>
/// <param name="elasticity">How far it swings back below its size, as a share of how far it grows.</param>
public sealed class PunchScale(SceneObject tweenObject, Vector3 strength, int vibrations, float elasticity) : Tweener(tweenObject)
{
    private readonly Vector3 mScale = tweenObject.Transform.LocalScale;

    protected override void DoAnim(float val)
    {
        float swing = val >= 1f ? 0f : MathF.Sin(val * vibrations * 2f * MathF.PI) * (1f - val);
        pTweenObject!.Transform.LocalScale = mScale + (strength * (swing < 0f ? swing * elasticity : swing));
    }
}
