namespace Engine;

/// <summary>Lets the pointer meet the graphics of a canvas. A canvas without it lets the pointer through.</summary>
[Requires(typeof(Canvas))]
public sealed class CanvasRaycaster : Component, IPointerCaster
{
    public int Priority => 1;

    public void Cast(Vector2 screenPoint, List<PointerHit> hits)
    {
        Canvas canvas = Owner.Get<Canvas>()!;
        if (canvas.Enabled)
        {
            Walk(Transform, canvas, screenPoint, hits);
        }
    }

    private protected override void OnSwitched(bool on)
    {
        if (on)
        {
            Runtime.Current.Pointer.Add(this);
        }
        else
        {
            Runtime.Current.Pointer.Remove(this);
        }
    }

    private void Walk(Transform at, Canvas canvas, Vector2 point, List<PointerHit> hits)
    {
        for (int i = at.ChildCount - 1; i >= 0; i--)
        {
            Transform child = at.ChildAt(i);
            if (child.Owner.IsActive && child.Owner.Get<Canvas>() is null)
            {
                Walk(child, canvas, point, hits);
            }
        }
        if (at is ElementRect element && at.Owner.Get<Graphic>() is { CatchesPointer: true, Enabled: true } graphic)
        {
            Vector2 local = ScreenPlaces.ToLocal(element, point);
            if (element.LocalRect.Contains(local) && graphic.IsHit(local))
            {
                hits.Add(new PointerHit(at.Owner, this, new Vector3(point, 0f), 0f) { Order = canvas.SortingOrder });
            }
        }
    }
}
