using Brindlemoor.Workbench;
using Veltrix.Ui;

namespace Game.Tests.Workbench;

/// <summary>The workbench with one page open, and a simulated hand that uses it. Records everything that goes wrong.</summary>
internal sealed class WorkbenchStage : IDisposable
{
    private readonly List<string> faults = [];
    private readonly SteppedClock clock = new();
    private readonly GameProcess process;

    public WorkbenchStage(string page = "")
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = Hand, TimeProvider = clock, BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        EngineLog.EntryWritten += Note;
        Hand.StepGame = seconds =>
        {
            clock.Seconds += seconds;
            Game.Step(seconds);
        };
        LaunchSettings.Set(LaunchSettings.Page, page);
        Game.Scenes.Load("Workbench");
        Hand.Wait(0.8f);
        Screen = Finder.OfType<WorkbenchScreen>()!;
    }

    public SimulatedInput Hand { get; } = new();

    public Runtime Game => process.Game;

    public WorkbenchScreen Screen { get; }

    /// <summary>Returns the object with this name in the open page or in a screen above it.</summary>
    public T Find<T>(string name) where T : Component => Finder.AllOfType<T>().Last(found => found.Name == name);

    public void Tap(string name)
    {
        Hand.Tap(Find<UIWidget>(name));
        Hand.Wait(0.1f);
        CheckLog();
    }

    public string GetText(string name) => Find<UIWidget>(name).pText;

    public static Vector2 GetCenter(Component element) => ((ElementRect)element.Transform).WorldRect.Center;

    public void Dispose()
    {
        EngineLog.EntryWritten -= Note;
        process.Dispose();
        CheckLog();
    }

    private void CheckLog() => Assert.True(faults.Count == 0, string.Join("\n", faults));

    private void Note(LogEntry entry)
    {
        if (entry.Kind != LogKind.Info)
        {
            faults.Add($"{entry.Kind}: {entry.Text} {entry.Stack}");
        }
    }
}
