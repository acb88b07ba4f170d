namespace Engine;

// Viewport points go from (0, 0) at the lower left to (1, 1) at the upper right of what the camera shows; screen points are in
// canvas units. Their z is the distance in front of the camera.
public sealed partial class Camera
{
    /// <summary>A fixed ratio of width to height; null for that of the area that the camera fills.</summary>
    public float? ForcedAspect { get; set; }

    /// <summary>The ratio of width to height of what the camera shows.</summary>
    public float Aspect
    {
        get
        {
            if (ForcedAspect is { } forced)
            {
                return forced;
            }
            Vector2 size = (Target != null ? new Vector2(Target.Width, Target.Height) : Runtime.Current.Screen.Size) * Viewport.Size;
            return size.X / size.Y;
        }
    }

    public Vector3 WorldToViewport(Vector3 worldPoint)
    {
        var cameraPoint = Vector3.Transform(worldPoint, ToCamera);
        Vector2 extent = GetHalfSize(cameraPoint.Z);
        return new Vector3((cameraPoint.X / extent.X / 2f) + 0.5f, (cameraPoint.Y / extent.Y / 2f) + 0.5f, cameraPoint.Z);
    }

    public Vector3 ViewportToWorld(Vector3 viewportPoint)
    {
        Vector2 extent = GetHalfSize(viewportPoint.Z);
        var cameraPoint = new Vector3((viewportPoint.X - 0.5f) * 2f * extent.X, (viewportPoint.Y - 0.5f) * 2f * extent.Y, viewportPoint.Z);
        return Transform.Position + Vector3.Transform(cameraPoint, Transform.Rotation);
    }

    public Vector3 WorldToScreen(Vector3 worldPoint) => ViewportToScreen(WorldToViewport(worldPoint));

    public Vector3 ScreenToWorld(Vector3 screenPoint) => ViewportToWorld(ScreenToViewport(screenPoint));

    public Vector3 ViewportToScreen(Vector3 viewportPoint)
    {
        Rect area = ScreenArea;
        return new Vector3(area.X + (viewportPoint.X * area.Width), area.Y + (viewportPoint.Y * area.Height), viewportPoint.Z);
    }

    public Vector3 ScreenToViewport(Vector3 screenPoint)
    {
        Rect area = ScreenArea;
        return new Vector3((screenPoint.X - area.X) / area.Width, (screenPoint.Y - area.Y) / area.Height, screenPoint.Z);
    }

    /// <summary>Returns the ray into the world through a screen point.</summary>
    public Ray ScreenToRay(Vector2 screenPoint)
    {
        float start = IsOrthographic ? -FarPlane : NearPlane;
        Vector3 origin = ScreenToWorld(new Vector3(screenPoint, start));
        return new Ray(origin, IsOrthographic ? Transform.Forward : Vector3.Normalize(origin - Transform.Position));
    }

    /// <summary>Whether the camera draws at a screen point.</summary>
    internal bool Covers(Vector2 screenPoint) => Target == null && ScreenArea.Contains(screenPoint) && (ClipArea is not { } clip || clip.Contains(screenPoint));

    /// <summary>Returns the length of a world unit on the screen, in canvas units, at a distance from the camera.</summary>
    internal float GetMagnification(float distance) => ScreenArea.Height / (2f * Math.Max(GetHalfSize(Math.Max(distance, NearPlane)).Y, 0.001f));

    /// <summary>The area that the camera fills, in canvas units.</summary>
    private Rect ScreenArea
    {
        get
        {
            Vector2 screen = Runtime.Current.Screen.Size;
            return new Rect(Viewport.X * screen.X, Viewport.Y * screen.Y, Viewport.Width * screen.X, Viewport.Height * screen.Y);
        }
    }

    private Matrix4x4 ToCamera => Matrix4x4.CreateTranslation(-Transform.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));

    /// <summary>Returns half the width and height that the camera shows at a distance.</summary>
    private Vector2 GetHalfSize(float distance)
    {
        float half = IsOrthographic ? OrthographicSize : distance * MathF.Tan(FieldOfView * (MathF.PI / 360f));
        return new Vector2(half * Aspect, half);
    }
}
