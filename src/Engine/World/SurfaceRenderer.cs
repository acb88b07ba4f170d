namespace Engine;

/// <summary>Base of what shows surfaces with materials.</summary>
public abstract class SurfaceRenderer : WorldRenderer
{
    private readonly List<Material> ownMaterials = [];

    private protected SurfaceRenderer()
    {
    }

    /// <summary>How the surface looks: the first one is drawn. Other renderers may share them.</summary>
    [Authored]
    public List<Material> Materials { get; set; } = [];

    internal override bool IsSolid => Skin is not { Blend: not BlendMode.Opaque };

    /// <summary>The material that is drawn; none where nothing is set.</summary>
    private protected Material? Skin => Materials is [var first, ..] && first != null ? first : null;

    /// <summary>A material that only this renderer uses, to be changed; the first time it takes the place of the shared one.</summary>
    public Material OwnMaterial(int index)
    {
        Material material = Materials[index];
        if (!ownMaterials.Contains(material))
        {
            material = Materials[index] = Instantiate(material);
            ownMaterials.Add(material);
        }
        return material;
    }
}
