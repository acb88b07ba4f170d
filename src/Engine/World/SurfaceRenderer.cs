namespace Engine;

/// <summary>Base of what shows surfaces with materials.</summary>
public abstract class SurfaceRenderer : WorldRenderer
{
    private readonly List<Material> ownMaterials = [];

    private protected SurfaceRenderer()
    {
    }

    /// <summary>How the surface looks, a material for each part of it; other renderers may share them.</summary>
    [Authored]
    public List<Material> Materials { get; set; } = [];

    internal override bool IsSolid => HasMaterial(isSolid: true);

    internal override bool IsClear => HasMaterial(isSolid: false);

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

    /// <summary>The material of a place in the list; where none is set, a plain one.</summary>
    private protected Material MaterialAt(int index) =>
        index < Materials.Count && Materials[index] is { } material && material != null ? material : Runtime.Current.Renderers.PlainMaterial;

    private bool HasMaterial(bool isSolid)
    {
        for (int i = 0; i < Math.Max(Materials.Count, 1); i++)
        {
            if (MaterialAt(i).IsSolid == isSolid)
            {
                return true;
            }
        }
        return false;
    }
}
