namespace Veltrix.Scenery;

/// <summary>Turns an object, such as a head, towards something; it works after the clips that move the object.</summary>
public class ObjectLookAt : VlxBehaviour
{
    private const float AHEAD = 10f;

    public Transform? _TargetObj;

    /// <summary>Whatever lies further aside than so many degrees is not looked at.</summary>
    public float _MaxAngle = 100f;

    /// <summary>Degrees a frame.</summary>
    public float _LookAtSpeed = 3f;

    /// <summary>How fast the object begins and ceases to look, in shares a second.</summary>
    public float _EnableSpeed = 4f;

    /// <summary>Nothing happens for so many seconds.</summary>
    public float _RemainingDisableTime;

    private float mWeight;
    private float mTargetWeight;
    private Quaternion mLastTargetLookAtRot = Quaternion.Identity;
    private Vector3 mTargetPoint;
    private bool mUseTargetPoint;

    public void LookAt(Transform Obj)
    {
        mUseTargetPoint = false;
        _TargetObj = Obj;
    }

    public void LookAt(Vector3 Point)
    {
        mTargetPoint = Point;
        mUseTargetPoint = true;
    }

    /// <summary>Lets go of a point; an object that is looked at stays.</summary>
    public void DisableLookAt(bool Inmediate)
    {
        mUseTargetPoint = false;
        mTargetWeight = 0f;
        if (Inmediate)
        {
            mWeight = 0f;
        }
    }

    public void TimedDisable(float time) => _RemainingDisableTime = time;

    public bool HasTarget() => mUseTargetPoint || _TargetObj != null;

    /// <summary>What is looked at; without a target, a point straight ahead.</summary>
    public Vector3 GetTargetLocation() =>
        mUseTargetPoint ? mTargetPoint
        : _TargetObj != null ? _TargetObj.Position
        : transform.Position + (Vector3.Transform(Vector3.UnitZ, transform.Rotation) * AHEAD);

    protected override void OnStarted()
    {
        base.OnStarted();
        mLastTargetLookAtRot = transform.Rotation;
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        float delta = Runtime.Current.Time.Delta;
        _RemainingDisableTime = Math.Max(_RemainingDisableTime - delta, 0f);
        if (_RemainingDisableTime > 0f)
        {
            return;
        }
        Quaternion now = transform.Rotation;
        Vector3 way = GetTargetLocation() - transform.Position;
        Quaternion to = way.LengthSquared() < 1e-6f ? now : Rotations.Looking(way, Vector3.UnitY);
        mTargetWeight = HasTarget() && Rotations.Angle(now, to) <= _MaxAngle ? 1f : 0f;
        float change = _EnableSpeed * delta;
        mWeight = Math.Clamp(mTargetWeight, mWeight - change, mWeight + change);
        if (mWeight > 0f)
        {
            to = Rotations.Towards(mLastTargetLookAtRot, to, _LookAtSpeed);
            transform.Rotation = Quaternion.Slerp(now, to, mWeight);
        }
        mLastTargetLookAtRot = to;
    }
}
