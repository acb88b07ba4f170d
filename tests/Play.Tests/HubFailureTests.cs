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
    public void The_hub_is_reached_although_a_request_fails(string path, FaultKind kind)
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(kind, path));
        Assert.Null(new Newcomer(run).Start());
    }

    /// <summary>The game must start without a message: confirming one ends the fault, and then the bonus would load.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff)]
    [InlineData(FaultKind.NoAnswer)]
    public void Only_the_daily_bonus_is_missing_when_its_file_fails_to_load(FaultKind kind)
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(kind, "DailyBonusAndPromo"));
        Assert.Null(new Newcomer(run).Start());
        Assert.Empty(DailyBonusAndPromo.pInstance!.BonusData);
    }
}
