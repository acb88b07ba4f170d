namespace Engine;

/// <summary>The look of a mesh's surface. Properties that have no member here are stored by name in <see cref="Values"/>.</summary>
public sealed partial class Material : DesignAsset
{
    /// <summary>The name of the shader; see <see cref="Shaders"/>.</summary>
    public string Shader = "Diffuse";

    public Color Color = Color.White;

    public Texture? Texture;

    /// <summary>Offset of the texture, as fractions of its size.</summary>
    public Vector2 Offset;

    /// <summary>How often the texture is repeated.</summary>
    public Vector2 Tiling = Vector2.One;

    public BlendMode Blend = BlendMode.Opaque;

    public List<MaterialValue> Values = [];

    public bool Has(string name) => Find(name) is not null;

    /// <summary>Returns the value with a name; adds it if there is none.</summary>
    public MaterialValue GetOrAddValue(string name)
    {
        MaterialValue? value = Find(name);
        if (value is null)
        {
            value = new MaterialValue { Name = name };
            Values.Add(value);
        }
        return value;
    }

    private MaterialValue? Find(string name)
    {
        foreach (MaterialValue value in Values)
        {
            if (value.Name == name)
            {
                return value;
            }
        }
        return null;
    }
}

/// <summary>A named value of a material: a number, a colour or a texture.</summary>
public sealed class MaterialValue
{
    public string Name = "";

    public float Number;

    public Color Color = Color.White;

    public Texture? Texture;
}
