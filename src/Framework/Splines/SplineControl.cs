using System.Globalization;

namespace Veltrix.Splines;

/// <summary>Moves its object along a spline, also over uneven ground.</summary>
public partial class SplineControl : VlxBehaviour
{
    private const int INFINITY_PRIORITY = 200;

    /// <summary>Its children are the nodes of the spline, in the order of their names.</summary>
    public Transform? SplineObject;

    /// <summary>When the object comes through the nodes, from 0 to 1; those without an entry follow evenly.</summary>
    public float[] ControlTime = [];

    public bool Looping;
    public bool ConstantSpeed = true;

    /// <summary>The object looks along the spline, and not as its nodes do.</summary>
    public bool AlignTangent;

    /// <summary>The distance from the spline's start.</summary>
    public float CurrentPos;

    /// <summary>In units a second; below 0 it goes backwards.</summary>
    public float Speed;

    /// <summary>The object turns gradually.</summary>
    public bool SmoothMovement = true;

    /// <summary>The share of the way to the spline's rotation that it turns each time it is placed.</summary>
    public float SmoothFactor = 0.1f;

    /// <summary>The object stands on the ground below the spline.</summary>
    public bool GroundCheck;

    /// <summary>How far above the spline the ground may lie.</summary>
    public float GroundCheckStartHeight = 2f;

    /// <summary>How far below that height it is looked for.</summary>
    public float GroundCheckDist = 20f;

    /// <summary>The object looks where it goes, also backwards.</summary>
    public bool FlipDirOnBackward = true;

    /// <summary>The spline's length.</summary>
    public float LinearLength;

    /// <summary>The spline moves and turns with the object's parent.</summary>
    public bool IsLocal;

    [RunTime]
    public Spline? mSpline;

    /// <summary>The object came to an end of a spline that has ends.</summary>
    [RunTime]
    public bool mEndReached;

    /// <summary>Follows another spline from its start.</summary>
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

    /// <summary>Moves the object on, round and round where the spline is closed; the answer is whether it came to an end.</summary>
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

    /// <summary>Goes to the start of the spline, which is made if there is none yet.</summary>
    public void ResetSplinePosition()
    {
        if (mSpline is null && SplineObject != null)
        {
            ResetSpline();
        }
        SetPosOnSpline(0f);
    }

    /// <summary>Replaces infinite parts by the largest numbers.</summary>
    public static void ValidateVector(ref Vector3 v)
    {
        if (float.IsInfinity(v.X) || float.IsInfinity(v.Y) || float.IsInfinity(v.Z))
        {
            v = Vector3.Clamp(v, new Vector3(float.MinValue), new Vector3(float.MaxValue));
            VlxDebug.Log("~~~~~~~~~~~~~~~~~~~~~~~~ Vector modified to eliminate infinity references: " + v.ToString("0.0", CultureInfo.InvariantCulture), INFINITY_PRIORITY);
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
