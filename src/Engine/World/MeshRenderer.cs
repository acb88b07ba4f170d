namespace Engine;

/// <summary>Shows a mesh in the world, softly lit from above.</summary>
public class MeshRenderer : SurfaceRenderer
{
    private static readonly Vector3 ToLight = Vector3.Normalize(new Vector3(-0.4f, 1f, -0.6f));

    private MeshShape shape;
    private SolidMesh? mesh;

    /// <summary>A simple shape, where no mesh is set by the game.</summary>
    [Authored]
    public MeshShape Shape
    {
        get => shape;
        set
        {
            shape = value;
            mesh = null;
        }
    }

    public SolidMesh Mesh
    {
        get => mesh ??= shape switch
        {
            MeshShape.Box => SolidMesh.MakeBox(),
            MeshShape.Ball => SolidMesh.MakeBall(),
            _ => SolidMesh.MakeSquare(),
        };
        set => mesh = value;
    }

    public override Bounds Bounds
    {
        get
        {
            Matrix4x4 toWorld = Transform.ToWorld;
            Vector3 min = new(float.PositiveInfinity);
            Vector3 max = new(float.NegativeInfinity);
            foreach (Vector3 corner in Mesh.Corners)
            {
                var placed = Vector3.Transform(corner, toWorld);
                min = Vector3.Min(min, placed);
                max = Vector3.Max(max, placed);
            }
            return new Bounds(min, max);
        }
    }

    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
        Material? skin = Skin;
        Color color = skin is null ? Color : skin.Color * Color;
        Texture? texture = skin?.Texture;
        Vector2 tiling = skin?.Tiling ?? Vector2.One;
        Vector2 offset = skin?.Offset ?? Vector2.Zero;
        Matrix4x4 toWorld = Transform.ToWorld;
        Quaternion turn = Transform.Rotation;
        SolidMesh drawn = Mesh;
        Span<Vertex> room = pass.Open(drawn.Corners.Length, drawn.Triangles, texture == null ? null : texture, skin?.Blend ?? BlendMode.Opaque, null);
        for (int i = 0; i < room.Length; i++)
        {
            float light = 0.75f + (0.25f * Vector3.Dot(Vector3.Transform(drawn.Normals[i], turn), ToLight));
            var lit = new Color(color.R * light, color.G * light, color.B * light, color.A);
            room[i] = new Vertex(Vector3.Transform(drawn.Corners[i], toWorld), (drawn.Uvs[i] * tiling) + offset, lit.ToRgba32());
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
