namespace Engine;

/// <summary>A layer of a landscape. When the view shifts, near layers move further than far ones (parallax).</summary>
[Requires(typeof(ElementRect))]
public sealed class DepthLayer : Component
{
    private Vector2 appliedShift;

    /// <summary>
    /// The factor by which the layer follows a shift: 0 for the sky, 1 for the ground on which figures stand, more for what is in
    /// front of them.
    /// </summary>
    [Authored]
    public float Depth { get; set; } = 1f;

    /// <summary>Moves all layers below an object to their positions for a shift of the view.</summary>
    public static void Shift(SceneObject landscape, Vector2 viewShift)
    {
        for (int i = 0; i < landscape.Transform.ChildCount; i++)
        {
            if (landscape.Transform.ChildAt(i).Get<DepthLayer>() is { } layer)
            {
                var rect = (ElementRect)layer.Transform;
                rect.AnchoredPosition += (viewShift * layer.Depth) - layer.appliedShift;
                layer.appliedShift = viewShift * layer.Depth;
            }
        }
    }
}
