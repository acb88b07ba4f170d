namespace Engine;

/// <summary>A fault in a content file: names the file, the line and the remedy.</summary>
public sealed class ContentException(string file, int line, string message, Exception? cause = null)
    : Exception(line > 0 ? $"{file}, line {line}: {message}" : $"{file}: {message}", cause)
{
    public string File { get; } = file;

    public int Line { get; } = line;
}
