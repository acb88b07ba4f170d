using System.Runtime.InteropServices;

namespace Support;

/// <summary>Fills the triangles of a pass into a part of a texture. The area is in pixels, y down.</summary>
internal sealed class SoftwareRasterizer(Texture target, Rect area)
{
    private const float Byte = 1f / 255f;

    private Rect clip;
    private DrawCall call;

    public void Draw(DrawPass pass)
    {
        if (pass.ClearColor is { } background)
        {
            for (int y = (int)area.Y; y < (int)area.Top; y++)
            {
                Row(y).Slice((int)area.X, (int)area.Width).Fill(background.ToRgba32());
            }
        }
        foreach (DrawCall next in pass.Calls)
        {
            call = next;
            clip = call.Clip is { } shown ? ToPixels(shown, pass.ViewProjection).Intersect(area) : area;
            ReadOnlySpan<int> corners = pass.Indices.Slice(call.FirstIndex, call.IndexCount);
            for (int i = 0; i < corners.Length; i += 3)
            {
                Fill(pass.Vertices[corners[i]], pass.Vertices[corners[i + 1]], pass.Vertices[corners[i + 2]], pass.ViewProjection);
            }
        }
    }

    private void Fill(Vertex a, Vertex b, Vertex c, in Matrix4x4 view)
    {
        Vector2 pa = ToPixel(a.Position, view);
        Vector2 pb = ToPixel(b.Position, view);
        Vector2 pc = ToPixel(c.Position, view);
        float size = Cross(pb - pa, pc - pa);
        if (size == 0f || !float.IsFinite(size))
        {
            return;
        }
        if (size < 0f)
        {
            (b, c, pb, pc, size) = (c, b, pc, pb, -size);
        }
        (Vector4 ca, Vector4 cb, Vector4 cc) = (Unpack(a.Color), Unpack(b.Color), Unpack(c.Color));
        Rect box = Rect.FromCorners(Vector2.Min(pa, Vector2.Min(pb, pc)), Vector2.Max(pa, Vector2.Max(pb, pc))).Intersect(clip);
        int right = Math.Min(target.Width, (int)MathF.Ceiling(box.Right));
        int bottom = Math.Min(target.Height, (int)MathF.Ceiling(box.Top));
        for (int y = (int)box.Y; y < bottom; y++)
        {
            Span<uint> row = Row(y);
            for (int x = (int)box.X; x < right; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f);
                float wa = Cross(pc - pb, at - pb);
                float wb = Cross(pa - pc, at - pc);
                float wc = size - wa - wb;
                if (Owns(wa, pc - pb) && Owns(wb, pa - pc) && Owns(wc, pb - pa))
                {
                    (wa, wb, wc) = (wa / size, wb / size, wc / size);
                    Vector4 color = (ca * wa) + (cb * wb) + (cc * wc);
                    color = new Vector4(color.X * color.W, color.Y * color.W, color.Z * color.W, color.W);
                    row[x] = Blend(row[x], call.Texture == null ? color : color * Look(call.Texture, (a.Uv * wa) + (b.Uv * wb) + (c.Uv * wc)));
                }
            }
        }
    }

    /// <summary>A pixel on the edge between two triangles belongs to one of them.</summary>
    private static bool Owns(float weight, Vector2 edge) => weight > 0f || (weight == 0f && (edge.Y > 0f || (edge.Y == 0f && edge.X < 0f)));

    /// <summary>Lays a premultiplied colour over a pixel.</summary>
    private uint Blend(uint pixel, Vector4 color)
    {
        if (call.Blend == BlendMode.Opaque)
        {
            return Pack(color / Math.Max(color.W, Byte)) | 0xFF000000;
        }
        if (color.W <= 0f)
        {
            return pixel;
        }
        Vector4 below = Unpack(pixel);
        var kept = new Vector4(below.X * below.W, below.Y * below.W, below.Z * below.W, below.W);
        Vector4 mixed = call.Blend == BlendMode.Additive ? kept + (color with { W = 0f }) : (kept * (1f - color.W)) + color;
        return mixed.W <= 0f ? 0 : Pack(new Vector4(mixed.X / mixed.W, mixed.Y / mixed.W, mixed.Z / mixed.W, mixed.W));
    }

    /// <summary>The premultiplied colour of a texture at a point, blended between the nearest pixels.</summary>
    private static Vector4 Look(Texture texture, Vector2 uv)
    {
        if (!texture.IsSmooth)
        {
            return texture.Premultiplied((int)(uv.X * texture.Width), (int)(uv.Y * texture.Height));
        }
        float column = (uv.X * texture.Width) - 0.5f;
        float row = (uv.Y * texture.Height) - 0.5f;
        int x = (int)MathF.Floor(column);
        int y = (int)MathF.Floor(row);
        var upper = Vector4.Lerp(texture.Premultiplied(x, y), texture.Premultiplied(x + 1, y), column - x);
        var lower = Vector4.Lerp(texture.Premultiplied(x, y + 1), texture.Premultiplied(x + 1, y + 1), column - x);
        return Vector4.Lerp(upper, lower, row - y);
    }

    private Span<uint> Row(int y) => MemoryMarshal.Cast<byte, uint>(target.Pixels.AsSpan()).Slice(y * target.Width, target.Width);

    private static Vector4 Unpack(uint color) => new Vector4(color & 0xFF, (color >> 8) & 0xFF, (color >> 16) & 0xFF, color >> 24) * Byte;

    private static uint Pack(Vector4 color) => new Color(color.X, color.Y, color.Z, color.W).ToRgba32();

    private Rect ToPixels(Rect world, in Matrix4x4 view)
    {
        Vector2 a = ToPixel(new Vector3(world.Min, 0f), view);
        Vector2 b = ToPixel(new Vector3(world.Max, 0f), view);
        return Rect.FromCorners(Round(Vector2.Min(a, b)), Round(Vector2.Max(a, b)));

        static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));
    }

    private Vector2 ToPixel(Vector3 world, in Matrix4x4 view)
    {
        var seen = Vector4.Transform(new Vector4(world, 1f), view);
        Vector2 share = ((new Vector2(seen.X, -seen.Y) / seen.W) + Vector2.One) / 2f;
        return area.Min + (share * area.Size);
    }

    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);
}
