namespace Engine;

/// <summary>A rectangular part of a texture, with its size in canvas units, its pivot and the borders that keep their size when it is stretched.</summary>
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

    /// <summary>The part of the texture in pixels. Y is the distance from the texture's top to the part's upper edge.</summary>
    public Rect PixelRect { get; }

    /// <summary>Texture pixels per canvas unit.</summary>
    public float Density { get; }

    /// <summary>The point that a sprite renderer puts at the object's position, as fractions from the lower left.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Left, bottom, right and top border in texture pixels.</summary>
    public Vector4 Border { get; init; }

    /// <summary>The natural size in canvas units.</summary>
    public Vector2 Size => PixelRect.Size / Density;

    /// <summary>The part in texture coordinates: its upper left corner, width and height, with y down.</summary>
    public Rect Uv => new(PixelRect.X / Texture.Width, PixelRect.Y / Texture.Height, PixelRect.Width / Texture.Width, PixelRect.Height / Texture.Height);
}
