using System.Threading;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Play.Tests.Battles;

namespace Play.Tests;

/// <summary>While nothing happens, frames allocate no memory, except those in which a countdown changes at the end of a second.</summary>
public sealed class IdleAllocationTests
{
    private const int FramesPerSecond = 60;

    /// <summary>Most frames per second that may allocate memory. Each countdown changes in a frame of its own.</summary>
    private const int MaxAllocatingFrames = 8;

    [Fact]
    public void The_idle_hub_allocates_no_memory()
    {
        using var stage = new HubStage();
        stage.WaitFor<UiMainHub>();
        AssertNoAllocations(stage.Run);
    }

    [Fact]
    public void A_battle_waiting_for_the_player_allocates_no_memory()
    {
        using var battle = new PlayedBattle([1, 2, 3]);
        battle.Run.WaitUntil(static () => BattleManager.pInstance!.pBattle.Guard.IsFighting);
        AssertNoAllocations(battle.Run);
    }

    private static void AssertNoAllocations(GameRun run)
    {
        run.Hand.Wait(5f);
        int fewest = FramesPerSecond;
        // The runtime itself allocates memory until it has fully optimised the code.
        for (int round = 0; round < 50 && fewest > MaxAllocatingFrames; round++)
        {
            int allocatingFrames = 0;
            for (int i = 0; i < FramesPerSecond; i++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                run.Game.Advance(1f / FramesPerSecond);
                allocatingFrames += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
            }
            fewest = Math.Min(fewest, allocatingFrames);
            Thread.Sleep(fewest > MaxAllocatingFrames ? 10 : 0);
        }
        Assert.InRange(fewest, 0, MaxAllocatingFrames);
    }
}
