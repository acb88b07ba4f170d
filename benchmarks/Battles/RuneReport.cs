/*
 * Prints a table with one row per level of each land's last difficulty and one column per rune
 * setup. Each cell plays the same seeds through BattleReport, so columns differ by the runes and
 * not by luck.
 */
using System.Globalization;
using Benchmarks.Battles.Simulation;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles;

/// <summary>Plays the Hard levels with three runes on each party member, and prints how often a modest speller wins.</summary>
internal static class RuneReport
{
    private const int Battles = 200;

    /// <summary>
    /// Level 0 is the baseline without runes. The order must match the header that Write prints,
    /// where the gilded column comes last.
    /// </summary>
    private static readonly int[] Levels = [0, 1, 3, 5, 10];

    public static void Write()
    {
        using var content = new BattleContent();
        Console.WriteLine("| level | no runes | level 1 | level 3 | level 5 | level 10 | gilded, level 5 |");
        Console.WriteLine("| --- | ---: | ---: | ---: | ---: | ---: | ---: |");
        foreach (LandData land in content.World._LandData)
        {
            foreach (LevelData level in land._DifficultyLevels[^1]._Levels)
            {
                // Lazy: the battles run when string.Join reads the sequence, 6 × 200 for each row.
                IEnumerable<string> won = Levels
                    .Select(runes => Won(content, level, new RuneSet(runes, IsGilded: false)))
                    .Append(Won(content, level, new RuneSet(5, IsGilded: true)));
                Console.WriteLine($"| {land._Name}, {level._Name} | {string.Join(" | ", won)} |");
            }
        }
    }

    private static string Won(BattleContent content, LevelData level, RuneSet runes)
    {
        int won = BattleReport.Play(content, level, Speller.Modest, Battles, runes: runes).Count(static result => result.IsWon);
        // The quotes keep the percent sign literal; unquoted it would multiply by 100 again. With
        // 150 wins this gives "75 %".
        return (100f * won / Battles).ToString("0 '%'", CultureInfo.InvariantCulture);
    }
}
