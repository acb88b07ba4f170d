namespace Engine;

/// <summary>Animates one member of the animated object, or of an object below it, in a clip.</summary>
public abstract class MotionTrack
{
    /// <summary>The path to the object, such as "Body/Head"; empty for the animated object itself.</summary>
    public string Path = "";

    /// <summary>
    /// The animated member: "Active", or a member that content can set ("Position.X", "Rotation", "Scale", "Color.A"). The first
    /// component with this member is used; "ImageElement.Color" names the component.
    /// </summary>
    public string Member = "";

    /// <summary>Whether the clip can also be played on objects that don't have the member.</summary>
    public bool IsOptional;

    /// <summary>The time of the last key.</summary>
    internal abstract float End { get; }

    /// <summary>The original track, which names the animated member.</summary>
    internal virtual MotionTrack Source => this;

    internal abstract void Write(AnimatedMember member, float time, float weight);

    /// <summary>Adds the change since the clip's start on top of the other clips' values.</summary>
    internal virtual void WriteOffset(AnimatedMember member, float time, float weight)
    {
    }
}

/// <summary>Animates a number, or several that are equal, as with "Scale". Booleans are true above 0.5.</summary>
public sealed class CurveTrack : MotionTrack
{
    public AnimationCurve Curve = new();

    /// <summary>Whether the curve is added to the member's rest value, so that one clip suits objects of different shapes.</summary>
    public bool IsRelative;

    internal override float End => Curve.End;

    internal override void Write(AnimatedMember member, float time, float weight) =>
        ((AnimatedNumbers)member).Add(new Vector4(Curve.Evaluate(time)), weight, IsRelative);

    internal override void WriteOffset(AnimatedMember member, float time, float weight) =>
        ((AnimatedNumbers)member).AddOffset(new Vector4(Curve.Evaluate(time) - Curve.Evaluate(0f)), weight);
}

/// <summary>Animates a colour.</summary>
public sealed class ColorTrack : MotionTrack
{
    public ColorRamp Colors = new();

    public ColorTrack() => Member = "Color";

    internal override float End => Colors.End;

    internal override void Write(AnimatedMember member, float time, float weight) => ((AnimatedNumbers)member).Add(GetValueAt(time), weight);

    internal override void WriteOffset(AnimatedMember member, float time, float weight) =>
        ((AnimatedNumbers)member).AddOffset(GetValueAt(time) - GetValueAt(0f), weight);

    private Vector4 GetValueAt(float time)
    {
        Color color = Colors.Evaluate(time);
        return new Vector4(color.R, color.G, color.B, color.A);
    }
}

/// <summary>Shows the frames of a sprite animation one after the other.</summary>
public sealed class SpriteTrack : MotionTrack
{
    public Sprite[] Frames = [];

    /// <summary>Frames per second.</summary>
    public float Rate = 12f;

    public SpriteTrack() => Member = "Sprite";

    internal override float End => Frames.Length / Rate;

    internal override void Write(AnimatedMember member, float time, float weight)
    {
        if (Frames.Length > 0)
        {
            // The small addition keeps the exact start of a frame from being rounded down to the frame before.
            ((AnimatedSprite)member).Add(Frames[Math.Clamp((int)((time * Rate) + 0.001f), 0, Frames.Length - 1)], weight);
        }
    }
}
