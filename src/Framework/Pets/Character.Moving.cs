using Veltrix.Splines;

namespace Veltrix.Pet;

// Moving to a target: along a path on the ground, or through the air (jump, flutter, fly along the path, land).
public abstract partial class Character
{
    private const float TURN_RADIUS = 0.5f;
    private const float MIN_PATH_DISTANCE = 0.2f;

    /// <summary>Number of samples used to measure the path's length.</summary>
    private const int PATH_SAMPLES = 200;

    /// <summary>Speed added for each unit of distance beyond _VarMinDist, if _VarSpeed is set.</summary>
    private const float SPEED_PER_DISTANCE = 2f;

    /// <summary>Distance to the landing point above which it descends faster.</summary>
    private const float FAST_DESCENT_DISTANCE = 5f;

    public float _WalkSpeed = 2f;
    public float _RunSpeed = 5f;
    public float _FlySpeed = 5f;

    /// <summary>Speed of rising and landing, in units per second.</summary>
    public float _TakeOffSpeed = 2f;

    /// <summary>Height above the ground while flying.</summary>
    public float _FlyHeight = 2f;

    /// <summary>Height of the jump before it flutters.</summary>
    public float _JumpHeight = 0.5f;

    /// <summary>Whether it moves faster the further away the target is.</summary>
    public bool _VarSpeed;

    /// <summary>Distance to the target up to which _VarSpeed has no effect.</summary>
    public float _VarMinDist = 3.2f;
    public float _MaxFlySpeed = 40f;
    public float _MaxRunSpeed = 20f;

    /// <summary>Seconds between checks whether the target has moved.</summary>
    public float _MovePathUpdateTimerInt = 0.5f;

    /// <summary>Whether heights are ignored when checking for arrival; they always count during a flight.</summary>
    public bool _Move2D = true;

    /// <summary>Distance at which the target counts as reached.</summary>
    public float _MoveEndRange = 0.3f;

    /// <summary>Whether it floats above the ground, if it can fly.</summary>
    public bool _Hover;

    public float _HoverHeight = 1.5f;

    protected Transform? mMoveToTransform;

    /// <summary>Whether it takes over the target's position and rotation on arrival.</summary>
    protected bool mEndAlign = true;

    protected bool mIsFlying;
    protected Character_FlyStage mFlyStage;

    /// <summary>Current height above the take-off point.</summary>
    protected float mCurHeightOff;

    protected float mOldSpeed;
    protected float mMoveSpeed;

    private Vector3 mMoveFromPosition;

    /// <summary>Target position when the move began.</summary>
    private Vector3 mMoveToPosition;

    private float mMovePathUpdateTimer = 0.5f;
    private Spline? mMovePath;

    public Transform? GetMoveToTransform() => mMoveToTransform == null ? null : mMoveToTransform;

    public void SetHover(bool hover) => _Hover = hover;

    public void SetMoveSpeed(float speed) => (mOldSpeed, mMoveSpeed) = (mMoveSpeed, speed);

    public virtual float GetGroundHeight() => 0f;

    public virtual void GenerateMoveToPath()
    {
        if (mMoveToTransform == null)
        {
            return;
        }
        mMovePath ??= new Spline(0, looping: false, constSpeed: true, alignTangent: true, hasQ: false) { mNumSample = PATH_SAMPLES };
        mMovePath.GeneratePath(transform, mMoveToTransform, TURN_RADIUS, MIN_PATH_DISTANCE, mEndAlign, transform.Position.Y);
        mMovePath.GenerateTangents();
        SetSpline(mMovePath);
    }

    /// <summary>Moves to a target, and follows it if the target moves.</summary>
    public virtual Character_Action_Result DoMoveTo(Transform target, bool endAlign, bool fly)
    {
        SetLookAtObject(null, true, Vector3.Zero);
        (mMoveToTransform, mEndAlign) = (target, endAlign);
        if (ObjectWithinRange(target, 0f, true))
        {
            MoveToDone(target);
            return Character_Action_Result.done;
        }
        bool wasFlying = mIsFlying && mFlyStage == Character_FlyStage.fly;
        mIsFlying = fly;
        GenerateMoveToPath();
        (Looping, CurrentPos, AlignTangent) = (false, 0f, false);
        mMovePathUpdateTimer = _MovePathUpdateTimerInt;
        mMoveToPosition = target.Position + (fly && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        mMoveFromPosition = transform.Position;
        if (fly && wasFlying)
        {
            return Character_Action_Result.repeat;
        }
        Speed = 0f;
        if (fly)
        {
            float ground = GetGroundHeight();
            bool isInTheAir = _Hover || ground + _FlyHeight < transform.Position.Y;
            mFlyStage = isInTheAir ? Character_FlyStage.fly : Character_FlyStage.jump;
            mCurHeightOff = isInTheAir ? _FlyHeight : 0f;
            Speed = isInTheAir ? _FlySpeed : 0f;
            mMoveFromPosition.Y = isInTheAir ? mMoveFromPosition.Y : ground;
        }
        SetState(Character_State.move);
        return Character_Action_Result.repeat;
    }

    /// <param name="target">Null if the move was interrupted.</param>
    public virtual void MoveToDone(Transform? target)
    {
        mIsFlying = false;
        mOldSpeed = mMoveSpeed = Speed = 0f;
        mEndReached = false;
        mMoveToTransform = null;
        SetLookAtObject(null, true, Vector3.Zero);
        if (mEndAlign && target != null)
        {
            (transform.Position, transform.Rotation) = (target.Position, target.Rotation);
        }
    }

    /// <summary>Whether a target is within range, ignoring heights.</summary>
    public virtual bool ObjectWithinRange2D(Transform target, float rangeModifier) =>
        ((target.Position - transform.Position) with { Y = 0f }).Length() < _MoveEndRange + rangeModifier;

    /// <param name="target">The target to measure the distance to.</param>
    /// <param name="rangeModifier">Added to the distance that counts as reached.</param>
    /// <param name="infront">Has no effect.</param>
    public virtual bool ObjectWithinRange(Transform target, float rangeModifier, bool infront)
    {
        if (_Move2D && !mIsFlying)
        {
            return ObjectWithinRange2D(target, rangeModifier);
        }
        Vector3 targetPosition = target.Position + (_CanFly && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        return Vector3.Distance(targetPosition, transform.Position) < _MoveEndRange + rangeModifier;
    }

    /// <summary>Restarts the move if the target has moved, and returns whether it has.</summary>
    public virtual bool CheckTargetMovedAway()
    {
        mMovePathUpdateTimer -= Runtime.Current.Time.Delta;
        if (mMovePathUpdateTimer > 0f || mMoveToTransform == null)
        {
            return false;
        }
        mMovePathUpdateTimer = _MovePathUpdateTimerInt;
        Vector3 targetPosition = mMoveToTransform.Position + (mIsFlying && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        if (Vector3.Distance(targetPosition, mMoveToPosition) <= _MoveEndRange)
        {
            return false;
        }
        DoMoveTo(mMoveToTransform, mEndAlign, mIsFlying);
        return true;
    }

    public bool CheckMoveToDone()
    {
        if (mMoveToTransform == null || !ObjectWithinRange(mMoveToTransform, 0f, false))
        {
            return false;
        }
        MoveToDone(mMoveToTransform);
        return true;
    }

    public virtual void UpdateMoveToPosition()
    {
        if (mMoveToTransform == null)
        {
            // It has arrived, or the target was destroyed in the meantime.
            if (Speed == 0f || mEndReached)
            {
                SetState(Character_State.idle);
            }
        }
        else if (!mIsFlying)
        {
            CheckTargetMovedAway();
            if (mState == Character_State.move && mMoveToTransform != null)
            {
                Speed = _VarSpeed ? GetSpeedForDistance(Vector3.Distance(mMoveToTransform.Position, transform.Position), _RunSpeed, _MaxRunSpeed) : mMoveSpeed;
                CheckMoveToDone();
            }
        }
        else if (mFlyStage == Character_FlyStage.fly)
        {
            UpdateFlight(mMoveToTransform);
        }
        else if (mFlyStage == Character_FlyStage.landing)
        {
            UpdateLanding(mMoveToTransform);
        }
        else
        {
            UpdateTakeOff();
        }
    }

    private void UpdateTakeOff()
    {
        bool isJump = mFlyStage == Character_FlyStage.jump;
        float height = isJump ? _JumpHeight : _FlyHeight;
        mCurHeightOff = Math.Min(mCurHeightOff + (Runtime.Current.Time.Delta * _TakeOffSpeed), height);
        if (mCurHeightOff >= height)
        {
            mFlyStage = isJump ? Character_FlyStage.flutter : Character_FlyStage.fly;
            Speed = isJump ? 0f : _FlySpeed;
            PlayFlyAnimation(mFlyStage);
        }
        transform.Position = mMoveFromPosition + (Vector3.UnitY * mCurHeightOff);
    }

    private void UpdateFlight(Transform target)
    {
        if (ObjectWithinRange2D(target, 0f))
        {
            Speed = mCurHeightOff = 0f;
            mFlyStage = Character_FlyStage.landing;
            PlayFlyAnimation(mFlyStage);
            return;
        }
        if (_VarSpeed)
        {
            Speed = GetSpeedForDistance(Vector3.Distance(mMoveToPosition, transform.Position), _FlySpeed, _MaxFlySpeed);
        }
        CheckTargetMovedAway();
    }

    private void UpdateLanding(Transform target)
    {
        Vector3 offset = mMoveToPosition - transform.Position;
        float distance = offset.Length();
        if (distance >= _MoveEndRange)
        {
            float speedFactor = distance > FAST_DESCENT_DISTANCE ? (2f * (distance - FAST_DESCENT_DISTANCE)) + 1f : 1f;
            transform.Position += offset / distance * Math.Min(distance, Runtime.Current.Time.Delta * _TakeOffSpeed * speedFactor);
            return;
        }
        transform.Position = mMoveToPosition;
        if (!CheckMoveToDone())
        {
            DoMoveTo(target, mEndAlign, fly: true);
        }
    }

    private float GetSpeedForDistance(float distance, float minSpeed, float maxSpeed) =>
        Math.Min(maxSpeed, minSpeed + (SPEED_PER_DISTANCE * Math.Max(0f, distance - _VarMinDist)));
}
