using Veltrix.Splines;

namespace Veltrix.Pet;

// How it goes to a target: on the ground along a path, or through the air. There it jumps, flutters up, flies along the path
// and comes down.
public abstract partial class Character
{
    private const float TURN_RADIUS = 0.5f;
    private const float SHORTEST_WAY = 0.2f;

    /// <summary>In how many steps the short paths are measured.</summary>
    private const int PATH_SAMPLES = 200;

    /// <summary>How much faster it is for each unit that the target is further away, where its speed goes by that.</summary>
    private const float HURRY = 2f;

    /// <summary>From here on it comes down faster.</summary>
    private const float HIGH_LANDING = 5f;

    public float _WalkSpeed = 2f;
    public float _RunSpeed = 5f;
    public float _FlySpeed = 5f;

    /// <summary>How fast it rises and comes down.</summary>
    public float _TakeOffSpeed = 2f;

    /// <summary>Above the ground.</summary>
    public float _FlyHeight = 2f;

    /// <summary>How high it jumps before it flutters.</summary>
    public float _JumpHeight = 0.5f;

    /// <summary>The further the target, the faster it is.</summary>
    public bool _VarSpeed;

    public float _VarMinDist = 3.2f;
    public float _MaxFlySpeed = 40f;
    public float _MaxRunSpeed = 20f;

    /// <summary>The seconds between two looks at whether the target has moved.</summary>
    public float _MovePathUpdateTimerInt = 0.5f;

    /// <summary>It has arrived when it is there as seen from above.</summary>
    public bool _Move2D = true;

    /// <summary>How near counts as arrived.</summary>
    public float _MoveEndRange = 0.3f;

    /// <summary>It floats above the ground, if it can fly.</summary>
    public bool _Hover;

    public float _HoverHeight = 1.5f;

    protected Transform? mMoveToTransform;

    /// <summary>At the end it stands as the target does.</summary>
    protected bool mEndAlign = true;

    protected bool mIsFlying;
    protected Character_FlyStage mFlyStage;

    /// <summary>How high it is above the place where it took off.</summary>
    protected float mCurHeightOff;

    protected float mOldSpeed;
    protected float mMoveSpeed;

    private Vector3 mMoveFromPosition;

    /// <summary>Where the target was when the move began.</summary>
    private Vector3 mMoveToPosition;

    private float mMovePathUpdateTimer = 0.5f;
    private Spline? mMovePath;

    public Transform? GetMoveToTransform() => mMoveToTransform == null ? null : mMoveToTransform;

    public void SetHover(bool hover) => _Hover = hover;

    public void SetMoveSpeed(float speed) => (mOldSpeed, mMoveSpeed) = (mMoveSpeed, speed);

    public virtual float GetGroundHeight() => 0f;

    /// <summary>Lays the path to the target.</summary>
    public virtual void GenerateMoveToPath()
    {
        if (mMoveToTransform == null)
        {
            return;
        }
        mMovePath ??= new Spline(0, looping: false, constSpeed: true, alignTangent: true, hasQ: false) { mNumSample = PATH_SAMPLES };
        mMovePath.GeneratePath(transform, mMoveToTransform, TURN_RADIUS, SHORTEST_WAY, mEndAlign, transform.Position.Y);
        mMovePath.GenerateTangents();
        SetSpline(mMovePath);
    }

    /// <summary>Goes to a target, also when that moves on.</summary>
    public virtual Character_Action_Result DoMoveTo(Transform target, bool endAlign, bool fly)
    {
        SetLookAtObject(null, true, Vector3.Zero);
        (mMoveToTransform, mEndAlign) = (target, endAlign);
        if (ObjectWithinRange(target, 0f, true))
        {
            MoveToDone(target);
            return Character_Action_Result.done;
        }
        bool flewAlready = mIsFlying && mFlyStage == Character_FlyStage.fly;
        mIsFlying = fly;
        GenerateMoveToPath();
        (Looping, CurrentPos, AlignTangent) = (false, 0f, false);
        mMovePathUpdateTimer = _MovePathUpdateTimerInt;
        mMoveToPosition = target.Position + (fly && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        mMoveFromPosition = transform.Position;
        if (fly && flewAlready)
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

    /// <param name="target">None when the move was broken off.</param>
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

    /// <summary>Whether a target is near, as seen from above.</summary>
    public virtual bool ObjectWithinRange2D(Transform target, float rangeModifier) =>
        ((target.Position - transform.Position) with { Y = 0f }).Length() < _MoveEndRange + rangeModifier;

    /// <param name="target">What may be near.</param>
    /// <param name="rangeModifier">Added to the distance that counts as near.</param>
    /// <param name="infront">Has no effect.</param>
    public virtual bool ObjectWithinRange(Transform target, float rangeModifier, bool infront)
    {
        if (_Move2D && !mIsFlying)
        {
            return ObjectWithinRange2D(target, rangeModifier);
        }
        Vector3 place = target.Position + (_CanFly && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        return Vector3.Distance(place, transform.Position) < _MoveEndRange + rangeModifier;
    }

    /// <summary>Begins the move anew when the target has moved; the answer is whether it has.</summary>
    public virtual bool CheckTargetMovedAway()
    {
        mMovePathUpdateTimer -= Runtime.Current.Time.Delta;
        if (mMovePathUpdateTimer > 0f || mMoveToTransform == null)
        {
            return false;
        }
        mMovePathUpdateTimer = _MovePathUpdateTimerInt;
        Vector3 place = mMoveToTransform.Position + (mIsFlying && _Hover ? Vector3.UnitY * _HoverHeight : Vector3.Zero);
        if (Vector3.Distance(place, mMoveToPosition) <= _MoveEndRange)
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
            // It has arrived, or the target has gone meanwhile.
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
                Speed = _VarSpeed ? SpeedFor(Vector3.Distance(mMoveToTransform.Position, transform.Position), _RunSpeed, _MaxRunSpeed) : mMoveSpeed;
                CheckMoveToDone();
            }
        }
        else if (mFlyStage == Character_FlyStage.fly)
        {
            Fly(mMoveToTransform);
        }
        else if (mFlyStage == Character_FlyStage.landing)
        {
            Land(mMoveToTransform);
        }
        else
        {
            Rise();
        }
    }

    private void Rise()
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

    private void Fly(Transform target)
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
            Speed = SpeedFor(Vector3.Distance(mMoveToPosition, transform.Position), _FlySpeed, _MaxFlySpeed);
        }
        CheckTargetMovedAway();
    }

    private void Land(Transform target)
    {
        Vector3 way = mMoveToPosition - transform.Position;
        float distance = way.Length();
        if (distance >= _MoveEndRange)
        {
            float haste = distance > HIGH_LANDING ? (2f * (distance - HIGH_LANDING)) + 1f : 1f;
            transform.Position += way / distance * Math.Min(distance, Runtime.Current.Time.Delta * _TakeOffSpeed * haste);
            return;
        }
        transform.Position = mMoveToPosition;
        if (!CheckMoveToDone())
        {
            DoMoveTo(target, mEndAlign, fly: true);
        }
    }

    private float SpeedFor(float distance, float least, float most) => Math.Min(most, least + (HURRY * Math.Max(0f, distance - _VarMinDist)));
}
