using System.Collections.Concurrent;
using System.Globalization;
using System.Threading.Tasks;
using Benchmarks.Battles.Simulation;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles;

/// <summary>Plays every level many times with every kind of player, and prints the results.</summary>
internal static class BattleReport
{
    private const int Battles = 200;

    /// <summary>Extra levels of a party that comes back to a level after training.</summary>
    private const int Training = 10;

    public static void Write()
    {
        using var content = new BattleContent();
        Console.WriteLine(
            "| level | modest: won | words | health | minutes | good: won | words | health | minutes"
            + $" | {Training} levels trained: modest won | auto-attack: won | health |");
        Console.WriteLine("| --- |" + string.Concat(Enumerable.Repeat(" ---: |", 11)));
        foreach (LandData land in content.World._LandData)
        {
            foreach (DifficultyLevel difficulty in land._DifficultyLevels)
            {
                Console.WriteLine($"| **{land._Name}, {difficulty._Label}** |" + string.Concat(Enumerable.Repeat(" |", 11)));
                foreach (LevelData level in difficulty._Levels)
                {
                    IReadOnlyCollection<BattleResult> auto = Play(content, level, Speller.Auto, Battles);
                    Console.WriteLine(
                        $"| {level._Name} | {Cells(Play(content, level, Speller.Modest, Battles))} | {Cells(Play(content, level, Speller.Good, Battles))}"
                        + $" | {Won(Play(content, level, Speller.Modest, Battles, Training))} | {Won(auto)} | {Health(auto)} |");
                }
            }
        }
    }

    /// <summary>Plays the battles in parallel. Each has its own random seed, so the results are the same every time.</summary>
    public static IReadOnlyCollection<BattleResult> Play(
        BattleContent content, LevelData level, Speller speller, int battles, int training = 0, int? enemyLevels = null, RuneSet runes = default)
    {
        ConcurrentBag<BattleResult> results = [];
        Parallel.For(0, battles, seed => results.Add(new SimulatedBattle(content, level, speller, seed, training, enemyLevels, runes).Play()));
        return results;
    }

    private static string Cells(IReadOnlyCollection<BattleResult> results) =>
        $"{Won(results)} | {OfWon(results, static result => result.Turns, "0")} | {Health(results)} | {OfWon(results, static result => result.Minutes, "0.0")}";

    private static string Won(IReadOnlyCollection<BattleResult> results) =>
        (100f * results.Count(static result => result.IsWon) / results.Count).ToString("0", CultureInfo.InvariantCulture) + " %";

    private static string Health(IReadOnlyCollection<BattleResult> results) => OfWon(results, static result => 100f * result.Health, "0 '%'");

    /// <summary>Returns the average of a value over the won battles, or "-" if none was won.</summary>
    private static string OfWon(IReadOnlyCollection<BattleResult> results, Func<BattleResult, float> value, string format) =>
        results.Any(static result => result.IsWon)
            ? results.Where(static result => result.IsWon).Average(value).ToString(format, CultureInfo.InvariantCulture)
            : "-";
}
