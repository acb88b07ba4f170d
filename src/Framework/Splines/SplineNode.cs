namespace Veltrix.Splines;

/// <summary>A point through which a curve goes.</summary>
public struct SplineNode
{
    public Vector3 mPoint;
    public Quaternion mQuat;

    /// <summary>Time at which the curve passes this node, from 0 to 1; 1 for the first node of a closed curve.</summary>
    public float mTime;

    /// <summary>1 divided by the duration of the section that starts at this node; 0 if it has no duration.</summary>
    public float mTimeFactor;

    /// <summary>Length of the curve up to this node.</summary>
    public float mDistance;
}
