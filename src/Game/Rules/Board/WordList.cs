namespace Brindlemoor.Battles.Rules;

/// <summary>Words, one a line, found without regard to letter case.</summary>
public sealed class WordList
{
    private readonly HashSet<string> words = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> bySpan;

    public WordList() => bySpan = words.GetAlternateLookup<ReadOnlySpan<char>>();

    public WordList(string text)
        : this() => Add(text);

    public int Count => words.Count;

    public void Add(string text)
    {
        words.EnsureCapacity(words.Count + (text.Length / 8));
        foreach (ReadOnlySpan<char> line in text.AsSpan().EnumerateLines())
        {
            bySpan.Add(line);
        }
    }

    public bool Contains(ReadOnlySpan<char> word) => bySpan.Contains(word);
}
