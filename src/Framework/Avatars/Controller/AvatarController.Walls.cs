namespace Veltrix.Avatars;

// Climbing on walls.
public partial class AvatarController
{
    /// <summary>Tag of the trigger in front of a wall that can be climbed.</summary>
    private const string WALL = "WallClimb";
    private const float MIN_PULL_UP_SECONDS = 0.3f;

    private readonly List<RayHit> mWallHits = [];

    /// <summary>Whether the figure has jumped off a wall. It can climb again only after it has stood or swum somewhere.</summary>
    private bool mHasJumpedOffWall;

    /// <summary>The ledge onto which the figure is pulling itself up, or null.</summary>
    private (Vector3 Position, float ArrivalTime)? mLedge;

    private Vector3 pHandPosition => transform.Position + new Vector3(0f, _Height, 0f);

    /// <summary>Starts to climb if the figure walks straight into a wall.</summary>
    private void ClimbReachedWall()
    {
        if (mHasJumpedOffWall
            || _WallClimbParams is not { } climbParams
            || !(Vector3.Dot(pVelocity, transform.Forward) > (pCurrentStateData?._RestThreshold ?? 0f))
            || !Runtime.Current.Colliders.Cast(new Ray(pHandPosition, transform.Forward), out RayHit hit, layers: Utilities.GetLayerMask("Wall")))
        {
            return;
        }
        float angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(-Vector3.Dot(transform.Forward, hit.Normal), -1f, 1f)));
        // Tolerance for rounding errors.
        if (climbParams._AttachAngle + 0.1f >= angle)
        {
            transform.Position = hit.Point + (hit.Normal * climbParams._AttachOffset) - new Vector3(0f, _Height, 0f);
            transform.Rotation = Rotations.FromDirection(-hit.Normal, Vector3.UnitY);
            pSubState = AvatarSubState.WALLCLIMB;
        }
    }

    private void SteerOnWall(float horizontal, float upwardSpeed, float seconds)
    {
        if (pCurrentStateData is not { } stateData)
        {
            return;
        }
        Vector3 localVelocity = Vector3.Transform(pVelocity, Quaternion.Inverse(transform.Rotation));
        float lerpFactor = Math.Clamp(stateData._Acceleration * seconds, 0f, 1f);
        pVelocity = transform.TransformDirection(new Vector3(
            float.Lerp(localVelocity.X, horizontal * stateData._MinForwardSpeed, lerpFactor), float.Lerp(localVelocity.Y, upwardSpeed, lerpFactor), 0f));
    }

    /// <summary>Keeps the figure at the wall, and pulls it up onto the ledge at the top.</summary>
    private void Climb()
    {
        if (mLedge is { } ledge)
        {
            if (Runtime.Current.Time.Now >= ledge.ArrivalTime)
            {
                StandOnLedge(ledge.Position);
            }
            return;
        }
        float restThreshold = pCurrentStateData?._RestThreshold ?? 0f;
        if (_WallClimbParams is not { } climbParams || pVelocity.Length() <= restThreshold)
        {
            return;
        }
        var ray = new Ray(pHandPosition - (pHorizontalForward * climbParams._RaycastDistance), pHorizontalForward);
        Runtime.Current.Colliders.CastAll(
            ray, mWallHits, 2f * climbParams._RaycastDistance, Utilities.GetGroundRayCheckLayers() | Utilities.GetLayerMask("IgnoreGroundRay"));
        if (mWallHits.Exists(static hit => hit.Collider.Owner.Tag == WALL))
        {
            // The nearest collider without this tag is the surface of the wall.
            int nearestIndex = mWallHits.FindIndex(static hit => hit.Collider.Owner.Tag != WALL);
            if (nearestIndex >= 0)
            {
                transform.Rotation = Rotations.FromDirection(-mWallHits[nearestIndex].Normal, Vector3.UnitY);
                transform.Position = mWallHits[nearestIndex].Point + transform.TransformDirection(new Vector3(0f, -_Height, -climbParams._AttachOffset));
            }
            return;
        }
        Vector3 rayStart = transform.Position + new Vector3(0f, pController.Height, 0f) + (transform.Forward * climbParams._PullUpForwardDistance);
        if (pVelocity.Y > restThreshold
            && Runtime.Current.Colliders.CastDown(rayStart, out RayHit ground, pController.Height, Utilities.GetGroundRayCheckLayers()))
        {
            PullUp(climbParams._PullUpAnim, ground.Point);
        }
        else
        {
            pSubState = AvatarSubState.NORMAL;
        }
    }

    private void PullUp(string clip, Vector3 ledgePosition)
    {
        pVelocity = Vector3.Zero;
        transform.Rotation = Rotations.FromEuler(0f, transform.EulerAngles.Y, 0f);
        if (pIsCurrentPlayer)
        {
            AvAvatar.pInputEnabled = false;
        }
        pCurrentAnim = pCurrentStateData?._StateAnims._Idle ?? "";
        AvAvatar.PlayAnim(Owner, clip, ClipWrap.Hold);
        ClipPlayer? player = Owner.GetBelow<ClipPlayer>();
        mLedge = (ledgePosition, Runtime.Current.Time.Now + Math.Max(MIN_PULL_UP_SECONDS, player == null ? 0f : player[clip]?.Length ?? 0f));
    }

    private void StandOnLedge(Vector3 ledgePosition)
    {
        transform.Position = ledgePosition;
        pSubState = AvatarSubState.NORMAL;
        pState = AvatarState.IDLE;
    }

    /// <summary>Enables the input again after the figure has pulled itself up, however that ended.</summary>
    private void LeaveWall()
    {
        mCurSpeed = 0f;
        if (mLedge is not null && pIsCurrentPlayer)
        {
            AvAvatar.pInputEnabled = true;
        }
        mLedge = null;
    }
}
