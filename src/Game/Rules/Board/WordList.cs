namespace Brindlemoor.Battles.Rules;

/// <summary>A list of words, read from text with one word per line. Upper and lower case don't matter.</summary>
public sealed class WordList
{
    private readonly HashSet<string> words = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> spanLookup;

    public WordList() => spanLookup = words.GetAlternateLookup<ReadOnlySpan<char>>();

    public WordList(string text)
        : this() => Add(text);

    public int Count => words.Count;

    public void Add(string text)
    {
        words.EnsureCapacity(words.Count + (text.Length / 8));
        foreach (ReadOnlySpan<char> line in text.AsSpan().EnumerateLines())
        {
            spanLookup.Add(line);
        }
    }

    public bool Contains(ReadOnlySpan<char> word) => spanLookup.Contains(word);
}
