namespace Engine;

/// <summary>A cut-out of a texture with what is needed to draw it: its size in canvas units, its pivot and the borders that keep their size.</summary>
public sealed class Sprite : EngineObject
{
    public Sprite(Texture texture, Rect pixelRect, string name = "", float density = 1f)
    {
        Texture = texture;
        PixelRect = pixelRect;
        Density = density;
        Name = name;
    }

    public Texture Texture { get; }

    /// <summary>The cut-out in texture pixels; Y counts from the texture's top down to the cut-out's upper edge.</summary>
    public Rect PixelRect { get; }

    /// <summary>Texture pixels per canvas unit.</summary>
    public float Density { get; }

    /// <summary>The point that a sprite renderer puts at the object's place, as fractions from the lower left.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Left, bottom, right and top border in texture pixels.</summary>
    public Vector4 Border { get; init; }

    /// <summary>The natural size in canvas units.</summary>
    public Vector2 Size => PixelRect.Size / Density;

    /// <summary>The cut-out as texture coordinates: X and Y of its upper left corner, width and height, Y down.</summary>
    public Rect Uv => new(PixelRect.X / Texture.Width, PixelRect.Y / Texture.Height, PixelRect.Width / Texture.Width, PixelRect.Height / Texture.Height);
}
