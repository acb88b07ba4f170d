using System.Globalization;
using System.Threading.Tasks;
using Benchmarks.Battles.Simulation;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles;

/// <summary>Prints how much a word adds to the party's attack, for each kind of player. Long words must add more than short ones in good positions.</summary>
internal static class WordReport
{
    private const int Boards = 200;
    private const int Turns = 12;

    public static void Write()
    {
        using var content = new BattleContent();
        LevelData[] levels = [.. content.World._LandData.SelectMany(static land => land._DifficultyLevels).SelectMany(static difficulty => difficulty._Levels)];
        foreach (Speller speller in new[] { Speller.Modest, Speller.Placer, Speller.Good })
        {
            float[] shares = new float[Boards];
            Parallel.For(0, Boards, seed =>
            {
                var board = new SimulatedBoard(content, levels[seed % levels.Length], speller, new SeededRandom(seed));
                shares[seed] = Enumerable.Range(0, Turns).Average(_ => board.Play().AttackBonusFraction);
            });
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{speller.Name,-8} {100f * shares.Average():0} % of the attack"));
        }
    }
}
