using Brindlemoor.Workbench;
using Veltrix.Ui;

namespace Game.Tests.Workbench;

/// <summary>The workbench with one page open, and a simulated hand that uses it. Fails if a warning or an error is logged.</summary>
internal sealed class WorkbenchStage : IDisposable
{
    private readonly SteppedClock clock = new();
    private readonly GameProcess process;

    public WorkbenchStage(string page = "")
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = Hand, TimeProvider = clock, BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        clock.Follow(Hand);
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

    public static Vector2 CenterOf(Component element) => ((ElementRect)element.Transform).WorldRect.Center;

    public void Dispose()
    {
        process.Dispose();
        CheckLog();
    }

    private void CheckLog() => Assert.True(process.Faults.Count == 0, string.Join("\n", process.Faults));
}
