using Veltrix.Avatars;

namespace Brindlemoor.Sanctuary;

/// <summary>Shows the player's figure on a canvas, as a camera sees it. The last picture stays when the figure has moved on to the new scene.</summary>
public class FigureWindow : Component
{
    public Camera _Camera;
    public RawImageElement _Image;

    private bool mHasSeenFigure;

    protected override void OnCreated()
    {
        Vector2 size = _Image.Element.Size;
        _Image.Texture = _Camera.Target = new Texture((int)size.X, (int)size.Y) { IsRenderTarget = true };
    }

    protected override void OnLateFrame()
    {
        bool isFigureNear = AvAvatar.pObject != null && Vector3.Distance(AvAvatar.position, _Camera.Transform.Position) < _Camera.FarPlane;
        mHasSeenFigure |= isFigureNear;
        // Other figures that are dressed out of sight would otherwise appear in the picture.
        _Camera.Enabled = isFigureNear || !mHasSeenFigure;
    }

    protected override void OnDestroyed() => Destroy(_Camera.Target);
}
