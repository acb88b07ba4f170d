/*
 * Checks that evolving or training the leader pays its energy bonus and counts its achievements
 * exactly once, even if a request fails and the game is closed halfway. EndWithin starts the
 * growth, lets a chosen backend call meet a fault and restarts the game at that moment. The test
 * then plays until the growth is complete, restarts once more and compares star, energy and
 * counters. Leader and Earned are read afresh each time, because a restart loads the inventory
 * again.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;

namespace Play.Tests;

/// <summary>A higher level counts for an achievement, and a leader's new star brings energy, too, wherever the game was closed on the way.</summary>
public sealed class GrowthBonusTests : IDisposable
{
    /// <summary>
    /// Achievement groups whose counters CountOf reads.
    /// </summary>
    private const int GROWN = 6302, NEW_STARS = 6303;
    /// <summary>
    /// Last parts of the request paths at which EndWithin can place a fault.
    /// </summary>
    private const string Attributes = "SetCommonInventoryAttribute", Payment = "SetGameCurrency", Step = "SetUserAchievementTask";

    private readonly HubStage stage = new(canRestart: true);

    private static UserItemData Leader => CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)![0];

    /// <summary>
    /// The bonus is due as long as the leader carries the mark; a leader without any attributes has
    /// nothing due.
    /// </summary>
    private static (StarLevel Star, float Energy, bool IsDue) Earned =>
        (DataManager.GetStarLevel(Leader), EnergyManager.GetUpdatedEnergyUnits(Leader).X, Leader.UserItemAttributes?.KeyExists(GrowthBonus.MARK) == true);

    public void Dispose() => stage.Dispose();

    /// <summary>The first call meets the fault, or the first one after another.</summary>
    [Theory]
    [InlineData(null, null, FaultKind.Error)]
    [InlineData(Attributes, null, FaultKind.CutOff)]
    [InlineData(Payment, null, FaultKind.HangUp)]
    [InlineData(Payment, null, FaultKind.CutOff)]
    [InlineData(Step, null, FaultKind.HangUp)]
    [InlineData(Step, null, FaultKind.CutOff)]
    [InlineData(Attributes, Step, FaultKind.HangUp)]
    [InlineData(Attributes, Step, FaultKind.CutOff)]
    public void Of_a_star_comes_once(string? call, string? after, FaultKind fault)
    {
        float energy = Earned.Energy;
        int bonus = DataManager.pInstance.GetStarLevelUpData(StarLevel.STAR_2)!._BonusEnergy;
        CharacterTrainingManager.pInstance!.pCurrentCharacterItem = Leader;
        EndWithin(CharacterTrainingManager.pInstance.EvolveCharacter, call, after, fault);
        // The star alone is not enough: the mark must be gone too, or the restart below could come
        // before the bonus is settled.
        stage.Run.PlayUntil(static () => Earned is (StarLevel.STAR_2, _, false), "the bonus");
        Restart();
        // Read after another restart, so a bonus paid twice would show here as more than energy
        // plus one bonus.
        Assert.Equal((StarLevel.STAR_2, energy + bonus, false), Earned);
        // A new star counts for both groups, whereas the level gained in the other test counts
        // only for GROWN.
        Assert.Equal((1, 1), (CountOf(NEW_STARS), CountOf(GROWN)));
    }

    [Theory]
    [InlineData(null, null, FaultKind.Error)]
    [InlineData(Payment, null, FaultKind.HangUp)]
    [InlineData(Step, null, FaultKind.HangUp)]
    [InlineData(Step, null, FaultKind.CutOff)]
    [InlineData(Attributes, Step, FaultKind.CutOff)]
    public void Of_a_level_comes_once(string? call, string? after, FaultKind fault)
    {
        CharacterTrainingManager manager = CharacterTrainingManager.pInstance!;
        manager.pCurrentCharacterItem = Leader;
        manager.pType = TrainingType.TRAIN;
        // The leader is left out because it is the one being trained; three other cards are given
        // up for it.
        manager.pSelectedItems.AddRange(CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Where(static card => card != Leader).Take(3));
        EndWithin(manager.HandleOnTrain, call, after, fault);
        stage.Run.PlayUntil(static () => DataManager.GetLevel(Leader) > 1 && !Earned.IsDue, "the step");
        Restart();
        Assert.Equal((0, 1), (CountOf(NEW_STARS), CountOf(GROWN)));
    }

    private static int CountOf(int group) => RedeemableAchievements.FindAchievementInfo(group)!.pCounter;

    /// <summary>Closes the game in the middle of what is begun, and starts it again.</summary>
    private void EndWithin(Action begin, string? call, string? after, FaultKind fault)
    {
        bool isMet = false;
        // With "after" set, the first request to that call only clears it, and a later request to
        // "call" gets the fault. For Attributes after Step, attribute requests before the first
        // Step therefore pass untouched.
        stage.Run.Backend.Faults.Asked += path =>
        {
            if (after is not null && path.EndsWith("/" + after, StringComparison.Ordinal))
            {
                after = null;
            }
            else if (call is not null && after is null && path.EndsWith("/" + call, StringComparison.Ordinal))
            {
                stage.Run.Backend.Faults.Add(new Fault(fault, call));
                isMet = true;
            }
        };
        begin();
        // Without a call no fault is placed, so this waits until the growth is finished and
        // nothing is due. Otherwise it stops as soon as the fault is placed, which leaves the
        // growth unfinished for the restart.
        stage.Run.PlayUntil(() => call is null ? Leader.UserItemAttributes?.KeyExists(DataManager.LEVEL) == true && !ItemManager.pIsUpgrading && !Earned.IsDue : isMet, "the growth");
        Restart();
    }

    /// <summary>
    /// The second played after the start gives the game time to take up unfinished work before
    /// anything is checked.
    /// </summary>
    private void Restart()
    {
        stage.Restart();
        stage.Run.Hand.Wait(1f);
    }
}
