namespace Veltrix.Tweening;

/// <summary>Moves an object to another position relative to its parent, in one or more jumps.</summary>
public sealed class JumpLocal(SceneObject tweenObject, Vector3 from, Vector3 to, float height, int jumps) : TweenerV3(tweenObject, from, to)
{
    protected override void DoAnim(float val)
    {
        base.DoAnim(val);
        float jumpProgress = val * Math.Max(jumps, 1) % 1f;
        pTweenObject!.Transform.LocalPosition += new Vector3(0f, 4f * height * jumpProgress * (1f - jumpProgress), 0f);
    }

    protected override void Write(Vector3 value) => pTweenObject!.Transform.LocalPosition = value;
}

/// <summary>Makes an object's scale swing around its original value, less and less until it is back.</summary>
/// <param name="elasticity">How far it shrinks below the original scale, as a fraction of how far it grows.</param>
public sealed class PunchScale(SceneObject tweenObject, Vector3 strength, int vibrations, float elasticity) : Tweener(tweenObject)
{
    private readonly Vector3 mOriginalScale = tweenObject.Transform.LocalScale;

    protected override void DoAnim(float val)
    {
        float swing = val >= 1f ? 0f : MathF.Sin(val * vibrations * 2f * MathF.PI) * (1f - val);
        pTweenObject!.Transform.LocalScale = mOriginalScale + (strength * (swing < 0f ? swing * elasticity : swing));
    }
}
