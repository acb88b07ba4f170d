namespace Engine;

/// <summary>Turns points of the screen into points of elements and back, through the camera that shows their canvas.</summary>
public static class ScreenPlaces
{
    /// <summary>A point of the screen in an element's own coordinates; the pivot lies at zero.</summary>
    public static Vector2 ToLocal(ElementRect element, Vector2 screenPoint)
    {
        Canvas? canvas = element.GetAbove<Canvas>(includeInactive: true);
        Ray ray = canvas is null ? new Ray(new Vector3(screenPoint, 0f), Vector3.UnitZ) : canvas.ScreenToRay(screenPoint);
        return FlatPlace.TryMeet(element.ToWorld, ray, out Vector2 local) ? local : Vector2.Zero;
    }

    /// <summary>The point of the screen at which the middle of an element is seen.</summary>
    public static Vector2 MiddleOf(ElementRect element)
    {
        Vector3 middle = element.TransformPoint(new Vector3(element.LocalRect.Center, 0f));
        Canvas? canvas = element.GetAbove<Canvas>(includeInactive: true);
        return canvas is null ? new Vector2(middle.X, middle.Y) : canvas.WorldToScreen(middle);
    }
}
