namespace Engine;

/// <summary>The ways in which surfaces get their colours; the display has a program for each.</summary>
public enum SurfaceKind : byte
{
    /// <summary>The texture.</summary>
    Plain,

    /// <summary>Skin or hair under what is painted and worn on it; see <see cref="AvatarLayer"/>.</summary>
    Avatar,

    /// <summary>A coat of three colours; the first layer, or else the masks of the corners, tell where which of them lies.</summary>
    Pet,
}

/// <summary>The layers of an avatar's surface, the lowest first.</summary>
public enum AvatarLayer
{
    Detail,

    /// <summary>Where the detail takes the first tint.</summary>
    DetailMask,
    Eyes,

    /// <summary>Where the eyes take the second tint.</summary>
    EyeMask,
    Decal,

    /// <summary>A decal that takes the third tint.</summary>
    TintedDecal,

    /// <summary>Light that is added.</summary>
    Shine,
    Splash,
}

/// <summary>How the display paints a kept mesh.</summary>
public sealed class SurfaceLook
{
    public SurfaceKind Kind { get; set; }

    public BlendMode Blend { get; set; } = BlendMode.Opaque;

    /// <summary>Whether light and shade fall on the surface.</summary>
    public bool IsLit { get; set; } = true;

    public Color Color { get; set; } = Color.White;

    public Texture? Texture { get; set; }

    /// <summary>How often the texture is repeated across and down, and by how much it is shifted then.</summary>
    public Vector4 Spread { get; set; } = new(1f, 1f, 0f, 0f);

    /// <summary>The colour that the edges of what is seen turn to; its opacity is its strength.</summary>
    public Color Rim { get; set; }

    /// <summary>How narrow the rim is.</summary>
    public float RimPower { get; set; } = 1f;

    public Color[] Tints { get; } = [Color.White, Color.White, Color.White];

    public Texture?[] Layers { get; } = new Texture?[8];
}
