using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

// What leaders wear, and the pictures that show them with it.
public partial class CustomizationManager
{
    /// <summary>
    /// Returns the items that a character of the player wears, without those that the player no longer owns. Returns null without a
    /// character, or while the inventory is being loaded.
    /// </summary>
    public static List<ItemData>? GetEquippedItems(UserItemData? character) =>
        character is null || !CommonInventoryData.pIsReady
            ? null
            : [.. (WumbleData.Of(character)?._EquippedItems ?? []).Select(static id => CommonInventoryData.pInstance.FindItem(id)?.Item).OfType<ItemData>()];

    /// <summary>Returns the portrait of a leader in the colour of its paint, or null without paint.</summary>
    public static string? GetCustomizedIconName(CharacterData characterData)
    {
        if (FindLeader(characterData.pIndex) is not { } leaderInfo)
        {
            VlxDebug.Assert(false, $"{characterData.pInfo?._Name} is not a Wumble Leader. GetCustomizedIcon() is applicable only for Wumble Leaders.");
            return null;
        }
        // Without an inventory entry, the leader is shown in the first paint that the player owns.
        if (characterData.pCharacterItemData is null)
        {
            return CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetItems(ItemCategory.PAINT_BRUSH) is [var first, ..]
                ? leaderInfo.GetPaintBrushIcon(first.Item.ItemID)
                : null;
        }
        ItemData? paint = GetEquippedItems(characterData.pCharacterItemData)?.Find(static item => item.HasCategory(ItemCategory.PAINT_BRUSH));
        return paint is null ? null : leaderInfo.GetPaintBrushIcon(paint.ItemID);
    }

    /// <summary>Returns the portrait for a saved look, which may be another player's.</summary>
    public static string? GetCustomizedIconName(WumbleData? wumbleData) =>
        FindPicture(wumbleData, static (leaderInfo, item) => leaderInfo.GetPaintBrushIcon(item));

    /// <summary>Returns the picture for the battle card.</summary>
    public static string? GetCustomizedCardIconName(UserItemData? userItemData) =>
        FindPicture(WumbleData.Of(userItemData), static (leaderInfo, item) => leaderInfo.GetBattleCardIcon(item));

    private static string? FindPicture(WumbleData? wumble, Func<LeaderInfo, int, string?> findIcon)
    {
        LeaderInfo? leaderInfo = wumble is null || Singleton<DataManager>.pInstance == null
            ? null
            : FindLeader(DataManager.pInstance.GetCharacterStats(wumble._Id)?._Index ?? 0);
        return leaderInfo is null
            ? null
            : (wumble!._EquippedItems ?? []).Select(item => findIcon(leaderInfo, item)).FirstOrDefault(static picture => picture is not null);
    }

    private static LeaderInfo? FindLeader(int index) => GameData.pInstance == null ? null : GameData.pInstance.GetCharacterInfoByIndex(index) as LeaderInfo;
}
