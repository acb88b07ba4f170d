using System.Linq;

namespace Engine;

/// <summary>One or more faults in content files, with the files, the lines and what to do.</summary>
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

    /// <summary>Whether the rest can be shown without the damaged part.</summary>
    public bool IsIgnorable { get; internal set; }

    /// <summary>The individual faults.</summary>
    public IReadOnlyList<ContentException> Faults { get; }
}
