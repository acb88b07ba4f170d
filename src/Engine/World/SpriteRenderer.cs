namespace Engine;

/// <summary>Shows a sprite in the world, its pivot at the object's place.</summary>
public sealed class SpriteRenderer : WorldRenderer
{
    private readonly GraphicMesh mesh = new();
    private (Sprite? Sprite, Color Color, bool FlipsX, bool FlipsY) drawn;

    [Authored]
    public Sprite? Sprite { get; set; }

    /// <summary>Mirrors the sprite from left to right, about its pivot.</summary>
    [Authored]
    public bool FlipsX { get; set; }

    /// <summary>Mirrors the sprite from top to bottom, about its pivot.</summary>
    [Authored]
    public bool FlipsY { get; set; }

    [Authored]
    public BlendMode Blend { get; set; }

    public override Bounds Bounds => BoundsOf(Area, Place);

    /// <summary>The way into the world, mirrored where that is wished.</summary>
    private Matrix4x4 Place => FlipsX || FlipsY ? Matrix4x4.CreateScale(FlipsX ? -1f : 1f, FlipsY ? -1f : 1f, 1f) * Transform.ToWorld : Transform.ToWorld;

    private Rect Area => Sprite == null ? default : Rect.FromCorners(-Sprite.Pivot * Sprite.Size, (Vector2.One - Sprite.Pivot) * Sprite.Size);

    internal override void Draw(DrawPass pass, float pixelsPerUnit)
    {
        if (Sprite == null || Color.A <= 0f)
        {
            return;
        }
        var now = (Sprite, Color, FlipsX, FlipsY);
        if (now != drawn)
        {
            drawn = now;
            mesh.Clear();
            mesh.AddRect(Area, Sprite.Uv, Color);
        }
        mesh.CopyTo(pass.Open(mesh.VertexCount, mesh.Indices, Sprite.Texture, Blend, null), Place, 1f);
    }
}
