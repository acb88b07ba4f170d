namespace Veltrix.Tweening;

/// <summary>Shakes an object around its position, and puts it back there at the end.</summary>
public sealed class Shake(SceneObject tweenObject, float shakeAmount) : Tweener(tweenObject)
{
    private readonly Vector3 mOriginalPosition = tweenObject.Transform.LocalPosition;

    protected override void DoAnim(float val) =>
        pTweenObject!.Transform.LocalPosition = val == 1f ? mOriginalPosition : mOriginalPosition + (RandomInUnitSphere() * shakeAmount);

    private static Vector3 RandomInUnitSphere()
    {
        RandomSource random = Runtime.Current.Random;
        Vector3 point;
        do
        {
            point = new Vector3(random.Range(-1f, 1f), random.Range(-1f, 1f), random.Range(-1f, 1f));
        }
        while (point.LengthSquared() > 1f);
        return point;
    }
}

/// <summary>Shakes an object around its position in X and Y; at the end its Z is 0.</summary>
public sealed class Shake2D(SceneObject tweenObject, float shakeAmount) : Tweener(tweenObject)
{
    private readonly Vector3 mOriginalPosition = tweenObject.Transform.LocalPosition;

    protected override void DoAnim(float val)
    {
        RandomSource random = Runtime.Current.Random;
        (float sin, float cos) = MathF.SinCos(random.Range(0f, 2f * MathF.PI));
        Vector2 offset = new Vector2(cos, sin) * (MathF.Sqrt(random.Value) * shakeAmount);
        pTweenObject!.Transform.LocalPosition = val == 1f
            ? new Vector3(mOriginalPosition.X, mOriginalPosition.Y, 0f)
            : new Vector3(mOriginalPosition.X + offset.X, mOriginalPosition.Y + offset.Y, pTweenObject.Transform.LocalPosition.Z);
    }
}

/// <summary>Plays a named clip; ends when the clip has played once, or at once if there is no such clip.</summary>
public sealed class AnimatoinComp : Tweener
{
    private readonly ClipPlayer mAnim;
    private readonly string mAnimName;

    public AnimatoinComp(SceneObject tweenObject, ClipPlayer anim, string animName) : base(tweenObject)
    {
        mAnim = anim;
        mAnimName = animName;
        anim.Play(animName);
    }

    protected override void DoAnim(float val) => mValue = mAnim.Has(mAnimName) ? mAnim.GetNormalizedTime(mAnimName) : 1f;
}

/// <summary>A delay without an animation. It has an object of its own, which is destroyed at the end.</summary>
public sealed class Timer() : Tweener(new SceneObject("Timer"))
{
    protected override void DoAnim(float val)
    {
        if (val >= 1f)
        {
            EngineObject.Destroy(pTweenObject);
        }
    }
}
