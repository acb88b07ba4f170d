namespace Veltrix.Avatars;

/// <summary>Keeps the player's figure near the straight way to a target, and turns its own object along that way.</summary>
public class AvatarTaxiController : Component
{
    private const float TURN_SHARE = 0.1f;

    public SceneObject? _TargetObject;

    /// <summary>How far from the way the figure may be.</summary>
    public float _DistanceConstraint = 5f;

    /// <summary>Within this angle, half of it to either side of the way, the object may look where it likes.</summary>
    public float _RotationConstraint = 90f;

    private AvatarController? mAvatarController;

    /// <summary>None until the way has begun.</summary>
    public TaxiPath? pTaxiPath { get; private set; }

    /// <summary>Begins a way from where the figure stands.</summary>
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
        Vector3 aside = mAvatarController.transform.Position - nearest;
        if (aside.Length() > _DistanceConstraint)
        {
            mAvatarController.transform.Position = nearest + (aside * (_DistanceConstraint / aside.Length()));
        }
        if (path.pDirection != Vector3.Zero && Vector3.Dot(path.pDirection, Transform.Forward) < MathF.Cos(float.DegreesToRadians(_RotationConstraint / 2f)))
        {
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Rotations.Looking(path.pDirection, Vector3.UnitY), TURN_SHARE);
        }
        if (Runtime.Current.DebugLines is { IsShown: true } lines)
        {
            Show(lines, path, nearest, nearest + aside);
        }
    }

    /// <summary>For developers: the way, its nearest place, and where a figure is kept that was too far away.</summary>
    private void Show(DebugLines lines, TaxiPath path, Vector3 nearest, Vector3 figure)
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

    /// <summary>A straight way from one place to another.</summary>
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

        /// <summary>Of length 1; zero where start and end are the same.</summary>
        public Vector3 pDirection { get; }

        private float pLength => Vector3.Distance(pStartPos, pEndPos);

        /// <summary>The place of the way, or of the line through it, that is nearest.</summary>
        public Vector3 GetNearestPos(Vector3 inPos, bool inClampToPath)
        {
            float along = Along(inPos);
            return pStartPos + (pDirection * (inClampToPath ? Math.Clamp(along, 0f, pLength) : along));
        }

        public bool ReachedEnd(Vector3 inPos) => Along(inPos) > pLength;

        private float Along(Vector3 place) => Vector3.Dot(place - pStartPos, pDirection);
    }
}
