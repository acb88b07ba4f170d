namespace Engine;

/// <summary>How the surface of a mesh looks. What has no member of its own is kept by name.</summary>
public sealed class Material : DesignAsset
{
    /// <summary>The name of the way in which the surface is meant to be drawn; meshes are all drawn alike.</summary>
    public string Shader = "Diffuse";

    public Color Color = Color.White;

    public Texture? Texture;

    /// <summary>By how much the texture is shifted, in shares of its size.</summary>
    public Vector2 Offset;

    /// <summary>How often the texture is repeated.</summary>
    public Vector2 Tiling = Vector2.One;

    public BlendMode Blend = BlendMode.Opaque;

    public List<MaterialValue> Values = [];

    public bool Has(string name) => Values.Exists(value => value.Name == name);

    /// <summary>The value of a name; it is added when there is none.</summary>
    public MaterialValue Value(string name)
    {
        MaterialValue? value = Values.Find(value => value.Name == name);
        if (value is null)
        {
            value = new MaterialValue { Name = name };
            Values.Add(value);
        }
        return value;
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
