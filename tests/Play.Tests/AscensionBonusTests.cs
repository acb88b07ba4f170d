/*
 * Checks that a star, its energy and its achievement step arrive exactly once when a service call
 * fails on the way. Comes_once prepares the fault, evolves the leader and stops at the faulty
 * call. It then starts the game twice from the same user folder: the first start has to finish
 * what is still due, and the second must not add anything. The mark in the leader's attributes
 * shows that a bonus is still due.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;

namespace Play.Tests;

/// <summary>A leader's new star brings energy and a step of an achievement, wherever the game was closed on the way.</summary>
public sealed class AscensionBonusTests : IDisposable
{
    private const int NEW_STARS = 6303;
    private const string Attributes = "SetCommonInventoryAttribute", Payment = "SetGameCurrency", Step = "SetUserAchievementTask";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-star-");
    private HubStage stage;

    public AscensionBonusTests() => stage = new HubStage(folder.FullName);

    private static UserItemData Leader => CommonInventoryData.pInstance!.GetItems(ItemCategory.WUMBLE_LEADER)![0];

    private static (StarLevel Star, float Energy, bool IsDue) Earned =>
        (DataManager.GetStarLevel(Leader), EnergyManager.GetUpdatedEnergyUnits(Leader).X, Leader.UserItemAttributes?.KeyExists(AscensionBonus.MARK) == true);

    public void Dispose()
    {
        stage.Dispose();
        folder.Delete(recursive: true);
    }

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
    public void Comes_once(string? call, string? after, FaultKind fault)
    {
        float energy = Earned.Energy;
        int bonus = DataManager.pInstance!.GetStarLevelUpData(StarLevel.STAR_2)!._BonusEnergy;
        bool isMet = false;
        // With Attributes as the call and Step as the one before it, attribute requests pass until
        // a step request clears the variable. The next attribute request then gets the fault,
        // which is added while that request is being asked for.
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
        CharacterTrainingManager.pInstance!.pCurrentCharacterItem = Leader;
        CharacterTrainingManager.pInstance.EvolveCharacter();
        // Without a fault the ascension runs to its end, mark removed. With one, the game is
        // stopped as soon as the call is met, which leaves the bonus half done.
        stage.Run.PlayUntil(() => call is null ? Earned is (StarLevel.STAR_2, _, false) : isMet, "the ascension");
        Restart();
        stage.Run.PlayUntil(static () => Earned is (StarLevel.STAR_2, _, false), "the bonus");
        Restart();
        Assert.Equal((StarLevel.STAR_2, energy + bonus, false), Earned);
        Assert.Equal(1, RedeemableAchievements.FindAchievementInfo(NEW_STARS)!.pCounter);
    }

    private void Restart()
    {
        // The old stage has to let go of the folder before a new one opens it.
        stage.Dispose();
        stage = new HubStage(folder.FullName);
        stage.Run.Hand.Wait(1f);
    }
}
