using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>One frame of a screen full of buttons, each with a nine-sliced picture and an outlined text.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class ScreenBenchmarks
{
    private Stage stage = null!;
    private List<UIWidget> buttons = null!;
    private int frame;

    [GlobalSetup(Targets = [nameof(Still1000), nameof(Moving1000)])]
    public void Fill1000() => Fill(1000);

    [GlobalSetup(Target = nameof(StateChanges500))]
    public void Fill500() => Fill(500);

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark]
    public void Still1000() => stage.Frame();

    [Benchmark]
    public void Moving1000()
    {
        var step = new Vector2(frame++ % 2 == 0 ? 3f : -3f, 0f);
        foreach (UIWidget button in buttons)
        {
            button.pRectTransform.AnchoredPosition += step;
        }
        stage.Frame();
    }

    /// <summary>Every button is disabled in one frame and enabled in the next.</summary>
    [Benchmark]
    public void StateChanges500()
    {
        WidgetState state = frame++ % 2 == 0 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        foreach (UIWidget button in buttons)
        {
            button.pState = state;
        }
        stage.Frame();
    }

    private void Fill(int count)
    {
        stage = new Stage();
        buttons = stage.AddButtons(count);
    }
}
