namespace Veltrix.Splines;

// The length of the curve, and when it comes through its nodes.
public partial class Spline
{
    /// <summary>Measures the curve, and times its nodes where it has an even speed.</summary>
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
        Measure();
        if (mConstSpeed && mLinearLength > 0f)
        {
            for (int i = 1; i < mNumNodes; i++)
            {
                mNodes[i].mTime = mNodes[i].mDistance / mLinearLength;
            }
            SetTimeFactors();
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

    /// <summary>The first section begins at time 0, whatever the first node says.</summary>
    private void SetTimeFactors()
    {
        for (int i = 0; i < mNumNodes; i++)
        {
            float duration = mNodes[(i + 1) % mNumNodes].mTime - (i == 0 ? 0f : mNodes[i].mTime);
            mNodes[i].mTimeFactor = duration == 0f ? 0f : 1f / duration;
        }
    }

    private void Measure()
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
            float time = GetPosQuatByTime((float)i / mNumSample, out Vector3 place, out _);
            mLinearLength += Vector3.Distance(previous, place);
            previous = place;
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
