namespace Veltrix.Pet;

// Following an avatar to a point beside it: faster if the pet is further behind, and by teleporting if it is too far away.
public abstract partial class PetBase
{
    private const string FOLLOW_POINT = "AvatarFollower";
    private const int NO_PATH_INDEX = -1;

    /// <summary>Height above the avatar at which the search for the ground beside it starts.</summary>
    protected const float PROBE_HEIGHT = 4f;

    public bool _FollowAvatar = true;

    /// <summary>Whether it stays in front of the avatar instead of behind it.</summary>
    public bool _FollowFront;

    /// <summary>Angle between the positions that it tries around the avatar, in degrees.</summary>
    public float _AvatarDistanceCheckInterval = 5f;

    /// <summary>How much higher or lower than the avatar it may stand.</summary>
    public float _MaxHeightDiffWithAvatar = 1.5f;

    // The first position that it tries: the angle in degrees from the avatar's viewing direction, and the distance.
    public float _StartOffsetFront;
    public float _StartOffsetRear = 100f;
    public float _FollowFrontDistance = 2.5f;
    public float _FollowRearDistance = 1.5f;

    /// <summary>Seconds in which it changes to another speed.</summary>
    public float _TweenTime = 1f;

    /// <summary>Following speeds by distance.</summary>
    public PetFollowArray[] _PetFollowArray = [];

    /// <summary>Seconds between checks whether the avatar has moved.</summary>
    public float _UpdateAvatarTargetPositionDelayRate = 0.2f;

    /// <summary>Squared distance that the avatar has to move before the pet looks for a new position.</summary>
    public float _AvatarTargetPositionDistanceOffset = 0.1f;

    /// <summary>The avatar that it follows, or null.</summary>
    [RunTime]
    public Transform? mAvatar;

    /// <summary>The point beside the avatar that the pet goes to.</summary>
    [RunTime]
    public Transform? mAvatarTarget;

    /// <summary>Whether the last move has ended.</summary>
    [RunTime]
    public bool _MoveToDone;

    protected IPetLeader? mAvatarController;

    /// <summary>Point that the pet looks at, relative to the avatar; zero for the avatar itself.</summary>
    protected Vector3 mAvatarLookAt = Vector3.UnitZ;

    /// <summary>Angle in degrees that is added to this pet's position beside the avatar; see <see cref="pAvatarOffSetOffSetNow"/>.</summary>
    protected float mAvatarOffsetOffset;

    /// <summary>Whether it has to appear beside the avatar as soon as there is a camera.</summary>
    protected bool mMoveToAvatarPostponed;

    /// <summary>Index of the current speed in <see cref="_PetFollowArray"/>.</summary>
    private int mPathIndex = NO_PATH_INDEX;
    // Whether it is changing to another speed.
    private bool mTweenTimeSet;
    // Seconds since the change of speed began.
    private float mTweenTime;
    private Vector3 mAvatarPrevPos = new(-100f);
    private float mNextUpdateAvatarTargetPostionTime;

    /// <summary>Angle in degrees that is added to the next pet's position beside the avatar, so that several pets don't overlap.</summary>
    public static float pAvatarOffSetOffSetNow { get; set; }

    public virtual void SetFollowAvatar(bool follow)
    {
        _FollowAvatar = follow;
        SetState(Character_State.idle);
    }

    public bool FollowingAvatar() => _FollowAvatar && mAvatar != null;

    /// <param name="avatar">The avatar to follow from now on, or null.</param>
    /// <param name="spawnTeleportEffect">For subclasses that appear with an effect.</param>
    /// <param name="teleportPet">For subclasses that appear beside the avatar at once.</param>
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

    /// <summary>Places the pet beside the avatar, or does so later if there is no camera yet.</summary>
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
        transform.Rotation = mAvatarLookAt == Vector3.Zero
            ? mAvatarTarget.Rotation
            : Rotations.FromDirection(mAvatar.TransformDirection(mAvatarLookAt), Vector3.UnitY);
    }

    /// <summary>Places the pet beside the avatar now, or as soon as there is a camera.</summary>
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

    /// <param name="position">The new position; its height is adjusted to the ground.</param>
    /// <param name="rotation">The new rotation, of which only the horizontal viewing direction is kept.</param>
    /// <param name="effect">Has no effect yet.</param>
    public void TeleportTo(Vector3 position, Quaternion rotation, bool effect)
    {
        SetPosition(position);
        FallToGround();
        transform.Rotation = rotation;
        SetState(Character_State.idle);
        ResetOrientationToHorizontal();
    }

    /// <summary>Makes the pet stand upright, without changing its horizontal viewing direction.</summary>
    public void ResetOrientationToHorizontal()
    {
        Vector3 ahead = transform.Forward with { Y = 0f };
        transform.Rotation = ahead.LengthSquared() < 1e-8f ? Quaternion.Identity : Rotations.FromDirection(ahead, Vector3.UnitY);
    }

    /// <summary>Looks for a position on the ground beside the avatar; if there is none, the avatar's own position is used.</summary>
    public virtual void UpdateAvatarTargetPosition()
    {
        mAvatarLookAt = _FollowFront ? Vector3.Zero : Vector3.UnitZ;
        if (mAvatar == null || mAvatarTarget == null)
        {
            return;
        }
        float distance = _FollowFront ? _FollowFrontDistance : _FollowRearDistance;
        float angle = (_FollowFront ? _StartOffsetFront : _StartOffsetRear) + mAvatarOffsetOffset;
        if (!TryMoveFollowPoint(distance, angle, _AvatarDistanceCheckInterval, _MaxHeightDiffWithAvatar))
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
            if (_PetFollowArray is [.., var farthest] && distance > farthest.FarDistance && CanTeleportToAvatar(fly))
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
        mPathIndex = NO_PATH_INDEX;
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

    /// <summary>Moves the follow point to the first free position beside the avatar; returns false if there is none.</summary>
    protected bool TryMoveFollowPoint(float distance, float angle, float step, float maxHeightDifference)
    {
        if (!Utilities.FindPosNextToObject(out Vector3 position, mAvatar!.Owner, distance, PROBE_HEIGHT, ref angle, step, maxHeightDifference, 0f))
        {
            return false;
        }
        mAvatarTarget!.Position = position;
        Vector3 ahead = mAvatar.Position + mAvatar.TransformDirection(mAvatarLookAt);
        mAvatarTarget.LookAt(ahead with { Y = position.Y });
        return true;
    }

    private IPetLeader? FindLeader() => mAvatar == null ? null : mAvatar.Root.Owner.Get<IPetLeader>();

    /// <summary>Whether it may teleport to the avatar instead of going there.</summary>
    private bool CanTeleportToAvatar(bool fly) => FindLeader() is var leader && (IsNullOrDestroyed(leader) || (leader.pCanBeJoined && !fly && _FollowAvatar));

    private void ChooseSpeed(float distance)
    {
        // A pet that is farther behind than all distances but can't teleport uses the last speed.
        int speedIndex = 0;
        while (speedIndex < _PetFollowArray.Length - 1 && _PetFollowArray[speedIndex].FarDistance <= distance)
        {
            speedIndex++;
        }
        if (_PetFollowArray.Length > 0 && speedIndex != mPathIndex)
        {
            (mPathIndex, mTweenTime, mTweenTimeSet) = (speedIndex, 0f, true);
        }
    }

    private void UpdateSpeed()
    {
        if (mAvatar == null || !mTweenTimeSet || mPathIndex < 0)
        {
            return;
        }
        float speed = _PetFollowArray[mPathIndex].Speed * (FindLeader() is var leader && !IsNullOrDestroyed(leader) ? leader.pTopSpeed : _RunSpeed);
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
        bool wasRunning = mMoveSpeed >= _RunSpeed;
        SetMoveSpeed(speed);
        if (wasRunning != mMoveSpeed >= _RunSpeed && mState == Character_State.move && !mIsFlying)
        {
            PlayMoveAnimation();
        }
    }

    private void UpdateFollowPoint()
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

    /// <summary>Following speed up to a certain distance.</summary>
    public class PetFollowArray
    {
        /// <summary>As a factor of the avatar's maximum speed.</summary>
        public float Speed;

        public float FarDistance;

        public PetFollowArray()
        {
        }

        public PetFollowArray(float speed, float farDistance) => (Speed, FarDistance) = (speed, farDistance);
    }
}
