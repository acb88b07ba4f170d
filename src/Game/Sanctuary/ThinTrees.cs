namespace Brindlemoor.Sanctuary;

/// <summary>Hides each tree below it whose crown comes between the camera and the player's figure, or so near the camera that it fills the picture.</summary>
public class ThinTrees : Component
{
    /// <summary>Where the crown's middle is on the tree's height, and how much of the tree's width it fills.</summary>
    private const float CROWN = 0.68f, FULLNESS = 0.45f;

    /// <summary>How many times its radius a crown must be away from the camera.</summary>
    private const float NEAR = 2f;

    private readonly List<(MeshRenderer Shown, Vector3 Middle, float Radius)> mTrees = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        // Of all that grows here, only trees have a solid trunk.
        foreach (CapsuleCollider trunk in GetAllBelow<CapsuleCollider>())
        {
            if (trunk.TryGet(out MeshRenderer? tree))
            {
                Bounds all = tree.Bounds;
                mTrees.Add((tree, new Vector3(all.Center.X, all.Min.Y + (all.Size.Y * CROWN), all.Center.Z), all.Size.X * FULLNESS));
            }
        }
    }

    protected override void OnLateFrame()
    {
        Camera? view = Camera.Main;
        if (view == null || AvAvatar.pObject == null)
        {
            return;
        }
        Vector3 eye = view.Transform.Position;
        Vector3 way = AvAvatar.position + Vector3.UnitY - eye;
        foreach ((MeshRenderer tree, Vector3 middle, float radius) in mTrees)
        {
            float part = Math.Clamp(Vector3.Dot(middle - eye, way) / Math.Max(way.LengthSquared(), 0.01f), 0f, 1f);
            tree.Enabled = Vector3.Distance(middle, eye + (way * part)) > radius && Vector3.Distance(middle, eye) > radius * NEAR;
        }
    }
}
