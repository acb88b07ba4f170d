namespace Veltrix.Splines;

/// <summary>
/// A smooth curve through nodes. Gives a position and a rotation for a time from 0 to 1, or for a distance from the start. Call <see
/// cref="RecalculateSpline"/> after changing nodes.
/// </summary>
public partial class Spline
{
    private const float MIN_DIRECTION_LENGTH = 0.001f;

    /// <summary>Can be longer than <see cref="mNumNodes"/>; the remaining nodes are not used.</summary>
    public SplineNode[] mNodes;

    public int mNumNodes;
    public float mLinearLength;

    /// <summary>Whether the curve is closed, leading from the last node back to the first.</summary>
    public bool mLooping;

    /// <summary>Whether the times of the nodes are calculated from their distances, so that the speed is constant.</summary>
    public bool mConstSpeed;

    /// <summary>Whether the rotation follows the direction of the curve.</summary>
    public bool mAlignTangent;

    /// <summary>Whether the rotation is interpolated between those of the nodes.</summary>
    public bool mHasQ;

    /// <summary>Number of steps in which the length is measured.</summary>
    public int mNumSample = 3000;

    public Spline(int numCtrolPts, bool looping, bool constSpeed, bool alignTangent, bool hasQ)
    {
        mNodes = new SplineNode[numCtrolPts];
        mNumNodes = numCtrolPts;
        mLooping = looping;
        mConstSpeed = constSpeed;
        mAlignTangent = alignTangent;
        mHasQ = hasQ;
    }

    public Spline(Vector3[] ctrlPoints, Quaternion[] ctrlQuats, float[] ctrlTimes, bool looping, bool constSpeed, bool alignTangent)
        : this(ctrlPoints.Length, looping, constSpeed, alignTangent, ctrlQuats.Length > 0)
    {
        for (int i = 0; i < ctrlPoints.Length; i++)
        {
            SetControlPoint(i, ctrlPoints[i], i < ctrlQuats.Length ? ctrlQuats[i] : default, i < ctrlTimes.Length ? ctrlTimes[i] : 0f);
        }
        RecalculateSpline();
    }

    public void SetControlPoint(int idx, Vector3 cpoint, Quaternion cqut, float t) =>
        mNodes[idx] = new SplineNode { mPoint = cpoint, mQuat = cqut, mTime = t };

    /// <summary>Calculates the position and rotation at a time. Returns the time, limited to 0 to 1.</summary>
    public float GetPosQuatByTime(float t, out Vector3 pos, out Quaternion quat)
    {
        pos = Vector3.Zero;
        quat = Quaternion.Identity;
        t = Math.Clamp(t, 0f, 1f);
        if (mNumNodes < 2)
        {
            return t;
        }
        if (FindSection(t, out int startNode, out int endNode, out float sectionTime))
        {
            pos = GetPoint(startNode, endNode, sectionTime);
            if (mHasQ)
            {
                quat = Quaternion.Slerp(mNodes[startNode].mQuat, mNodes[endNode].mQuat, sectionTime);
            }
        }
        if (mAlignTangent && GetDirection(t, pos) is var direction && direction.Length() > MIN_DIRECTION_LENGTH)
        {
            quat = Rotations.FromDirection(direction, Vector3.UnitY);
        }
        return t;
    }

    /// <summary>Calculates the position and rotation at a distance from the start. Returns the distance, limited to the length of the curve.</summary>
    public float GetPosQuatByDist(float d, out Vector3 pos, out Quaternion quat) =>
        GetPosQuatByTime(mLinearLength > 0f ? d / mLinearLength : 0f, out pos, out quat) * mLinearLength;

    /// <summary>Not implemented: always returns 0, the start of the curve.</summary>
    public float GetClosestPoint(Vector3 pos, Vector3 pPos) => 0f;

    /// <summary>Saves the curve's current direction as the rotation of each node, and interpolates between these from now on.</summary>
    public void GenerateTangents()
    {
        mAlignTangent = true;
        mHasQ = false;
        for (int i = 0; i < mNumNodes; i++)
        {
            GetPosQuatByTime(mNodes[i].mTime, out _, out mNodes[i].mQuat);
        }
        mAlignTangent = false;
        mHasQ = true;
    }

    /// <summary>Returns the direction of the curve at a time: towards a point slightly later or, at the end, away from one slightly earlier.</summary>
    private Vector3 GetDirection(float t, Vector3 pos)
    {
        float step = mLinearLength >= 1f ? 1f / mLinearLength : 0.02f;
        float nearbyTime = Math.Max(t + step > 1f ? t - step : t + step, 0f);
        return !FindSection(nearbyTime, out int startNode, out int endNode, out float sectionTime) ? Vector3.Zero
            : t < nearbyTime ? GetPoint(startNode, endNode, sectionTime) - pos
            : pos - GetPoint(startNode, endNode, sectionTime);
    }

    private bool FindSection(float t, out int startNode, out int endNode, out float sectionTime)
    {
        for (int i = 0; i + 1 < mNumNodes; i++)
        {
            if (t <= mNodes[i + 1].mTime)
            {
                float startTime = i == 0 && mLooping ? 0f : mNodes[i].mTime;
                (startNode, endNode, sectionTime) = (i, i + 1, (t - startTime) * mNodes[i].mTimeFactor);
                return true;
            }
        }
        int last = mNumNodes - 1;
        (startNode, endNode, sectionTime) = (last, 0, (t - mNodes[last].mTime) * mNodes[last].mTimeFactor);
        return mLooping && t <= mNodes[0].mTime;
    }

    /// <summary>Returns a point between two nodes. The nodes before and after them determine the curve's direction.</summary>
    private Vector3 GetPoint(int startNode, int endNode, float s)
    {
        int last = mNumNodes - 1;
        int before = startNode > 0 ? startNode - 1 : mLooping ? last : startNode;
        int after = endNode < last ? endNode + 1 : mLooping ? 0 : endNode;
        Vector3 start = mNodes[startNode].mPoint;
        Vector3 end = mNodes[endNode].mPoint;
        Vector3 startTangent = 0.5f * (end - mNodes[before].mPoint);
        Vector3 endTangent = 0.5f * (mNodes[after].mPoint - start);
        float s2 = s * s;
        float s3 = s2 * s;
        return (((2f * s3) - (3f * s2) + 1f) * start) + (((3f * s2) - (2f * s3)) * end) + ((s3 - (2f * s2) + s) * startTangent) + ((s3 - s2) * endTangent);
    }
}
