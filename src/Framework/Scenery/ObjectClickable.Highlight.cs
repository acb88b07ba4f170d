namespace Veltrix.Scenery;

// The light on the object's rim.
public partial class ObjectClickable
{
    private const string HIGHLIGHT_SHADER = "MrwHighlight";
    private const string RIM_COLOR = "_RimColor";
    private const string RIM_POWER = "_RimPower";

    public string _HighlightShader = "";

    /// <summary>Says how the rim is lit; without it, it is not.</summary>
    public Material? _HighlightMaterial;

    /// <summary>Lights only the first surface.</summary>
    public bool _FirstOnly;

    /// <summary>What is lit, with the shaders from before.</summary>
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
                    Light(renderers[i].OwnMaterial(k), _HighlightMaterial);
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

    /// <summary>The surfaces that can be lit.</summary>
    public virtual SurfaceRenderer[] GetRenderers() => Owner.GetAllBelow<SurfaceRenderer>(includeInactive: true);

    /// <summary>Call it when the object has got other surfaces; they are lit the next time.</summary>
    public void GeometryUpdated()
    {
        if (!mMouseOver)
        {
            UnHighlight();
        }
    }

    private void Light(Material material, Material highlight)
    {
        mShaders.Add((material, material.Shader));
        material.Shader = HIGHLIGHT_SHADER;
        if (highlight.Has(RIM_COLOR))
        {
            material.Value(RIM_COLOR).Color = highlight.Value(RIM_COLOR).Color;
        }
        if (highlight.Has(RIM_POWER))
        {
            material.Value(RIM_POWER).Number = highlight.Value(RIM_POWER).Number;
        }
    }

    /// <summary>Lights what can be seen and reached, also without the pointer.</summary>
    private void LightInSight(bool inSight)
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
