namespace Benchmarks.Battles.Simulation;

/// <summary>A prefix tree of all words. A node is identified by a number; 0 is the root.</summary>
internal sealed class WordTree
{
    // Each list has one entry per node. The first contains the letters that can follow, as a bit set. The nodes for these letters
    // have consecutive numbers in alphabetical order.
    private readonly List<uint> letters = [];
    private readonly List<int> firstChild = [];
    private readonly List<bool> isWord = [];

    public WordTree(IEnumerable<string> words)
    {
        string[] sorted = [.. words.Select(static word => word.ToLowerInvariant()).Order(StringComparer.Ordinal)];
        Add();
        Fill(0, sorted, depth: 0);
    }

    public bool IsWord(int node) => isWord[node];

    /// <summary>Returns the node after one more letter, or 0 if no word continues with it.</summary>
    public int Next(int node, char letter)
    {
        int bit = 1 << ((letter | 0x20) - 'a');
        uint childLetters = letters[node];
        return (childLetters & bit) == 0 ? 0 : firstChild[node] + BitOperations.PopCount(childLetters & (uint)(bit - 1));
    }

    private void Fill(int node, ReadOnlySpan<string> words, int depth)
    {
        while (words.Length > 0 && words[0].Length == depth)
        {
            isWord[node] = true;
            words = words[1..];
        }
        firstChild[node] = letters.Count;
        foreach (string word in words)
        {
            uint bit = 1u << (word[depth] - 'a');
            if ((letters[node] & bit) == 0)
            {
                letters[node] |= bit;
                Add();
            }
        }
        int child = firstChild[node];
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
