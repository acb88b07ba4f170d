using System.Globalization;
using System.Linq;
using Brindlemoor.Creatures;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// What comes with a higher level or a new star: steps of achievements, energy for a leader's star, the creature's record, and
/// perhaps the farewell to a party. A character bears a mark until all is done, also when the game was closed or the connection lost; nothing comes twice.
/// </summary>
public static class GrowthBonus
{
    /// <summary>The attribute that lists what the character has reached, each time as its star and level.</summary>
    public const string MARK = "GrowthDue";

    private const char BETWEEN = ' ';

    /// <summary>The mark of a character that is about to reach a level, with what it has still to get.</summary>
    public static string Mark(UserItemData character, StarLevel star, int level) =>
        string.Join(BETWEEN, [.. GetSteps(character), string.Create(CultureInfo.InvariantCulture, $"{(int)star}:{level}")]);

    /// <summary>Gives every character what it still has to get.</summary>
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
            NoteInRecord(character);
        }
        if (steps.Any(IsStar) && CharacterInventoryManager.pIsReady)
        {
            CharacterInventoryManager.pInstance!.RemovePlayerFromParties(character);
        }
        foreach (string step in steps)
        {
            Report(AchievementType.FIRSTCHARACTER_LEVELUP, id, step, () =>
            {
                if (IsStar(step))
                {
                    Report(AchievementType.CHARACTER_ASCENSION, id, step, () => End(id, step));
                }
                else
                {
                    End(id, step);
                }
            });
        }
    }

    /// <summary>Other players see how far a creature has come by its record.</summary>
    private static void NoteInRecord(UserItemData character)
    {
        if (character.Item.HasCategory(ItemCategory.WUMBLE_LEADER))
        {
            PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles();
            if (wumbles.FindByInventoryID(character.UserInventoryID)?.TakeGrowth(character) == true)
            {
                wumbles.SavePlayerWumbles(syncServer: true);
            }
        }
    }

    private static string[] GetSteps(UserItemData character) =>
        (character.UserItemAttributes?.GetStringValue(MARK, "") ?? "").Split(BETWEEN, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Only a new star leads to the first level.</summary>
    private static bool IsStar(string step) => step.EndsWith(":1", StringComparison.Ordinal);

    private static void Report(AchievementType achievement, int id, string step, Action then)
    {
        if (AchievementManager.pInstance == null)
        {
            then();
            return;
        }
        AchievementManager.pInstance.SetAchievement(achievement, string.Create(CultureInfo.InvariantCulture, $"{id}:{step}"), isCounted =>
        {
            if (isCounted)
            {
                then();
            }
        });
    }

    /// <summary>The mark goes in the same call in which the energy comes.</summary>
    private static void End(int id, string step)
    {
        // A change that is under way may still bring the old mark back, and a battle knows neither parties nor energy.
        if (PaidChange.pIsRunning
            || (IsStar(step) && (!CharacterInventoryManager.pIsReady || EnergyManager.pInstance == null))
            || CommonInventoryData.pInstance.FindItemByUserInventoryID(id) is not { } character
            || !GetSteps(character).Contains(step))
        {
            return;
        }
        PairData pairs = character.UserItemAttributes!;
        string[] left = [.. GetSteps(character).Where(other => other != step)];
        if (left.Length > 0)
        {
            pairs.SetValue(MARK, string.Join(BETWEEN, left));
        }
        else
        {
            pairs.RemoveByKey(MARK);
        }
        pairs.PrepareArray();
        if (IsStar(step) && character.Item.HasCategory(ItemCategory.WUMBLE_LEADER))
        {
            EnergyManager.pInstance!.Give(character, DataManager.pInstance.GetStarLevelUpData((StarLevel)StringUtil.Parse(step.Split(':')[0], 0))?._BonusEnergy ?? 0);
        }
        else
        {
            ItemManager.SyncAttributes(character, null);
        }
    }
}
