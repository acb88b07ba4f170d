using Backend.Faults;
using Brindlemoor.Events;

namespace Play.Tests;

/// <summary>The failures that players met most often; <see cref="FailureSweepTests"/> looks for all others.</summary>
public sealed class HubFailureTests
{
    [Theory]
    [InlineData("PrefetchList", FaultKind.Error)]
    [InlineData("scene/hub", FaultKind.Error)]
    [InlineData("scene/hub", FaultKind.CutOff)]
    [InlineData("data/gamedata", FaultKind.Error)]
    [InlineData("data/gamedata", FaultKind.CutOff)]
    [InlineData("data/hubscreens", FaultKind.CutOff)]
    public void Leads_into_the_forest(string path, FaultKind kind)
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(kind, path));
        Assert.Null(new Newcomer(run).Start());
    }

    /// <summary>A message would end the fault, and so bring the bonus.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void Lacks_only_the_bonus_when_its_file_is_lost(FaultKind kind)
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(kind, "DailyBonusAndPromo"));
        Assert.Null(new Newcomer(run).Start());
        Assert.Empty(DailyBonusAndPromo.pInstance!.BonusData);
    }
}
