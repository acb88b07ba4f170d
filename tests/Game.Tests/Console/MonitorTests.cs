/*
 * Tests MemoryManager and GrFPS in a GameProcess whose time passes only as the test wants. Long
 * pauses are added to the clock directly, while the hand plays the frames and taps in between.
 * Each test creates the components it needs, and reads the outcome from the warning's window or
 * the quality level.
 */
using System.Reflection;
using Veltrix.Ui;

namespace Game.Tests.Console;

/// <summary>Tests the monitors that watch the device while the game runs.</summary>
public sealed class MonitorTests : IDisposable
{
    private readonly SimulatedInput hand = new();
    private readonly SteppedClock clock = new();
    private readonly GameProcess process;

    public MonitorTests()
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = hand, TimeProvider = clock, BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        clock.Follow(hand);
        // The field is private and static, so reflection is the way to switch the warning on
        // without loading a configuration.
        typeof(GameDataConfig).GetField("mInstance", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(
            null, new GameDataConfig { ShowLowMemoryWarning = true });
    }

    public void Dispose() => process.Dispose();

    [Fact]
    public void The_low_memory_warning_appears_every_ten_minutes_at_most()
    {
        new SceneObject("Managers").Add<UIManager>();
        MemoryManager manager = new SceneObject("MemoryManager").Add<MemoryManager>();
        ObjectPool pool = new SceneObject("Pool").Add<ObjectPool>();
        SceneObject pooledObject = pool.Spawn(new SceneObject("Spark"));
        pool.Despawn(pooledObject);
        Assert.True(IsWarningShown());
        // The warning must also empty the pool: a destroyed engine object compares equal to null,
        // though the variable still refers to it.
        Assert.True(pooledObject == null);
        // 590 seconds and the short waits stay below the 600; 20 more pass them. The warning that
        // was held back in between must not start the time again.
        clock.Seconds += 590;
        Assert.False(IsWarningShown());
        clock.Seconds += 20;
        Assert.True(IsWarningShown());

        bool IsWarningShown()
        {
            // Closes the window again with its button, so that the next call can't mistake an old
            // window for a new one.
            manager.OnReceivedMemoryWarning("");
            hand.Wait(0.2f);
            if (manager.pUIGenericDB == null)
            {
                return false;
            }
            hand.Tap(manager.pUIGenericDB._BtnOK!.pRectTransform.WorldRect.Center);
            hand.Wait(0.2f);
            Assert.True(manager.pUIGenericDB == null);
            return true;
        }
    }

    [Fact]
    public void Slow_frames_lower_the_quality_and_fast_ones_bring_it_back()
    {
        GrFPS monitor = new SceneObject("FrameRate").Add<GrFPS>();
        // The tuple is evaluated from left to right, so the first value is the quality before the
        // slow frames.
        Assert.Equal((2, 1), (QualityLevels.pCurrent, QualityAfter(0.1f, 12f)));
        Assert.Equal((0, false), (QualityAfter(0.1f, 10f), GrFPS._IsBelowMinimum));
        // Ten frames a second count as below the minimum only after more slow time at the lowest
        // quality, when nothing is left to lower.
        Assert.Equal((0, true), (QualityAfter(0.1f, 11f), GrFPS._IsBelowMinimum));
        Assert.Equal(1, QualityAfter(0.02f, 14f));
        Assert.Equal((0, 30f), (QualityAfter(0.1f, 14f), monitor._MaximumFrameRate));

        int QualityAfter(float frameSeconds, float seconds)
        {
            for (float elapsed = 0f; elapsed < seconds; elapsed += frameSeconds)
            {
                hand.StepGame(frameSeconds);
            }
            return QualityLevels.pCurrent;
        }
    }
}
