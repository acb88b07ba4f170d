namespace Engine;

public partial class ImageElement
{
    /// <summary>More tiles than this are a mistake in content, and would take long to draw.</summary>
    private const int MostTiles = 10000;

    /// <summary>Nine parts: the corners keep their size, unless the element is smaller than they are together.</summary>
    private void AddSliced(GraphicMesh mesh, Rect area, Sprite shown)
    {
        Vector4 border = shown.Border / shown.Density;
        float across = ScaleOfEnds(area.Width, border.X + border.Z, shown.Size.X);
        float along = ScaleOfEnds(area.Height, border.Y + border.W, shown.Size.Y);
        Rect uv = shown.Uv;
        Vector4 cut = shown.Border / new Vector4(shown.Texture.Width, shown.Texture.Height, shown.Texture.Width, shown.Texture.Height);
        ReadOnlySpan<float> x = [area.X, area.X + (border.X * across), area.Right - (border.Z * across), area.Right];
        ReadOnlySpan<float> y = [area.Y, area.Y + (border.Y * along), area.Top - (border.W * along), area.Top];
        ReadOnlySpan<float> u = [uv.X, uv.X + cut.X, uv.Right - cut.Z, uv.Right];
        ReadOnlySpan<float> v = [uv.Top, uv.Top - cut.Y, uv.Y + cut.W, uv.Y];
        uint color = Color.ToRgba32();
        int first = mesh.VertexCount;
        for (int i = 0; i < 16; i++)
        {
            mesh.AddVertex(new Vector2(x[i % 4], y[i / 4]), new Vector2(u[i % 4], v[i / 4]), color);
        }
        for (int i = 0; i < 9; i++)
        {
            int column = i % 3;
            int row = i / 3;
            if (x[column + 1] > x[column] && y[row + 1] > y[row])
            {
                int corner = first + (row * 4) + column;
                mesh.AddTriangle(corner, corner + 4, corner + 5);
                mesh.AddTriangle(corner, corner + 5, corner + 1);
            }
        }
    }

    /// <summary>Ends keep their size, unless they fill nearly all: a middle that is squeezed much would show its neighbours on the sheet.</summary>
    private static float ScaleOfEnds(float length, float ends, float whole) => ends > 0f && length - ends < 0.4f * (whole - ends) ? length / ends : 1f;

    private void AddTiled(GraphicMesh mesh, Rect area, Sprite shown)
    {
        Vector2 size = shown.Size;
        Rect uv = shown.Uv;
        if (area.Width * area.Height / (size.X * size.Y) > MostTiles)
        {
            throw new InvalidOperationException($"\"{Name}\" would show more than {MostTiles} tiles of the sprite \"{shown.Name}\"; make the element smaller or use a larger sprite.");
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
            RoundFilling.Add(mesh, area, uv, Color, fill == FillGrowth.Clockwise ? fillStart : fillStart - (360f * amount), 360f * amount);
        }
        else if (amount > 0f)
        {
            Rect part = FilledPart(amount);
            mesh.AddRect(
                new Rect(area.X + (part.X * area.Width), area.Y + (part.Y * area.Height), area.Width * part.Width, area.Height * part.Height),
                new Rect(uv.X + (part.X * uv.Width), uv.Y + ((1f - part.Top) * uv.Height), uv.Width * part.Width, uv.Height * part.Height),
                Color);
        }
    }

    /// <summary>A bar with rounded ends keeps them at every length, and is never shorter than they are.</summary>
    private void AddSlicedBar(GraphicMesh mesh, Rect area, Sprite shown)
    {
        if (fillAmount <= 0f)
        {
            return;
        }
        Vector4 border = shown.Border / shown.Density;
        bool isLevel = fill is FillGrowth.LeftToRight or FillGrowth.RightToLeft;
        float ends = isLevel ? (border.X + border.Z) / Math.Max(area.Width, 1f) : (border.Y + border.W) / Math.Max(area.Height, 1f);
        Rect part = FilledPart(Math.Min(1f, Math.Max(fillAmount, ends)));
        AddSliced(mesh, new Rect(area.X + (part.X * area.Width), area.Y + (part.Y * area.Height), area.Width * part.Width, area.Height * part.Height), shown);
    }

    /// <summary>The filled part of a straight filling, as fractions of the whole.</summary>
    private Rect FilledPart(float amount) => fill switch
    {
        FillGrowth.RightToLeft => new Rect(1f - amount, 0f, amount, 1f),
        FillGrowth.BottomToTop => new Rect(0f, 0f, 1f, amount),
        FillGrowth.TopToBottom => new Rect(0f, 1f - amount, 1f, amount),
        _ => new Rect(0f, 0f, amount, 1f),
    };
}
