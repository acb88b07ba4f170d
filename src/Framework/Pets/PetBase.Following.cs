namespace Veltrix.Pet;

// How it follows a figure: to a place beside it, faster where it is further behind, and at once where it is left behind.
public abstract partial class PetBase
{
    private const string FOLLOW_POINT = "AvatarFollower";
    private const int NO_BAND = -1;

    /// <summary>From how far above the figure the ground beside it is looked for.</summary>
    protected const float PROBE_HEIGHT = 4f;

    public bool _FollowAvatar = true;

    /// <summary>It keeps in front of the figure, not behind it.</summary>
    public bool _FollowFront;

    /// <summary>The angle between two places beside the figure that it tries, in degrees.</summary>
    public float _AvatarDistanceCheckInterval = 5f;

    /// <summary>How much higher or lower than the figure it may stand.</summary>
    public float _MaxHeightDiffWithAvatar = 1.5f;

    // The first place that it tries, in degrees from where the figure looks, and how far away.
    public float _StartOffsetFront;
    public float _StartOffsetRear = 100f;
    public float _FollowFrontDistance = 2.5f;
    public float _FollowRearDistance = 1.5f;

    /// <summary>The seconds in which it comes to another speed.</summary>
    public float _TweenTime = 1f;

    /// <summary>How fast it follows, by the distance.</summary>
    public PetFollowArray[] _PetFollowArray = [];

    /// <summary>The seconds between two looks at whether the figure has moved.</summary>
    public float _UpdateAvatarTargetPositionDelayRate = 0.2f;

    /// <summary>The square of the way that the figure goes before the pet seeks a new place.</summary>
    public float _AvatarTargetPositionDistanceOffset = 0.1f;

    /// <summary>The figure that it follows.</summary>
    [RunTime]
    public Transform? mAvatar;

    /// <summary>Where it goes beside the figure.</summary>
    [RunTime]
    public Transform? mAvatarTarget;

    /// <summary>The last move has ended.</summary>
    [RunTime]
    public bool _MoveToDone;

    protected IPetLeader? mAvatarController;

    /// <summary>Where it looks beside the figure, as seen from that; zero for the figure itself.</summary>
    protected Vector3 mAvatarLookAt = Vector3.UnitZ;

    protected float mAvatarOffsetOffset;

    /// <summary>It goes to the figure as soon as there is a camera.</summary>
    protected bool mMoveToAvatarPostponed;

    private int mPathIndex = NO_BAND;
    private bool mTweenTimeSet;
    private float mTweenTime;
    private Vector3 mAvatarPrevPos = new(-100f);
    private float mNextUpdateAvatarTargetPostionTime;

    /// <summary>Turns the next pet's place beside the figure, so that several don't stand in each other. In degrees.</summary>
    public static float pAvatarOffSetOffSetNow { get; set; }

    public virtual void SetFollowAvatar(bool follow)
    {
        _FollowAvatar = follow;
        SetState(Character_State.idle);
    }

    public bool FollowingAvatar() => _FollowAvatar && mAvatar != null;

    /// <param name="avatar">The figure to follow from now on, or none.</param>
    /// <param name="spawnTeleportEffect">For kinds that appear with an effect.</param>
    /// <param name="teleportPet">For kinds that appear beside the figure at once.</param>
    public virtual void SetAvatar(Transform? avatar, bool spawnTeleportEffect, bool teleportPet)
    {
        mAvatar = avatar;
        mAvatarController = avatar == null ? null : avatar.Owner.GetBelow<IPetLeader>();
        if (avatar != null)
        {
            MakeFollowPoint();
            UpdateAvatarTargetPosition();
        }
    }

    /// <summary>Appears beside the figure.</summary>
    public void MoveToAvatar()
    {
        mMoveToAvatarPostponed = Camera.Main == null;
        if (mMoveToAvatarPostponed || mAvatar == null)
        {
            return;
        }
        MakeFollowPoint();
        UpdateAvatarTargetPosition();
        transform.Position = mAvatarTarget!.Position + (_CanFly && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        FallToGround();
        transform.Rotation = mAvatarLookAt == Vector3.Zero ? mAvatarTarget.Rotation : Rotations.Looking(mAvatar.TransformDirection(mAvatarLookAt), Vector3.UnitY);
    }

    /// <summary>Appears beside the figure now, or as soon as there is a camera.</summary>
    public void MoveToAvatar(bool postponed)
    {
        mMoveToAvatarPostponed = postponed;
        if (!postponed)
        {
            MoveToAvatar();
        }
    }

    public void TeleportToAvatar(bool effect)
    {
        if (mAvatarTarget != null)
        {
            TeleportTo(mAvatarTarget.Position, mAvatarTarget.Rotation, effect);
        }
    }

    /// <param name="position">The place, at whose ground it stands.</param>
    /// <param name="rotation">Where it looks; it stands level all the same.</param>
    /// <param name="effect">Has no effect yet.</param>
    public void TeleportTo(Vector3 position, Quaternion rotation, bool effect)
    {
        SetPosition(position);
        FallToGround();
        transform.Rotation = rotation;
        SetState(Character_State.idle);
        ResetOrientationToHorizontal();
    }

    /// <summary>Stands level, and looks where it did.</summary>
    public void ResetOrientationToHorizontal()
    {
        Vector3 ahead = transform.Forward with { Y = 0f };
        transform.Rotation = ahead.LengthSquared() < 1e-8f ? Quaternion.Identity : Rotations.Looking(ahead, Vector3.UnitY);
    }

    /// <summary>Seeks a place on the ground beside the figure; where there is none, the figure's own will do.</summary>
    public virtual void UpdateAvatarTargetPosition()
    {
        mAvatarLookAt = _FollowFront ? Vector3.Zero : Vector3.UnitZ;
        if (mAvatar == null || mAvatarTarget == null)
        {
            return;
        }
        float distance = _FollowFront ? _FollowFrontDistance : _FollowRearDistance;
        float angle = (_FollowFront ? _StartOffsetFront : _StartOffsetRear) + mAvatarOffsetOffset;
        if (!SeekFollowPoint(distance, angle, _AvatarDistanceCheckInterval, _MaxHeightDiffWithAvatar))
        {
            (mAvatarTarget.Position, mAvatarTarget.Rotation) = (mAvatar.Position, mAvatar.Rotation);
        }
    }

    public override Character_Action_Result DoMoveTo(Transform target, bool endAlign, bool fly)
    {
        _MoveToDone = false;
        if (mAvatar != null)
        {
            float distance = Vector3.Distance(target.Position, transform.Position);
            if (_PetFollowArray is [.., var farthest] && distance > farthest.FarDistance && CanAppear(fly))
            {
                TeleportToAvatar(true);
                return Character_Action_Result.done;
            }
            ChooseSpeed(distance);
        }
        return base.DoMoveTo(target, endAlign, fly);
    }

    public override void MoveToDone(Transform? target)
    {
        mTweenTimeSet = false;
        mPathIndex = NO_BAND;
        _MoveToDone = true;
        base.MoveToDone(target);
        FallToGround();
        if (target != null && target == mAvatarTarget)
        {
            SetState(Character_State.idle);
        }
    }

    public override bool CheckTargetMovedAway()
    {
        if (base.CheckTargetMovedAway())
        {
            return true;
        }
        if (mAvatar != null && mMoveToTransform != null)
        {
            ChooseSpeed(Vector3.Distance(mMoveToTransform.Position, transform.Position));
        }
        return false;
    }

    protected void MakeFollowPoint()
    {
        if (mAvatarTarget == null)
        {
            mAvatarTarget = new SceneObject(FOLLOW_POINT).Transform;
        }
    }

    /// <summary>Moves the follow point to the first free place beside the figure; the answer is whether there is one.</summary>
    protected bool SeekFollowPoint(float distance, float angle, float step, float mostHeight)
    {
        if (!Utilities.FindPosNextToObject(out Vector3 place, mAvatar!.Owner, distance, PROBE_HEIGHT, ref angle, step, mostHeight, 0f))
        {
            return false;
        }
        mAvatarTarget!.Position = place;
        Vector3 ahead = mAvatar.Position + mAvatar.TransformDirection(mAvatarLookAt);
        mAvatarTarget.LookAt(ahead with { Y = place.Y });
        return true;
    }

    private IPetLeader? FindLeader() => mAvatar == null ? null : mAvatar.Root.Owner.Get<IPetLeader>();

    /// <summary>Whether it may appear beside the figure rather than go there.</summary>
    private bool CanAppear(bool fly) => FindLeader() is var leader && (IsGone(leader) || (leader.pCanBeJoined && !fly && _FollowAvatar));

    private void ChooseSpeed(float distance)
    {
        // Who is further behind than all bands, and can't appear beside the figure, goes as fast as it can.
        int band = 0;
        while (band < _PetFollowArray.Length - 1 && _PetFollowArray[band].FarDistance <= distance)
        {
            band++;
        }
        if (_PetFollowArray.Length > 0 && band != mPathIndex)
        {
            (mPathIndex, mTweenTime, mTweenTimeSet) = (band, 0f, true);
        }
    }

    private void EaseSpeed()
    {
        if (mAvatar == null || !mTweenTimeSet || mPathIndex < 0)
        {
            return;
        }
        float speed = _PetFollowArray[mPathIndex].Speed * (FindLeader() is var leader && !IsGone(leader) ? leader.pTopSpeed : _RunSpeed);
        mTweenTime += Runtime.Current.Time.Delta;
        if (mTweenTime > _TweenTime)
        {
            mTweenTime = 0f;
            mTweenTimeSet = false;
        }
        else
        {
            speed = float.Lerp(mOldSpeed, speed, mTweenTime / _TweenTime);
        }
        bool ran = mMoveSpeed >= _RunSpeed;
        SetMoveSpeed(speed);
        if (ran != mMoveSpeed >= _RunSpeed && mState == Character_State.move && !mIsFlying)
        {
            PlayMoveAnimation();
        }
    }

    private void KeepFollowPoint()
    {
        if (mMoveToAvatarPostponed && Camera.Main != null)
        {
            MoveToAvatar();
        }
        float now = Runtime.Current.Time.Now;
        if (mAvatar == null || mAvatarTarget == null || now <= mNextUpdateAvatarTargetPostionTime)
        {
            return;
        }
        mNextUpdateAvatarTargetPostionTime = now + _UpdateAvatarTargetPositionDelayRate;
        if (Vector3.DistanceSquared(mAvatar.Position, mAvatarPrevPos) > _AvatarTargetPositionDistanceOffset)
        {
            UpdateAvatarTargetPosition();
            mAvatarPrevPos = mAvatar.Position;
        }
    }

    /// <summary>How fast a pet follows up to a distance.</summary>
    public class PetFollowArray
    {
        /// <summary>As a share of how fast the figure can go.</summary>
        public float Speed;

        public float FarDistance;

        public PetFollowArray()
        {
        }

        public PetFollowArray(float speed, float farDistance) => (Speed, FarDistance) = (speed, farDistance);
    }
}
