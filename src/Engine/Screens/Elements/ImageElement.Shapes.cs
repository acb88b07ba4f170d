namespace Engine;

public partial class ImageElement
{
    /// <summary>Maximum number of tiles. More are a mistake in the content, and would take long to draw.</summary>
    private const int MaxTiles = 10000;

    /// <summary>How much the middle of a sprite may be squeezed. More would blur it so much that neighbouring sprites of the sheet show through.</summary>
    private const float MaxSqueeze = 1.5f;

    /// <summary>Draws the sprite in nine parts. The corners keep their size, unless the element is smaller than all of them together.</summary>
    private void AddSliced(GraphicMesh mesh, Rect area, Sprite shownSprite)
    {
        Vector4 border = shownSprite.Border / shownSprite.Density;
        var ends = new Vector2(border.X + border.Z, border.Y + border.W);
        Vector2 scale = Vector2.Min(Vector2.One, area.Size / Vector2.Max(ends, new Vector2(0.001f)));
        ReadOnlySpan<float> x = [area.X, area.X + (border.X * scale.X), area.Right - (border.Z * scale.X), area.Right];
        ReadOnlySpan<float> y = [area.Y, area.Y + (border.Y * scale.Y), area.Top - (border.W * scale.Y), area.Top];
        Rect uv = shownSprite.Uv;
        Vector2 uvPerUnit = uv.Size / shownSprite.Size;
        // The part between the corners is stretched or squeezed. If there is very little space, a piece of it is left out at each
        // end.
        Vector2 omitted = Vector2.Max(Vector2.Zero, shownSprite.Size - ends - (MaxSqueeze * Vector2.Max(Vector2.Zero, area.Size - ends))) / 2f;
        // The texture coordinates at which each part begins and ends.
        ReadOnlySpan<float> u =
        [
            uv.X, uv.X + (border.X * uvPerUnit.X),
            uv.X + ((border.X + omitted.X) * uvPerUnit.X), uv.Right - ((border.Z + omitted.X) * uvPerUnit.X),
            uv.Right - (border.Z * uvPerUnit.X), uv.Right,
        ];
        ReadOnlySpan<float> v =
        [
            uv.Top, uv.Top - (border.Y * uvPerUnit.Y),
            uv.Top - ((border.Y + omitted.Y) * uvPerUnit.Y), uv.Y + ((border.W + omitted.Y) * uvPerUnit.Y),
            uv.Y + (border.W * uvPerUnit.Y), uv.Y,
        ];
        uint color = Color.ToRgba32();
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                var part = Rect.FromCorners(new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]));
                if (part.Width > 0f && part.Height > 0f)
                {
                    mesh.AddRect(part, Rect.FromCorners(new Vector2(u[2 * column], v[(2 * row) + 1]), new Vector2(u[(2 * column) + 1], v[2 * row])), color);
                }
            }
        }
    }

    private void AddTiled(GraphicMesh mesh, Rect area, Sprite shownSprite)
    {
        Vector2 size = shownSprite.Size;
        Rect uv = shownSprite.Uv;
        if (area.Width * area.Height / (size.X * size.Y) > MaxTiles)
        {
            throw new InvalidOperationException(
                $"\"{Name}\" would show more than {MaxTiles} tiles of the sprite \"{shownSprite.Name}\"; make the element smaller or use a larger sprite.");
        }
        for (float y = area.Y; y < area.Top; y += size.Y)
        {
            float height = Math.Min(1f, (area.Top - y) / size.Y);
            for (float x = area.X; x < area.Right; x += size.X)
            {
                float width = Math.Min(1f, (area.Right - x) / size.X);
                var part = new Rect(uv.X, uv.Y + (uv.Height * (1f - height)), uv.Width * width, uv.Height * height);
                mesh.AddRect(new Rect(x, y, size.X * width, size.Y * height), part, Color);
            }
        }
    }

    private void AddFilled(GraphicMesh mesh, Rect area, Rect uv)
    {
        float amount = type == ImageType.Filled ? fillAmount : 1f;
        if (amount >= 1f)
        {
            mesh.AddRect(area, uv, Color);
        }
        else if (amount > 0f && fill is FillGrowth.Clockwise or FillGrowth.CounterClockwise)
        {
            RadialFill.Add(mesh, area, uv, Color, fill == FillGrowth.Clockwise ? fillStart : fillStart - (360f * amount), 360f * amount);
        }
        else if (amount > 0f)
        {
            Rect part = GetFilledPart(amount);
            mesh.AddRect(
                new Rect(area.X + (part.X * area.Width), area.Y + (part.Y * area.Height), area.Width * part.Width, area.Height * part.Height),
                new Rect(uv.X + (part.X * uv.Width), uv.Y + ((1f - part.Top) * uv.Height), uv.Width * part.Width, uv.Height * part.Height),
                Color);
        }
    }

    /// <summary>Draws a filled bar whose rounded ends keep their size at every length. The bar is never shorter than both ends.</summary>
    private void AddSlicedBar(GraphicMesh mesh, Rect area, Sprite shownSprite)
    {
        if (fillAmount <= 0f)
        {
            return;
        }
        Vector4 border = shownSprite.Border / shownSprite.Density;
        bool isHorizontal = fill is FillGrowth.LeftToRight or FillGrowth.RightToLeft;
        float ends = isHorizontal ? (border.X + border.Z) / Math.Max(area.Width, 1f) : (border.Y + border.W) / Math.Max(area.Height, 1f);
        Rect part = GetFilledPart(Math.Min(1f, Math.Max(fillAmount, ends)));
        AddSliced(
            mesh, new Rect(area.X + (part.X * area.Width), area.Y + (part.Y * area.Height), area.Width * part.Width, area.Height * part.Height), shownSprite);
    }

    /// <summary>Returns the filled part of an image that is filled along a straight line, as fractions of the whole.</summary>
    private Rect GetFilledPart(float amount) => fill switch
    {
        FillGrowth.RightToLeft => new Rect(1f - amount, 0f, amount, 1f),
        FillGrowth.BottomToTop => new Rect(0f, 0f, 1f, amount),
        FillGrowth.TopToBottom => new Rect(0f, 1f - amount, 1f, amount),
        _ => new Rect(0f, 0f, amount, 1f),
    };
}
