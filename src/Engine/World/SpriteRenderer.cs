namespace Engine;

/// <summary>Shows a sprite in the world, with its pivot at the object's position.</summary>
public sealed class SpriteRenderer : WorldRenderer
{
    private readonly GraphicMesh mesh = new();
    private (Sprite? Sprite, Color Color, bool FlipsX, bool FlipsY) drawn;

    [Authored]
    public Sprite? Sprite { get; set; }

    /// <summary>Whether the sprite is mirrored horizontally, about its pivot.</summary>
    [Authored]
    public bool FlipsX { get; set; }

    /// <summary>Whether the sprite is mirrored vertically, about its pivot.</summary>
    [Authored]
    public bool FlipsY { get; set; }

    [Authored]
    public BlendMode Blend { get; set; }

    public override Bounds Bounds => GetBounds(Area, SpriteToWorld);

    /// <summary>The matrix from the sprite to the world, including the mirroring.</summary>
    private Matrix4x4 SpriteToWorld =>
        FlipsX || FlipsY ? Matrix4x4.CreateScale(FlipsX ? -1f : 1f, FlipsY ? -1f : 1f, 1f) * Transform.ToWorld : Transform.ToWorld;

    private Rect Area => Sprite == null ? default : Rect.FromCorners(-Sprite.Pivot * Sprite.Size, (Vector2.One - Sprite.Pivot) * Sprite.Size);

    internal override void DrawTransparent(DrawPass pass, float pixelsPerUnit)
    {
        if (Sprite == null || Color.A <= 0f)
        {
            return;
        }
        var current = (Sprite, Color, FlipsX, FlipsY);
        if (current != drawn)
        {
            drawn = current;
            mesh.Clear();
            mesh.AddRect(Area, Sprite.Uv, Color);
        }
        mesh.CopyTo(pass.Reserve(mesh.VertexCount, mesh.Indices, Sprite.Texture, Blend, null), SpriteToWorld, 1f);
    }
}
