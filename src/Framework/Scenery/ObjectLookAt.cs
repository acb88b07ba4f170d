namespace Veltrix.Scenery;

/// <summary>Turns an object, such as a head, towards a target, after the animations have moved it.</summary>
public class ObjectLookAt : VlxBehaviour
{
    private const float LOOK_AHEAD_DISTANCE = 10f;

    public Transform? _TargetObj;

    /// <summary>Maximum angle to the target in degrees; beyond it the target is ignored.</summary>
    public float _MaxAngle = 100f;

    /// <summary>Turning speed in degrees per frame.</summary>
    public float _LookAtSpeed = 3f;

    /// <summary>Speed at which looking fades in and out; 1 takes one second.</summary>
    public float _EnableSpeed = 4f;

    /// <summary>Seconds for which the component stays inactive.</summary>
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

    /// <summary>Clears the target point. A target object stays and is looked at again.</summary>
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

    /// <summary>Returns the position of the target, or a point straight ahead if there is none.</summary>
    public Vector3 GetTargetLocation() =>
        mUseTargetPoint ? mTargetPoint
        : _TargetObj != null ? _TargetObj.Position
        : transform.Position + (Vector3.Transform(Vector3.UnitZ, transform.Rotation) * LOOK_AHEAD_DISTANCE);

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
        Quaternion currentRotation = transform.Rotation;
        Vector3 direction = GetTargetLocation() - transform.Position;
        Quaternion targetRotation = direction.LengthSquared() < 1e-6f ? currentRotation : Rotations.FromDirection(direction, Vector3.UnitY);
        mTargetWeight = HasTarget() && Rotations.GetAngle(currentRotation, targetRotation) <= _MaxAngle ? 1f : 0f;
        float maxChange = _EnableSpeed * delta;
        mWeight = Math.Clamp(mTargetWeight, mWeight - maxChange, mWeight + maxChange);
        if (mWeight > 0f)
        {
            targetRotation = Rotations.RotateTowards(mLastTargetLookAtRot, targetRotation, _LookAtSpeed);
            transform.Rotation = Quaternion.Slerp(currentRotation, targetRotation, mWeight);
        }
        mLastTargetLookAtRot = targetRotation;
    }
}
