namespace Brindlemoor.SceneParts;

/// <summary>Moves its object in an arc around the origin, at the pace that a curve gives.</summary>
public class MoveLerpCurve : MoveLerp
{
    /// <summary>Maps the fraction of the time to the fraction of the path.</summary>
    public AnimationCurve _LerpCurve = new();

    protected override Vector3 GetPositionAt(float fraction) => LerpAlongArc(_StartPosition, _EndPosition, _LerpCurve.Evaluate(fraction));

    /// <summary>Interpolates the direction by angle and the length linearly. The fraction may be below 0 or above 1.</summary>
    private static Vector3 LerpAlongArc(Vector3 from, Vector3 to, float fraction)
    {
        (float fromLength, float toLength) = (from.Length(), to.Length());
        if (fromLength == 0f || toLength == 0f)
        {
            return from + ((to - from) * fraction);
        }
        Vector3 start = from / fromLength;
        Vector3 end = to / toLength;
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(start, end), -1f, 1f));
        float sine = MathF.Sin(angle);
        if (sine < 1e-5f)
        {
            return from + ((to - from) * fraction);
        }
        Vector3 direction = ((start * MathF.Sin((1f - fraction) * angle)) + (end * MathF.Sin(fraction * angle))) / sine;
        return direction * (fromLength + ((toLength - fromLength) * fraction));
    }
}
