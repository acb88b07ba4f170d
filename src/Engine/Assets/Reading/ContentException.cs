using System.Linq;

namespace Engine;

/// <summary>A fault in a content file, or all that were found together: names the files, the lines and the remedies.</summary>
public sealed class ContentException : Exception
{
    public ContentException(string file, int line, string message, Exception? cause = null)
        : base(line > 0 ? $"{file}, line {line}: {message}" : $"{file}: {message}", cause)
    {
        File = file;
        Line = line;
        Faults = [this];
    }

    internal ContentException(IReadOnlyList<ContentException> faults) : base(string.Join("\n", faults.Select(static fault => fault.Message)))
    {
        File = faults[0].File;
        Line = faults[0].Line;
        Faults = faults;
    }

    /// <summary>The file of the first fault.</summary>
    public string File { get; }

    public int Line { get; }

    /// <summary>What names the damaged thing can be shown without it.</summary>
    public bool IsBearable { get; internal set; }

    /// <summary>Each fault by itself.</summary>
    public IReadOnlyList<ContentException> Faults { get; }
}
