namespace Engine;

/// <summary>Finds what lies under a point of the screen. Casters are components; those of higher priority are asked first.</summary>
public interface IPointerCaster
{
    /// <summary>Canvases lie above colliders; among casters of one priority the camera's depth decides.</summary>
    int Priority { get; }

    /// <summary>Adds what lies under a screen point, topmost first.</summary>
    void Cast(Vector2 screenPoint, List<PointerHit> hits);
}
