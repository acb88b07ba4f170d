namespace Veltrix.Util;

/// <summary>Calls a handler at an interval of game time.</summary>
public class Timer(float inInterval = 0f)
{
    private TimerData mTimerData = new() { Interval = inInterval };

    public delegate void ElapsedEventHandler(object inTimer);

    public ElapsedEventHandler? Elapsed
    {
        get => mTimerData.Elapsed;
        set => mTimerData.Elapsed = value;
    }

    /// <summary>In milliseconds; a running timer takes a new one over when it is started again.</summary>
    public float Interval
    {
        get => mTimerData.Interval;
        set => mTimerData.Interval = value;
    }

    internal TimerData pData => mTimerData;

    public void Start() => TimerManager.StartTimer(this);

    /// <summary>Stops the calls; the old run sees it at its next wake-up, so a new one can begin at once.</summary>
    public void Stop()
    {
        mTimerData.IsRunning = false;
        mTimerData = new TimerData { Interval = mTimerData.Interval, Elapsed = mTimerData.Elapsed };
    }

    internal sealed class TimerData
    {
        public ElapsedEventHandler? Elapsed;
        public float Interval;
        public bool IsRunning;
    }
}
