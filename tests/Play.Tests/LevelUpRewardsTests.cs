/*
 * Checks that the rewards for a leader's new level or star come exactly once even if the game
 * closes while they are being given. Each test passes its upgrade to RestartDuring, which makes a
 * chosen request fail and restarts the game at that point. The test then waits until no reward is
 * pending, restarts once more and compares the results. xUnit creates a new instance for each
 * case, so no case sees the stage of another.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;

namespace Play.Tests;

/// <summary>
/// A new level counts for an achievement, and a leader's new star also gives energy. Both must come exactly once, whenever the game
/// was closed in between.
/// </summary>
public sealed class LevelUpRewardsTests : IDisposable
{
    /// <summary>Achievements that count new levels and new stars.</summary>
    private const int LEVEL_ACHIEVEMENT = 6302, STAR_ACHIEVEMENT = 6303;

    private const string Attributes = "SetCommonInventoryAttribute", Payment = "SetGameCurrency", Step = "SetUserAchievementTask";

    private readonly HubStage stage = new(canRestart: true);

    private static UserItemData Leader => CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)![0];

    /// <summary>
    /// Read anew on each access, so the waits can poll it even after a restart. Missing attributes
    /// count as no pending reward, since null == true is false.
    /// </summary>
    private static (StarLevel Star, float Energy, bool IsRewardPending) LeaderState =>
        (
            DataManager.GetStarLevel(Leader),
            EnergyManager.GetUpdatedEnergyUnits(Leader).X,
            Leader.UserItemAttributes?.KeyExists(LevelUpRewards.PENDING_ATTRIBUTE) == true);

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// <paramref name="failingMethod"/> is the request that fails; with <paramref name="precedingMethod"/>, the first such request after that
    /// one.
    /// </summary>
    [Theory]
    [InlineData(null, null, FaultKind.Error)]
    [InlineData(Attributes, null, FaultKind.CutOff)]
    [InlineData(Payment, null, FaultKind.HangUp)]
    [InlineData(Payment, null, FaultKind.CutOff)]
    [InlineData(Step, null, FaultKind.HangUp)]
    [InlineData(Step, null, FaultKind.CutOff)]
    [InlineData(Attributes, Step, FaultKind.HangUp)]
    [InlineData(Attributes, Step, FaultKind.CutOff)]
    public void Rewards_for_a_new_star_are_given_once(string? failingMethod, string? precedingMethod, FaultKind fault)
    {
        // Must be read before the evolution, because the final check expects exactly this amount
        // plus the bonus.
        float energy = LeaderState.Energy;
        int bonus = DataManager.pInstance.GetStarLevelUpData(StarLevel.STAR_2)!._BonusEnergy;
        CharacterTrainingManager.pInstance!.pCurrentCharacterItem = Leader;
        RestartDuring(CharacterTrainingManager.pInstance.EvolveCharacter, failingMethod, precedingMethod, fault);
        stage.Run.WaitUntil(static () => LeaderState is (StarLevel.STAR_2, _, false));
        // A finished reward must not be given again at the next start, so the results are compared
        // only after this second restart.
        Restart();
        Assert.Equal((StarLevel.STAR_2, energy + bonus, false), LeaderState);
        Assert.Equal((1, 1), (CountProgress(STAR_ACHIEVEMENT), CountProgress(LEVEL_ACHIEVEMENT)));
    }

    [Theory]
    [InlineData(null, null, FaultKind.Error)]
    [InlineData(Payment, null, FaultKind.HangUp)]
    [InlineData(Step, null, FaultKind.HangUp)]
    [InlineData(Step, null, FaultKind.CutOff)]
    [InlineData(Attributes, Step, FaultKind.CutOff)]
    public void Rewards_for_a_new_level_are_given_once(string? failingMethod, string? precedingMethod, FaultKind fault)
    {
        CharacterTrainingManager manager = CharacterTrainingManager.pInstance!;
        manager.pCurrentCharacterItem = Leader;
        manager.pType = TrainingType.TRAIN;
        // The leader is the card being trained, so it must not be among the cards selected for its
        // training.
        manager.pSelectedItems.AddRange(CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!
            .Where(static card => card != Leader)
            .Take(3));
        RestartDuring(manager.HandleOnTrain, failingMethod, precedingMethod, fault);
        stage.Run.WaitUntil(static () => DataManager.GetLevel(Leader) > 1 && !LeaderState.IsRewardPending);
        Restart();
        // The wait accepts any level above 1, yet the training must count once. It brings no star,
        // so that counter stays at 0.
        Assert.Equal((0, 1), (CountProgress(STAR_ACHIEVEMENT), CountProgress(LEVEL_ACHIEVEMENT)));
    }

    private static int CountProgress(int group) => RedeemableAchievements.FindAchievementInfo(group)!.pCounter;

    /// <summary>Starts an action, closes the game in the middle of it and starts the game again.</summary>
    private void RestartDuring(Action action, string? failingMethod, string? precedingMethod, FaultKind fault)
    {
        bool hasFailed = false;
        // Works in two stages through the captured parameter. With Attributes after Step,
        // attribute requests pass until the first Step request sets precedingMethod to null; the
        // next attribute request then adds the fault. If failingMethod is null, nothing is added
        // and the fault kind has no effect.
        stage.Run.Backend.Faults.RequestReceived += path =>
        {
            if (precedingMethod is not null && path.EndsWith("/" + precedingMethod, StringComparison.Ordinal))
            {
                precedingMethod = null;
            }
            else if (failingMethod is not null && precedingMethod is null && path.EndsWith("/" + failingMethod, StringComparison.Ordinal))
            {
                stage.Run.Backend.Faults.Add(new Fault(fault, failingMethod));
                hasFailed = true;
            }
        };
        action();
        // Without a failing method, the restart waits for the whole upgrade to end, so the case
        // covers a plain restart after success.
        stage.Run.WaitUntil(() =>
            failingMethod is null
                ? Leader.UserItemAttributes?.KeyExists(DataManager.LEVEL) == true && !ItemManager.pIsUpgrading && !LeaderState.IsRewardPending
                : hasFailed);
        Restart();
    }

    private void Restart()
    {
        stage.Restart();
        stage.Run.Hand.Wait(1f);
    }
}
