/*
 * Runs the game with a temporary user folder and the analytics prefab, and times the call that
 * logs one finished level.
 */
using System.IO;
using Veltrix.Analytics;

namespace Benchmarks.Frames;

/// <summary>Measures what reporting an analytics event costs a frame, with all agents active.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class ReportBenchmarks
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-reports-");
    private readonly Stage stage;
    private readonly Dictionary<string, object> parameters = new() { ["Level"] = 3, ["Land"] = "Mossy Meadow", ["Won"] = true };

    /// <summary>
    /// The stage is made here because a field initializer can't use another instance field, and it
    /// needs the folder's path.
    /// </summary>
    public ReportBenchmarks() => stage = new Stage(folder.FullName);

    [GlobalSetup]
    public void Fill()
    {
        EngineObject.Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfAnalytics")!);
        stage.Frame();
    }

    [GlobalCleanup]
    public void End()
    {
        // The game stores its files in the folder, so it has to end before the folder is deleted.
        stage.Dispose();
        folder.Delete(recursive: true);
    }

    [Benchmark]
    public void OneReport() => AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_COMPLETE, "Mill", parameters);
}
