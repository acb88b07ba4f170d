namespace Engine;

/// <summary>What a routine can wait for.</summary>
public static class Wait
{
    /// <summary>Waits until all else of the frame has happened and all rectangles are final. What is changed then is still seen in this frame.</summary>
    public static readonly IWaitable EndOfFrame = new Never();

    /// <summary>Waits for scaled seconds.</summary>
    public static IWaitable Seconds(float seconds) => new ForSeconds(seconds, scaled: true);

    /// <summary>Waits for seconds that pass whatever the time scale.</summary>
    public static IWaitable UnscaledSeconds(float seconds) => new ForSeconds(seconds, scaled: false);

    /// <summary>Waits, at least one frame, until a condition holds.</summary>
    public static IWaitable Until(Func<bool> condition) => new ForCondition(condition, true);

    /// <summary>Waits, at least one frame, for as long as a condition holds.</summary>
    public static IWaitable While(Func<bool> condition) => new ForCondition(condition, false);

    private sealed class Never : IWaitable
    {
        public bool IsDone => false;
    }

    private sealed class ForSeconds(float seconds, bool scaled) : IWaitable
    {
        private float end;

        public bool IsDone => Now >= end;

        private float Now => scaled ? Runtime.Current.Time.Now : Runtime.Current.Time.UnscaledNow;

        public void BeginWait() => end = Now + seconds;
    }

    private sealed class ForCondition(Func<bool> condition, bool wanted) : IWaitable
    {
        public bool IsDone => condition() == wanted;
    }
}

/// <summary>Work that goes on over frames and reports how far it is.</summary>
public abstract class AsyncOperation : IWaitable
{
    public abstract bool IsDone { get; }

    /// <summary>How far the work is, from 0 to 1.</summary>
    public abstract float Progress { get; }
}
