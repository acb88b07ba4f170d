namespace Veltrix.Device;

/// <summary>Measures the frame rate and steers the graphics quality by it.</summary>
public partial class GrFPS : Component
{
    private const int FRAMES_PER_SAMPLE = 5;
    private const int SAMPLES = 15;
    private const float RAISED_BAR = 5f;

    /// <summary>Draws the developers' readout.</summary>
    public static bool _Display;

    /// <summary>Set when frames stay slow at the lowest quality.</summary>
    public static bool _IsBelowMinimum;

    public static bool _AutoDegradeActive = true;

    public float _DegradeTime = 10f;
    public float _MaximumFrameRate = 25f;
    public float _MinimumFrameRate = 15f;

    private static GrFPS? mInstance;

    private readonly Queue<float> mRates = new(SAMPLES);
    private readonly float[] mSorted = new float[SAMPLES];
    private float mFrameRate = 100f;
    private float mTimeAtLastFrameRateSample;
    private int mFrames;
    private float mDegradeTime;
    private float mUpgradeTime;
    private bool mUpgraded;

    /// <summary>The median of the last samples.</summary>
    public static float pFrameRate => mInstance == null ? 30f : mInstance.mFrameRate;

    protected override void OnStarted()
    {
        mInstance = this;
        Runtime.Current.Scenes.Keep(Owner);
        mTimeAtLastFrameRateSample = Runtime.Current.Time.SinceStart;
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
            Steer(Runtime.Current.Time.Delta);
        }
    }

    private void Sample()
    {
        float now = Runtime.Current.Time.SinceStart;
        float rate = mFrames / Math.Max(now - mTimeAtLastFrameRateSample, 0.0001f);
        mTimeAtLastFrameRateSample = now;
        mFrames = 0;
        do
        {
            if (mRates.Count == SAMPLES)
            {
                mRates.Dequeue();
            }
            mRates.Enqueue(rate);
        }
        while (mRates.Count < SAMPLES);
        mRates.CopyTo(mSorted, 0);
        Array.Sort(mSorted);
        mFrameRate = mSorted[SAMPLES / 2];
    }

    private void Steer(float seconds)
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
                Lower();
            }
        }
        else
        {
            mDegradeTime = _DegradeTime;
            mUpgradeTime = _DegradeTime;
        }
    }

    private void Lower()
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
            // The level just left was too slow: it takes more to try it again.
            _MaximumFrameRate += RAISED_BAR;
        }
    }
}
