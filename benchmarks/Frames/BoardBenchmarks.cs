/*
 * Times single frames of a board that is either left alone or has a letter of the hand dragged
 * over it by the simulated input.
 */
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>One frame of the letter board: at rest, and while a letter is dragged over it.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class BoardBenchmarks
{
    private Stage stage = null!;
    private ScrabbleManager board = null!;
    private int frame;

    [GlobalSetup]
    public void Open()
    {
        stage = new Stage();
        board = EngineObject.Instantiate(stage.Template("PfBoard")).Get<ScrabbleManager>()!;
        stage.Frame();
        stage.Frame();
        board.Initialize();
        Wait(120);
    }

    /// <summary>
    /// BenchmarkDotNet runs one global setup per benchmark: this one for Dragged, the one without a
    /// target for Still. That is why it has to call Open itself.
    /// </summary>
    [GlobalSetup(Target = nameof(Dragged))]
    public void PickUp()
    {
        Open();
        stage.Hand.Press(ScreenCoordinates.GetCenter(board.pHand[0].pRectTransform));
        stage.Hand.Move(new Vector2(540f, 700f));
        Wait(30);
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark]
    public void Still() => stage.Frame();

    [Benchmark]
    public void Dragged()
    {
        frame++;
        // The pointer stays within x 240 to 840 and y 500 to 900. The different divisors keep it
        // from repeating one small ellipse.
        stage.Hand.MousePosition = new Vector2(540f + (300f * MathF.Sin(frame / 40f)), 700f + (200f * MathF.Cos(frame / 30f)));
        stage.Frame();
    }

    private void Wait(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            stage.Frame();
        }
    }
}
