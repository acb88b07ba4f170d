using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Creatures;

// What leaders wear, for whoever shows them.
public partial class CustomizationManager
{
    /// <summary>What a creature of the player wears, as far as the player still has it. None for no creature, and while the inventory is being loaded.</summary>
    public static List<ItemData>? GetEquippedItems(UserItemData? character) =>
        character is null || !CommonInventoryData.pIsReady ? null : [.. (WumbleData.Of(character)?._EquippedItems ?? []).Select(static id => CommonInventoryData.pInstance.FindItem(id)?.Item).OfType<ItemData>()];

    /// <summary>The portrait of a leader in the colour that it wears; none without paint.</summary>
    public static string? GetCustomizedIconName(CharacterData characterData)
    {
        if (FindLeader(characterData.pIndex) is not { } look)
        {
            VlxDebug.Assert(false, $"{characterData.pInfo?._Name} is not a Wumble Leader. GetCustomizedIcon() is applicable only for Wumble Leaders.");
            return null;
        }
        if (characterData.pCharacterItemData is null)
        {
            return CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetItems(ItemCategory.PAINT_BRUSH) is [var first, ..] ? look.GetPaintBrushIcon(first.Item.ItemID) : null;
        }
        ItemData? paint = GetEquippedItems(characterData.pCharacterItemData)?.Find(static item => item.HasCategory(ItemCategory.PAINT_BRUSH));
        return paint is null ? null : look.GetPaintBrushIcon(paint.ItemID);
    }

    /// <summary>The portrait of a creature that may be another player's.</summary>
    public static string? GetCustomizedIconName(WumbleData? wumbleData) => FindPicture(wumbleData, static (look, item) => look.GetPaintBrushIcon(item));

    /// <summary>The picture for the battle card.</summary>
    public static string? GetCustomizedCardIconName(UserItemData? userItemData) =>
        FindPicture(WumbleData.Of(userItemData), static (look, item) => look.GetBattleCardIcon(item));

    private static string? FindPicture(WumbleData? wumble, Func<LeaderInfo, int, string?> find)
    {
        LeaderInfo? look = wumble is null || Singleton<DataManager>.pInstance == null ? null : FindLeader(DataManager.pInstance.GetCharacterStats(wumble._Id)?._Index ?? 0);
        return look is null ? null : (wumble!._EquippedItems ?? []).Select(item => find(look, item)).FirstOrDefault(static picture => picture is not null);
    }

    private static LeaderInfo? FindLeader(int index) => GameData.pInstance == null ? null : GameData.pInstance.GetCharacterInfoByIndex(index) as LeaderInfo;
}
