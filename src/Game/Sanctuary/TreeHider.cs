namespace Brindlemoor.Sanctuary;

/// <summary>Hides each child tree whose crown is between the camera and the player's figure, or so near the camera that it fills the picture.</summary>
public class TreeHider : Component
{
    /// <summary>Height of the crown's centre as a fraction of the tree's height, and radius of the crown as a fraction of the tree's width.</summary>
    private const float CROWN_HEIGHT = 0.68f, CROWN_RADIUS = 0.45f;

    /// <summary>Least distance of a crown from the camera, in multiples of its radius.</summary>
    private const float MIN_CAMERA_DISTANCE = 2f;

    private readonly List<(MeshRenderer Shown, Vector3 Middle, float Radius)> mTrees = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        // Among all plants here, only trees have a collider for the trunk.
        foreach (CapsuleCollider trunk in GetAllBelow<CapsuleCollider>())
        {
            if (trunk.TryGet(out MeshRenderer? tree))
            {
                Bounds bounds = tree.Bounds;
                mTrees.Add((tree, new Vector3(bounds.Center.X, bounds.Min.Y + (bounds.Size.Y * CROWN_HEIGHT), bounds.Center.Z), bounds.Size.X * CROWN_RADIUS));
            }
        }
    }

    protected override void OnLateFrame()
    {
        Camera? camera = Camera.Main;
        if (camera == null || AvAvatar.pObject == null)
        {
            return;
        }
        Vector3 cameraPosition = camera.Transform.Position;
        Vector3 toFigure = AvAvatar.position + Vector3.UnitY - cameraPosition;
        foreach ((MeshRenderer tree, Vector3 crownCenter, float radius) in mTrees)
        {
            float fraction = Math.Clamp(Vector3.Dot(crownCenter - cameraPosition, toFigure) / Math.Max(toFigure.LengthSquared(), 0.01f), 0f, 1f);
            tree.Enabled = Vector3.Distance(crownCenter, cameraPosition + (toFigure * fraction)) > radius
                && Vector3.Distance(crownCenter, cameraPosition) > radius * MIN_CAMERA_DISTANCE;
        }
    }
}
