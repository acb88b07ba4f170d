namespace Engine;

/// <summary>What a <see cref="PoseTrack"/> animates of an object, relative to its parent.</summary>
public enum PosePart
{
    Position,
    Rotation,
    Scale,
}

/// <summary>
/// Animates the position, rotation or scale of an object through keys, as for the bones of models. Rotations are interpolated as
/// quaternions.
/// </summary>
public sealed class PoseTrack : MotionTrack
{
    public PosePart Part;

    /// <summary>The times of the keys, in ascending order.</summary>
    public float[] Times = [];

    /// <summary>The values of the keys; rotations are quaternions.</summary>
    public Vector4[] Keys = [];

    internal override float End => Times.Length == 0 ? 0f : Times[^1];

    internal override void Write(AnimatedMember member, float time, float weight) => ((AnimatedPose)member).Add(GetValueAt(time), weight);

    internal override void WriteOffset(AnimatedMember member, float time, float weight) =>
        ((AnimatedPose)member).AddOffset(GetValueAt(0f), GetValueAt(time), weight);

    private Vector4 GetValueAt(float time)
    {
        int last = Times.Length - 1;
        if (last < 0)
        {
            return Part switch { PosePart.Position => Vector4.Zero, PosePart.Rotation => Vector4.UnitW, _ => Vector4.One };
        }
        // Keys are mostly equally spaced, so the search begins where the next one is expected.
        int next = Times[last] > 0f ? (int)Math.Clamp(time / Times[last] * last, 0f, last) : last;
        while (next > 0 && Times[next - 1] > time)
        {
            next--;
        }
        while (next <= last && Times[next] <= time)
        {
            next++;
        }
        if (next == 0 || next > last)
        {
            return Keys[Math.Min(next, last)];
        }
        float factor = (time - Times[next - 1]) / (Times[next] - Times[next - 1]);
        Vector4 to = Keys[next];
        // A quaternion and its negative are the same rotation; the nearer one gives the shorter movement.
        return Vector4.Lerp(Keys[next - 1], Part == PosePart.Rotation && Vector4.Dot(Keys[next - 1], to) < 0f ? -to : to, factor);
    }
}

/// <summary>Blends the position, rotation or scale that several clips give an object. Rotations are blended as quaternions.</summary>
internal sealed class AnimatedPose(Transform target, PosePart part) : AnimatedMember(target, "Pose." + part)
{
    private Vector4 rest;
    private Vector4 layer;
    private Vector4 sum;
    private Vector4 offset;
    private Quaternion rotationOffset = Quaternion.Identity;

    public void Add(Vector4 value, float weight)
    {
        MarkAnimated(weight);
        layer += (part == PosePart.Rotation && Vector4.Dot(value, rest) < 0f ? -value : value) * weight;
    }

    /// <summary>Adds the change from one value to another on top of the blended value.</summary>
    public void AddOffset(Vector4 from, Vector4 to, float weight)
    {
        MarkAnimated(0f);
        if (part == PosePart.Rotation)
        {
            Quaternion change = Quaternion.Conjugate(ToRotation(from)) * ToRotation(to);
            rotationOffset *= Quaternion.Slerp(Quaternion.Identity, change, weight);
        }
        else
        {
            offset += (to - from) * weight;
        }
    }

    protected override void StoreRestValue() => rest = part switch
    {
        PosePart.Position => new Vector4(target.LocalPosition, 0f),
        PosePart.Scale => new Vector4(target.LocalScale, 0f),
        _ => new Vector4(target.LocalRotation.X, target.LocalRotation.Y, target.LocalRotation.Z, target.LocalRotation.W),
    };

    protected override void AddLayer(float factor)
    {
        sum += layer * factor;
        layer = Vector4.Zero;
    }

    protected override void Set()
    {
        Vector4 blended = sum + (rest * (1f - Weight)) + offset;
        if (part == PosePart.Rotation)
        {
            target.LocalRotation = ToRotation(blended) * rotationOffset;
        }
        else if (part == PosePart.Position)
        {
            target.LocalPosition = new Vector3(blended.X, blended.Y, blended.Z);
        }
        else
        {
            target.LocalScale = new Vector3(blended.X, blended.Y, blended.Z);
        }
        sum = offset = Vector4.Zero;
        rotationOffset = Quaternion.Identity;
    }

    /// <summary>Converts a blended value to a rotation; the identity if the blended rotations cancel each other out.</summary>
    private static Quaternion ToRotation(Vector4 blended) =>
        blended.LengthSquared() > 1e-9f ? Quaternion.Normalize(new Quaternion(blended.X, blended.Y, blended.Z, blended.W)) : Quaternion.Identity;
}
