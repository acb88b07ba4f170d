using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// A character that was drawn is the player's at once; its stars and levels are drawn by the game a moment later. When the game
/// ended in between or heard no answer, the services still know the box from which the character came, and it gets its stats then.
/// </summary>
public static class UnseenCharacters
{
    public static void GiveStats()
    {
        foreach (UserItemData character in CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [])
        {
            string box = character.UserItemAttributes?.GetStringValue(UserItemData.DRAWN_FROM, "") ?? "";
            if (box.Length > 0)
            {
                character.UserItemAttributes = null;
                ItemManager.SetDroppedCharacterStats(character, box, syncWithServer: true);
            }
        }
    }
}
