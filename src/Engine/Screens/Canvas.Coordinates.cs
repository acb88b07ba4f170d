namespace Engine;

public sealed partial class Canvas
{
    /// <summary>Returns the point on the canvas's plane that is under a screen point.</summary>
    public Vector3 ScreenToWorld(Vector2 screenPoint)
    {
        Ray ray = ScreenToRay(screenPoint);
        return ElementPlane.TryIntersect(Transform.ToWorld, ray, out Vector2 local) ? Transform.TransformPoint(new Vector3(local, 0f)) : ray.Origin;
    }

    /// <summary>Returns the screen point at which a world point is seen.</summary>
    public Vector2 WorldToScreen(Vector3 worldPoint)
    {
        if (EffectiveCamera is { } viewCamera)
        {
            Vector3 screenPosition = viewCamera.WorldToScreen(worldPoint);
            return new Vector2(screenPosition.X, screenPosition.Y);
        }
        return new Vector2(worldPoint.X, worldPoint.Y);
    }

    /// <summary>Returns the ray into the world through a screen point, as seen by the canvas's camera.</summary>
    public Ray ScreenToRay(Vector2 screenPoint) =>
        EffectiveCamera is { } viewCamera ? viewCamera.ScreenToRay(screenPoint) : new Ray(new Vector3(screenPoint, -CanvasSet.OverlayDepth), Vector3.UnitZ);

    /// <summary>Whether the canvas is visible at a screen point; its camera may cover only a part of the screen.</summary>
    internal bool IsVisibleAt(Vector2 screenPoint) =>
        EffectiveCamera is not { } viewCamera || (viewCamera.IsActiveAndEnabled && viewCamera.Covers(screenPoint));

    /// <summary>
    /// The graphics that are drawn with this canvas, in drawing order. They include those of canvases within it; each graphic knows
    /// its own canvas. The span is valid until the hierarchy changes.
    /// </summary>
    internal ReadOnlySpan<Graphic> Graphics
    {
        get
        {
            Runtime.Current.Canvases.UpdateLayers();
            return IsDrawn ? ContainingLayer!.Graphics[FirstGraphicIndex..EndGraphicIndex] : default;
        }
    }

    /// <summary>Whether the canvas and all canvases around it are enabled.</summary>
    internal bool IsDrawn { get; set; }

    internal CanvasLayer? ContainingLayer { get; set; }

    internal int FirstGraphicIndex { get; set; }

    internal int EndGraphicIndex { get; set; }
}
