using Brindlemoor.Battles.Rules;

namespace Benchmarks.Battles.Simulation;

/// <summary>Repeatable random numbers; each battle has its own seed.</summary>
internal sealed class SeededRandom(int seed) : IRandom
{
    private readonly RandomSource source = new(seed);

    public int Range(int from, int below) => source.Range(from, below);

    public float Range(float from, float to) => source.Range(from, to);
}
