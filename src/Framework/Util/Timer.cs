namespace Veltrix.Util;

/// <summary>Calls a handler repeatedly, at an interval of game time.</summary>
public class Timer(float inInterval = 0f)
{
    private TimerData mTimerData = new() { Interval = inInterval };

    public delegate void ElapsedEventHandler(object inTimer);

    public ElapsedEventHandler? Elapsed
    {
        get => mTimerData.Elapsed;
        set => mTimerData.Elapsed = value;
    }

    /// <summary>Interval in milliseconds. A running timer uses a new value only after it has been started again.</summary>
    public float Interval
    {
        get => mTimerData.Interval;
        set => mTimerData.Interval = value;
    }

    internal TimerData pData => mTimerData;

    public void Start() => TimerManager.StartTimer(this);

    /// <summary>Stops the calls. The timer gets new data, so that it can be started again before the old routine has ended.</summary>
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
