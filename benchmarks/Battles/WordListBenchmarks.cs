using Brindlemoor.Battles.Rules;

namespace Benchmarks.Battles;

/// <summary>Measures loading a word list, which the player waits for when a battle's letters are set up.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class WordListBenchmarks
{
    private const int Words = 200_000;

    private string text = null!;

    [GlobalSetup]
    public void Write()
    {
        // There are not enough real words, so each is added again with a different ending.
        string[] real = File.ReadAllLines(Path.Combine(AllContent.BuiltIn, "words", "words.txt"));
        text = string.Join('\n', real.Concat(real.Select(static word => word + "qz")).Take(Words));
    }

    [Benchmark]
    public int Load200000Words() => new WordList(text).Count;
}
