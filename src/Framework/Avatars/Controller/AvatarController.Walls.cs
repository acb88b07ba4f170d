namespace Veltrix.Avatars;

// Climbing on walls.
public partial class AvatarController
{
    private const string WALL = "WallClimb";
    private const float SHORTEST_PULL = 0.3f;

    private readonly List<RayHit> mWallHits = [];

    /// <summary>The figure has jumped off a wall, and takes hold again only after it stood or swam somewhere.</summary>
    private bool mHasLetGo;

    /// <summary>The place on the ledge that the figure pulls itself up to, and when it is there.</summary>
    private (Vector3 Place, float At)? mLedge;

    private Vector3 pHands => transform.Position + new Vector3(0f, _Height, 0f);

    /// <summary>Begins to climb, where the figure walks straight into a wall.</summary>
    private void TakeHoldOfWall()
    {
        if (mHasLetGo || _WallClimbParams is not { } climb || !(Vector3.Dot(pVelocity, transform.Forward) > (pCurrentStateData?._RestThreshold ?? 0f))
            || !Runtime.Current.Colliders.Cast(new Ray(pHands, transform.Forward), out RayHit hit, layers: Utilities.GetLayerMask("Wall")))
        {
            return;
        }
        float past = float.RadiansToDegrees(MathF.Acos(Math.Clamp(-Vector3.Dot(transform.Forward, hit.Normal), -1f, 1f)));
        // Nobody looks straight at a wall to the last digit.
        if (climb._AttachAngle + 0.1f >= past)
        {
            transform.Position = hit.Point + (hit.Normal * climb._AttachOffset) - new Vector3(0f, _Height, 0f);
            transform.Rotation = Rotations.Looking(-hit.Normal, Vector3.UnitY);
            pSubState = AvatarSubState.WALLCLIMB;
        }
    }

    private void SteerOnWall(float horizontal, float upwards, float seconds)
    {
        if (pCurrentStateData is not { } record)
        {
            return;
        }
        Vector3 own = Vector3.Transform(pVelocity, Quaternion.Inverse(transform.Rotation));
        float share = Math.Clamp(record._Acceleration * seconds, 0f, 1f);
        pVelocity = transform.TransformDirection(new Vector3(float.Lerp(own.X, horizontal * record._MinForwardSpeed, share), float.Lerp(own.Y, upwards, share), 0f));
    }

    /// <summary>Stays at the wall as long as there is one, and climbs onto the ledge above it.</summary>
    private void Climb()
    {
        if (mLedge is { } ledge)
        {
            if (Runtime.Current.Time.Now >= ledge.At)
            {
                StandOnLedge(ledge.Place);
            }
            return;
        }
        float rest = pCurrentStateData?._RestThreshold ?? 0f;
        if (_WallClimbParams is not { } climb || pVelocity.Length() <= rest)
        {
            return;
        }
        var feeler = new Ray(pHands - (pFlatForward * climb._RaycastDistance), pFlatForward);
        Runtime.Current.Colliders.CastAll(feeler, mWallHits, 2f * climb._RaycastDistance, Utilities.GetGroundRayCheckLayers() | Utilities.GetLayerMask("IgnoreGroundRay"));
        if (mWallHits.Exists(static hit => hit.Collider.Owner.Tag == WALL))
        {
            int nearest = mWallHits.FindIndex(static hit => hit.Collider.Owner.Tag != WALL);
            if (nearest >= 0)
            {
                transform.Rotation = Rotations.Looking(-mWallHits[nearest].Normal, Vector3.UnitY);
                transform.Position = mWallHits[nearest].Point + transform.TransformDirection(new Vector3(0f, -_Height, -climb._AttachOffset));
            }
            return;
        }
        Vector3 above = transform.Position + new Vector3(0f, pController.Height, 0f) + (transform.Forward * climb._PullUpForwardDistance);
        if (pVelocity.Y > rest && Runtime.Current.Colliders.CastDown(above, out RayHit ground, pController.Height, Utilities.GetGroundRayCheckLayers()))
        {
            PullUp(climb._PullUpAnim, ground.Point);
        }
        else
        {
            pSubState = AvatarSubState.NORMAL;
        }
    }

    private void PullUp(string clip, Vector3 place)
    {
        pVelocity = Vector3.Zero;
        transform.Rotation = Rotations.FromEuler(0f, transform.EulerAngles.Y, 0f);
        if (pIsPlayers)
        {
            AvAvatar.pInputEnabled = false;
        }
        pCurrentAnim = pCurrentStateData?._StateAnims._Idle ?? "";
        AvAvatar.PlayAnim(Owner, clip, ClipWrap.Hold);
        ClipPlayer? player = Owner.GetBelow<ClipPlayer>();
        mLedge = (place, Runtime.Current.Time.Now + Math.Max(SHORTEST_PULL, player == null ? 0f : player[clip]?.Length ?? 0f));
    }

    private void StandOnLedge(Vector3 place)
    {
        transform.Position = place;
        pSubState = AvatarSubState.NORMAL;
        pState = AvatarState.IDLE;
    }

    /// <summary>Gives back the input to whoever was pulling itself up, however that ended.</summary>
    private void LeaveWall()
    {
        mCurSpeed = 0f;
        if (mLedge is not null && pIsPlayers)
        {
            AvAvatar.pInputEnabled = true;
        }
        mLedge = null;
    }
}
