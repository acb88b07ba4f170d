/*
 * Fills a frame from the sorted layers of CanvasSet. Draw runs FillFrame, and runs it again on a
 * cleared frame if the glyph generation changed meanwhile. FillFrame brings the layers up to date,
 * then lets each active camera draw its renderers and its own layers, and ends with the layers
 * that have no camera.
 */
namespace Engine;

internal sealed partial class CanvasSet
{
    /// <summary>Fills the frame: each camera with its renderers and canvases, then the overlay; or only what a single camera shows.</summary>
    public void Draw(DrawFrame frame, Camera? singleCamera = null)
    {
        int generation = Runtime.Current.Glyphs.Generation;
        FillFrame(frame, singleCamera);
        if (Runtime.Current.Glyphs.Generation != generation)
        {
            // New glyphs have moved the others within their texture, so fill the frame again.
            frame.Clear();
            FillFrame(frame, singleCamera);
        }
    }

    private void FillFrame(DrawFrame frame, Camera? singleCamera)
    {
        UpdateLayers();
        if (singleCamera is not null)
        {
            // The caller's choice overrides IsActiveAndEnabled, so a disabled camera is drawn too,
            // but without the overlay.
            Draw(singleCamera, frame);
            return;
        }
        IReadOnlyList<Camera> cameras = Runtime.Current.Cameras.Sorted;
        for (int i = 0; i < cameras.Count; i++)
        {
            if (cameras[i].IsActiveAndEnabled)
            {
                Draw(cameras[i], frame);
            }
        }
        // Matches the sorting, where a missing camera counts as infinite depth.
        DrawOverlay(frame);
    }

    private void Draw(Camera camera, DrawFrame frame)
    {
        if (!camera.HasVisibleArea)
        {
            return;
        }
        DrawPass pass = frame.AddPass();
        camera.SetUpPass(pass);
        pass.ClearColor = camera.ClearsBackground ? camera.BackgroundColor : null;
        Runtime.Current.Renderers.Draw(camera, pass);
        float pixelsPerUnit = Runtime.Current.Options.Display.PixelsPerUnit;
        for (int i = 0; i < layers.Count; i++)
        {
            // Skipping other cameras' layers keeps the sorted order among the remaining ones.
            if (ReferenceEquals(layers[i].Camera, camera))
            {
                camera.SetUpPass(layers[i].Pass);
                // Measured along the viewing direction, not straight to the canvas: from the
                // origin facing (0, 0, 1), a canvas at (3, 0, 4) is 4 away, not 5.
                float distance = Vector3.Dot(layers[i].Top.Transform.Position - camera.Transform.Position, camera.Transform.Forward);
                layers[i].DrawFrom(camera.GetMagnification(distance), frame, pixelsPerUnit);
            }
        }
    }

    private void DrawOverlay(DrawFrame frame)
    {
        Vector2 screen = Runtime.Current.Screen.Size;
        var screenRect = new Rect(0f, 0f, screen.X, screen.Y);
        // Maps one world unit to one screen unit with the origin at the lower left, which is where
        // Cover places the canvases. On a 1080 by 1920 screen, (540, 960) lands in the centre.
        Matrix4x4 view = Matrix4x4.CreateOrthographicOffCenterLeftHanded(0f, screen.X, 0f, screen.Y, -OverlayDepth, OverlayDepth);
        for (int i = 0; i < layers.Count; i++)
        {
            if (layers[i].Camera is null)
            {
                layers[i].Pass.Viewport = screenRect;
                layers[i].Pass.ViewProjection = view;
                layers[i].Pass.Target = null;
                layers[i].Draw(frame, Runtime.Current.Options.Display.PixelsPerUnit, screenRect);
            }
        }
    }
}
