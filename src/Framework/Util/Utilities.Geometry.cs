namespace Veltrix.Util;

public static partial class Utilities
{
    private const string PHOTOABLE = "Photoable";

    /// <summary>The point so far along the way from one point to another, and not beyond it.</summary>
    public static Vector3 MoveAlongVector(Vector3 vs, Vector3 ve, float dist)
    {
        Vector3 way = ve - vs;
        float length = way.Length();
        return length - 0.001f < dist || length < 0.001f ? ve : vs + (way * (dist / length));
    }

    /// <summary>Turns a point about the upright axis through a pivot. The result lies at height 0.</summary>
    public static Vector3 Rotate2DPoint(Vector3 inPosition, Vector3 inPivot, float inAngle)
    {
        (float sine, float cosine) = MathF.SinCos(float.DegreesToRadians(inAngle));
        float x = inPosition.X - inPivot.X;
        float z = inPosition.Z - inPivot.Z;
        return new Vector3((x * cosine) - (z * sine) + inPivot.X, 0f, (z * cosine) + (x * sine) + inPivot.Z);
    }

    public static Vector3 ClosestPointOnLine(Vector3 v1, Vector3 v2, Vector3 point)
    {
        Vector3 way = v2 - v1;
        float length = way.Length();
        if (length == 0f)
        {
            return v1;
        }
        Vector3 direction = way / length;
        return v1 + (direction * Math.Clamp(Vector3.Dot(direction, point - v1), 0f, length));
    }

    /// <summary>A point as seen from an object's parent, by the local positions of all that lies above the object.</summary>
    public static Vector2 GetLocalPosition(Vector2 pos, SceneObject inObject)
    {
        for (Transform? above = inObject.Transform.Parent; above != null; above = above.Parent)
        {
            pos -= new Vector2(above.LocalPosition.X, above.LocalPosition.Y);
        }
        return pos;
    }

    public static bool IsInView(Camera cam, SceneObject obj)
    {
        Vector3 place = obj.TryGet(out Collider? collider) ? collider.Bounds.Center : obj.Transform.Position;
        Vector3 view = cam.WorldToViewport(place);
        return view is { X: >= 0f and <= 1f, Y: >= 0f and <= 1f } && view.Z >= cam.NearPlane && view.Z <= cam.FarPlane;
    }

    public static List<string> FindObjectsInCameraView(Camera cam) =>
        [.. Array.ConvertAll(Array.FindAll(Finder.AllByTag(PHOTOABLE), obj => IsInView(cam, obj)), obj => obj.Name)];

    /// <summary>How much larger the screen is than the one designed for, by the side that leaves the least room.</summary>
    public static float GetUniformScreenScale(float inStdHorRes, float inStdVerRes, float inMinScale)
    {
        ScreenState screen = Runtime.Current.Screen;
        bool isWider = screen.Width / screen.Height > inStdHorRes / inStdVerRes;
        return Math.Max(inMinScale, isWider ? screen.Height / inStdVerRes : screen.Width / inStdHorRes);
    }

    /// <summary>By how much something has to grow to be as large as a length on the screen, at a marker's distance from the camera.</summary>
    public static float GetScaleProportion(WorldRenderer renderer, float screenX, float screenY, Camera renderCam, Transform marker)
    {
        Vector3 middle = renderCam.WorldToScreen(marker.Position);
        Vector3 half = Vector3.UnitY * (Math.Max(screenX, screenY) / 2f);
        return Vector3.Distance(renderCam.ScreenToWorld(middle - half), renderCam.ScreenToWorld(middle + half)) / renderer.Bounds.Size.Length();
    }

    public static Rect RectScale(Rect inRect, float inScaleVal) => new(inRect.X * inScaleVal, inRect.Y * inScaleVal, inRect.Width * inScaleVal, inRect.Height * inScaleVal);

    public static Rect RectSizeScale(Rect inRect, float inScaleVal) => inRect with { Width = inRect.Width * inScaleVal, Height = inRect.Height * inScaleVal };
}
