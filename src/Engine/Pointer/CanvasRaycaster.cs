/*
 * Turns the screen point into a ray and reports each of the canvas's graphics that it hits;
 * enabling and disabling the component adds it to and removes it from the pointer system.
 */
namespace Engine;

/// <summary>Lets the pointer hit the graphics of a canvas. Without it, the pointer passes through the canvas.</summary>
[Requires(typeof(Canvas))]
public sealed class CanvasRaycaster : Component, IPointerCaster
{
    private Canvas? canvas;

    public int Priority => 1;

    public void Cast(Vector2 screenPoint, List<PointerHit> hits)
    {
        canvas ??= Owner.Get<Canvas>()!;
        if (!canvas.IsVisibleAt(screenPoint))
        {
            return;
        }
        Ray ray = canvas.ScreenToRay(screenPoint);
        ReadOnlySpan<Graphic> graphics = canvas.Graphics;
        // Goes from last to first because the pointer system's sort keeps the order of equal hits:
        // with the same DrawOrder, the later graphic stays on top.
        for (int i = graphics.Length - 1; i >= 0; i--)
        {
            Graphic graphic = graphics[i];
            if (ReferenceEquals(graphic.Canvas, canvas) && graphic.IsHitBy(ray))
            {
                hits.Add(new PointerHit(graphic.Owner, this, canvas.ScreenToWorld(screenPoint), 0f) { Order = graphic.DrawOrder });
            }
        }
    }

    private protected override void OnEnabledChanged(bool on) => Runtime.Current.Pointer.SetRegistered(this, on);
}
