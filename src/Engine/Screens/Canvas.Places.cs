namespace Engine;

public sealed partial class Canvas
{
    /// <summary>The point of the canvas's plane that lies under a point of the screen.</summary>
    public Vector3 ScreenToWorld(Vector2 screenPoint)
    {
        Ray ray = ScreenToRay(screenPoint);
        return FlatPlace.TryMeet(Transform.ToWorld, ray, out Vector2 local) ? Transform.TransformPoint(new Vector3(local, 0f)) : ray.Origin;
    }

    /// <summary>The point of the screen at which a point of the world is seen.</summary>
    public Vector2 WorldToScreen(Vector3 worldPoint)
    {
        if (ShownBy is { } shownBy)
        {
            Vector3 seen = shownBy.WorldToScreen(worldPoint);
            return new Vector2(seen.X, seen.Y);
        }
        return new Vector2(worldPoint.X, worldPoint.Y);
    }

    /// <summary>The line into the world under a point of the screen, as the canvas is looked at.</summary>
    public Ray ScreenToRay(Vector2 screenPoint) =>
        ShownBy is { } shownBy ? shownBy.ScreenToRay(screenPoint) : new Ray(new Vector3(screenPoint, -CanvasSet.OverlayDepth), Vector3.UnitZ);

    /// <summary>Whether the canvas can be seen at a point of the screen; a camera may draw only a band of it.</summary>
    internal bool IsSeenAt(Vector2 screenPoint) => ShownBy is not { } shownBy || (shownBy.IsActiveAndEnabled && shownBy.Covers(screenPoint));

    /// <summary>
    /// The graphics that are drawn with this canvas in the order of drawing, those of canvases within it included; ask each
    /// for its own canvas. The span holds until something changes in the tree.
    /// </summary>
    internal ReadOnlySpan<Graphic> Graphics
    {
        get
        {
            Runtime.Current.Canvases.Refresh();
            return IsDrawn ? DrawnIn!.Graphics[FirstGraphic..EndOfGraphics] : default;
        }
    }

    /// <summary>True while neither the canvas nor one around it is disabled.</summary>
    internal bool IsDrawn { get; set; }

    internal CanvasLayer? DrawnIn { get; set; }

    internal int FirstGraphic { get; set; }

    internal int EndOfGraphics { get; set; }
}
