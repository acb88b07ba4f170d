namespace Engine;

public partial class ImageElement
{
    /// <summary>More tiles than this are a mistake in content, and would take long to draw.</summary>
    private const int MostTiles = 10000;

    /// <summary>Nine parts: the corners keep their size, unless the element is smaller than they are together.</summary>
    private void AddSliced(GraphicMesh mesh, Rect area, Sprite shown)
    {
        Vector4 border = shown.Border / shown.Density;
        float across = Math.Min(1f, area.Width / Math.Max(border.X + border.Z, 0.001f));
        float along = Math.Min(1f, area.Height / Math.Max(border.Y + border.W, 0.001f));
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
            float x = fill == FillGrowth.RightToLeft ? 1f - amount : 0f;
            float y = fill == FillGrowth.TopToBottom ? 1f - amount : 0f;
            float width = fill is FillGrowth.LeftToRight or FillGrowth.RightToLeft ? amount : 1f;
            float height = fill is FillGrowth.BottomToTop or FillGrowth.TopToBottom ? amount : 1f;
            mesh.AddRect(
                new Rect(area.X + (x * area.Width), area.Y + (y * area.Height), area.Width * width, area.Height * height),
                new Rect(uv.X + (x * uv.Width), uv.Y + ((1f - y - height) * uv.Height), uv.Width * width, uv.Height * height),
                Color);
        }
    }
}
