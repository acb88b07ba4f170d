namespace Engine;

public sealed partial class Camera
{
    /// <summary>Draws what the camera shows into its <see cref="Target"/> now, and copies the result into the texture's pixels.</summary>
    public void DrawNow()
    {
        if (Target == null)
        {
            throw new InvalidOperationException($"The camera \"{Name}\" has no target texture to draw into; the screen is drawn once a frame.");
        }
        IDisplay display = Runtime.Current.Options.Display;
        DrawFrame frame = display.BeginFrame();
        Runtime.Current.DrawView(this, frame);
        display.Show(frame);
        display.ReadBack(Target);
    }

    /// <summary>Whether the <see cref="ClipArea"/> leaves anything to draw.</summary>
    internal bool HasVisibleArea => VisibleArea is { Width: > 0f, Height: > 0f };

    /// <summary>Sets the view of a pass to that of the camera.</summary>
    internal void SetUpPass(DrawPass pass)
    {
        Rect fullArea = ScreenArea;
        Rect visibleArea = VisibleArea;
        Matrix4x4 view = ToCamera * Projection;
        pass.ViewProjection = visibleArea == fullArea ? view : view * Crop(fullArea, visibleArea);
        pass.Rotation = Transform.Rotation;
        pass.Eye = IsOrthographic ? new Vector4(-Transform.Forward, 0f) : new Vector4(Transform.Position, 1f);
        pass.Viewport = visibleArea;
        pass.Target = Target == null ? null : Target;
    }

    private Rect VisibleArea => ClipArea is { } clip && Target == null ? ScreenArea.Intersect(clip) : ScreenArea;

    private Matrix4x4 Projection => IsOrthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(2f * OrthographicSize * Aspect, 2f * OrthographicSize, -FarPlane, FarPlane)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * (MathF.PI / 180f), Aspect, NearPlane, FarPlane);

    /// <summary>Returns a matrix that enlarges a part of the image to fill the whole.</summary>
    private static Matrix4x4 Crop(Rect fullArea, Rect part)
    {
        Vector2 scale = fullArea.Size / part.Size;
        Vector2 shift = (fullArea.Center - part.Center) * 2f / part.Size;
        return new Matrix4x4(
            scale.X, 0f, 0f, 0f,
            0f, scale.Y, 0f, 0f,
            0f, 0f, 1f, 0f,
            shift.X, shift.Y, 0f, 1f);
    }
}
