namespace Engine;

/// <summary>
/// Tells for which screen a canvas was designed. The display fits the whole game's canvas into the window, so that this
/// changes nothing by itself.
/// </summary>
[Requires(typeof(Canvas))]
public sealed class CanvasScaler : Component
{
    [Authored]
    public Vector2 ReferenceSize { get; set; } = new(1080f, 1920f);
}
