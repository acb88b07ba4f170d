namespace Engine;

/// <summary>Base of renderers that show surfaces with materials.</summary>
public abstract class SurfaceRenderer : WorldRenderer
{
    private readonly List<Material> ownMaterials = [];

    private protected SurfaceRenderer()
    {
    }

    /// <summary>The materials, one for each part of the surface; other renderers may share them.</summary>
    [Authored]
    public List<Material> Materials { get; set; } = [];

    internal override bool HasOpaqueSurfaces => HasMaterial(isOpaque: true);

    internal override bool HasTransparentSurfaces => HasMaterial(isOpaque: false);

    /// <summary>Returns a material that only this renderer uses, so that it can be changed. The first call replaces the shared material by a copy.</summary>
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

    /// <summary>Returns the material at an index, or a plain one if none is set.</summary>
    private protected Material GetMaterial(int index) =>
        index < Materials.Count && Materials[index] is { } material && material != null ? material : Runtime.Current.Renderers.DefaultMaterial;

    private bool HasMaterial(bool isOpaque)
    {
        for (int i = 0; i < Math.Max(Materials.Count, 1); i++)
        {
            if (GetMaterial(i).IsOpaque == isOpaque)
            {
                return true;
            }
        }
        return false;
    }
}
