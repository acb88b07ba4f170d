namespace Engine;

/// <summary>All renderers of the world that are at work.</summary>
internal sealed class RendererSet
{
    private readonly List<WorldRenderer> renderers = [];
    private readonly List<Seen> seen = [];

    private readonly record struct Seen(WorldRenderer Renderer, bool IsSolid, int Layer, int Order, float Distance, int Number);

    public void Add(WorldRenderer renderer) => renderers.Add(renderer);

    public void Remove(WorldRenderer renderer) => renderers.Remove(renderer);

    /// <summary>Adds all that a camera sees to its pass: solid things first, then the others by their order and from far to near.</summary>
    public void Draw(Camera camera, DrawPass pass)
    {
        seen.Clear();
        Vector3 eye = camera.Transform.Position;
        Vector3 forward = camera.Transform.Forward;
        for (int i = 0; i < renderers.Count; i++)
        {
            WorldRenderer renderer = renderers[i];
            if (renderer.IsActiveAndEnabled && (camera.LayerMask & (1 << renderer.Owner.Layer)) != 0)
            {
                float distance = Vector3.Dot(renderer.Transform.Position - eye, forward);
                seen.Add(new Seen(renderer, renderer.IsSolid, renderer.SortingLayer, renderer.SortingOrder, distance, i));
                pass.UsesDepth |= renderer.IsSolid;
            }
        }
        seen.Sort(Compare);
        float pixelsPerUnit = Runtime.Current.Options.Display.PixelsPerUnit;
        foreach (Seen entry in seen)
        {
            entry.Renderer.Draw(pass, pixelsPerUnit * camera.MagnificationAt(entry.Distance));
        }
    }

    private static readonly Comparison<Seen> Compare = static (a, b) =>
        a.IsSolid != b.IsSolid ? (a.IsSolid ? -1 : 1)
        : a.Layer != b.Layer ? a.Layer.CompareTo(b.Layer)
        : a.Order != b.Order ? a.Order.CompareTo(b.Order)
        : a.Distance != b.Distance ? b.Distance.CompareTo(a.Distance)
        : a.Number.CompareTo(b.Number);
}
