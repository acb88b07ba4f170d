namespace Engine;

// Viewport points go from 0, 0 at the lower left to 1, 1 at the upper right of what the camera shows; screen points are
// canvas units. Their third number is the distance before the camera.
public sealed partial class Camera
{
    /// <summary>The width that the camera shows as a share of its height; none: that of what it fills.</summary>
    public float? ForcedAspect { get; set; }

    /// <summary>The width of what the camera shows as a share of its height.</summary>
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
        var seen = Vector3.Transform(worldPoint, ToCamera);
        Vector2 extent = ExtentAt(seen.Z);
        return new Vector3((seen.X / extent.X / 2f) + 0.5f, (seen.Y / extent.Y / 2f) + 0.5f, seen.Z);
    }

    public Vector3 ViewportToWorld(Vector3 viewportPoint)
    {
        Vector2 extent = ExtentAt(viewportPoint.Z);
        var seen = new Vector3((viewportPoint.X - 0.5f) * 2f * extent.X, (viewportPoint.Y - 0.5f) * 2f * extent.Y, viewportPoint.Z);
        return Transform.Position + Vector3.Transform(seen, Transform.Rotation);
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

    /// <summary>The line into the world under a point of the screen.</summary>
    public Ray ScreenToRay(Vector2 screenPoint)
    {
        float start = IsOrthographic ? -FarPlane : NearPlane;
        Vector3 origin = ScreenToWorld(new Vector3(screenPoint, start));
        return new Ray(origin, IsOrthographic ? Transform.Forward : Vector3.Normalize(origin - Transform.Position));
    }

    /// <summary>Whether the camera draws to a point of the screen.</summary>
    internal bool Covers(Vector2 screenPoint) => Target == null && ScreenArea.Contains(screenPoint) && (ClipBand is not { } band || band.Contains(screenPoint));

    /// <summary>How many canvas units a world unit is long, as the camera shows it at a distance.</summary>
    internal float MagnificationAt(float distance) => ScreenArea.Height / (2f * Math.Max(ExtentAt(Math.Max(distance, NearPlane)).Y, 0.001f));

    /// <summary>What the camera fills in canvas units.</summary>
    private Rect ScreenArea
    {
        get
        {
            Vector2 screen = Runtime.Current.Screen.Size;
            return new Rect(Viewport.X * screen.X, Viewport.Y * screen.Y, Viewport.Width * screen.X, Viewport.Height * screen.Y);
        }
    }

    private Matrix4x4 ToCamera => Matrix4x4.CreateTranslation(-Transform.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));

    /// <summary>Half the width and height that the camera shows at a distance.</summary>
    private Vector2 ExtentAt(float distance)
    {
        float half = IsOrthographic ? OrthographicSize : distance * MathF.Tan(FieldOfView * (MathF.PI / 360f));
        return new Vector2(half * Aspect, half);
    }
}
