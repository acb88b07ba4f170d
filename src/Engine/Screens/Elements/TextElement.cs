namespace Engine;

/// <summary>
/// Shows a text. Tags colour and shape parts of it: &lt;color=Berry&gt;, &lt;color=#E5505C&gt; or [E5505C], &lt;b&gt;, &lt;i&gt;, &lt;size=48&gt;; they end
/// with &lt;/color&gt; or [-], &lt;/b&gt;, &lt;/i&gt;, &lt;/size&gt;.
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

    /// <summary>The typeface; the first built-in one where none is given.</summary>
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

    /// <summary>The height of the letters in canvas units, from the lowest to the highest.</summary>
    [Authored]
    public float Size
    {
        get => size;
        set => SetText(ref size, Math.Max(value, 1f));
    }

    /// <summary>Lets a text that is too large for the element shrink, but not below this size; 0 leaves it as it is.</summary>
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

    /// <summary>Begins a new line where the element ends.</summary>
    [Authored]
    public bool Wraps
    {
        get => wraps;
        set => SetText(ref wraps, value);
    }

    /// <summary>Leaves out what doesn't fit and shows an ellipsis there; otherwise the text reaches beyond the element.</summary>
    [Authored]
    public bool Cuts
    {
        get => cuts;
        set => SetText(ref cuts, value);
    }

    /// <summary>Whether tags are followed; off for what players wrote.</summary>
    [Authored]
    public bool HasTags
    {
        get => hasTags;
        set => SetText(ref hasTags, value);
    }

    /// <summary>The distance between lines as a share of the usual one.</summary>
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

    /// <summary>How far the outline reaches around the letters; 0 for none.</summary>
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

    /// <summary>Where the shadow lies from the text; none at zero.</summary>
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
