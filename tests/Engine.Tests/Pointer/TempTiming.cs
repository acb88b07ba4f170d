/*
 * Measures the time of pointer handling and of whole frames on a crowded canvas. It ends with
 * Assert.Fail on purpose of output: the message carries the figures, so the test never passes.
 */
using System.Diagnostics;
namespace Engine.Tests.Pointer;
public sealed class TempTiming
{
    [Fact]
    public void Time()
    {
        using var stage = new Stage();
        // Fills 40 columns and 25 rows, so the mouse at (510, 510) rests on a button.
        for (int i = 0; i < 1000; i++) { stage.AddPad("P", new Rect(i % 40 * 25f, i / 40 * 25f, 24f, 24f)).Add<ButtonControl>(); }
        for (int i = 0; i < 20; i++) { SceneObject l = stage.AddPad("L", new Rect(0, 0, 10, 10)); l.Add<ScrollView>().Content = stage.AddElement("C", new Rect(0, 0, 10, 500), l.Transform).Element; }
        stage.Hand.MousePosition = new Vector2(510f, 510f);
        // Warms up before anything is measured.
        for (int i = 0; i < 3000; i++) { stage.Game.Step(0.016f); }
        long b = GC.GetAllocatedBytesForCurrentThread();
        var w = Stopwatch.StartNew();
        for (int i = 0; i < 1000; i++) { stage.Game.Input.Sample(stage.Hand); stage.Game.Pointer.Process(stage.Game.Input); }
        double pointer = w.Elapsed.TotalMicroseconds / 1000;
        w.Restart();
        for (int i = 0; i < 1000; i++) { stage.Game.Step(0.016f); }
        Assert.Fail($"pointer {pointer} us, frame {w.Elapsed.TotalMicroseconds / 1000} us, {GC.GetAllocatedBytesForCurrentThread() - b} bytes");
    }
}
