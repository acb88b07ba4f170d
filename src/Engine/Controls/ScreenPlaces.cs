namespace Engine;

/// <summary>Turns points of the screen into points of elements and back, through the camera that draws their canvas.</summary>
public static class ScreenPlaces
{
    /// <summary>A point of the screen in an element's own coordinates; the pivot lies at zero.</summary>
    public static Vector2 ToLocal(ElementRect element, Vector2 screenPoint)
    {
        Vector3 local = element.InverseTransformPoint(new Vector3(screenPoint, element.Position.Z));
        return new Vector2(local.X, local.Y);
    }
}
