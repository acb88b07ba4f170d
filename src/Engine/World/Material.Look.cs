namespace Engine;

public sealed partial class Material
{
    private static readonly Color WarmRim = new(1f, 0.85f, 0.62f, 0.16f);

    /// <summary>Values that go before the material's own texture.</summary>
    private static readonly string[] MainTextures = ["_Skin", "_MainTex"];

    /// <summary>Lets a rim shine on surfaces of its own colour too.</summary>
    private static readonly Color Glare = new(1.6f, 1.6f, 1.6f);

    private static readonly ShaderWay Plain = new();

    private static readonly ShaderWay Glow = new() { IsLit = false, Blend = BlendMode.Additive };

    /// <summary>The names that <see cref="Shader"/> knows; any other one draws plainly.</summary>
    private static readonly Dictionary<string, ShaderWay> Shaders = new()
    {
        ["Diffuse"] = Plain,
        ["Self-Illumin/Diffuse"] = new() { IsLit = false },
        ["Additive"] = Glow,
        ["Particles/Additive"] = Glow,
        ["MrwHighlight"] = new() { HasBrightRim = true },
        ["Avatar"] = Avatar(),
        ["AvatarSplash"] = Avatar("_DecalTex", "_DecalTex2"),
        ["Pet"] = new()
        {
            Kind = SurfaceKind.Pet,
            Tints = ["_PrimaryColor", "_SecondaryColor", "_TertiaryColor"],
            Layers = [["_ColorMask"]],
        },
    };

    private readonly SurfaceLook look = new();
    private string? knownShader;
    private ShaderWay way = Plain;

    /// <summary>What a shader's name stands for. A layer can be set by several names, of which the first that is there counts.</summary>
    private sealed record ShaderWay
    {
        public SurfaceKind Kind { get; init; }

        public bool IsLit { get; init; } = true;

        public BlendMode? Blend { get; init; }

        public bool HasBrightRim { get; init; }

        public string[] Tints { get; init; } = [];

        public string[][] Layers { get; init; } = [];

        public bool Knows(string name) => Array.IndexOf(Tints, name) >= 0 || Array.Exists(Layers, layer => Array.IndexOf(layer, name) >= 0) || (Kind == SurfaceKind.Avatar && name == "_Skin");
    }

    /// <summary>Whether a value of this name is there, or would change the look.</summary>
    public bool Knows(string name) => Has(name) || name is "_MainTex" or "_Color" || Way.Knows(name);

    /// <summary>Whether what lies behind the surface is hidden.</summary>
    internal bool IsSolid => (Way.Blend ?? Blend) == BlendMode.Opaque;

    /// <summary>The material as the display needs it, up to date until the next call.</summary>
    internal SurfaceLook Look
    {
        get
        {
            ShaderWay now = Way;
            look.Kind = now.Kind;
            look.Blend = now.Blend ?? Blend;
            look.IsLit = now.IsLit;
            look.Color = Color * ColorOf("_Color") * ColorOf("_TintColor");
            look.Spread = new Vector4(Tiling, Offset.X, Offset.Y);
            Texture? painted = TextureOf(MainTextures);
            look.Texture = painted != null ? painted : Texture == null ? null : Texture;
            look.Rim = !now.IsLit ? Color.Clear : !now.HasBrightRim ? WarmRim : (Find("_RimColor")?.Color ?? Color.White) * Glare;
            look.RimPower = now.HasBrightRim ? Find("_RimPower")?.Number ?? 3f : 3f;
            for (int i = 0; i < now.Tints.Length; i++)
            {
                look.Tints[i] = ColorOf(now.Tints[i]);
            }
            for (int i = 0; i < now.Layers.Length; i++)
            {
                look.Layers[i] = TextureOf(now.Layers[i]);
            }
            return look;
        }
    }

    private ShaderWay Way
    {
        get
        {
            if (knownShader != Shader)
            {
                knownShader = Shader;
                way = Shaders.GetValueOrDefault(Shader, Plain);
                if (!Shaders.ContainsKey(Shader))
                {
                    Runtime.Current.Renderers.NoteUnknownShader(this);
                }
            }
            return way;
        }
    }

    private Color ColorOf(string name) => Find(name)?.Color ?? Color.White;

    /// <summary>The first texture that there is among some values.</summary>
    private Texture? TextureOf(string[] names)
    {
        foreach (string name in names)
        {
            if (Find(name) is { } value && value.Texture != null)
            {
                return value.Texture;
            }
        }
        return null;
    }

    /// <summary>Layers in the order of <see cref="AvatarLayer"/>.</summary>
    private static ShaderWay Avatar(params string[] splash) => new()
    {
        Kind = SurfaceKind.Avatar,
        Tints = ["_SkinColor", "_EyeColor", "_WarColor"],
        Layers = [["_DetailTex"], ["_DetailMask"], ["_DetailEyes"], ["_EyeColorMask"], ["_Decal1"], ["_Decal2"], ["_Highlight"], splash],
    };
}
