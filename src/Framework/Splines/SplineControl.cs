using System.Globalization;

namespace Veltrix.Splines;

/// <summary>Moves its object along a spline, optionally on the ground below it.</summary>
public partial class SplineControl : VlxBehaviour
{
    private const int INFINITY_PRIORITY = 200;

    /// <summary>Object whose children are the nodes of the spline, in the order of their names.</summary>
    public Transform? SplineObject;

    /// <summary>Times from 0 to 1 at which the object passes the nodes; nodes without an entry are spread evenly.</summary>
    public float[] ControlTime = [];

    public bool Looping;
    public bool ConstantSpeed = true;

    /// <summary>Whether the object faces along the spline instead of using the rotations of the nodes.</summary>
    public bool AlignTangent;

    /// <summary>Distance from the start of the spline.</summary>
    public float CurrentPos;

    /// <summary>Speed in units per second; negative to move backwards.</summary>
    public float Speed;

    /// <summary>Whether the object turns gradually.</summary>
    public bool SmoothMovement = true;

    /// <summary>With <see cref="SmoothMovement"/>, the fraction of the remaining rotation that is applied at each move.</summary>
    public float SmoothFactor = 0.1f;

    /// <summary>Whether the object is placed on the ground below the spline.</summary>
    public bool GroundCheck;

    /// <summary>Height above the spline from which the ground is searched downwards.</summary>
    public float GroundCheckStartHeight = 2f;

    /// <summary>Maximum distance of this search.</summary>
    public float GroundCheckDist = 20f;

    /// <summary>Whether the object turns round when it moves backwards.</summary>
    public bool FlipDirOnBackward = true;

    /// <summary>Length of the spline.</summary>
    public float LinearLength;

    /// <summary>Whether the spline moves and rotates with the object's parent.</summary>
    public bool IsLocal;

    [RunTime]
    public Spline? mSpline;

    /// <summary>Whether the object has reached an end of a spline that does not loop.</summary>
    [RunTime]
    public bool mEndReached;

    /// <summary>Sets another spline and goes to its start.</summary>
    public virtual void SetSpline(Spline? sp)
    {
        mSpline = sp;
        CurrentPos = 0f;
        mEndReached = false;
        LinearLength = sp?.mLinearLength ?? 0f;
    }

    /// <summary>Places the object at a distance from the spline's start.</summary>
    public virtual void SetPosOnSpline(float p)
    {
        CurrentPos = p;
        if (mSpline is null)
        {
            return;
        }
        CurrentPos = mSpline.GetPosQuatByDist(p, out Vector3 pos, out Quaternion quat);
        Turn(quat, mSpline.mHasQ || mSpline.mAlignTangent);
        if (IsLocal && transform.Parent != null)
        {
            pos = transform.Parent.TransformPoint(pos);
        }
        if (GroundCheck)
        {
            float height = Utilities.GetGroundHeight(pos + (Vector3.UnitY * GroundCheckStartHeight), GroundCheckDist);
            pos.Y = float.IsFinite(height) ? height : pos.Y;
        }
        ValidateVector(ref pos);
        transform.Position = pos;
    }

    /// <summary>Moves the object along the spline; on a looping spline it continues from the other end. Returns whether it has reached an end.</summary>
    public bool MoveOnSpline(float dist)
    {
        if (mSpline is null)
        {
            return false;
        }
        CurrentPos += dist;
        float length = mSpline.mLinearLength;
        bool isPastEnd = dist > 0f ? CurrentPos >= length : CurrentPos <= 0f;
        if (isPastEnd && !Looping)
        {
            mEndReached = true;
        }
        else if (isPastEnd && length > 0f)
        {
            CurrentPos = dist > 0f ? CurrentPos % length : length + (CurrentPos % length);
        }
        SetPosOnSpline(CurrentPos);
        return mEndReached;
    }

    /// <summary>Moves the object to the start of the spline, which is created first if necessary.</summary>
    public void ResetSplinePosition()
    {
        if (mSpline is null && SplineObject != null)
        {
            ResetSpline();
        }
        SetPosOnSpline(0f);
    }

    /// <summary>Replaces infinite components by the largest finite numbers.</summary>
    public static void ValidateVector(ref Vector3 v)
    {
        if (float.IsInfinity(v.X) || float.IsInfinity(v.Y) || float.IsInfinity(v.Z))
        {
            v = Vector3.Clamp(v, new Vector3(float.MinValue), new Vector3(float.MaxValue));
            VlxDebug.Log(
                "~~~~~~~~~~~~~~~~~~~~~~~~ Vector modified to eliminate infinity references: " + v.ToString("0.0", CultureInfo.InvariantCulture),
                INFINITY_PRIORITY);
        }
    }

    protected override void OnStarted()
    {
        if (SplineObject != null && mSpline is null)
        {
            ResetSpline();
        }
    }

    protected override void OnFrame()
    {
        if (mSpline is null)
        {
            return;
        }
        if (Speed != 0f)
        {
            MoveOnSpline(Runtime.Current.Time.Delta * Speed);
        }
        else
        {
            mEndReached = false;
        }
    }

    private void Turn(Quaternion quat, bool hasRotations)
    {
        if (Speed < 0f && FlipDirOnBackward && hasRotations)
        {
            quat = Rotations.FromEuler(Rotations.ToEuler(quat) + new Vector3(0f, 180f, 0f));
        }
        // If the spline gives no rotations, quat is the identity, and smooth movement turns the object towards it.
        if (SmoothMovement)
        {
            quat = Quaternion.Slerp(quat, IsLocal ? transform.LocalRotation : transform.Rotation, 1f - SmoothFactor);
        }
        else if (!hasRotations)
        {
            return;
        }
        if (IsLocal)
        {
            transform.LocalRotation = quat;
        }
        else
        {
            transform.Rotation = quat;
        }
    }
}
