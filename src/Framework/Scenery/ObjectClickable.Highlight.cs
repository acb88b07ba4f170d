namespace Veltrix.Scenery;

// Highlighting the object by a light on its rim.
public partial class ObjectClickable
{
    private const string HIGHLIGHT_SHADER = "MrwHighlight";
    private const string RIM_COLOR = "_RimColor";
    private const string RIM_POWER = "_RimPower";

    public string _HighlightShader = "";

    /// <summary>Colour and strength of the light; if null, the object isn't highlighted.</summary>
    public Material? _HighlightMaterial;

    /// <summary>Whether only the first renderer is highlighted.</summary>
    public bool _FirstOnly;

    /// <summary>The highlighted materials with their original shaders.</summary>
    private readonly List<(Material Material, string Shader)> mShaders = [];

    private bool mHighlighted;
    private bool mLineOfSightHighlight;

    public virtual void Highlight()
    {
        if (_HighlightMaterial == null || mHighlighted)
        {
            return;
        }
        mHighlighted = true;
        SurfaceRenderer[] renderers = GetRenderers();
        for (int i = 0; i < (_FirstOnly ? Math.Min(renderers.Length, 1) : renderers.Length); i++)
        {
            for (int k = 0; k < renderers[i].Materials.Count; k++)
            {
                if (renderers[i].Materials[k] != null)
                {
                    ApplyHighlight(renderers[i].OwnMaterial(k), _HighlightMaterial);
                }
            }
        }
    }

    public virtual void UnHighlight()
    {
        mHighlighted = false;
        mShaders.ForEach(static lit => lit.Material.Shader = lit.Shader);
        mShaders.Clear();
    }

    /// <summary>Returns the renderers that can be highlighted.</summary>
    public virtual SurfaceRenderer[] GetRenderers() => Owner.GetAllBelow<SurfaceRenderer>(includeInactive: true);

    /// <summary>Must be called when the object's renderers have changed, so that the new ones are highlighted the next time.</summary>
    public void GeometryUpdated()
    {
        if (!mMouseOver)
        {
            UnHighlight();
        }
    }

    private void ApplyHighlight(Material material, Material highlight)
    {
        mShaders.Add((material, material.Shader));
        material.Shader = HIGHLIGHT_SHADER;
        if (highlight.Has(RIM_COLOR))
        {
            material.GetOrAddValue(RIM_COLOR).Color = highlight.GetOrAddValue(RIM_COLOR).Color;
        }
        if (highlight.Has(RIM_POWER))
        {
            material.GetOrAddValue(RIM_POWER).Number = highlight.GetOrAddValue(RIM_POWER).Number;
        }
    }

    /// <summary>Highlights the object while it can be seen and reached, even if the pointer isn't on it.</summary>
    private void HighlightInSight(bool inSight)
    {
        if (inSight && !mHighlighted)
        {
            mLineOfSightHighlight = true;
            Highlight();
        }
        else if (!inSight && mHighlighted && !mMouseOver && mLineOfSightHighlight)
        {
            mLineOfSightHighlight = false;
            UnHighlight();
        }
    }
}
