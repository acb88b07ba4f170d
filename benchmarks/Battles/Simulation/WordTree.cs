namespace Benchmarks.Battles.Simulation;

/// <summary>All words by their beginnings. A place in the tree is a number; 0 is the beginning of all words.</summary>
internal sealed class WordTree
{
    private readonly List<uint> letters = [];
    private readonly List<int> firstChild = [];
    private readonly List<bool> isWord = [];

    public WordTree(IEnumerable<string> words)
    {
        string[] sorted = [.. words.Select(static word => word.ToLowerInvariant()).Order(StringComparer.Ordinal)];
        Add();
        Fill(0, sorted, depth: 0);
    }

    public bool IsWord(int place) => isWord[place];

    /// <summary>The place after one more letter; 0 when no word goes on so.</summary>
    public int Next(int place, char letter)
    {
        int bit = 1 << ((letter | 0x20) - 'a');
        uint following = letters[place];
        return (following & bit) == 0 ? 0 : firstChild[place] + BitOperations.PopCount(following & (uint)(bit - 1));
    }

    private void Fill(int place, ReadOnlySpan<string> words, int depth)
    {
        while (words.Length > 0 && words[0].Length == depth)
        {
            isWord[place] = true;
            words = words[1..];
        }
        firstChild[place] = letters.Count;
        foreach (string word in words)
        {
            uint bit = 1u << (word[depth] - 'a');
            if ((letters[place] & bit) == 0)
            {
                letters[place] |= bit;
                Add();
            }
        }
        int child = firstChild[place];
        while (words.Length > 0)
        {
            char letter = words[0][depth];
            int count = 1;
            while (count < words.Length && words[count][depth] == letter)
            {
                count++;
            }
            Fill(child++, words[..count], depth + 1);
            words = words[count..];
        }
    }

    private void Add()
    {
        letters.Add(0);
        firstChild.Add(0);
        isWord.Add(false);
    }
}
