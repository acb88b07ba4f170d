namespace Engine;

/// <summary>Moves something of the animated object, or of an object below it, in the course of a clip.</summary>
public abstract class MotionTrack
{
    /// <summary>The way to the object, such as "Body/Head"; empty for the animated object itself.</summary>
    public string Path = "";

    /// <summary>
    /// What is moved: "Active", or a member that content can set ("Position.X", "Rotation", "Scale", "Color.A"). The first
    /// component that has it is meant; "ImageElement.Color" names one.
    /// </summary>
    public string Member = "";

    /// <summary>Lets the clip be played on objects that have nothing there to move.</summary>
    public bool IsOptional;

    /// <summary>The time of the last key.</summary>
    internal abstract float End { get; }

    /// <summary>The track that says what is moved.</summary>
    internal virtual MotionTrack Source => this;

    internal abstract void Write(AnimatedMember member, float time, float weight);

    /// <summary>Adds what has changed since the clip's start to what the others show.</summary>
    internal virtual void WriteChange(AnimatedMember member, float time, float weight)
    {
    }
}

/// <summary>Moves a number; or several alike, as with "Scale". Switches are on above a half.</summary>
public sealed class CurveTrack : MotionTrack
{
    public AnimationCurve Curve = new();

    /// <summary>Adds the curve to what the member is at rest; so one clip suits objects of different shape.</summary>
    public bool IsRelative;

    internal override float End => Curve.End;

    internal override void Write(AnimatedMember member, float time, float weight) =>
        ((AnimatedNumbers)member).Add(new Vector4(Curve.Evaluate(time)), weight, IsRelative);

    internal override void WriteChange(AnimatedMember member, float time, float weight) =>
        ((AnimatedNumbers)member).AddOnTop(new Vector4(Curve.Evaluate(time) - Curve.Evaluate(0f)), weight);
}

/// <summary>Changes a colour.</summary>
public sealed class ColorTrack : MotionTrack
{
    public ColorRamp Colors = new();

    public ColorTrack() => Member = "Color";

    internal override float End => Colors.End;

    internal override void Write(AnimatedMember member, float time, float weight) => ((AnimatedNumbers)member).Add(At(time), weight);

    internal override void WriteChange(AnimatedMember member, float time, float weight) => ((AnimatedNumbers)member).AddOnTop(At(time) - At(0f), weight);

    private Vector4 At(float time)
    {
        Color color = Colors.Evaluate(time);
        return new Vector4(color.R, color.G, color.B, color.A);
    }
}

/// <summary>Shows the frames of a sprite animation one after the other.</summary>
public sealed class SpriteTrack : MotionTrack
{
    public Sprite[] Frames = [];

    /// <summary>Frames a second.</summary>
    public float Rate = 12f;

    public SpriteTrack() => Member = "Sprite";

    internal override float End => Frames.Length / Rate;

    internal override void Write(AnimatedMember member, float time, float weight)
    {
        if (Frames.Length > 0)
        {
            // A little ahead, so that a frame's very first moment is not rounded down to the frame before.
            ((AnimatedSprite)member).Add(Frames[Math.Clamp((int)((time * Rate) + 0.001f), 0, Frames.Length - 1)], weight);
        }
    }
}
