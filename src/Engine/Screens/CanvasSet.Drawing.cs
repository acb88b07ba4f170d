namespace Engine;

internal sealed partial class CanvasSet
{
    private readonly List<Camera> cameras = [];

    /// <summary>The first camera that draws to the screen.</summary>
    public Camera? MainCamera
    {
        get
        {
            SortCameras();
            foreach (Camera camera in cameras)
            {
                if (camera.IsActiveAndEnabled && camera.Target == null)
                {
                    return camera;
                }
            }
            return null;
        }
    }

    public void Add(Camera camera) => cameras.Add(camera);

    public void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Fills the frame: camera after camera with its renderers and canvases, then the overlay.</summary>
    public void Draw(DrawFrame frame)
    {
        int generation = Runtime.Current.Glyphs.Generation;
        Fill(frame);
        if (Runtime.Current.Glyphs.Generation != generation)
        {
            // New letters have moved the others within their texture.
            frame.Clear();
            Fill(frame);
        }
    }

    private void Fill(DrawFrame frame)
    {
        Refresh();
        SortCameras();
        for (int i = 0; i < cameras.Count; i++)
        {
            if (cameras[i].IsActiveAndEnabled)
            {
                Draw(cameras[i], frame);
            }
        }
        DrawOverlay(frame);
    }

    /// <summary>Adds what one camera shows to a frame.</summary>
    public void Draw(Camera camera, DrawFrame frame)
    {
        if (!camera.IsOpen)
        {
            return;
        }
        Refresh();
        DrawPass pass = frame.AddPass();
        camera.SetUp(pass);
        pass.ClearColor = camera.ClearsBackground ? camera.BackgroundColor : null;
        Runtime.Current.Renderers.Draw(camera, pass);
        float pixelsPerUnit = Runtime.Current.Options.Display.PixelsPerUnit;
        for (int i = 0; i < layers.Count; i++)
        {
            if (ReferenceEquals(layers[i].Camera, camera))
            {
                camera.SetUp(layers[i].Pass);
                float distance = Vector3.Dot(layers[i].Top.Transform.Position - camera.Transform.Position, camera.Transform.Forward);
                layers[i].Draw(frame, pixelsPerUnit * Sharpness.Step(camera.MagnificationAt(distance)), null);
            }
        }
    }

    private void DrawOverlay(DrawFrame frame)
    {
        Vector2 screen = Runtime.Current.Screen.Size;
        var whole = new Rect(0f, 0f, screen.X, screen.Y);
        Matrix4x4 view = Matrix4x4.CreateOrthographicOffCenterLeftHanded(0f, screen.X, 0f, screen.Y, -OverlayDepth, OverlayDepth);
        for (int i = 0; i < layers.Count; i++)
        {
            if (layers[i].Camera is null)
            {
                layers[i].Pass.Viewport = whole;
                layers[i].Pass.ViewProjection = view;
                layers[i].Pass.Target = null;
                layers[i].Draw(frame, Runtime.Current.Options.Display.PixelsPerUnit, whole);
            }
        }
    }

    private void SortCameras()
    {
        for (int i = 1; i < cameras.Count; i++)
        {
            Camera camera = cameras[i];
            int place = i;
            for (; place > 0 && cameras[place - 1].Depth > camera.Depth; place--)
            {
                cameras[place] = cameras[place - 1];
            }
            cameras[place] = camera;
        }
    }
}
