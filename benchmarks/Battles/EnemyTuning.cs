using System.Globalization;
using Benchmarks.Battles.Simulation;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles;

/// <summary>
/// Finds how strong the enemies of each level may be, so that a modest speller wins as often as the difficulty wants. The output
/// belongs in content/sources/gamedata/strengths.txt.
/// </summary>
internal static class EnemyTuning
{
    private const int Battles = 200;

    /// <summary>Share of battles that a modest speller should win at the first and the last level of each land, by difficulty.</summary>
    private static readonly Dictionary<string, (float First, float Last)[]> Wanted = new()
    {
        ["Easy"] = [(1f, 0.99f), (0.97f, 0.93f), (0.95f, 0.9f)],
        ["Medium"] = [(0.85f, 0.75f), (0.8f, 0.7f), (0.75f, 0.65f)],
        ["Hard"] = [(0.6f, 0.45f), (0.55f, 0.4f), (0.5f, 0.35f)],
    };

    public static void Write()
    {
        using var content = new BattleContent();
        for (int land = 0; land < content.World._LandData.Length; land++)
        {
            foreach (DifficultyLevel difficulty in content.World._LandData[land]._DifficultyLevels)
            {
                (float first, float last) = Wanted[difficulty._Label][land];
                for (int i = 0; i < difficulty._Levels.Length; i++)
                {
                    float targetShare = first + ((last - first) * i / (difficulty._Levels.Length - 1));
                    int levels = HighestEnemyLevels(content, difficulty._Levels[i], targetShare);
                    Console.WriteLine(string.Create(
                        CultureInfo.InvariantCulture, $"{levels,3} {content.World._LandData[land]._Name}, {difficulty._Label}, {difficulty._Levels[i]._Name}"));
                }
            }
        }
    }

    /// <summary>Returns the highest total of enemy levels at which the party still wins the wanted share of battles.</summary>
    private static int HighestEnemyLevels(BattleContent content, LevelData level, float targetShare)
    {
        // Enemies stay near the party's level, even if the wanted share of wins would need others.
        int party = content.PartyLevels(level);
        int low = Math.Max(1, party / 2);
        int high = Math.Min(140, (int)(party * 1.6f) + 3);
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            IReadOnlyCollection<BattleResult> results = BattleReport.Play(content, level, Speller.Modest, Battles, enemyLevels: middle);
            bool isFair = results.Count(static result => result.IsWon) >= targetShare * results.Count;
            (low, high) = isFair ? (middle, high) : (low, middle - 1);
        }
        return low;
    }
}
