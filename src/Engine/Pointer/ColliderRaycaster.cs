namespace Engine;

/// <summary>Lets the pointer hit the colliders that a camera shows.</summary>
[Requires(typeof(Camera))]
public sealed class ColliderRaycaster : Component, IPointerCaster
{
    private readonly List<RayHit> rayHits = [];
    private Camera? camera;

    /// <summary>The layers that the pointer can hit, as a bit mask. Layers that the camera doesn't show never count.</summary>
    [Authored]
    public int LayerMask { get; set; } = -1;

    public int Priority => 0;

    public void Cast(Vector2 screenPoint, List<PointerHit> hits)
    {
        camera ??= Owner.Get<Camera>()!;
        if (!camera.IsActiveAndEnabled || !camera.Covers(screenPoint))
        {
            return;
        }
        // The rays of an orthographic camera begin behind it, at the distance of its far plane.
        float farthest = camera.IsOrthographic ? 2f * camera.FarPlane : camera.FarPlane;
        Runtime.Current.Colliders.CastAll(camera.ScreenToRay(screenPoint), rayHits, farthest, LayerMask & camera.LayerMask);
        foreach (RayHit hit in rayHits)
        {
            hits.Add(new PointerHit(hit.Collider.Owner, this, hit.Point, hit.Distance) { Order = camera.Depth });
        }
    }

    private protected override void OnEnabledChanged(bool on) => Runtime.Current.Pointer.SetRegistered(this, on);
}
