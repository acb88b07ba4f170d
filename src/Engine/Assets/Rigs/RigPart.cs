namespace Engine;

/// <summary>
/// A part of a figure: a sprite at the object's place, drawn by the <see cref="RigGraphic"/> above it. Moving, turning,
/// scaling or hiding the object moves the part with all that hangs on it.
/// </summary>
public sealed class RigPart : Component
{
    private (Vector3 Position, Quaternion Rotation, Vector3 Scale, bool Shows, Sprite? Sprite, Color Color, int Order) drawn;

    [Authored]
    public Sprite? Sprite { get; set; }

    /// <summary>Higher orders are drawn later, whatever hangs on what.</summary>
    [Authored]
    public int Order { get; set; }

    /// <summary>What the part belongs to, for whoever dresses the figure.</summary>
    [Authored]
    public string Layer { get; set; } = "";

    [Authored]
    public Color Color { get; set; } = Color.White;

    /// <summary>From the figure's root to this part.</summary>
    internal Matrix4x4 Pose { get; private set; }

    internal bool Shows => IsActiveAndEnabled && Sprite != null;

    /// <summary>Tells whether the part looks otherwise than when this was last asked.</summary>
    internal bool HasChanged()
    {
        Transform place = Transform;
        var now = (place.LocalPosition, place.LocalRotation, place.LocalScale, Shows, Sprite, Color, Order);
        if (now == drawn)
        {
            return false;
        }
        drawn = now;
        return true;
    }

    /// <summary>Works out the pose; parents come first.</summary>
    internal void UpdatePose(Transform root)
    {
        Transform place = Transform;
        Matrix4x4 local = Matrix4x4.CreateScale(place.LocalScale) * Matrix4x4.CreateFromQuaternion(place.LocalRotation);
        local.Translation = place.LocalPosition;
        bool hangsOnPart = place.Parent != root && place.Parent != null;
        Pose = hangsOnPart && place.Parent!.Get<RigPart>() is { } above ? local * above.Pose : local;
    }
}
