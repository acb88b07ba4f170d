using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>
/// Gives drawn characters their initial stats if that has not happened yet. The server grants a character first, and the game then
/// chooses its stars and levels. If the game was closed in between or got no response, the server still names the box that the
/// character came from, and the stats are chosen later.
/// </summary>
public static class InitialCharacterStats
{
    public static void AssignMissing()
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
