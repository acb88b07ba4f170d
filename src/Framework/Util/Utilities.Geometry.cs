namespace Veltrix.Util;

public static partial class Utilities
{
    private const string PHOTOABLE = "Photoable";

    /// <summary>Returns the point at a distance from the start towards the end, but never beyond the end.</summary>
    public static Vector3 MoveAlongVector(Vector3 vs, Vector3 ve, float dist)
    {
        Vector3 offset = ve - vs;
        float length = offset.Length();
        return length - 0.001f < dist || length < 0.001f ? ve : vs + (offset * (dist / length));
    }

    /// <summary>Rotates a point by an angle in degrees around a vertical axis through the pivot. The result has height 0.</summary>
    public static Vector3 Rotate2DPoint(Vector3 inPosition, Vector3 inPivot, float inAngle)
    {
        (float sine, float cosine) = MathF.SinCos(float.DegreesToRadians(inAngle));
        float x = inPosition.X - inPivot.X;
        float z = inPosition.Z - inPivot.Z;
        return new Vector3((x * cosine) - (z * sine) + inPivot.X, 0f, (z * cosine) + (x * sine) + inPivot.Z);
    }

    public static Vector3 ClosestPointOnLine(Vector3 v1, Vector3 v2, Vector3 point)
    {
        Vector3 offset = v2 - v1;
        float length = offset.Length();
        if (length == 0f)
        {
            return v1;
        }
        Vector3 direction = offset / length;
        return v1 + (direction * Math.Clamp(Vector3.Dot(direction, point - v1), 0f, length));
    }

    /// <summary>
    /// Converts a position to the coordinates of an object's parent. Considers only the positions of the parents, not their rotation
    /// or scale.
    /// </summary>
    public static Vector2 GetLocalPosition(Vector2 pos, SceneObject inObject)
    {
        for (Transform? ancestor = inObject.Transform.Parent; ancestor != null; ancestor = ancestor.Parent)
        {
            pos -= new Vector2(ancestor.LocalPosition.X, ancestor.LocalPosition.Y);
        }
        return pos;
    }

    public static bool IsInView(Camera cam, SceneObject obj)
    {
        Vector3 position = obj.TryGet(out Collider? collider) ? collider.Bounds.Center : obj.Transform.Position;
        Vector3 viewportPoint = cam.WorldToViewport(position);
        return viewportPoint is { X: >= 0f and <= 1f, Y: >= 0f and <= 1f } && viewportPoint.Z >= cam.NearPlane && viewportPoint.Z <= cam.FarPlane;
    }

    public static List<string> FindObjectsInCameraView(Camera cam) =>
        [.. Array.ConvertAll(Array.FindAll(Finder.AllByTag(PHOTOABLE), obj => IsInView(cam, obj)), obj => obj.Name)];

    /// <summary>Returns how much larger the screen is than the standard resolution, measured by the side with less room.</summary>
    public static float GetUniformScreenScale(float inStdHorRes, float inStdVerRes, float inMinScale)
    {
        ScreenState screen = Runtime.Current.Screen;
        bool isWider = screen.Width / screen.Height > inStdHorRes / inStdVerRes;
        return Math.Max(inMinScale, isWider ? screen.Height / inStdVerRes : screen.Width / inStdHorRes);
    }

    /// <summary>
    /// Returns the factor by which a renderer must be scaled to appear as large as the given size on the screen, at the marker's
    /// distance from the camera.
    /// </summary>
    public static float GetScaleProportion(WorldRenderer renderer, float screenX, float screenY, Camera renderCam, Transform marker)
    {
        Vector3 center = renderCam.WorldToScreen(marker.Position);
        Vector3 halfSize = Vector3.UnitY * (Math.Max(screenX, screenY) / 2f);
        return Vector3.Distance(renderCam.ScreenToWorld(center - halfSize), renderCam.ScreenToWorld(center + halfSize)) / renderer.Bounds.Size.Length();
    }

    public static Rect RectScale(Rect inRect, float inScaleVal) =>
        new(inRect.X * inScaleVal, inRect.Y * inScaleVal, inRect.Width * inScaleVal, inRect.Height * inScaleVal);

    public static Rect RectSizeScale(Rect inRect, float inScaleVal) => inRect with { Width = inRect.Width * inScaleVal, Height = inRect.Height * inScaleVal };
}
