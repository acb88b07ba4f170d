namespace Veltrix.Pet;

// Following the avatar, and what the pet does when the avatar jumps, slides or flies.
public partial class PsPet
{
    private const float FOLLOW_DISTANCE = 1.5f;
    private const float FOLLOW_ANGLE_STEP = 30f;

    /// <summary>How many seconds the last ground height is reused, and how far the pet may move meanwhile.</summary>
    private const float PROBE_INTERVAL = 0.1f, PROBE_DISTANCE = 1.5f;

    /// <summary>Maximum height difference to an avatar that is in the air.</summary>
    public float _MaxHeightDiffWithAvatarGliding = 1500f;

    // Set by scenes in which the pet uses springboards and slides too.
    [RunTime]
    public bool mOnSpringBoardSpline;

    [RunTime]
    public bool mWaitingAtSpringBoard;

    [RunTime]
    public bool mbFollowingAvatarBeforeSlide = true;

    [RunTime]
    public float mSlideSpeed;

    /// <summary>Seconds for which it keeps falling at the end of a slide.</summary>
    [RunTime]
    public float mSlideEndFallDuration = 1f;

    private bool mOnSlide;
    private bool mAvatarAirborne;

    private float? mLastTimeFallToGroundTest;
    private Vector3 mLastProbePosition;
    private float mLastGroundHeight;
    private Collider? mLastCollider;

    protected override bool pIsKeptOnGround => !mOnSpringBoardSpline && !mOnSlide;

    public override void SetAvatar(Transform? avatar, bool spawnTeleportEffect, bool teleportPet)
    {
        if (mAvatar != null && !IsNullOrDestroyed(mAvatarController))
        {
            mAvatarController.SetPet(null);
        }
        base.SetAvatar(avatar, false, false);
        if (!IsNullOrDestroyed(mAvatarController))
        {
            mAvatarController.SetPet(this);
        }
    }

    public override void UpdateAvatarTargetPosition()
    {
        mAvatarLookAt = _FollowFront ? Vector3.Zero : Vector3.UnitZ;
        if (mAvatar != null && mAvatarTarget != null)
        {
            TryMoveFollowPoint(
                FOLLOW_DISTANCE,
                _FollowFront ? _StartOffsetFront : _StartOffsetRear,
                FOLLOW_ANGLE_STEP,
                mAvatarAirborne ? _MaxHeightDiffWithAvatarGliding : _MaxHeightDiffWithAvatar);
        }
    }

    /// <summary>Starts to follow when the avatar has moved on.</summary>
    public override void UpdateAI()
    {
        if (!FollowingAvatar() || mTrickAnimPlaying)
        {
            return;
        }
        if (mAvatarTarget == null)
        {
            MakeFollowPoint();
            UpdateAvatarTargetPosition();
        }
        if (!ObjectWithinRange(mAvatarTarget!, 0f, true))
        {
            DoMoveTo(mAvatarTarget!, endAlign: true, fly: false);
        }
    }

    public override void MoveToDone(Transform? target)
    {
        // Forces a new check of the ground, because the pet stays here.
        mLastTimeFallToGroundTest = null;
        base.MoveToDone(target);
    }

    /// <summary>Puts the pet on the ground; if there is none, it keeps its height.</summary>
    public override void FallToGround()
    {
        float now = Runtime.Current.Time.UnscaledNow;
        Vector3 position = transform.Position;
        if (mLastTimeFallToGroundTest is not { } last || now - last >= PROBE_INTERVAL || Vector3.Distance(position, mLastProbePosition) > PROBE_DISTANCE)
        {
            mLastTimeFallToGroundTest = now;
            mLastProbePosition = position;
            mLastCollider = Utilities.GetGroundHeight(position + (Vector3.UnitY * GroundCheckStartHeight), GroundCheckDist, out mLastGroundHeight);
        }
        if (mLastCollider != null)
        {
            transform.Position = position with { Y = mLastGroundHeight };
            CheckSwim(mLastCollider);
        }
    }

    public void OnAvatarSpringBoardStateEnded()
    {
        if (!mOnSpringBoardSpline && !mWaitingAtSpringBoard)
        {
            return;
        }
        mOnSpringBoardSpline = mWaitingAtSpringBoard = false;
        SetState(Character_State.idle);
        if (mAvatar != null)
        {
            SetFollowAvatar(true);
        }
    }

    public void StartSliding()
    {
        mOnSlide = true;
        Speed = mSlideSpeed;
    }

    public void OnAvatarSlidingStateEnded(Vector3 avatarPos) => CallLater(nameof(EnableAvatarFollowingAfterSlide), mSlideEndFallDuration);

    public void EnableAvatarFollowingAfterSlide()
    {
        if (mbFollowingAvatarBeforeSlide)
        {
            SetSpline(null);
            mOnSlide = false;
            SetFollowAvatar(true);
        }
    }

    public void OnAvatarZiplineStateStarted() => SetFollowAvatar(false);

    public void OnAvatarZiplineStateEnded() => SetFollowAvatar(true);

    /// <summary>Called when the avatar was put somewhere else.</summary>
    public void OnAvatarSetPositionDone(Vector3 targetPos)
    {
        if (FollowingAvatar())
        {
            SetState(Character_State.idle);
            MoveToAvatar();
        }
    }

    public void OnAvatarLaunchModeStarted() => mAvatarAirborne = true;

    public void OnAvatarGlideModeEnded() => mAvatarAirborne = false;

    public void OnAttachToAvatar(Transform playerTransform) => SetAvatar(playerTransform, true, true);
}
