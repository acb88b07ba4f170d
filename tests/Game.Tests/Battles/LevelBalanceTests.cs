/*
 * Simulates ten battles per level with a good speller and fails if fewer than five are won or if
 * no battle costs noticeable health. It also checks that the simulations leave no components
 * behind.
 */
using Benchmarks.Battles.Simulation;
using Brindlemoor.GameFlow;

namespace Game.Tests.Battles;

/// <summary>Plays every level with the real rules and design data, without a scene. See docs/balance.md.</summary>
public sealed class LevelBalanceTests
{
    private const int Battles = 10;

    [Fact]
    public void Every_level_can_be_won_but_costs_health()
    {
        using var content = new BattleContent();
        // Counted after the content is loaded, so a difference at the end comes from the battles.
        int components = Finder.AllOfType<Component>(includeInactive: true).Length;
        foreach (LandData land in content.World._LandData)
        {
            foreach (LevelData level in land.AllLevels)
            {
                BattleResult[] results = [.. Enumerable.Range(0, Battles).Select(seed => new SimulatedBattle(content, level, Speller.Good, seed).Play())];
                Assert.True(results.Count(result => result.IsWon) >= Battles / 2, $"{land._Name}, {level._Name} can hardly be won.");
                // The lowest result decides, so one battle that ends below 0.99 is enough.
                Assert.True(results.Min(result => result.Health) < 0.99f, $"{land._Name}, {level._Name} does no damage.");
            }
        }
        Assert.Equal(components, Finder.AllOfType<Component>(includeInactive: true).Length);
    }
}
