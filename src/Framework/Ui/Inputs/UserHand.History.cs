namespace Veltrix.Inputs;

// The positions of the fingers in the last frames.
public partial class UserHand
{
    private const float MIN_GAP_BTW_2_CONT_FRAMES = 0.02222222f;
    private const int MAX_FRAMES_SAVED = 20;
    private const int MAX_AVERAGING_COUNT = 5;

    private readonly Vector2[] mAvgPositions = new Vector2[MAX_FINGERS];
    private readonly int[] mAvgCounter = new int[MAX_FINGERS];

    /// <summary>A row for each saved frame, the newest first.</summary>
    private readonly FakeTouchExt[,] mPrevFingers = new FakeTouchExt[MAX_FRAMES_SAVED, MAX_FINGERS];

    /// <summary>Returns the newest saved touch of a finger.</summary>
    public FakeTouchExt GetCurrFinger(int index) => mPrevFingers[0, index];

    /// <summary>Returns the touch of a finger that was saved before the newest one.</summary>
    public FakeTouchExt GetPrevFinger(int index) => mPrevFingers[1, index];

    /// <summary>Returns by how much the fingers moved apart per saved frame, as the average of the newest ones.</summary>
    public float GetAvgGap(int FrameCount) => GetAverageChange(FrameCount, GetFingerGap);

    /// <summary>Returns by how many degrees the fingers rotated per saved frame, as the average of the newest ones.</summary>
    public float GetAvgDAngle(int FrameCount) => GetAverageChange(FrameCount, GetFingerAngle);

    /// <summary>Returns how far a finger moved per saved frame, as the average of the newest ones.</summary>
    public Vector2 GetAvgDisplacements(int index, int FrameCount)
    {
        Vector2 sum = Vector2.Zero;
        int count = 0;
        for (int row = 0; row < Math.Min(FrameCount, MAX_FRAMES_SAVED) - 1 && !mPrevFingers[0, index].dirty && IsSameTouch(row + 1, index); row++)
        {
            sum += mPrevFingers[row, index].position - mPrevFingers[row + 1, index].position;
            count++;
        }
        return count == 0 ? Vector2.Zero : sum / count;
    }

    private float GetAverageChange(int frameCount, Func<int, float> getValue)
    {
        float sum = 0f;
        int count = 0;
        bool hasBothFingers = !mPrevFingers[0, 0].dirty && !mPrevFingers[0, 1].dirty;
        for (int row = 0; row < Math.Min(frameCount, MAX_FRAMES_SAVED) - 1 && hasBothFingers && IsSameTouch(row + 1, 0) && IsSameTouch(row + 1, 1); row++)
        {
            sum += getValue(row) - getValue(row + 1);
            count++;
        }
        return count == 0 ? 0f : sum / count;
    }

    private float GetFingerGap(int row) => Vector2.Distance(mPrevFingers[row, 0].position, mPrevFingers[row, 1].position);

    private float GetFingerAngle(int row) => GetAngle(mPrevFingers[row, 0].position, mPrevFingers[row, 1].position);

    /// <summary>Whether a row belongs to the same touch as the newer ones.</summary>
    private bool IsSameTouch(int row, int slot) => !mPrevFingers[row, slot].dirty && mPrevFingers[row, slot].phase != FingerPhase.Ended;

    private void AddToHistory(FakeTouchExt touch)
    {
        int slot = touch.fingerId;
        SmoothPosition(touch);
        FakeTouchExt newest = mPrevFingers[0, slot];
        if (!newest.dirty && newest.phase == touch.phase && touch.time < newest.time + MIN_GAP_BTW_2_CONT_FRAMES)
        {
            return;
        }
        for (int row = MAX_FRAMES_SAVED - 1; row > 0; row--)
        {
            mPrevFingers[row, slot] = mPrevFingers[row - 1, slot];
        }
        mPrevFingers[0, slot] = touch;
    }

    /// <summary>Smooths the position of a finger: the average of its first positions; from the fifth on, a new position counts one fifth.</summary>
    private void SmoothPosition(FakeTouchExt touch)
    {
        int slot = touch.fingerId;
        if (touch.phase == FingerPhase.Began)
        {
            mAvgCounter[slot] = 0;
        }
        int count = Math.Min(mAvgCounter[slot], MAX_AVERAGING_COUNT - 1);
        mAvgPositions[slot] = (touch.position + (mAvgPositions[slot] * count)) / (count + 1);
        mAvgCounter[slot] = count + 1;
    }
}
