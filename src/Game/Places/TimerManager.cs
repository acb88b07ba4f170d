namespace Brindlemoor.GameFlow;

/// <summary>Runs countdowns and reports the remaining whole seconds whenever they change.</summary>
public class TimerManager : Singleton<TimerManager>
{
    /// <summary>The length of a tick in seconds.</summary>
    public float _RefreshTimer = 1f;

    private readonly List<TimerUtility> mTimers = [];
    private readonly List<TimerUtility> mDueTimers = [];
    private float mRefreshTimer;

    /// <summary>Starts a countdown. The callback gets the full time at once and 0 at the end. The countdown pauses while the device sleeps.</summary>
    public TimerUtility AddTimer(double secondsLeft, Action<double>? callback) => Begin(new TimerUtility(Math.Round(secondsLeft), callback));

    /// <summary>Starts a countdown to a point in time, which also runs while the device sleeps.</summary>
    public TimerUtility AddCountdown(DateTime end, Action<double> onTick) => Begin(new TimerUtility(ServerTime.GetSecondsLeft(end), onTick, end));

    private TimerUtility Begin(TimerUtility timer)
    {
        mTimers.Add(timer);
        timer.UpdateTicks(0f);
        return timer;
    }

    public void RemoveTimer(TimerUtility timer) => mTimers.Remove(timer);

    protected override void OnFrame()
    {
        if (mTimers.Count == 0)
        {
            return;
        }
        mRefreshTimer += Runtime.Current.Time.Delta;
        float passedSeconds = 0f;
        if (mRefreshTimer >= _RefreshTimer)
        {
            mRefreshTimer = 0f;
            passedSeconds = _RefreshTimer;
        }
        // Callbacks may add and remove countdowns. Removed ones are not updated any more, and new ones are first updated in a later
        // frame.
        mDueTimers.Clear();
        foreach (TimerUtility timer in mTimers)
        {
            if (timer.GetTimeLeft(passedSeconds) != timer.pTimeLeft)
            {
                mDueTimers.Add(timer);
            }
        }
        foreach (TimerUtility timer in mDueTimers)
        {
            if (mTimers.Contains(timer))
            {
                timer.UpdateTicks(passedSeconds);
            }
        }
        mTimers.RemoveAll(static timer => timer.HasExpired);
    }

    /// <summary>One countdown.</summary>
    public class TimerUtility(double timeLeft, Action<double>? onCooldown, DateTime? end = null)
    {
        public double pTimeLeft { get; private set; } = timeLeft;

        public bool HasExpired => end is null ? pTimeLeft < 0.0 : pTimeLeft == 0.0;

        /// <summary>Returns the time left after a tick of the given length; the length doesn't matter for a countdown to a point in time.</summary>
        public double GetTimeLeft(float seconds) => end is { } time ? ServerTime.GetSecondsLeft(time) : pTimeLeft - seconds;

        public void UpdateTicks(float seconds)
        {
            pTimeLeft = GetTimeLeft(seconds);
            if (pTimeLeft >= 0.0)
            {
                onCooldown?.Invoke(pTimeLeft);
            }
        }
    }
}
