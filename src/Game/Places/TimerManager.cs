namespace Brindlemoor.GameFlow;

/// <summary>Runs countdowns and reports the remaining whole seconds at every tick.</summary>
public class TimerManager : Singleton<TimerManager>
{
    /// <summary>The length of a tick in seconds.</summary>
    public float _RefreshTimer = 1f;

    private readonly List<TimerUtility> mTimers = [];
    private float mRefreshTimer;

    /// <summary>Starts a countdown. The callback gets the full time at once and 0 at the end. The countdown pauses while the device sleeps.</summary>
    public TimerUtility AddTimer(double secondsLeft, Action<double>? callback) => Begin(new TimerUtility(Math.Round(secondsLeft), callback));

    /// <summary>Starts a countdown to a point in time, which also runs while the device sleeps.</summary>
    public TimerUtility AddCountdown(DateTime end, Action<double> onTick) => Begin(new TimerUtility((end - ServerTime.pCurrentTime).TotalSeconds, onTick, end));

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
        if (mRefreshTimer < _RefreshTimer)
        {
            return;
        }
        mRefreshTimer = 0f;
        // Callbacks may add and remove countdowns. Removed ones are not updated any more, and new ones are first updated at the next
        // tick.
        foreach (TimerUtility timer in mTimers.ToArray())
        {
            if (mTimers.Contains(timer))
            {
                timer.UpdateTicks(_RefreshTimer);
            }
        }
        mTimers.RemoveAll(timer => timer.HasExpired);
    }

    /// <summary>One countdown.</summary>
    public class TimerUtility(double timeLeft, Action<double>? onCooldown, DateTime? end = null)
    {
        public double pTimeLeft { get; private set; } = timeLeft;

        public bool HasExpired => pTimeLeft < 0.0;

        public void UpdateTicks(float seconds)
        {
            pTimeLeft = end is { } endTime && pTimeLeft > 0.0
                ? Math.Max(Math.Ceiling((endTime - ServerTime.pCurrentTime).TotalSeconds), 0.0)
                : pTimeLeft - seconds;
            if (pTimeLeft >= 0.0)
            {
                onCooldown?.Invoke(pTimeLeft);
            }
        }
    }
}
