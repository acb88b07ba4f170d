namespace Engine;

/// <summary>All renderers of the world that are at work.</summary>
internal sealed class RendererSet
{
    private readonly List<WorldRenderer> renderers = [];
    private readonly List<Seen> seen = [];
    private readonly SolidMesh?[] shapes = new SolidMesh?[3];
    private readonly HashSet<string> unknownShaders = [];

    private readonly record struct Seen(WorldRenderer Renderer, bool IsSolid, int Layer, int Order, float Distance, int Number);

    /// <summary>The look of surfaces without a material.</summary>
    public Material PlainMaterial { get; } = new();

    public void Add(WorldRenderer renderer) => renderers.Add(renderer);

    public void Remove(WorldRenderer renderer) => renderers.Remove(renderer);

    /// <summary>The mesh of a simple shape, which all share.</summary>
    public SolidMesh ShapeOf(MeshShape shape) => shapes[(int)shape] ??= shape switch
    {
        MeshShape.Box => SolidMesh.MakeBox(),
        MeshShape.Ball => SolidMesh.MakeBall(),
        _ => SolidMesh.MakeSquare(),
    };

    public void NoteUnknownShader(Material material)
    {
        if (unknownShaders.Add(material.Shader))
        {
            EngineLog.Warning($"There is no shader \"{material.Shader}\"; what has it is drawn plainly.", material);
        }
    }

    /// <summary>
    /// Adds all that a camera sees to its pass: solid surfaces first, the nearest before what they hide, then the others by
    /// their order and from far to near.
    /// </summary>
    public void Draw(Camera camera, DrawPass pass)
    {
        seen.Clear();
        Vector3 eye = camera.Transform.Position;
        Vector3 forward = camera.Transform.Forward;
        var view = new ViewVolume(pass.ViewProjection);
        for (int i = 0; i < renderers.Count; i++)
        {
            WorldRenderer renderer = renderers[i];
            if (!renderer.IsActiveAndEnabled || (camera.LayerMask & (1 << renderer.Owner.Layer)) == 0 || !renderer.IsIn(view))
            {
                continue;
            }
            float distance = Vector3.Dot(renderer.Transform.Position - eye, forward);
            if (renderer.IsSolid)
            {
                seen.Add(new Seen(renderer, true, renderer.SortingLayer, renderer.SortingOrder, distance, i));
                pass.UsesDepth = true;
            }
            if (renderer.IsClear)
            {
                seen.Add(new Seen(renderer, false, renderer.SortingLayer, renderer.SortingOrder, distance, i));
            }
        }
        seen.Sort(Compare);
        float pixelsPerUnit = Runtime.Current.Options.Display.PixelsPerUnit;
        foreach (Seen entry in seen)
        {
            if (entry.IsSolid)
            {
                entry.Renderer.DrawSolids(pass);
            }
            else
            {
                entry.Renderer.Draw(pass, pixelsPerUnit * camera.MagnificationAt(entry.Distance));
            }
        }
        Runtime.Current.DebugLines.Draw(camera, pass);
    }

    private static readonly Comparison<Seen> Compare = static (a, b) =>
        a.IsSolid != b.IsSolid ? (a.IsSolid ? -1 : 1)
        : a.Layer != b.Layer ? a.Layer.CompareTo(b.Layer)
        : a.Order != b.Order ? a.Order.CompareTo(b.Order)
        : a.Distance != b.Distance ? (a.IsSolid ? a.Distance.CompareTo(b.Distance) : b.Distance.CompareTo(a.Distance))
        : a.Number.CompareTo(b.Number);
}
