/*
 * Starts 1,000 tweens on empty scene objects in the setup, so that each measured frame only has to
 * advance them.
 */
using Veltrix.Tweening;

namespace Benchmarks.Frames;

/// <summary>Measures a frame in which 1,000 invisible objects move back and forth.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class TweenBenchmarks
{
    private readonly Stage stage = new();

    [GlobalSetup]
    public void Fill()
    {
        for (int i = 0; i < 1000; i++)
        {
            // The first value rises from 1 to 1.999, so no two tweens are given the same one.
            var param = new TweenParam(1f + (i * 0.001f), 0f, -1, true, EaseType.EaseInOutSine);
            Tween.MoveLocalTo(new SceneObject($"Mover {i}"), Vector3.Zero, Vector3.One, param);
        }
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark]
    public void Running1000() => stage.Frame();
}
