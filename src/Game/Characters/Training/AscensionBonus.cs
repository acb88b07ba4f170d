using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// What a new star brings along: a step of its achievement, and energy for a leader. A character bears a mark until it has
/// both. So they also come when the game was closed or the connection lost, and never twice.
/// </summary>
public static class AscensionBonus
{
    /// <summary>The attribute that an ascension sets to the new star level.</summary>
    public const string MARK = "StarBonusDue";

    /// <summary>Gives every character what it still has to get.</summary>
    public static void GiveAll()
    {
        if (!PaidChange.pIsRunning)
        {
            Array.ForEach(CommonInventoryData.pInstance?.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [], Give);
        }
    }

    public static void Give(UserItemData character)
    {
        string star = GetMark(character);
        if (star.Length == 0)
        {
            return;
        }
        int id = character.UserInventoryID;
        if (AchievementManager.pInstance == null)
        {
            GiveEnergy(id, star);
            return;
        }
        AchievementManager.pInstance.SetAchievement(AchievementType.CHARACTER_ASCENSION, string.Create(CultureInfo.InvariantCulture, $"{id}:{star}"), isCounted =>
        {
            if (isCounted)
            {
                GiveEnergy(id, star);
            }
        });
    }

    private static string GetMark(UserItemData character) => character.UserItemAttributes?.GetStringValue(MARK, "") ?? "";

    /// <summary>The mark goes in the same call in which the energy comes.</summary>
    private static void GiveEnergy(int id, string star)
    {
        if (CommonInventoryData.pInstance?.FindItemByUserInventoryID(id) is not { } character || GetMark(character) != star)
        {
            return;
        }
        character.UserItemAttributes!.RemoveByKey(MARK);
        character.UserItemAttributes.PrepareArray();
        if (character.Item.HasCategory(ItemCategory.WUMBLE_LEADER) && EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.Give(character, DataManager.pInstance!.GetStarLevelUpData(DataManager.GetStarLevel(character))?._BonusEnergy ?? 0);
        }
        else
        {
            ItemManager.SyncAttributes(character, null);
        }
    }
}
