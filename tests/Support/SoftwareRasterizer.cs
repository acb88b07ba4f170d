/*
 * Rasterises the draw calls of a pass on the CPU. Draw clears the area, prepares the depth buffer
 * and takes the calls in order; vertices are projected to corners, Fill clips each triangle at the
 * near plane, and FillClipped visits the pixels. A covered pixel passes the depth test, gets its
 * colour from ColorOf and is mixed into the texture by Blend. The current call and its clip area
 * are fields that these later steps read, so they must be set before a triangle is filled.
 */
using System.Runtime.InteropServices;

namespace Support;

/// <summary>Draws the triangles of a render pass into an area of a texture. The area is in pixels, with y pointing down.</summary>
internal sealed class SoftwareRasterizer(Texture target, Rect area)
{
    private const float ByteScale = 1f / 255f;

    private readonly List<Corner> projectedCorners = [];
    /// <summary>
    /// Null as long as no pass has used depth. It has an entry for each pixel of the whole target,
    /// not only of the area.
    /// </summary>
    private float[]? depths;
    private Rect clip;
    private DrawCall call;

    /// <summary>A projected vertex: its clip-space position, and the values that are interpolated between vertices.</summary>
    private readonly record struct Corner(Vector4 Position, Vector2 Uv, Vector4 Color, Vector4 Mask, Vector3 Light, float Rim)
    {
        /// <summary>
        /// The weights must add up to 1, or positions and colours would be scaled.
        /// </summary>
        public static Corner Mix(in Corner a, in Corner b, in Corner c, float wa, float wb, float wc) => new(
            (a.Position * wa) + (b.Position * wb) + (c.Position * wc),
            (a.Uv * wa) + (b.Uv * wb) + (c.Uv * wc),
            (a.Color * wa) + (b.Color * wb) + (c.Color * wc),
            (a.Mask * wa) + (b.Mask * wb) + (c.Mask * wc),
            (a.Light * wa) + (b.Light * wb) + (c.Light * wc),
            (a.Rim * wa) + (b.Rim * wb) + (c.Rim * wc));
    }

    public void Draw(DrawPass pass)
    {
        if (pass.ClearColor is { } background)
        {
            // Since y points down, Top is the larger y and thus the lower edge on the screen.
            for (int y = (int)area.Y; y < (int)area.Top; y++)
            {
                Row(y).Slice((int)area.X, (int)area.Width).Fill(background.ToRgba32());
            }
        }
        if (pass.UsesDepth)
        {
            depths = new float[target.Width * target.Height];
            // Infinity lets the first triangle at a pixel pass the depth test.
            Array.Fill(depths, float.PositiveInfinity);
        }
        foreach (DrawCall next in pass.Calls)
        {
            call = next;
            // Intersecting with the area keeps a clip rectangle from letting a call draw outside
            // the viewport.
            clip = call.Clip is { } clipRect ? ToPixels(clipRect, pass.ViewProjection).Intersect(area) : area;
            if (call.Mesh is { } mesh)
            {
                Draw(mesh, pass);
                continue;
            }
            ReadOnlySpan<int> indices = pass.Indices.Slice(call.FirstIndex, call.IndexCount);
            for (int i = 0; i < indices.Length; i += 3)
            {
                Fill(
                    ProjectVertex(pass.Vertices[indices[i]], pass),
                    ProjectVertex(pass.Vertices[indices[i + 1]], pass),
                    ProjectVertex(pass.Vertices[indices[i + 2]], pass),
                    side: 0);
            }
        }
    }

    /// <summary>
    /// Only the position, texture coordinates and colour matter for calls without a mesh; the other
    /// values are neutral fillers.
    /// </summary>
    private static Corner ProjectVertex(in Vertex vertex, DrawPass pass) =>
        new(Vector4.Transform(new Vector4(vertex.Position, 1f), pass.ViewProjection), vertex.Uv, Unpack(vertex.Color), Vector4.Zero, Vector3.One, 0f);

    private void Draw(in MeshCall mesh, DrawPass pass)
    {
        SolidMesh shape = mesh.Mesh;
        // Bone indices count from the mesh's own first matrix.
        ReadOnlySpan<Matrix4x4> matrices = pass.Matrices[mesh.FirstMatrix..];
        // The list is reused between meshes, and triangle indices count from its start.
        projectedCorners.Clear();
        for (int i = 0; i < shape.Positions.Length; i++)
        {
            Matrix4x4 matrix = shape.Skin is { } skin ? BlendBones(skin.Weights[i], matrices) : matrices[0];
            var world = Vector3.Transform(shape.Positions[i], matrix);
            Vector3 normal = SoftwareSurface.TransformNormal(shape.Normals[i], matrix);
            // Eye.W chooses the kind of camera: with 1, the result points from the vertex to the
            // eye's position; with 0, the world position drops out and Eye is a direction shared
            // by all vertices.
            var toEye = Vector3.Normalize(new Vector3(pass.Eye.X, pass.Eye.Y, pass.Eye.Z) - (world * pass.Eye.W));
            SurfaceLook look = mesh.Look;
            projectedCorners.Add(new Corner(
                Vector4.Transform(new Vector4(world, 1f), pass.ViewProjection),
                (shape.Uvs[i] * new Vector2(look.TextureTransform.X, look.TextureTransform.Y)) + new Vector2(look.TextureTransform.Z, look.TextureTransform.W),
                shape.Colors is { } colors ? Unpack(colors[i]) : Vector4.One,
                shape.Masks is { } masks ? Unpack(masks[i]) : Vector4.Zero,
                look.IsLit ? SoftwareSurface.LightOn(normal) : Vector3.One,
                SoftwareSurface.RimOn(normal, toEye, look)));
        }
        MeshPart part = shape.Parts[mesh.Part];
        // Front faces are counterclockwise on screen, which gives a negative cross product with y
        // down, hence -1. A mirroring matrix has a negative determinant and reverses the winding.
        // For skinned meshes, the first bone decides for the whole mesh.
        int side = matrices[0].GetDeterminant() < 0f ? 1 : -1;
        for (int i = part.First; i < part.First + part.Count; i += 3)
        {
            Fill(projectedCorners[shape.Triangles[i]], projectedCorners[shape.Triangles[i + 1]], projectedCorners[shape.Triangles[i + 2]], side);
        }
    }

    private static Matrix4x4 BlendBones(BoneWeights boneWeights, ReadOnlySpan<Matrix4x4> matrices)
    {
        Matrix4x4 sum = default;
        for (int i = 0; i < 4; i++)
        {
            // Weights are bytes, so 255 stands for a full share.
            sum += matrices[boneWeights.GetBone(i)] * (boneWeights.GetWeight(i) * ByteScale);
        }
        return sum;
    }

    /// <summary>
    /// Clips a triangle at the near plane and fills the rest. A side of 1 or -1 leaves out triangles with the opposite winding; 0
    /// draws both.
    /// </summary>
    private void Fill(in Corner a, in Corner b, in Corner c, int side)
    {
        Span<Corner> triangle = [a, b, c];
        // Cutting a triangle with one plane leaves at most four corners.
        Span<Corner> clipped = stackalloc Corner[4];
        int count = 0;
        for (int i = 0; i < 3; i++)
        {
            ref Corner from = ref triangle[i];
            ref Corner to = ref triangle[(i + 1) % 3];
            // The distance to the near plane, where z = -w; negative means in front of it and
            // invisible. Clipping has to come before ToPixel divides by w.
            float start = from.Position.Z + from.Position.W;
            float end = to.Position.Z + to.Position.W;
            if (start >= 0f)
            {
                clipped[count++] = from;
            }
            if (start >= 0f != end >= 0f)
            {
                // With start = 1 and end = -3, the edge crosses the plane a quarter of the way
                // along.
                float fraction = start / (start - end);
                clipped[count++] = Corner.Mix(from, to, to, 1f - fraction, fraction, 0f);
            }
        }
        // Draws the remaining corners as a fan: four give two triangles, three give one, and none
        // skips the loop.
        for (int i = 2; i < count; i++)
        {
            FillClipped(clipped[0], clipped[i - 1], clipped[i], side);
        }
    }

    private void FillClipped(Corner a, Corner b, Corner c, int side)
    {
        Vector2 pa = ToPixel(a.Position);
        Vector2 pb = ToPixel(b.Position);
        Vector2 pc = ToPixel(c.Position);
        // Twice the signed area in pixels; the sign tells the winding. A side of 0 makes the
        // product below 0 as well, so neither winding is dropped.
        float size = Cross(pb - pa, pc - pa);
        if (size == 0f || !float.IsFinite(size) || size * side < 0f)
        {
            return;
        }
        // Swapping two corners makes the area positive, so that the weights of inner pixels are
        // positive too.
        if (size < 0f)
        {
            (b, c, pb, pc, size) = (c, b, pc, pb, -size);
        }
        Rect box = Rect.FromCorners(Vector2.Min(pa, Vector2.Min(pb, pc)), Vector2.Max(pa, Vector2.Max(pb, pc))).Intersect(clip);
        int right = Math.Min(target.Width, (int)MathF.Ceiling(box.Right));
        int bottom = Math.Min(target.Height, (int)MathF.Ceiling(box.Top));
        for (int y = (int)box.Y; y < bottom; y++)
        {
            Span<uint> row = Row(y);
            for (int x = (int)box.X; x < right; x++)
            {
                var pixelCenter = new Vector2(x + 0.5f, y + 0.5f);
                // Each weight is twice the area of the triangle between the pixel and the opposite
                // edge. For corners (0, 0), (4, 0) and (0, 4), size is 16, and the pixel center
                // (0.5, 0.5) has the weights 12, 2 and 2.
                float wa = Cross(pc - pb, pixelCenter - pb);
                float wb = Cross(pa - pc, pixelCenter - pc);
                float wc = size - wa - wb;
                // IsInFront must come last because it stores the depth, which pixels outside the
                // triangle mustn't do. Depth after the division by w is linear on screen, so it
                // uses the uncorrected weights.
                if (Owns(wa, pc - pb)
                    && Owns(wb, pa - pc)
                    && Owns(wc, pb - pa)
                    && IsInFront(
                        ((a.Position.Z / a.Position.W * wa) + (b.Position.Z / b.Position.W * wb) + (c.Position.Z / c.Position.W * wc)) / size,
                        (y * target.Width) + x))
                {
                    // Corrects the weights for perspective.
                    (wa, wb, wc) = (wa / a.Position.W, wb / b.Position.W, wc / c.Position.W);
                    // Dividing by the sum makes the weights add up to 1 again. Equal weights at w
                    // = 1 and w = 3 become 0.75 and 0.25: the nearer corner counts more.
                    float sum = wa + wb + wc;
                    row[x] = Blend(row[x], ColorOf(Corner.Mix(a, b, c, wa / sum, wb / sum, wc / sum)));
                }
            }
        }
    }

    private bool IsInFront(float depth, int pixel)
    {
        if (depths is null)
        {
            return true;
        }
        // At equal depth the later call wins. Blended triangles are hidden by opaque ones but
        // store no depth, so they don't hide what is drawn after them.
        bool isSeen = depth <= depths[pixel];
        if (isSeen && call.Blend == BlendMode.Opaque)
        {
            depths[pixel] = depth;
        }
        return isSeen;
    }

    private Vector4 ColorOf(in Corner corner)
    {
        if (call.Mesh is { } mesh)
        {
            return SoftwareSurface.ColorOf(mesh, corner.Uv, corner.Color, new Vector3(corner.Mask.X, corner.Mask.Y, corner.Mask.Z), corner.Light, corner.Rim);
        }
        // Vertex colours aren't premultiplied yet, but texture samples are, so this must happen
        // before the two are multiplied.
        var color = new Vector4(corner.Color.X * corner.Color.W, corner.Color.Y * corner.Color.W, corner.Color.Z * corner.Color.W, corner.Color.W);
        return call.Texture == null ? color : color * SoftwareSurface.Sample(call.Texture, corner.Uv);
    }

    /// <summary>Whether a pixel with this weight belongs to the triangle. A pixel on the edge between two triangles belongs to only one of them.</summary>
    private static bool Owns(float weight, Vector2 edge) => weight > 0f || (weight == 0f && (edge.Y > 0f || (edge.Y == 0f && edge.X < 0f)));

    /// <summary>Blends a premultiplied colour over a pixel.</summary>
    private uint Blend(uint pixel, Vector4 color)
    {
        if (call.Blend == BlendMode.Opaque)
        {
            // Undoes the premultiplication and forces full alpha. The lower bound avoids a
            // division by zero.
            return Pack(color / Math.Max(color.W, ByteScale)) | 0xFF000000;
        }
        if (color.W <= 0f)
        {
            return pixel;
        }
        // Stored pixels aren't premultiplied, so they are converted for mixing and back
        // afterwards. Half-transparent red (0.5, 0, 0, 0.5) over an empty pixel is stored as full
        // red with alpha 0.5. Additive colours leave the alpha as it was, so an empty pixel stays
        // empty.
        Vector4 below = Unpack(pixel);
        var premultiplied = new Vector4(below.X * below.W, below.Y * below.W, below.Z * below.W, below.W);
        Vector4 mixed = call.Blend == BlendMode.Additive ? premultiplied + (color with { W = 0f }) : (premultiplied * (1f - color.W)) + color;
        return mixed.W <= 0f ? 0 : Pack(new Vector4(mixed.X / mixed.W, mixed.Y / mixed.W, mixed.Z / mixed.W, mixed.W));
    }

    /// <summary>
    /// Reinterprets the texture's bytes in place, so writing to the span changes the texture. Four
    /// bytes make a pixel.
    /// </summary>
    private Span<uint> Row(int y) => MemoryMarshal.Cast<byte, uint>(target.Pixels.AsSpan()).Slice(y * target.Width, target.Width);

    /// <summary>
    /// Red is in the lowest byte and alpha in the highest.
    /// </summary>
    private static Vector4 Unpack(uint color) => new Vector4(color & 0xFF, (color >> 8) & 0xFF, (color >> 16) & 0xFF, color >> 24) * ByteScale;

    private static uint Pack(Vector4 color) => new Color(color.X, color.Y, color.Z, color.W).ToRgba32();

    private Rect ToPixels(Rect world, in Matrix4x4 view)
    {
        Vector2 a = ToPixel(Vector4.Transform(new Vector4(world.Min, 0f, 1f), view));
        Vector2 b = ToPixel(Vector4.Transform(new Vector4(world.Max, 0f, 1f), view));
        // The flipped y axis swaps the corners, so they are sorted again. Rounding puts the clip
        // edges on whole pixels.
        return Rect.FromCorners(Round(Vector2.Min(a, b)), Round(Vector2.Max(a, b)));

        static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));
    }

    private Vector2 ToPixel(Vector4 clipPosition)
    {
        // Maps -1 to 1 onto the area, with y flipped. In an area 200 pixels wide, x = 0.5 at w = 1
        // gives the fraction 0.75, which is 150 pixels from the left edge.
        Vector2 fraction = ((new Vector2(clipPosition.X, -clipPosition.Y) / clipPosition.W) + Vector2.One) / 2f;
        return area.Min + (fraction * area.Size);
    }

    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);
}
