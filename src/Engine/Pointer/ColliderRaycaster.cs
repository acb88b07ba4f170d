namespace Engine;

/// <summary>Lets the pointer meet the colliders that a camera sees.</summary>
[Requires(typeof(Camera))]
public sealed class ColliderRaycaster : Component, IPointerCaster
{
    private readonly List<RayHit> met = [];
    private Camera? camera;

    /// <summary>A bit for each layer that the pointer meets, among those that the camera shows.</summary>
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
        // The rays of an orthographic camera begin as far behind it as it sees.
        float farthest = camera.IsOrthographic ? 2f * camera.FarPlane : camera.FarPlane;
        Runtime.Current.Colliders.CastAll(camera.ScreenToRay(screenPoint), met, farthest, LayerMask & camera.LayerMask);
        foreach (RayHit hit in met)
        {
            hits.Add(new PointerHit(hit.Collider.Owner, this, hit.Point, hit.Distance) { Order = camera.Depth });
        }
    }

    private protected override void OnSwitched(bool on) => Runtime.Current.Pointer.Switch(this, on);
}
