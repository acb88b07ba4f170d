namespace Engine;

/// <summary>Finds the objects under a screen point. A component that implements this registers itself with the <see cref="PointerSystem"/>.</summary>
public interface IPointerCaster
{
    /// <summary>Hits of casters with a higher priority are above all others: canvases have 1, colliders 0.</summary>
    int Priority { get; }

    /// <summary>Adds everything that is under a screen point to the list.</summary>
    void Cast(Vector2 screenPoint, List<PointerHit> hits);
}
