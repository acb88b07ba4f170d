namespace Engine;

/// <summary>Shows a mesh in the world, softly lit from above.</summary>
public class MeshRenderer : SurfaceRenderer
{
    private MeshShape? shape = MeshShape.Square;
    private SolidMesh? mesh;
    private (int Version, SolidMesh? Mesh) measured = (-1, null);
    private Bounds bounds;

    /// <summary>A simple shape, where no mesh is set.</summary>
    [Authored]
    public MeshShape Shape
    {
        get => shape ?? MeshShape.Square;
        set => shape = value;
    }

    /// <summary>What is shown; none shows nothing. Content names a mesh of a model by its object: "Fox/Body".</summary>
    [Authored]
    public SolidMesh? Mesh
    {
        get => shape is { } simple ? Runtime.Current.Renderers.ShapeOf(simple) : mesh == null ? null : mesh;
        set
        {
            shape = null;
            mesh = value;
        }
    }

    public override Bounds Bounds
    {
        get
        {
            SolidMesh? shown = Mesh;
            if (measured != (Transform.Version, shown))
            {
                bounds = shown?.Bounds.Placed(Transform.ToWorld) ?? new Bounds(Transform.Position, Transform.Position);
                measured = (Transform.Version, shown);
            }
            return bounds;
        }
    }

    internal override void DrawSolids(DrawPass pass) => Draw(pass, solids: true);

    internal override void Draw(DrawPass pass, float pixelsPerUnit) => Draw(pass, solids: false);

    /// <summary>Adds where the mesh lies and answers where that begins in the pass.</summary>
    private protected virtual int AddPlaces(DrawPass pass)
    {
        int first = pass.AddPlaces([Transform.ToWorld]);
        // Without its bones a mesh is shown at rest.
        for (int i = 1; i < (Mesh!.Skin?.Bones.Length ?? 1); i++)
        {
            pass.AddPlaces([Transform.ToWorld]);
        }
        return first;
    }

    /// <summary>
    /// Draws each part with its material. Materials beyond the parts are laid over the last one, and parts beyond the materials
    /// look like the one before.
    /// </summary>
    private void Draw(DrawPass pass, bool solids)
    {
        if (Mesh is not { } shown)
        {
            return;
        }
        int place = AddPlaces(pass);
        int parts = shown.Parts.Length;
        for (int i = 0; i < Math.Max(parts, Materials.Count); i++)
        {
            Material material = MaterialAt(Math.Min(i, Math.Max(Materials.Count - 1, 0)));
            if (material.IsSolid == solids)
            {
                pass.Add(new MeshCall(shown, Math.Min(i, parts - 1), material.Look, Color, place));
            }
        }
    }
}

/// <summary>Shapes that need no mesh of their own, of size 1.</summary>
public enum MeshShape
{
    Square,
    Box,
    Ball,
}
