namespace Engine;

/// <summary>How a surface gets its colours; the display has a shader for each kind.</summary>
public enum SurfaceKind : byte
{
    /// <summary>Shows the texture.</summary>
    Plain,

    /// <summary>Skin or hair with painted and worn layers on top; see <see cref="AvatarLayer"/>.</summary>
    Avatar,

    /// <summary>A coat of three colours. The first layer, or else the masks of the vertices, define where each colour is.</summary>
    Pet,
}

/// <summary>The layers of an avatar's surface, from the lowest to the highest.</summary>
public enum AvatarLayer
{
    Detail,

    /// <summary>Where the detail layer takes the first tint.</summary>
    DetailMask,
    Eyes,

    /// <summary>Where the eyes take the second tint.</summary>
    EyeMask,
    Decal,

    /// <summary>A decal that takes the third tint.</summary>
    TintedDecal,

    /// <summary>Light that is added to the layers below.</summary>
    Shine,
    Splash,
}

/// <summary>The material of a mesh that the display keeps.</summary>
public sealed class SurfaceLook
{
    public SurfaceKind Kind { get; set; }

    public BlendMode Blend { get; set; } = BlendMode.Opaque;

    /// <summary>Whether the surface is affected by light and shadow.</summary>
    public bool IsLit { get; set; } = true;

    public Color Color { get; set; } = Color.White;

    public Texture? Texture { get; set; }

    /// <summary>Texture tiling (x, y) and offset (z, w).</summary>
    public Vector4 TextureTransform { get; set; } = new(1f, 1f, 0f, 0f);

    /// <summary>Colour that the surface takes towards its visible edges; the opacity is the strength.</summary>
    public Color Rim { get; set; }

    /// <summary>How narrow the rim is: higher values make it narrower.</summary>
    public float RimPower { get; set; } = 1f;

    public Color[] Tints { get; } = [Color.White, Color.White, Color.White];

    public Texture?[] Layers { get; } = new Texture?[8];
}
