/*
 * Keeps the enabled renderers and, for one camera at a time, fills a pass with what they draw.
 * Draw picks the visible renderers, turns each into an entry for its opaque surfaces, its
 * transparent ones or both, sorts the entries and lets the renderers draw in that order. It also
 * serves all renderers with shared simple meshes, a default material and warnings about shader
 * names.
 */
namespace Engine;

/// <summary>All enabled renderers of the world.</summary>
internal sealed class RendererSet
{
    private readonly List<WorldRenderer> renderers = [];
    /// <summary>
    /// Scratch list of Draw, kept as a field to reuse its memory; it is refilled for each camera.
    /// </summary>
    private readonly List<DrawEntry> entries = [];
    /// <summary>
    /// Indexed by the value of MeshShape, so its length must cover every member of that enum.
    /// </summary>
    private readonly SolidMesh?[] shapes = new SolidMesh?[3];
    private readonly HashSet<string> unknownShaders = [];

    private readonly record struct DrawEntry(WorldRenderer Renderer, bool IsOpaque, int Layer, int Order, float Distance, int Number);

    /// <summary>The material of surfaces that have none.</summary>
    public Material DefaultMaterial { get; } = new();

    public void Add(WorldRenderer renderer) => renderers.Add(renderer);

    public void Remove(WorldRenderer renderer) => renderers.Remove(renderer);

    /// <summary>Returns the mesh of a simple shape, which all renderers share.</summary>
    public SolidMesh GetShape(MeshShape shape) => shapes[(int)shape] ??= shape switch
    {
        MeshShape.Box => SolidMesh.MakeBox(),
        MeshShape.Ball => SolidMesh.MakeSphere(),
        _ => SolidMesh.MakeSquare(),
    };

    public void ReportUnknownShader(Material material)
    {
        // Add returns false for a name that is already in the set, so each name is reported once,
        // however many materials use it.
        if (unknownShaders.Add(material.Shader))
        {
            EngineLog.Warning($"There is no shader \"{material.Shader}\"; \"Diffuse\" is used instead.", material);
        }
    }

    /// <summary>
    /// Adds everything that a camera sees to its pass: first the opaque surfaces, then the transparent ones. Both are sorted by layer
    /// and order, then opaque surfaces from near to far and transparent ones from far to near.
    /// </summary>
    public void Draw(Camera camera, DrawPass pass)
    {
        entries.Clear();
        Vector3 eye = camera.Transform.Position;
        Vector3 forward = camera.Transform.Forward;
        // The pass must already have its view set, since the culling volume is derived from it.
        var view = new ViewVolume(pass.ViewProjection);
        for (int i = 0; i < renderers.Count; i++)
        {
            WorldRenderer renderer = renderers[i];
            if (!renderer.IsActiveAndEnabled || (camera.LayerMask & (1 << renderer.Owner.Layer)) == 0 || !renderer.IsVisibleIn(view))
            {
                continue;
            }
            // Measured along the view direction to the renderer's position, not to its nearest
            // surface; it is negative behind the eye.
            float distance = Vector3.Dot(renderer.Transform.Position - eye, forward);
            if (renderer.HasOpaqueSurfaces)
            {
                entries.Add(new DrawEntry(renderer, true, renderer.SortingLayer, renderer.SortingOrder, distance, i));
                pass.UsesDepth = true;
            }
            if (renderer.HasTransparentSurfaces)
            {
                entries.Add(new DrawEntry(renderer, false, renderer.SortingLayer, renderer.SortingOrder, distance, i));
            }
        }
        entries.Sort(Compare);
        float pixelsPerUnit = Runtime.Current.Options.Display.PixelsPerUnit;
        foreach (DrawEntry entry in entries)
        {
            if (entry.IsOpaque)
            {
                entry.Renderer.DrawOpaque(pass);
            }
            else
            {
                // The product is the number of pixels that a world unit covers at the entry's
                // distance.
                entry.Renderer.DrawTransparent(pass, pixelsPerUnit * camera.GetMagnification(entry.Distance));
            }
        }
        Runtime.Current.DebugLines.Draw(camera, pass);
    }

    /// <summary>
    /// Distance only decides within the same layer and order: a transparent surface at 9 is drawn
    /// before one at 5, unless its layer is higher. List.Sort doesn't keep the order of equal
    /// entries, so the index in the renderer list breaks ties and keeps the order stable from frame
    /// to frame.
    /// </summary>
    private static readonly Comparison<DrawEntry> Compare = static (a, b) =>
        a.IsOpaque != b.IsOpaque ? (a.IsOpaque ? -1 : 1)
        : a.Layer != b.Layer ? a.Layer.CompareTo(b.Layer)
        : a.Order != b.Order ? a.Order.CompareTo(b.Order)
        : a.Distance != b.Distance ? (a.IsOpaque ? a.Distance.CompareTo(b.Distance) : b.Distance.CompareTo(a.Distance))
        : a.Number.CompareTo(b.Number);
}
