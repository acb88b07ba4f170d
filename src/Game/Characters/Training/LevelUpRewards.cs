using System.Globalization;
using System.Linq;
using Brindlemoor.Creatures;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// Gives the rewards of a higher level or a new star: achievement steps, energy for a leader's star, and the update of the creature's
/// record. A new star also removes the character from parties that have no room for it now. Rewards still due are stored on the
/// character, so each is given exactly once, even if the game is closed or the connection lost.
/// </summary>
public static class LevelUpRewards
{
    /// <summary>Attribute that lists the levels whose rewards are still due, each as "star:level", separated by spaces.</summary>
    public const string PENDING_ATTRIBUTE = "GrowthDue";

    private const char SEPARATOR = ' ';

    /// <summary>
    /// Returns the new value of <see cref="PENDING_ATTRIBUTE"/> for a character that is about to reach a level: the rewards still due and the
    /// new one.
    /// </summary>
    public static string AppendStep(UserItemData character, StarLevel star, int level) =>
        string.Join(SEPARATOR, [.. GetSteps(character), string.Create(CultureInfo.InvariantCulture, $"{(int)star}:{level}")]);

    /// <summary>Gives all characters their due rewards, unless a paid change is still running.</summary>
    public static void GiveAll()
    {
        if (!PaidChange.pIsRunning)
        {
            Array.ForEach(CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [], Give);
        }
    }

    public static void Give(UserItemData character)
    {
        int id = character.UserInventoryID;
        string[] steps = GetSteps(character);
        if (steps.Length > 0)
        {
            UpdateRecord(character);
        }
        if (steps.Any(IsNewStar) && CharacterInventoryManager.pIsReady)
        {
            CharacterInventoryManager.pInstance!.RemovePlayerFromParties(character);
        }
        foreach (string step in steps)
        {
            Report(AchievementType.FIRSTCHARACTER_LEVELUP, id, step, () =>
            {
                if (IsNewStar(step))
                {
                    Report(AchievementType.CHARACTER_ASCENSION, id, step, () => FinishStep(id, step));
                }
                else
                {
                    FinishStep(id, step);
                }
            });
        }
    }

    /// <summary>Updates level and star in the creature's record, which other players see.</summary>
    private static void UpdateRecord(UserItemData character)
    {
        if (character.Item.HasCategory(ItemCategory.WUMBLE_LEADER))
        {
            PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles();
            if (wumbles.FindByInventoryID(character.UserInventoryID)?.UpdateLevels(character) == true)
            {
                wumbles.SavePlayerWumbles(syncServer: true);
            }
        }
    }

    private static string[] GetSteps(UserItemData character) =>
        (character.UserItemAttributes?.GetStringValue(PENDING_ATTRIBUTE, "") ?? "").Split(SEPARATOR, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Whether the step is a new star: only a new star leads to level 1.</summary>
    private static bool IsNewStar(string step) => step.EndsWith(":1", StringComparison.Ordinal);

    private static void Report(AchievementType achievement, int id, string step, Action onCounted)
    {
        if (AchievementManager.pInstance == null)
        {
            onCounted();
            return;
        }
        AchievementManager.pInstance.SetAchievement(achievement, string.Create(CultureInfo.InvariantCulture, $"{id}:{step}"), isCounted =>
        {
            if (isCounted)
            {
                onCounted();
            }
        });
    }

    /// <summary>Removes the step from the attribute in the same request that gives the energy, so that the energy can't be given twice.</summary>
    private static void FinishStep(int id, string step)
    {
        // A running change may still restore the old attribute, and during a battle there are neither parties nor energy.
        if (PaidChange.pIsRunning
            || (IsNewStar(step) && (!CharacterInventoryManager.pIsReady || EnergyManager.pInstance == null))
            || CommonInventoryData.pInstance.FindItemByUserInventoryID(id) is not { } character
            || !GetSteps(character).Contains(step))
        {
            return;
        }
        PairData pairs = character.UserItemAttributes!;
        string[] remaining = [.. GetSteps(character).Where(other => other != step)];
        if (remaining.Length > 0)
        {
            pairs.SetValue(PENDING_ATTRIBUTE, string.Join(SEPARATOR, remaining));
        }
        else
        {
            pairs.RemoveByKey(PENDING_ATTRIBUTE);
        }
        pairs.PrepareArray();
        if (IsNewStar(step) && character.Item.HasCategory(ItemCategory.WUMBLE_LEADER))
        {
            EnergyManager.pInstance!.AddLeaderEnergy(
                character, DataManager.pInstance.GetStarLevelUpData((StarLevel)StringUtil.Parse(step.Split(':')[0], 0))?._BonusEnergy ?? 0);
        }
        else
        {
            ItemManager.SyncAttributes(character, null);
        }
    }
}
