using System.Reflection;

namespace Support;

/// <summary>
/// A game that begins as if the process had just been started, and leaves no trace behind: for tests, which play many games
/// in one process, one after the other.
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
        EngineLog.Written += Note;
    }

    public Runtime Game { get; }

    /// <summary>All that was logged since the start, from whatever thread.</summary>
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

    /// <summary>Starts a game whose code lies in the given assemblies; content can name their components.</summary>
    public static GameProcess Begin(RuntimeOptions options, params ReadOnlySpan<Assembly> assemblies) => new(options, assemblies.ToArray());

    /// <summary>Carries out frames of equal length, undrawn.</summary>
    public void Advance(float seconds, int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            Game.Advance(seconds);
        }
    }

    /// <summary>Ends the game and gives all static fields their first values.</summary>
    public void Dispose()
    {
        EngineLog.Written -= Note;
        Game.Dispose();
        Restore();
    }

    private void Note(LogEntry entry)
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
