namespace Veltrix.Pet;

// How it follows the figure, and what it does when that jumps, slides or flies.
public partial class PsPet
{
    private const float DISTANCE = 1.5f;
    private const float FOLLOW_STEP = 30f;

    /// <summary>The seconds for which the ground is taken to be the same, and the way that it may go meanwhile.</summary>
    private const float PROBE_INTERVAL = 0.1f, PROBE_WAY = 1.5f;

    /// <summary>How much lower than a figure in the air it may be.</summary>
    public float _MaxHeightDiffWithAvatarGliding = 1500f;

    // Set by scenes in which it uses springboards and slides, too.
    [RunTime]
    public bool mOnSpringBoardSpline;

    [RunTime]
    public bool mWaitingAtSpringBoard;

    [RunTime]
    public bool mbFollowingAvatarBeforeSlide = true;

    [RunTime]
    public float mSlideSpeed;

    /// <summary>The seconds that it still falls at the end of a slide.</summary>
    [RunTime]
    public float mSlideEndFallDuration = 1f;

    private bool mOnSlide;
    private bool mAvatarAirborne;

    private float? mLastTimeFallToGroundTest;
    private Vector3 mLastProbe;
    private float mLastGroundHeight;
    private Collider? mLastCollider;

    protected override bool pKeepsToGround => !mOnSpringBoardSpline && !mOnSlide;

    public override void SetAvatar(Transform? avatar, bool spawnTeleportEffect, bool teleportPet)
    {
        if (mAvatar != null && !IsGone(mAvatarController))
        {
            mAvatarController.SetPet(null);
        }
        base.SetAvatar(avatar, false, false);
        if (!IsGone(mAvatarController))
        {
            mAvatarController.SetPet(this);
        }
    }

    public override void UpdateAvatarTargetPosition()
    {
        mAvatarLookAt = _FollowFront ? Vector3.Zero : Vector3.UnitZ;
        if (mAvatar != null && mAvatarTarget != null)
        {
            SeekFollowPoint(DISTANCE, _FollowFront ? _StartOffsetFront : _StartOffsetRear, FOLLOW_STEP, mAvatarAirborne ? _MaxHeightDiffWithAvatarGliding : _MaxHeightDiffWithAvatar);
        }
    }

    /// <summary>Sets out when the figure has gone on.</summary>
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
        // Where it stays, the ground has to be right.
        mLastTimeFallToGroundTest = null;
        base.MoveToDone(target);
    }

    /// <summary>Stands on the ground; where there is none, it stays at its height.</summary>
    public override void FallToGround()
    {
        float now = Runtime.Current.Time.UnscaledNow;
        Vector3 place = transform.Position;
        if (mLastTimeFallToGroundTest is not { } last || now - last >= PROBE_INTERVAL || Vector3.Distance(place, mLastProbe) > PROBE_WAY)
        {
            mLastTimeFallToGroundTest = now;
            mLastProbe = place;
            mLastCollider = Utilities.GetGroundHeight(place + (Vector3.UnitY * GroundCheckStartHeight), GroundCheckDist, out mLastGroundHeight);
        }
        if (mLastCollider != null)
        {
            transform.Position = place with { Y = mLastGroundHeight };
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

    /// <summary>The figure was put somewhere else.</summary>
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
