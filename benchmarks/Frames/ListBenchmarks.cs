/*
 * Builds a scrolling list by hand from a view, a row template and a scroll bar, and times flinging
 * it. Each call of the benchmark is one fling of 60 frames, and the stage reverses the direction
 * from call to call.
 */
using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>Measures a frame of a list of 10,000 rows, of which a dozen reused widgets show the visible ones.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class ListBenchmarks
{
    private const int FramesPerFling = 60;

    private readonly Stage stage = new();

    [GlobalSetup]
    public void Fill()
    {
        // The callback runs while the screen is still inactive, so the menu has its view, template
        // and scroll bar before it is activated.
        UiScrollMenu list = stage.AddScreen<UiScrollMenu>(menu =>
        {
            SceneObject view = SceneObject.NewElement("View", menu.Transform);
            view.Element!.SizeDelta = new Vector2(800f, 1400f);
            view.Add<ClipMask>();
            menu._ViewPortRectTransform = view.Element;
            menu._ProxyTransform = view.Element;
            menu._Template = stage.Template("PfListRow").Get<UIWidget>();
            SceneObject bar = EngineObject.Instantiate(stage.Template("PfScrollBar"), menu.Transform);
            bar.Element!.AnchoredPosition = new Vector2(420f, 0f);
            menu._VerticalScrollbar = bar.Get<ScrollBar>();
        });
        list.pInitializeEvent.Add(row => row.pText = (string)row.pData!);
        list.pSource = [.. Enumerable.Range(1, 10_000).Select(object (number) => $"Row {number}")];
        // Starts in the middle, so that there are rows to scroll to in both directions.
        list._VerticalScrollbar!.Value = 0.5f;
        stage.Frame();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark(OperationsPerInvoke = FramesPerFling)]
    public void Fling10000Rows() => stage.Fling(FramesPerFling);
}
