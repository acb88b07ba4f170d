namespace Engine;

/// <summary>The waits that a routine can yield.</summary>
public static class Wait
{
    /// <summary>Waits until everything else in the frame has happened and the layout is final. Changes made then are still visible in this frame.</summary>
    public static readonly IWaitable EndOfFrame = new Never();

    /// <summary>Waits for scaled seconds.</summary>
    public static IWaitable Seconds(float seconds) => new ForSeconds(seconds, isScaled: true);

    /// <summary>Waits for seconds that don't depend on the time scale.</summary>
    public static IWaitable UnscaledSeconds(float seconds) => new ForSeconds(seconds, isScaled: false);

    /// <summary>Waits until a condition is true, at least one frame.</summary>
    public static IWaitable Until(Func<bool> condition) => new ForCondition(condition, true);

    /// <summary>Waits while a condition is true, at least one frame.</summary>
    public static IWaitable While(Func<bool> condition) => new ForCondition(condition, false);

    private sealed class Never : IWaitable
    {
        public bool IsDone => false;
    }

    private sealed class ForSeconds(float seconds, bool isScaled) : IWaitable
    {
        private float end;

        public bool IsDone => Now >= end;

        private float Now => isScaled ? Runtime.Current.Time.Now : Runtime.Current.Time.UnscaledNow;

        public void BeginWait() => end = Now + seconds;
    }

    private sealed class ForCondition(Func<bool> condition, bool expected) : IWaitable
    {
        public bool IsDone => condition() == expected;
    }
}

/// <summary>An operation that takes several frames and reports its progress.</summary>
public abstract class AsyncOperation : IWaitable
{
    public abstract bool IsDone { get; }

    /// <summary>The progress, from 0 to 1.</summary>
    public abstract float Progress { get; }
}
