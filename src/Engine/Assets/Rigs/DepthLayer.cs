namespace Engine;

/// <summary>A layer of a landscape. It moves by its share when the view is shifted, so that near layers pass far ones.</summary>
[Requires(typeof(ElementRect))]
public sealed class DepthLayer : Component
{
    private Vector2 shifted;

    /// <summary>How much of a shift the layer makes: 0 for the sky, 1 for the ground on which figures stand, more for what is before them.</summary>
    [Authored]
    public float Depth { get; set; } = 1f;

    /// <summary>Shifts all layers below an object to where the view stands now.</summary>
    public static void Shift(SceneObject landscape, Vector2 view)
    {
        for (int i = 0; i < landscape.Transform.ChildCount; i++)
        {
            if (landscape.Transform.ChildAt(i).Get<DepthLayer>() is { } layer)
            {
                var place = (ElementRect)layer.Transform;
                place.AnchoredPosition += (view * layer.Depth) - layer.shifted;
                layer.shifted = view * layer.Depth;
            }
        }
    }
}
