using System.Threading;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Play.Tests.Battles;

namespace Play.Tests;

/// <summary>While nothing happens, frames make no garbage, except those in which a second ends and something counts down.</summary>
public sealed class RestTests
{
    private const int Second = 60;

    /// <summary>What counts by the second does so in frames of its own.</summary>
    private const int MostTicks = 8;

    [Fact]
    public void The_hub_at_rest_makes_no_garbage()
    {
        using var stage = new HubStage();
        stage.WaitFor<UiMainHub>();
        AssertRest(stage.Run);
    }

    [Fact]
    public void A_battle_that_waits_for_the_player_makes_no_garbage()
    {
        using var battle = new PlayedBattle([1, 2, 3]);
        battle.Run.PlayUntil(static () => BattleManager.pInstance!.pBattle.Guard.IsFighting, "the player's turn");
        AssertRest(battle.Run);
    }

    private static void AssertRest(GameRun run)
    {
        run.Hand.Wait(5f);
        int fewest = Second;
        // The runtime makes some until it has compiled the code for good.
        for (int round = 0; round < 50 && fewest > MostTicks; round++)
        {
            int frames = 0;
            for (int i = 0; i < Second; i++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                run.Game.Advance(1f / Second);
                frames += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
            }
            fewest = Math.Min(fewest, frames);
            Thread.Sleep(fewest > MostTicks ? 10 : 0);
        }
        Assert.InRange(fewest, 0, MostTicks);
    }
}
