namespace Brindlemoor.Sanctuary;

/// <summary>Shows on a canvas what a camera sees, as long as both are there.</summary>
public class FigureWindow : Component
{
    public Camera _Camera;
    public RawImageElement _Image;

    protected override void OnCreated()
    {
        Vector2 size = _Image.Element.Size;
        _Image.Texture = _Camera.Target = new Texture((int)size.X, (int)size.Y) { IsTarget = true };
    }

    protected override void OnDestroyed() => Destroy(_Camera.Target);
}
