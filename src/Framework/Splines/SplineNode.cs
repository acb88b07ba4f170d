namespace Veltrix.Splines;

/// <summary>A point through which a curve goes.</summary>
public struct SplineNode
{
    public Vector3 mPoint;
    public Quaternion mQuat;

    /// <summary>When the curve is here, from 0 to 1; a closed curve is at its first node at 1.</summary>
    public float mTime;

    /// <summary>1 divided by the time that the section behind this node takes; 0 for one that takes none.</summary>
    public float mTimeFactor;

    /// <summary>The length of the curve up to here.</summary>
    public float mDistance;
}
