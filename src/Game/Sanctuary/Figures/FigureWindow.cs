using Veltrix.Avatars;

namespace Brindlemoor.Sanctuary;

/// <summary>Shows on a canvas the player's figure before a camera. When that has gone to its scene, its last picture stays.</summary>
public class FigureWindow : Component
{
    public Camera _Camera;
    public RawImageElement _Image;

    private bool mHasSeenFigure;

    protected override void OnCreated()
    {
        Vector2 size = _Image.Element.Size;
        _Image.Texture = _Camera.Target = new Texture((int)size.X, (int)size.Y) { IsTarget = true };
    }

    protected override void OnLateFrame()
    {
        bool isThere = AvAvatar.pObject != null && Vector3.Distance(AvAvatar.position, _Camera.Transform.Position) < _Camera.FarPlane;
        mHasSeenFigure |= isThere;
        // Others who are dressed out of sight would be seen in its place.
        _Camera.Enabled = isThere || !mHasSeenFigure;
    }

    protected override void OnDestroyed() => Destroy(_Camera.Target);
}
