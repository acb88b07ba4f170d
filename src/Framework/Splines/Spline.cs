namespace Veltrix.Splines;

/// <summary>
/// A smooth curve through nodes, which gives a place and a rotation for each time from 0 to 1 and for each distance from its
/// start. Call <see cref="RecalculateSpline"/> after changing nodes.
/// </summary>
public partial class Spline
{
    private const float SHORTEST_DIRECTION = 0.001f;

    /// <summary>There may be more nodes than are in use.</summary>
    public SplineNode[] mNodes;

    public int mNumNodes;
    public float mLinearLength;

    /// <summary>The curve leads from the last node back to the first one.</summary>
    public bool mLooping;

    /// <summary>The nodes' times go by the length of the way, so that time is proportional to distance.</summary>
    public bool mConstSpeed;

    /// <summary>The rotation follows the curve.</summary>
    public bool mAlignTangent;

    /// <summary>The rotation goes over from node to node.</summary>
    public bool mHasQ;

    /// <summary>In how many steps the length is measured.</summary>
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

    /// <summary>Gives the place and the rotation at a time; the answer is the time that was used.</summary>
    public float GetPosQuatByTime(float t, out Vector3 pos, out Quaternion quat)
    {
        pos = Vector3.Zero;
        quat = Quaternion.Identity;
        t = Math.Clamp(t, 0f, 1f);
        if (mNumNodes < 2)
        {
            return t;
        }
        if (FindSection(t, out int from, out int to, out float local))
        {
            pos = PointOn(from, to, local);
            if (mHasQ)
            {
                quat = Quaternion.Slerp(mNodes[from].mQuat, mNodes[to].mQuat, local);
            }
        }
        if (mAlignTangent && DirectionAt(t, pos) is var direction && direction.Length() > SHORTEST_DIRECTION)
        {
            quat = Rotations.Looking(direction, Vector3.UnitY);
        }
        return t;
    }

    /// <summary>Gives the place and the rotation at a distance from the start; the answer is the distance that was used.</summary>
    public float GetPosQuatByDist(float d, out Vector3 pos, out Quaternion quat) =>
        GetPosQuatByTime(mLinearLength > 0f ? d / mLinearLength : 0f, out pos, out quat) * mLinearLength;

    /// <summary>Not measured: always the start.</summary>
    public float GetClosestPoint(Vector3 pos, Vector3 pPos) => 0f;

    /// <summary>Lets the rotation go over from node to node, each looking along the curve as it is now.</summary>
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

    /// <summary>The way to a place a little later, or from one a little earlier at the end of the curve.</summary>
    private Vector3 DirectionAt(float t, Vector3 pos)
    {
        float step = mLinearLength >= 1f ? 1f / mLinearLength : 0.02f;
        float other = Math.Max(t + step > 1f ? t - step : t + step, 0f);
        return !FindSection(other, out int from, out int to, out float local) ? Vector3.Zero
            : t < other ? PointOn(from, to, local) - pos
            : pos - PointOn(from, to, local);
    }

    private bool FindSection(float t, out int from, out int to, out float local)
    {
        for (int i = 0; i + 1 < mNumNodes; i++)
        {
            if (t <= mNodes[i + 1].mTime)
            {
                float begin = i == 0 && mLooping ? 0f : mNodes[i].mTime;
                (from, to, local) = (i, i + 1, (t - begin) * mNodes[i].mTimeFactor);
                return true;
            }
        }
        int last = mNumNodes - 1;
        (from, to, local) = (last, 0, (t - mNodes[last].mTime) * mNodes[last].mTimeFactor);
        return mLooping && t <= mNodes[0].mTime;
    }

    /// <summary>A place between two nodes; those around them tell where the curve comes from and goes to.</summary>
    private Vector3 PointOn(int from, int to, float s)
    {
        int last = mNumNodes - 1;
        int before = from > 0 ? from - 1 : mLooping ? last : from;
        int after = to < last ? to + 1 : mLooping ? 0 : to;
        Vector3 start = mNodes[from].mPoint;
        Vector3 end = mNodes[to].mPoint;
        Vector3 leaving = 0.5f * (end - mNodes[before].mPoint);
        Vector3 arriving = 0.5f * (mNodes[after].mPoint - start);
        float s2 = s * s;
        float s3 = s2 * s;
        return (((2f * s3) - (3f * s2) + 1f) * start) + (((3f * s2) - (2f * s3)) * end) + ((s3 - (2f * s2) + s) * leaving) + ((s3 - s2) * arriving);
    }
}
