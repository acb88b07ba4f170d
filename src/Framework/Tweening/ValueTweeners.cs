namespace Veltrix.Tweening;

/// <summary>Base class for tweens of a number.</summary>
public abstract class TweenerF(SceneObject tweenObject, float from, float to) : Tweener(tweenObject)
{
    protected override void DoAnim(float val) => Write(CustomLerp(from, to, val));

    protected override void DoAnimReverse(float val) => Write(CustomLerp(to, from, val));

    protected abstract void Write(float value);
}

/// <summary>Base class for tweens of a 2D vector, which goes beyond its end values if the easing overshoots.</summary>
public abstract class TweenerV2(SceneObject tweenObject, Vector2 from, Vector2 to) : Tweener(tweenObject)
{
    protected override void DoAnim(float val) => Write((to * val) + (from * (1f - val)));

    protected override void DoAnimReverse(float val) => Write((from * val) + (to * (1f - val)));

    protected abstract void Write(Vector2 value);
}

/// <summary>Base class for tweens of a 3D vector, which goes beyond its end values if the easing overshoots.</summary>
public abstract class TweenerV3(SceneObject tweenObject, Vector3 from, Vector3 to) : Tweener(tweenObject)
{
    protected override void DoAnim(float val) => Write((to * val) + (from * (1f - val)));

    protected override void DoAnimReverse(float val) => Write((from * val) + (to * (1f - val)));

    protected abstract void Write(Vector3 value);
}

/// <summary>Base class for tweens of a colour.</summary>
public abstract class TweenerV4(SceneObject tweenObject, Color from, Color to) : Tweener(tweenObject)
{
    protected override void DoAnim(float val) => Write(Mix(from, to, val));

    protected override void DoAnimReverse(float val) => Write(Mix(to, from, val));

    protected abstract void Write(Color value);

    private static Color Mix(Color from, Color to, float val) =>
        new(CustomLerp(from.R, to.R, val), CustomLerp(from.G, to.G, val), CustomLerp(from.B, to.B, val), CustomLerp(from.A, to.A, val));
}
