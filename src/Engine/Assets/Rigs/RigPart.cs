namespace Engine;

/// <summary>
/// A part of a figure: a sprite at the object's position, drawn by the <see cref="RigGraphic"/> above it. Moving, rotating, scaling
/// or hiding the object also affects the parts below it.
/// </summary>
public sealed class RigPart : Component
{
    private (Vector3 Position, Quaternion Rotation, Vector3 Scale, bool Shows, Sprite? Sprite, Color Color, int Order) previousState;

    [Authored]
    public Sprite? Sprite { get; set; }

    /// <summary>The drawing order: higher values are drawn later, whatever the parts' order in the tree.</summary>
    [Authored]
    public int Order { get; set; }

    /// <summary>The name of the layer to which the part belongs, for code that dresses the figure.</summary>
    [Authored]
    public string Layer { get; set; } = "";

    [Authored]
    public Color Color { get; set; } = Color.White;

    /// <summary>Converts points from this part to the figure's root.</summary>
    internal Matrix4x4 Pose { get; private set; }

    internal bool IsVisible => IsActiveAndEnabled && Sprite != null;

    /// <summary>Whether the part looks different than at the last call.</summary>
    internal bool HasChanged()
    {
        Transform transform = Transform;
        var current = (transform.LocalPosition, transform.LocalRotation, transform.LocalScale, IsVisible, Sprite, Color, Order);
        if (current == previousState)
        {
            return false;
        }
        previousState = current;
        return true;
    }

    /// <summary>Calculates the pose. The parent's pose must be up to date.</summary>
    internal void UpdatePose(Transform root)
    {
        Transform transform = Transform;
        Matrix4x4 local = Matrix4x4.CreateScale(transform.LocalScale) * Matrix4x4.CreateFromQuaternion(transform.LocalRotation);
        local.Translation = transform.LocalPosition;
        bool hasParentInFigure = transform.Parent != root && transform.Parent != null;
        Pose = hasParentInFigure && transform.Parent!.Get<RigPart>() is { } parentPart ? local * parentPart.Pose : local;
    }
}
