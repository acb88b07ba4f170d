/*
 * Plants broken references in a small world and expects the design data check to name each of
 * them, with the land and level or the fighter concerned.
 */
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

public sealed class DesignDataCheckTests
{
    [Fact]
    public void References_to_missing_data_are_reported()
    {
        using var world = new TestWorld([1]);
        LevelData level = world.Template._LandData[0]._DifficultyLevels[0]._Levels[0];
        level._Waves = [new WaveInfo { _Characters = [TestWorld.Enemy(1), TestWorld.Enemy(99)] }];
        level._ModifierSelectionList = [new() { _Name = "Bombs", _Weight = 1 }];
        world.Tuning._CharacterStatData!.dataArray[0]._AbilityKey = 5;
        var check = new DesignDataCheck();
        // The check gathers data over several calls: the levels alone yield no faults, and those
        // of Forest are reported once the object with the character table has been passed to the
        // same instance.
        Assert.Empty(check.Check(world.Template.Owner));
        string[] faults = [.. check.Check(world.Tuning.Owner)];
        Assert.Contains("Forest, Easy1: there is no character 99.", faults);
        Assert.Contains("Forest, Easy1: there are no board modifiers named \"Bombs\".", faults);
        Assert.Contains("Fighter 1 has the ability 5, which no row describes.", faults);
        Assert.DoesNotContain(faults, fault => fault.Contains("no character 1."));
    }
}
