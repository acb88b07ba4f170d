namespace Engine;

/// <summary>Shows a sprite or, without one, a plain colour.</summary>
public partial class ImageElement : Graphic
{
    private Sprite? sprite;
    private ImageType type;
    private FillGrowth fill;
    private float fillAmount = 1f;
    private float fillStart;
    private bool keepsAspect;

    [Authored]
    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (!ReferenceEquals(sprite, value))
            {
                bool hasOtherSize = sprite == null || value == null || sprite.Size != value.Size;
                sprite = value;
                MarkChanged();
                if (hasOtherSize)
                {
                    MarkResized();
                }
            }
        }
    }

    /// <summary>How the sprite fills the element.</summary>
    [Authored]
    public ImageType Type
    {
        get => type;
        set => Set(ref type, value);
    }

    /// <summary>Where a filled image begins and in which direction it grows.</summary>
    [Authored]
    public FillGrowth Fill
    {
        get => fill;
        set => Set(ref fill, value);
    }

    /// <summary>The visible fraction of a filled image, from 0 to 1.</summary>
    [Authored]
    public float FillAmount
    {
        get => fillAmount;
        set => Set(ref fillAmount, Math.Clamp(value, 0f, 1f));
    }

    /// <summary>The angle in degrees at which a round fill begins: 0 at the top, 90 on the right.</summary>
    [Authored]
    public float FillStart
    {
        get => fillStart;
        set => Set(ref fillStart, value);
    }

    /// <summary>Whether a simple or filled image keeps its proportions and is shown as large as fits into the element.</summary>
    [Authored]
    public bool KeepsAspect
    {
        get => keepsAspect;
        set => Set(ref keepsAspect, value);
    }

    public override Texture? MainTexture => sprite == null ? null : sprite.Texture;

    /// <summary>The sprite's width; for a sliced or tiled one that of its borders.</summary>
    public override float PreferredWidth => PreferredSize.X;

    public override float PreferredHeight => PreferredSize.Y;

    /// <summary>Sets the element's size to that of the sprite.</summary>
    public void ResizeToSprite()
    {
        if (sprite != null)
        {
            Element.Size = sprite.Size;
        }
    }

    protected internal override void BuildMesh(GraphicMesh mesh)
    {
        if (Color.A <= 0f)
        {
            return;
        }
        Rect area = Element.LocalRect;
        if (sprite == null)
        {
            AddFilled(mesh, area, default);
            return;
        }
        switch (type)
        {
            case ImageType.Sliced when sprite.Border != Vector4.Zero:
                AddSliced(mesh, area, sprite);
                break;
            case ImageType.Filled when sprite.Border != Vector4.Zero && fill is not (FillGrowth.Clockwise or FillGrowth.CounterClockwise):
                AddSlicedBar(mesh, area, sprite);
                break;
            case ImageType.Tiled:
                AddTiled(mesh, area, sprite);
                break;
            default:
                AddFilled(mesh, keepsAspect ? Fit(area, sprite.Size) : area, sprite.Uv);
                break;
        }
    }

    private Vector2 PreferredSize
    {
        get
        {
            if (sprite == null)
            {
                return Vector2.Zero;
            }
            Vector4 border = sprite.Border / sprite.Density;
            return type is ImageType.Sliced or ImageType.Tiled ? new Vector2(border.X + border.Z, border.Y + border.W) : sprite.Size;
        }
    }

    private static Rect Fit(Rect area, Vector2 size)
    {
        Vector2 fitted = size * Math.Min(area.Width / size.X, area.Height / size.Y);
        return Rect.FromCorners(area.Center - (fitted / 2f), area.Center + (fitted / 2f));
    }

    private void Set<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            MarkChanged();
        }
    }
}

/// <summary>How a sprite fills an element.</summary>
public enum ImageType
{
    /// <summary>The sprite is stretched.</summary>
    Simple,

    /// <summary>The borders keep their size; the part between them is stretched.</summary>
    Sliced,

    /// <summary>The sprite is repeated in its own size.</summary>
    Tiled,

    /// <summary>The sprite is stretched, and only a part of it is visible.</summary>
    Filled,
}

/// <summary>Where a filled image begins and in which direction it grows.</summary>
public enum FillGrowth
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
    Clockwise,
    CounterClockwise,
}
