namespace Engine;

/// <summary>What a <see cref="PoseTrack"/> moves of an object, all relative to its parent.</summary>
public enum PosePart
{
    Position,
    Rotation,
    Scale,
}

/// <summary>Moves, turns or scales an object as the bones of models do: from key to key, turns along the arc between them.</summary>
public sealed class PoseTrack : MotionTrack
{
    public PosePart Part;

    /// <summary>The times of the keys, rising.</summary>
    public float[] Times = [];

    /// <summary>A value for each time; rotations are quaternions.</summary>
    public Vector4[] Keys = [];

    internal override float End => Times.Length == 0 ? 0f : Times[^1];

    internal override void Write(AnimatedMember member, float time, float weight) => ((AnimatedPose)member).Add(At(time), weight);

    internal override void WriteChange(AnimatedMember member, float time, float weight) => ((AnimatedPose)member).AddOnTop(At(0f), At(time), weight);

    private Vector4 At(float time)
    {
        int last = Times.Length - 1;
        if (last < 0)
        {
            return Part switch { PosePart.Position => Vector4.Zero, PosePart.Rotation => Vector4.UnitW, _ => Vector4.One };
        }
        // Keys mostly lie at equal distances: the place of the next one can nearly be told.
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
        float share = (time - Times[next - 1]) / (Times[next] - Times[next - 1]);
        Vector4 to = Keys[next];
        // A quaternion and its opposite are the same turn; the nearer one leads the short way.
        return Vector4.Lerp(Keys[next - 1], Part == PosePart.Rotation && Vector4.Dot(Keys[next - 1], to) < 0f ? -to : to, share);
    }
}

/// <summary>An object's place, turn or size as several clips want it. Turns are mixed whole, not angle by angle.</summary>
internal sealed class AnimatedPose(Transform target, PosePart part) : AnimatedMember(target, "Pose." + part)
{
    private Vector4 rest;
    private Vector4 layer;
    private Vector4 sum;
    private Vector4 moved;
    private Quaternion turned = Quaternion.Identity;

    public void Add(Vector4 value, float weight)
    {
        Note(weight);
        layer += (part == PosePart.Rotation && Vector4.Dot(value, rest) < 0f ? -value : value) * weight;
    }

    /// <summary>Adds the change from one value to another to whatever the others make of it.</summary>
    public void AddOnTop(Vector4 from, Vector4 to, float weight)
    {
        Note(0f);
        if (part == PosePart.Rotation)
        {
            Quaternion change = Quaternion.Conjugate(Turn(from)) * Turn(to);
            turned *= Quaternion.Slerp(Quaternion.Identity, change, weight);
        }
        else
        {
            moved += (to - from) * weight;
        }
    }

    protected override void TakeRest() => rest = part switch
    {
        PosePart.Position => new Vector4(target.LocalPosition, 0f),
        PosePart.Scale => new Vector4(target.LocalScale, 0f),
        _ => new Vector4(target.LocalRotation.X, target.LocalRotation.Y, target.LocalRotation.Z, target.LocalRotation.W),
    };

    protected override void TakeLayer(float share)
    {
        sum += layer * share;
        layer = Vector4.Zero;
    }

    protected override void Set()
    {
        Vector4 mixed = sum + (rest * (1f - Weight)) + moved;
        if (part == PosePart.Rotation)
        {
            target.LocalRotation = Turn(mixed) * turned;
        }
        else if (part == PosePart.Position)
        {
            target.LocalPosition = new Vector3(mixed.X, mixed.Y, mixed.Z);
        }
        else
        {
            target.LocalScale = new Vector3(mixed.X, mixed.Y, mixed.Z);
        }
        sum = moved = Vector4.Zero;
        turned = Quaternion.Identity;
    }

    /// <summary>Turns that cancel each other out leave none.</summary>
    private static Quaternion Turn(Vector4 mixed) => mixed.LengthSquared() > 1e-9f ? Quaternion.Normalize(new Quaternion(mixed.X, mixed.Y, mixed.Z, mixed.W)) : Quaternion.Identity;
}
