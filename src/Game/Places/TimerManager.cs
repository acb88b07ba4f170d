namespace Brindlemoor.GameFlow;

/// <summary>Counts down in whole seconds and tells at every tick how many are left.</summary>
public class TimerManager : Singleton<TimerManager>
{
    /// <summary>The length of a tick in seconds.</summary>
    public float _RefreshTimer = 1f;

    private readonly List<TimerUtility> mTimers = [];
    private float mRefreshTimer;

    /// <summary>Begins a countdown; it is told the full time at once and 0 at its end. It stands still while the machine sleeps.</summary>
    public TimerUtility AddTimer(double secondsLeft, Action<double>? callback) => Begin(new TimerUtility(Math.Round(secondsLeft), callback));

    /// <summary>Begins a countdown to a moment, which also comes while the machine sleeps.</summary>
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
        // Whoever is called may begin and stop countdowns: those stopped get no tick, and new ones their first at the next.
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
            pTimeLeft = end is { } moment && pTimeLeft > 0.0
                ? Math.Max(Math.Ceiling((moment - ServerTime.pCurrentTime).TotalSeconds), 0.0)
                : pTimeLeft - seconds;
            if (pTimeLeft >= 0.0)
            {
                onCooldown?.Invoke(pTimeLeft);
            }
        }
    }
}
