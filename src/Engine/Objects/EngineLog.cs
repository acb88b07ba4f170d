namespace Engine;

public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
}

/// <summary>One entry of the engine's log.</summary>
public readonly record struct LogEntry(LogKind Kind, string Text, string Stack, EngineObject? About);

/// <summary>The log of the engine and the game. To store or show its entries, subscribe to <see cref="EntryWritten"/>.</summary>
public static class EngineLog
{
    /// <summary>Raised for every entry, on the thread that writes it.</summary>
    public static event Action<LogEntry>? EntryWritten;

    public static void Info(string text, EngineObject? about = null) => Write(new LogEntry(LogKind.Info, text, "", about));

    public static void Warning(string text, EngineObject? about = null) => Write(new LogEntry(LogKind.Warning, text, "", about));

    public static void Error(string text, EngineObject? about = null) => Write(new LogEntry(LogKind.Error, text, "", about));

    public static void Exception(Exception failure, EngineObject? about = null)
    {
        string where = about is null ? "" : $"{about}: ";
        Write(new LogEntry(LogKind.Exception, $"{where}{failure.GetType().Name}: {failure.Message}", failure.ToString(), about));
    }

    internal static void RemoveSubscribers() => EntryWritten = null;

    private static void Write(LogEntry entry) => EntryWritten?.Invoke(entry);
}
