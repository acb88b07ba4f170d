namespace Veltrix.Inputs;

// Where the fingers were in the last frames.
public partial class UserHand
{
    private const float MIN_GAP_BTW_2_CONT_FRAMES = 0.02222222f;
    private const int MAX_FRAMES_SAVED = 20;
    private const int MAX_AVERAGING_COUNT = 5;

    private readonly Vector2[] mAvgPositions = new Vector2[MAX_FINGERS];
    private readonly int[] mAvgCounter = new int[MAX_FINGERS];

    /// <summary>A row for each saved frame, the newest first.</summary>
    private readonly FakeTouchExt[,] mPrevFingers = new FakeTouchExt[MAX_FRAMES_SAVED, MAX_FINGERS];

    /// <summary>The newest saved touch of a finger.</summary>
    public FakeTouchExt GetCurrFinger(int index) => mPrevFingers[0, index];

    /// <summary>The one saved before.</summary>
    public FakeTouchExt GetPrevFinger(int index) => mPrevFingers[1, index];

    /// <summary>By how much the fingers moved apart per saved frame, over so many of the newest.</summary>
    public float GetAvgGap(int FrameCount) => AverageChange(FrameCount, GapOf);

    /// <summary>By how many degrees they turned per saved frame.</summary>
    public float GetAvgDAngle(int FrameCount) => AverageChange(FrameCount, AngleOf);

    /// <summary>How far one finger moved per saved frame.</summary>
    public Vector2 GetAvgDisplacements(int index, int FrameCount)
    {
        Vector2 sum = Vector2.Zero;
        int terms = 0;
        for (int row = 0; row < Math.Min(FrameCount, MAX_FRAMES_SAVED) - 1 && !mPrevFingers[0, index].dirty && GoesOn(row + 1, index); row++)
        {
            sum += mPrevFingers[row, index].position - mPrevFingers[row + 1, index].position;
            terms++;
        }
        return terms == 0 ? Vector2.Zero : sum / terms;
    }

    private float AverageChange(int frameCount, Func<int, float> valueOf)
    {
        float sum = 0f;
        int terms = 0;
        bool isThere = !mPrevFingers[0, 0].dirty && !mPrevFingers[0, 1].dirty;
        for (int row = 0; row < Math.Min(frameCount, MAX_FRAMES_SAVED) - 1 && isThere && GoesOn(row + 1, 0) && GoesOn(row + 1, 1); row++)
        {
            sum += valueOf(row) - valueOf(row + 1);
            terms++;
        }
        return terms == 0 ? 0f : sum / terms;
    }

    private float GapOf(int row) => Vector2.Distance(mPrevFingers[row, 0].position, mPrevFingers[row, 1].position);

    private float AngleOf(int row) => GetAngle(mPrevFingers[row, 0].position, mPrevFingers[row, 1].position);

    /// <summary>Whether a row belongs to the same touch as the newer ones.</summary>
    private bool GoesOn(int row, int slot) => !mPrevFingers[row, slot].dirty && mPrevFingers[row, slot].phase != FingerPhase.Ended;

    private void Save(FakeTouchExt touch)
    {
        int slot = touch.fingerId;
        Average(touch);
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

    /// <summary>The mean of a touch's first places; later ones count a fifth.</summary>
    private void Average(FakeTouchExt touch)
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
