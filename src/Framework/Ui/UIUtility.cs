namespace Veltrix.Ui;

/// <summary>Converts screen positions to positions in a rectangle, measured from its lower left corner.</summary>
public static class UIUtility
{
    /// <summary>Returns the position in fractions of the rectangle, limited to 0 to 1.</summary>
    public static Vector2 ScreenPointToLocalNormalized(ElementRect rect, Canvas canvas, Vector3 screenPoint)
    {
        Vector3 world = canvas.ScreenToWorld(new Vector2(screenPoint.X, screenPoint.Y));
        Vector3 local = rect.InverseTransformPoint(world);
        Rect area = rect.LocalRect;
        var fraction = new Vector2((local.X - area.X) / area.Width, (local.Y - area.Y) / area.Height);
        return Vector2.Clamp(fraction, Vector2.Zero, Vector2.One);
    }

    public static Vector2 ScreenToLocalPoint(ElementRect rect, Canvas canvas, Vector2 size, Vector3 screenPoint) =>
        ScreenPointToLocalNormalized(rect, canvas, screenPoint) * size;

    public static Vector2 ScreenToLocalPoint(ElementRect rect, Canvas canvas, Vector3 screenPoint) => ScreenToLocalPoint(rect, canvas, rect.Size, screenPoint);
}
