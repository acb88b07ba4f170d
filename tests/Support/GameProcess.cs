using System.Linq;
using System.Reflection;

namespace Support;

/// <summary>
/// Runs a game as if the process had just been started, and removes all traces of it afterwards. This lets tests play many games in
/// one process, one after another.
/// </summary>
public sealed class GameProcess : IDisposable
{
    private readonly Assembly[] assemblies;
    private readonly List<LogEntry> log = [];

    private GameProcess(RuntimeOptions options, Assembly[] assemblies)
    {
        this.assemblies = assemblies;
        Restore();
        Game = new Runtime(options);
        foreach (Assembly assembly in assemblies)
        {
            Game.Assets.Types.Add(assembly);
        }
        EngineLog.EntryWritten += Record;
    }

    public Runtime Game { get; }

    /// <summary>Everything that was logged since the start, from any thread.</summary>
    public IReadOnlyList<LogEntry> Log
    {
        get
        {
            lock (log)
            {
                return [.. log];
            }
        }
    }

    /// <summary>The logged warnings, errors and exceptions with their call stacks.</summary>
    public IReadOnlyList<string> Faults =>
        [.. Log.Where(static entry => entry.Kind != LogKind.Info).Select(static entry => $"{entry.Kind}: {entry.Text} {entry.Stack}")];

    /// <summary>Starts a game with the code of the given assemblies; the content can use their components.</summary>
    public static GameProcess Begin(RuntimeOptions options, params ReadOnlySpan<Assembly> assemblies) => new(options, assemblies.ToArray());

    /// <summary>Plays frames of equal length without drawing them.</summary>
    public void Advance(float frameSeconds, int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            Game.Advance(frameSeconds);
        }
    }

    /// <summary>Ends the game and resets all static fields.</summary>
    public void Dispose()
    {
        EngineLog.EntryWritten -= Record;
        Game.Dispose();
        Restore();
    }

    private void Record(LogEntry entry)
    {
        lock (log)
        {
            log.Add(entry);
        }
    }

    private void Restore()
    {
        foreach (Assembly assembly in assemblies)
        {
            StaticState.Of(assembly).Restore();
        }
    }
}
