namespace Engine;

/// <summary>Finds what lies under a point of the screen. A component that casts announces itself to the <see cref="PointerSystem"/>.</summary>
public interface IPointerCaster
{
    /// <summary>What casters of higher priority find lies above the rest: canvases 1, colliders 0.</summary>
    int Priority { get; }

    /// <summary>Adds what lies under a point of the screen.</summary>
    void Cast(Vector2 screenPoint, List<PointerHit> hits);
}
