namespace Veltrix.Splines;

// Calculates the length of the curve and the times of its nodes.
public partial class Spline
{
    /// <summary>Measures the curve. With constant speed, also calculates the time of each node from its distance.</summary>
    public void RecalculateSpline()
    {
        if (mConstSpeed)
        {
            SpreadTimes();
        }
        if (mNumNodes > 0)
        {
            mNodes[0].mTime = mLooping ? 1f : 0f;
        }
        SetTimeFactors();
        MeasureLength();
        if (mConstSpeed && mLinearLength > 0f)
        {
            for (int i = 1; i < mNumNodes; i++)
            {
                mNodes[i].mTime = mNodes[i].mDistance / mLinearLength;
            }
            SetTimeFactors();
            // Only on a closed curve does a section start at the last node.
            mNodes[mNumNodes - 1].mTimeFactor *= mLooping ? 1f : 0f;
        }
    }

    private void SpreadTimes()
    {
        int sections = mLooping ? mNumNodes : mNumNodes - 1;
        for (int i = 0; i < mNumNodes; i++)
        {
            mNodes[i].mTime = (float)i / Math.Max(sections, 1);
        }
    }

    /// <summary>Calculates the time factors. The first section always starts at time 0, even if its node has another time.</summary>
    private void SetTimeFactors()
    {
        for (int i = 0; i < mNumNodes; i++)
        {
            float duration = mNodes[(i + 1) % mNumNodes].mTime - (i == 0 ? 0f : mNodes[i].mTime);
            mNodes[i].mTimeFactor = duration == 0f ? 0f : 1f / duration;
        }
    }

    private void MeasureLength()
    {
        mLinearLength = 0f;
        if (mNumNodes < 2)
        {
            return;
        }
        (bool hasQ, bool alignTangent) = (mHasQ, mAlignTangent);
        mHasQ = mAlignTangent = false;
        Vector3 previous = mNodes[0].mPoint;
        int next = 1;
        for (int i = 1; i <= mNumSample; i++)
        {
            float time = GetPosQuatByTime((float)i / mNumSample, out Vector3 position, out _);
            mLinearLength += Vector3.Distance(previous, position);
            previous = position;
            if (next < mNumNodes && time >= mNodes[next].mTime)
            {
                mNodes[next++].mDistance = mLinearLength;
            }
        }
        mNodes[0].mDistance = mLooping ? mLinearLength : 0f;
        if (!mLooping)
        {
            mNodes[mNumNodes - 1].mDistance = mLinearLength;
        }
        (mHasQ, mAlignTangent) = (hasQ, alignTangent);
    }
}
