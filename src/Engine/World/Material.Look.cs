namespace Engine;

public sealed partial class Material
{
    private static readonly Color WarmRim = new(1f, 0.85f, 0.62f, 0.16f);

    /// <summary>Names of texture values that take precedence over the material's own texture.</summary>
    private static readonly string[] MainTextures = ["_Skin", "_MainTex"];

    /// <summary>Brightens the rim colour, so that the rim is also visible on surfaces of the same colour.</summary>
    private static readonly Color RimBoost = new(1.6f, 1.6f, 1.6f);

    private static readonly ShaderTraits Plain = new();

    private static readonly ShaderTraits Glow = new() { IsLit = false, Blend = BlendMode.Additive };

    /// <summary>The shaders by name, as set in <see cref="Shader"/>; an unknown name is drawn plainly.</summary>
    private static readonly Dictionary<string, ShaderTraits> Shaders = new()
    {
        ["Diffuse"] = Plain,
        ["Self-Illumin/Diffuse"] = new() { IsLit = false },
        ["Additive"] = Glow,
        ["Particles/Additive"] = Glow,
        ["MrwHighlight"] = new() { HasBrightRim = true },
        ["Avatar"] = CreateAvatarTraits(),
        ["AvatarSplash"] = CreateAvatarTraits("_DecalTex", "_DecalTex2"),
        ["Pet"] = new()
        {
            Kind = SurfaceKind.Pet,
            Tints = ["_PrimaryColor", "_SecondaryColor", "_TertiaryColor"],
            Layers = [["_ColorMask"]],
        },
    };

    private readonly SurfaceLook look = new();
    private string? cachedShader;
    private ShaderTraits cachedTraits = Plain;

    /// <summary>The settings that a shader's name stands for. Each layer has several possible value names, of which the first existing one counts.</summary>
    private sealed record ShaderTraits
    {
        public SurfaceKind Kind { get; init; }

        public bool IsLit { get; init; } = true;

        public BlendMode? Blend { get; init; }

        public bool HasBrightRim { get; init; }

        public string[] Tints { get; init; } = [];

        public string[][] Layers { get; init; } = [];

        public bool Supports(string name) =>
            Array.IndexOf(Tints, name) >= 0
                || Array.Exists(Layers, layer => Array.IndexOf(layer, name) >= 0)
                || (Kind == SurfaceKind.Avatar && name == "_Skin");
    }

    /// <summary>Whether the material has a value of this name, or would look different with one.</summary>
    public bool Supports(string name) => Has(name) || name is "_MainTex" or "_Color" || Traits.Supports(name);

    /// <summary>Whether the surface is opaque and hides what is behind it.</summary>
    internal bool IsOpaque => (Traits.Blend ?? Blend) == BlendMode.Opaque;

    /// <summary>The material in the form that the display needs. Every call updates and returns the same object.</summary>
    internal SurfaceLook Look
    {
        get
        {
            ShaderTraits traits = Traits;
            look.Kind = traits.Kind;
            look.Blend = traits.Blend ?? Blend;
            look.IsLit = traits.IsLit;
            look.Color = Color * GetColor("_Color") * GetColor("_TintColor");
            look.TextureTransform = new Vector4(Tiling, Offset.X, Offset.Y);
            Texture? namedTexture = GetTexture(MainTextures);
            look.Texture = namedTexture != null ? namedTexture : Texture == null ? null : Texture;
            look.Rim = !traits.IsLit ? Color.Clear : !traits.HasBrightRim ? WarmRim : (Find("_RimColor")?.Color ?? Color.White) * RimBoost;
            look.RimPower = traits.HasBrightRim ? Find("_RimPower")?.Number ?? 3f : 3f;
            for (int i = 0; i < traits.Tints.Length; i++)
            {
                look.Tints[i] = GetColor(traits.Tints[i]);
            }
            for (int i = 0; i < traits.Layers.Length; i++)
            {
                look.Layers[i] = GetTexture(traits.Layers[i]);
            }
            return look;
        }
    }

    private ShaderTraits Traits
    {
        get
        {
            if (cachedShader != Shader)
            {
                cachedShader = Shader;
                cachedTraits = Shaders.GetValueOrDefault(Shader, Plain);
                if (!Shaders.ContainsKey(Shader))
                {
                    Runtime.Current.Renderers.ReportUnknownShader(this);
                }
            }
            return cachedTraits;
        }
    }

    private Color GetColor(string name) => Find(name)?.Color ?? Color.White;

    /// <summary>Returns the first texture that exists among the values with these names.</summary>
    private Texture? GetTexture(string[] names)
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

    /// <summary>Creates the settings of an avatar shader, with the layers in the order of <see cref="AvatarLayer"/>.</summary>
    private static ShaderTraits CreateAvatarTraits(params string[] splash) => new()
    {
        Kind = SurfaceKind.Avatar,
        Tints = ["_SkinColor", "_EyeColor", "_WarColor"],
        Layers = [["_DetailTex"], ["_DetailMask"], ["_DetailEyes"], ["_EyeColorMask"], ["_Decal1"], ["_Decal2"], ["_Highlight"], splash],
    };
}
