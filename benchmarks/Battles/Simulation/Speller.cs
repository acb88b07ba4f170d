using Brindlemoor.Battles.Rules;

namespace Benchmarks.Battles.Simulation;

/// <summary>Describes how a simulated player plays.</summary>
/// <param name="Lengths">How often, in percent, the player looks for words of each length. If no such word is found, one letter fewer is tried.</param>
/// <param name="Ideas">Number of words that the player thinks of before playing the best one.</param>
/// <param name="ThinkingSeconds">Seconds from the start of the turn to the played word.</param>
/// <param name="SpecialChance">Chance, in percent, that a ready special is used.</param>
/// <param name="AimsAtWeakest">Whether the player makes the party attack the weakest enemy.</param>
internal sealed record Speller(string Name, (int Letters, int Percent)[] Lengths, int Ideas, float ThinkingSeconds, int SpecialChance, bool AimsAtWeakest)
{
    public static readonly Speller Modest = new(
        "modest", [(3, 40), (4, 35), (5, 20), (6, 5)], Ideas: 1, ThinkingSeconds: 18f, SpecialChance: 50, AimsAtWeakest: false);

    public static readonly Speller Good = new(
        "good", [(5, 40), (6, 35), (7, 17), (8, 8)], Ideas: 4, ThinkingSeconds: 25f, SpecialChance: 100, AimsAtWeakest: true);

    /// <summary>Knows only short words, but tries many positions for them.</summary>
    public static readonly Speller Placer = new(
        "placer", [(2, 30), (3, 35), (4, 35)], Ideas: 12, ThinkingSeconds: 25f, SpecialChance: 100, AimsAtWeakest: true);

    /// <summary>Leaves the battle to the game's auto-attack.</summary>
    public static readonly Speller Auto = new("auto", [], Ideas: 0, ThinkingSeconds: 0f, SpecialChance: 0, AimsAtWeakest: false);

    public int DrawLength(IRandom random)
    {
        int roll = random.Range(0, 100);
        foreach ((int letters, int percent) in Lengths)
        {
            roll -= percent;
            if (roll < 0)
            {
                return letters;
            }
        }
        return Lengths[^1].Letters;
    }
}
