namespace Engine;

/// <summary>
/// Shows a text. Tags format parts of it: &lt;color=Berry&gt;, &lt;color=#E5505C&gt; or [E5505C], &lt;b&gt;, &lt;i&gt;,
/// &lt;size=48&gt;; they end with &lt;/color&gt; or [-], &lt;/b&gt;, &lt;/i&gt;, &lt;/size&gt;.
/// </summary>
public partial class TextElement : Graphic
{
    private string text = "";
    private Font? font;
    private float size = 36f;
    private float smallestSize;
    private float lineSpacing = 1f;
    private Alignment align = Alignment.Center;
    private bool wraps = true;
    private bool cuts;
    private bool hasTags = true;
    private Color outlineColor = Color.Black;
    private float outlineWidth;
    private Color shadowColor = new(0f, 0f, 0f, 0.5f);
    private Vector2 shadowOffset;

    [Authored]
    public virtual string Text
    {
        get => text;
        set => SetText(ref text, value ?? "");
    }

    /// <summary>The typeface; by default the first built-in one.</summary>
    [Authored]
    public Font? Font
    {
        get => font;
        set
        {
            if (!ReferenceEquals(font, value))
            {
                font = value;
                MarkTextChanged();
            }
        }
    }

    /// <summary>The font size in canvas units.</summary>
    [Authored]
    public float Size
    {
        get => size;
        set => SetText(ref size, Math.Max(value, 1f));
    }

    /// <summary>The smallest font size to which a text that is too large for the element may shrink; 0 to never shrink it.</summary>
    [Authored]
    public float SmallestSize
    {
        get => smallestSize;
        set => SetText(ref smallestSize, value);
    }

    [Authored]
    public Alignment Align
    {
        get => align;
        set => SetText(ref align, value);
    }

    /// <summary>Whether lines are broken at the element's width.</summary>
    [Authored]
    public bool Wraps
    {
        get => wraps;
        set => SetText(ref wraps, value);
    }

    /// <summary>Whether text that doesn't fit is cut off with an ellipsis; otherwise it extends beyond the element.</summary>
    [Authored]
    public bool Cuts
    {
        get => cuts;
        set => SetText(ref cuts, value);
    }

    /// <summary>Whether tags are applied; switch this off for texts written by players.</summary>
    [Authored]
    public bool HasTags
    {
        get => hasTags;
        set => SetText(ref hasTags, value);
    }

    /// <summary>The distance between lines, as a factor of the normal one.</summary>
    [Authored]
    public float LineSpacing
    {
        get => lineSpacing;
        set => SetText(ref lineSpacing, value);
    }

    [Authored]
    public Color OutlineColor
    {
        get => outlineColor;
        set => SetLook(ref outlineColor, value);
    }

    /// <summary>Width of the outline around the letters; 0 for none.</summary>
    [Authored]
    public float OutlineWidth
    {
        get => outlineWidth;
        set => SetLook(ref outlineWidth, value);
    }

    [Authored]
    public Color ShadowColor
    {
        get => shadowColor;
        set => SetLook(ref shadowColor, value);
    }

    /// <summary>Offset of the shadow from the text; zero for no shadow.</summary>
    [Authored]
    public Vector2 ShadowOffset
    {
        get => shadowOffset;
        set => SetLook(ref shadowOffset, value);
    }

    private void SetText<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            MarkTextChanged();
        }
    }

    private void SetLook<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            MarkChanged();
        }
    }
}
