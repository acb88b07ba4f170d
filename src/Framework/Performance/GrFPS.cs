namespace Veltrix.Device;

/// <summary>Measures the frame rate and adjusts the graphics quality to it.</summary>
public partial class GrFPS : Component
{
    private const int FRAMES_PER_SAMPLE = 5;
    private const int SAMPLE_COUNT = 15;
    private const float FRAME_RATE_STEP = 5f;

    /// <summary>Whether to draw the frame rate for developers.</summary>
    public static bool _Display;

    /// <summary>Set when frames stay slow at the lowest quality.</summary>
    public static bool _IsBelowMinimum;

    /// <summary>Whether the quality is adjusted automatically.</summary>
    public static bool _AutoDegradeActive = true;

    /// <summary>Seconds for which the frame rate has to be above the maximum or below the minimum before the quality is raised or lowered.</summary>
    public float _DegradeTime = 10f;
    public float _MaximumFrameRate = 25f;
    public float _MinimumFrameRate = 15f;

    private static GrFPS? mInstance;

    private readonly Queue<float> mRates = new(SAMPLE_COUNT);
    private readonly float[] mSorted = new float[SAMPLE_COUNT];
    private float mFrameRate = 100f;
    private float mTimeAtLastFrameRateSample;
    private int mFrames;
    private float mDegradeTime;
    private float mUpgradeTime;
    private bool mUpgraded;

    /// <summary>Frames per second: the median of the last samples.</summary>
    public static float pFrameRate => mInstance == null ? 30f : mInstance.mFrameRate;

    protected override void OnStarted()
    {
        mInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        mTimeAtLastFrameRateSample = Runtime.Current.Time.RealSecondsSinceStart;
        mDegradeTime = _DegradeTime;
        mUpgradeTime = _DegradeTime;
    }

    protected override void OnFrame()
    {
        if (ResourceManager.pLevelLoadingScreen || !GameDataConfig.pIsReady)
        {
            return;
        }
        if (++mFrames == FRAMES_PER_SAMPLE)
        {
            Sample();
        }
        if (_AutoDegradeActive)
        {
            AdjustQuality(Runtime.Current.Time.Delta);
        }
    }

    private void Sample()
    {
        float now = Runtime.Current.Time.RealSecondsSinceStart;
        float rate = mFrames / Math.Max(now - mTimeAtLastFrameRateSample, 0.0001f);
        mTimeAtLastFrameRateSample = now;
        mFrames = 0;
        // The first sample fills the whole queue.
        do
        {
            if (mRates.Count == SAMPLE_COUNT)
            {
                mRates.Dequeue();
            }
            mRates.Enqueue(rate);
        }
        while (mRates.Count < SAMPLE_COUNT);
        mRates.CopyTo(mSorted, 0);
        Array.Sort(mSorted);
        mFrameRate = mSorted[SAMPLE_COUNT / 2];
    }

    private void AdjustQuality(float seconds)
    {
        if (mFrameRate > _MaximumFrameRate)
        {
            mUpgradeTime -= seconds;
            if (mUpgradeTime <= 0f)
            {
                mUpgraded = true;
                mUpgradeTime = _DegradeTime;
                int limit = GameDataConfig.MaxQualityLevel == -1 ? QualityLevels.pCount - 1 : GameDataConfig.MaxQualityLevel;
                QualityLevels.pCurrent = Math.Min(QualityLevels.pCurrent + 1, Math.Max(limit, QualityLevels.pCurrent));
            }
        }
        else if (mFrameRate <= _MinimumFrameRate)
        {
            mDegradeTime -= seconds;
            if (mDegradeTime <= 0f)
            {
                LowerQuality();
            }
        }
        else
        {
            mDegradeTime = _DegradeTime;
            mUpgradeTime = _DegradeTime;
        }
    }

    private void LowerQuality()
    {
        if (QualityLevels.pCurrent == 0)
        {
            _IsBelowMinimum = true;
            return;
        }
        QualityLevels.pCurrent--;
        mDegradeTime = _DegradeTime;
        if (mUpgraded)
        {
            // The level just left was too slow, so trying it again needs a higher frame rate.
            _MaximumFrameRate += FRAME_RATE_STEP;
        }
    }
}
