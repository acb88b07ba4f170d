namespace Engine;

/// <summary>Converts between screen points and points of elements, through the camera that shows their canvas.</summary>
public static class ScreenCoordinates
{
    /// <summary>Returns a screen point in an element's local coordinates, with the pivot at zero.</summary>
    public static Vector2 ToLocal(ElementRect element, Vector2 screenPoint)
    {
        Canvas? canvas = element.GetAbove<Canvas>(includeInactive: true);
        Ray ray = canvas is null ? new Ray(new Vector3(screenPoint, 0f), Vector3.UnitZ) : canvas.ScreenToRay(screenPoint);
        return ElementPlane.TryIntersect(element.ToWorld, ray, out Vector2 local) ? local : Vector2.Zero;
    }

    /// <summary>Returns the screen point at which the centre of an element is seen.</summary>
    public static Vector2 GetCenter(ElementRect element)
    {
        Vector3 middle = element.TransformPoint(new Vector3(element.LocalRect.Center, 0f));
        Canvas? canvas = element.GetAbove<Canvas>(includeInactive: true);
        return canvas is null ? new Vector2(middle.X, middle.Y) : canvas.WorldToScreen(middle);
    }
}
