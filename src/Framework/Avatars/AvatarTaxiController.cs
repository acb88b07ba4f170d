namespace Veltrix.Avatars;

/// <summary>Keeps the player's figure near the straight path to a target, and turns its own object along that path.</summary>
public class AvatarTaxiController : Component
{
    /// <summary>Fraction of the remaining rotation that is made per frame.</summary>
    private const float TURN_SHARE = 0.1f;

    public SceneObject? _TargetObject;

    /// <summary>Maximum distance between the figure and the path.</summary>
    public float _DistanceConstraint = 5f;

    /// <summary>Angle in degrees, centered on the path's direction, within which the object is not turned.</summary>
    public float _RotationConstraint = 90f;

    private AvatarController? mAvatarController;

    /// <summary>The current path; null before it has begun.</summary>
    public TaxiPath? pTaxiPath { get; private set; }

    /// <summary>Starts a path at the figure's position.</summary>
    public void StartTaxi()
    {
        if (mAvatarController != null && _TargetObject != null)
        {
            pTaxiPath = new TaxiPath(mAvatarController.transform.Position, _TargetObject.Transform.Position);
        }
    }

    protected override void OnFrame()
    {
        if (mAvatarController == null && AvAvatar.pObject != null)
        {
            mAvatarController = AvAvatar.pObject.Get<AvatarController>();
        }
        if (pTaxiPath is null)
        {
            StartTaxi();
        }
    }

    protected override void OnLateFrame()
    {
        if (pTaxiPath is not { } path || mAvatarController == null)
        {
            return;
        }
        Vector3 nearest = path.GetNearestPos(Transform.Position, inClampToPath: true);
        Vector3 offset = mAvatarController.transform.Position - nearest;
        if (offset.Length() > _DistanceConstraint)
        {
            mAvatarController.transform.Position = nearest + (offset * (_DistanceConstraint / offset.Length()));
        }
        if (path.pDirection != Vector3.Zero && Vector3.Dot(path.pDirection, Transform.Forward) < MathF.Cos(float.DegreesToRadians(_RotationConstraint / 2f)))
        {
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Rotations.FromDirection(path.pDirection, Vector3.UnitY), TURN_SHARE);
        }
        if (Runtime.Current.DebugLines is { IsShown: true } lines)
        {
            DrawDebugLines(lines, path, nearest, nearest + offset);
        }
    }

    /// <summary>For developers: draws the path, its nearest point, and the position of a figure that was moved back to it.</summary>
    private void DrawDebugLines(DebugLines lines, TaxiPath path, Vector3 nearest, Vector3 figure)
    {
        var size = new Vector3(0.25f);
        lines.AddLine(path.pStartPos, path.pEndPos, Color.Cyan);
        lines.AddBox(nearest, size, Color.Cyan);
        lines.AddLine(nearest, figure, Color.Cyan);
        if (Vector3.Distance(nearest, figure) > _DistanceConstraint)
        {
            lines.AddBox(mAvatarController!.transform.Position, size, Color.Cyan);
        }
    }

    /// <summary>A straight path between two positions.</summary>
    public class TaxiPath
    {
        public TaxiPath(Vector3 inStartPos, Vector3 inEndPos)
        {
            pStartPos = inStartPos;
            pEndPos = inEndPos;
            pDirection = inStartPos == inEndPos ? Vector3.Zero : Vector3.Normalize(inEndPos - inStartPos);
        }

        public Vector3 pStartPos { get; }

        public Vector3 pEndPos { get; }

        /// <summary>Has length 1, or 0 if start and end are the same.</summary>
        public Vector3 pDirection { get; }

        private float pLength => Vector3.Distance(pStartPos, pEndPos);

        /// <summary>Returns the nearest point on the path, or on the infinite line through it.</summary>
        public Vector3 GetNearestPos(Vector3 inPos, bool inClampToPath)
        {
            float distance = GetDistanceAlong(inPos);
            return pStartPos + (pDirection * (inClampToPath ? Math.Clamp(distance, 0f, pLength) : distance));
        }

        public bool ReachedEnd(Vector3 inPos) => GetDistanceAlong(inPos) > pLength;

        private float GetDistanceAlong(Vector3 position) => Vector3.Dot(position - pStartPos, pDirection);
    }
}
