/*
 * Draws a frame by collecting the triangles of its passes in one vertex stream, uploading that
 * once, and then painting pass after pass. For each pass it works out the pixel area, clears it
 * and runs the draw calls, which are either ranges of the stream or stored meshes left to the mesh
 * painter. Both kinds share the state of the graphics card, so the code tracks what is set and
 * restores the streaming state after meshes. Blending expects premultiplied colours throughout.
 */
using Raylib_cs;

namespace Desktop;

/// <summary>Draws frames into the window and into target textures.</summary>
internal sealed class FramePainter
{
    private readonly TextureStore textures;
    private readonly TriangleShader triangleShader = new();
    private readonly VertexStream vertices = new();
    /// <summary>
    /// Entry i is where the triangles of pass i begin in the shared stream; refilled for each
    /// frame.
    /// </summary>
    private readonly List<int> firstVertices = [];
    private readonly MeshPainter meshPainter;

    public FramePainter(TextureStore textures, MeshStore meshes)
    {
        this.textures = textures;
        this.meshPainter = new MeshPainter(textures, meshes);
        // The library remembers the blend mode of a window that was closed, and would not set the same mode again for the new one.
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.Alpha);
    }

    /// <summary>The area to draw to, in pixels from its lower left, and the matrix that converts the pass's world to it.</summary>
    private readonly record struct Surface(int X, int Y, int Width, int Height, Matrix4x4 View);

    public void Paint(DrawFrame frame, Letterbox box)
    {
        if (frame.PassCount == 0)
        {
            return;
        }
        firstVertices.Clear();
        for (int i = 0; i < frame.PassCount; i++)
        {
            firstVertices.Add(vertices.Add(frame[i]));
        }
        // This comes first, because the library unbinds everything when the blend mode changes.
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.AlphaPremultiply);
        // The upload has to follow the last Add and precede the first draw, which is why the
        // passes are looped over twice.
        vertices.Upload();
        triangleShader.Use();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Rlgl.EnableScissorTest();
        for (int i = 0; i < frame.PassCount; i++)
        {
            PaintPass(frame[i], firstVertices[i], box);
        }
        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.Viewport(0, 0, (int)box.Window.X, (int)box.Window.Y);
    }

    private void PaintPass(DrawPass pass, int firstVertex, Letterbox box)
    {
        if (pass.Target != null)
        {
            Rlgl.EnableFramebuffer(textures.GetFramebuffer(pass.Target));
        }
        Surface surface = CreateSurface(pass, box);
        Rlgl.Viewport(surface.X, surface.Y, surface.Width, surface.Height);
        // Clearing ignores the viewport but obeys the scissor, so this must precede Clear;
        // otherwise a pass would wipe the area of its neighbours.
        Rlgl.Scissor(surface.X, surface.Y, surface.Width, surface.Height);
        Clear(pass);
        triangleShader.SetView(surface.View);
        meshPainter.Begin(pass, surface.View);
        PaintCalls(pass, firstVertex, surface);
        if (pass.UsesDepth)
        {
            Rlgl.DisableDepthTest();
        }
        if (pass.Target != null)
        {
            Rlgl.DisableFramebuffer();
        }
    }

    private void PaintCalls(DrawPass pass, int firstVertex, Surface surface)
    {
        // Null differs from any real mode, so the first call sets its blend mode. A null clip
        // matches the scissor that PaintPass has just set.
        BlendMode? blend = null;
        Rect? clip = null;
        bool isStreaming = true;
        for (int i = 0; i < pass.Calls.Count; i++)
        {
            DrawCall call = pass.Calls[i];
            if (call.Mesh is null && !isStreaming)
            {
                ResumeStreaming();
                // Modes that came with meshes never reached the triangle shader. After a mesh with
                // Opaque, a streamed Opaque call would look unchanged and be drawn with the
                // shader's older mode; null forces it to be set.
                blend = null;
            }
            isStreaming = call.Mesh is null;
            if (call.Blend != blend)
            {
                if (isStreaming)
                {
                    triangleShader.SetBlend(call.Blend);
                }
                blend = call.Blend;
                // Transparent triangles must not hide what is behind them.
                if (pass.UsesDepth && blend == BlendMode.Opaque)
                {
                    Rlgl.EnableDepthMask();
                }
                else if (pass.UsesDepth)
                {
                    Rlgl.DisableDepthMask();
                }
            }
            if (call.Clip != clip)
            {
                SetClip(call.Clip, surface);
                clip = call.Clip;
            }
            if (call.Mesh is { } mesh)
            {
                meshPainter.Draw(pass, mesh);
                continue;
            }
            Rlgl.EnableTexture(textures.GetTextureId(call.Texture));
            // FirstIndex counts from the start of the pass. If the pass begins at vertex 300, a
            // call with FirstIndex 6 and IndexCount 6 draws vertices 306 to 311.
            Rlgl.DrawVertexArray(firstVertex + call.FirstIndex, call.IndexCount);
        }
        // The next pass sets its view on the triangle shader without activating it again, so a
        // pass must not end in the mesh state.
        if (!isStreaming)
        {
            ResumeStreaming();
        }
    }

    /// <summary>Prepares for streamed triangles again, after stored meshes were drawn.</summary>
    private void ResumeStreaming()
    {
        // Also makes the mesh painter forget its active program, so that the next mesh activates
        // it again instead of drawing with the triangle shader.
        meshPainter.RestoreSettings();
        vertices.Bind();
        triangleShader.Use();
    }

    /// <summary>
    /// Converts the pass's viewport from canvas units to pixels. In the window the letterbox gives
    /// scale and offset; a render target is filled by the whole canvas, whatever its shape.
    /// </summary>
    private static Surface CreateSurface(DrawPass pass, Letterbox box)
    {
        Vector2 scale = new(box.PixelsPerUnit);
        Vector2 origin = box.Origin;
        Matrix4x4 view = pass.ViewProjection;
        if (pass.Target != null)
        {
            // The first row in memory is the lowest for the graphics card but the uppermost for a texture, so render targets are
            // drawn upside down.
            scale = new Vector2(pass.Target.Width, pass.Target.Height) / box.Canvas;
            origin = Vector2.Zero;
            view *= Matrix4x4.CreateScale(1f, -1f, 1f);
        }
        Vector2 min = origin + (pass.Viewport.Min * scale);
        Vector2 max = origin + (pass.Viewport.Max * scale);
        // The viewport has to be mirrored along with the picture: in a target 200 pixels high, the
        // rows 0 to 50 become 150 to 200.
        if (pass.Target != null)
        {
            (min.Y, max.Y) = (pass.Target.Height - max.Y, pass.Target.Height - min.Y);
        }
        // Rounding the edges and subtracting, instead of rounding the size, lets neighbours meet
        // without a gap: 0 to 10.4 and 10.4 to 20.6 become 0 to 10 and 10 to 21.
        int x = (int)MathF.Round(min.X);
        int y = (int)MathF.Round(min.Y);
        return new Surface(x, y, (int)MathF.Round(max.X) - x, (int)MathF.Round(max.Y) - y, view);
    }

    private static void Clear(DrawPass pass)
    {
        if (pass.UsesDepth)
        {
            Rlgl.EnableDepthTest();
            // Clearing the depth obeys this mask, which the transparent calls of an earlier pass
            // may have left off.
            Rlgl.EnableDepthMask();
        }
        if (pass.ClearColor is { } color)
        {
            // Premultiplied like everything that is drawn: white with alpha 0.5 is stored as 0.5
            // in all four channels. Red is in the lowest byte.
            uint value = new Color(color.R * color.A, color.G * color.A, color.B * color.A, color.A).ToRgba32();
            Rlgl.ClearColor((byte)value, (byte)(value >> 8), (byte)(value >> 16), (byte)(value >> 24));
            Rlgl.ClearScreenBuffers();
        }
        else if (pass.UsesDepth)
        {
            // Clear only the depth.
            Rlgl.ColorMask(false, false, false, false);
            // This call clears colour and depth together, so the colour is masked meanwhile, and
            // the picture drawn so far stays.
            Rlgl.ClearScreenBuffers();
            Rlgl.ColorMask(true, true, true, true);
        }
    }

    /// <summary>Limits drawing to a rectangle of the pass's world; null allows the whole surface.</summary>
    private static void SetClip(Rect? clip, Surface surface)
    {
        Vector2 min = Vector2.Zero;
        Vector2 max = new(surface.Width, surface.Height);
        if (clip is { } rect)
        {
            Vector2 a = ToPixels(rect.Min, surface);
            Vector2 b = ToPixels(rect.Max, surface);
            // The corners are sorted because the view of a render target swaps top and bottom.
            min = Vector2.Max(min, Vector2.Min(a, b));
            // The maximum never falls below the minimum, so a clip outside the surface gets size
            // 0, not a negative one: on a surface 100 wide, 120 to 150 becomes 120 to 120.
            max = Vector2.Max(min, Vector2.Min(max, Vector2.Max(a, b)));
        }
        int x = (int)MathF.Round(min.X);
        int y = (int)MathF.Round(min.Y);
        Rlgl.Scissor(surface.X + x, surface.Y + y, (int)MathF.Round(max.X) - x, (int)MathF.Round(max.Y) - y);
    }

    private static Vector2 ToPixels(Vector2 point, Surface surface)
    {
        // Dividing by W gives -1 to 1 across the surface, which is then mapped to 0 to its size:
        // 0.5 on a width of 200 is pixel 150.
        Vector4 clip = Vector4.Transform(new Vector4(point, 0f, 1f), surface.View);
        return (new Vector2(clip.X, clip.Y) / clip.W + Vector2.One) / 2f * new Vector2(surface.Width, surface.Height);
    }
}
