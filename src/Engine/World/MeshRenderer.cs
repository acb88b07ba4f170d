namespace Engine;

/// <summary>Shows a mesh in the world, softly lit from above.</summary>
public class MeshRenderer : SurfaceRenderer
{
    private MeshShape? shape = MeshShape.Square;
    private SolidMesh? mesh;
    private (int Version, SolidMesh? Mesh) measuredFor = (-1, null);
    private Bounds bounds;

    /// <summary>A simple shape to show instead of a mesh.</summary>
    [Authored]
    public MeshShape Shape
    {
        get => shape ?? MeshShape.Square;
        set => shape = value;
    }

    /// <summary>The mesh to show; null shows nothing. Content files name a mesh by its model and object: "Fox/Body".</summary>
    [Authored]
    public SolidMesh? Mesh
    {
        get => shape is { } simple ? Runtime.Current.Renderers.GetShape(simple) : mesh == null ? null : mesh;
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
            SolidMesh? shownMesh = Mesh;
            if (measuredFor != (Transform.Version, shownMesh))
            {
                bounds = shownMesh?.Bounds.Transform(Transform.ToWorld) ?? new Bounds(Transform.Position, Transform.Position);
                measuredFor = (Transform.Version, shownMesh);
            }
            return bounds;
        }
    }

    internal override void DrawOpaque(DrawPass pass) => Draw(pass, isOpaque: true);

    internal override void DrawTransparent(DrawPass pass, float pixelsPerUnit) => Draw(pass, isOpaque: false);

    /// <summary>Adds the world matrices of the mesh to the pass; returns the index of the first one.</summary>
    private protected virtual int AddMatrices(DrawPass pass)
    {
        int first = pass.AddMatrices([Transform.ToWorld]);
        // Without its bones, a skinned mesh is shown in its rest pose.
        for (int i = 1; i < (Mesh!.Skin?.Bones.Length ?? 1); i++)
        {
            pass.AddMatrices([Transform.ToWorld]);
        }
        return first;
    }

    /// <summary>Draws each part with its material. Surplus materials are drawn over the last part; parts without a material use the last one.</summary>
    private void Draw(DrawPass pass, bool isOpaque)
    {
        if (Mesh is not { } shownMesh)
        {
            return;
        }
        int firstMatrix = AddMatrices(pass);
        int parts = shownMesh.Parts.Length;
        for (int i = 0; i < Math.Max(parts, Materials.Count); i++)
        {
            Material material = GetMaterial(Math.Min(i, Math.Max(Materials.Count - 1, 0)));
            if (material.IsOpaque == isOpaque)
            {
                pass.Add(new MeshCall(shownMesh, Math.Min(i, parts - 1), material.Look, Color, firstMatrix));
            }
        }
    }
}

/// <summary>Simple shapes of size 1 that need no mesh of their own.</summary>
public enum MeshShape
{
    Square,
    Box,
    Ball,
}
