using Benchmarks.Battles.Simulation;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles;

/// <summary>Plays the titans at the strength they have after some defeats, and prints how often parties of several strengths win.</summary>
internal static class TitanReport
{
    private const int Battles = 100;

    /// <summary>Total levels of the party, over all star levels: after the first levels, and after each of the lands.</summary>
    private static readonly int[] Parties = [5, 25, 50, 80];

    private static readonly int[] Kills = [0, 3, 6, 9, 12, 17];

    public static void Write()
    {
        using var content = new BattleContent();
        Console.WriteLine("| titan | party | speller |" + string.Concat(Kills.Select(static kills => $" {kills} |")) + " minutes |");
        Console.WriteLine("| --- | ---: | --- |" + string.Concat(Enumerable.Repeat(" ---: |", Kills.Length + 1)));
        foreach (BossData titan in content.Tables._EventData!._EventList[0]._BossDataList.DistinctBy(static titan => titan._LevelData._Name))
        {
            foreach (int party in Parties)
            {
                foreach ((string name, Speller speller) in new[] { ("modest", Speller.Modest), ("good", Speller.Good) })
                {
                    IReadOnlyCollection<BattleResult>[] results =
                        [.. Kills.Select(kills => BattleReport.Play(content, titan._LevelData, speller, Battles, party, 1 + kills))];
                    Console.WriteLine($"| {titan._LevelData._Name} | {party} | {name} |"
                        + string.Concat(results.Select(static result => $" {100 * result.Count(static battle => battle.IsWon) / result.Count} % |"))
                        + $" {results[0].Average(static battle => battle.Minutes):0.0} |");
                }
            }
        }
    }
}
