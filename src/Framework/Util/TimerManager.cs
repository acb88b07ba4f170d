/*
 * Runs started timers as routines on one component, which StartTimer creates when needed. Each
 * routine keeps the data it began with, so it ends by its own flag after Timer.Stop has given the
 * timer new data.
 */
namespace Veltrix.Util;

/// <summary>Runs the timers of the current scene.</summary>
public class TimerManager : Component
{
    private static TimerManager? mInstance;

    public static void StartTimer(Timer timer)
    {
        if (mInstance == null)
        {
            mInstance = new SceneObject(nameof(TimerManager)).Add<TimerManager>();
        }
        if (!timer.pData.IsRunning)
        {
            mInstance.StartRoutine(Run(timer.pData));
        }
    }

    protected override void OnCreated() => mInstance = this;

    private static IEnumerator Run(Timer.TimerData data)
    {
        data.IsRunning = true;
        float seconds = data.Interval * 0.001f;
        while (data.IsRunning)
        {
            yield return Wait.Seconds(seconds);
            // The timer may have been stopped during the wait; without this check the handler
            // would be called once more.
            if (data.IsRunning)
            {
                data.Elapsed?.Invoke(data);
            }
        }
    }
}
