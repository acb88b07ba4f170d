using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// The icon and the stars of a card.
public partial class UiCardThumbnail
{
    private BundleItemData? mIconBundleItemData;

    /// <summary>Loads the icon of an inventory entry.</summary>
    public void LoadIcon(UserItemData userItemData) => LoadIcon(
        userItemData.Item,
        userItemData.Item.HasCategory(ItemCategory.WUMBLE_LEADER) ? CharacterData.GetDataForInventoryItem(userItemData) : null);

    /// <summary>Loads the icon of an item.</summary>
    public void LoadIcon(ItemData itemData) => LoadPicture(FindCharacterIcon(itemData) ?? itemData.IconName);

    /// <summary>Loads the icon of an item. For a character, the icon shows how it looks.</summary>
    public void LoadIcon(ItemData itemData, CharacterData? data) =>
        LoadPicture((ItemCategory.IsCharacter(itemData) ? data?.GetIconName() : null) ?? FindCharacterIcon(itemData) ?? itemData.IconName);

    /// <summary>Shows the stars of a character. Has no effect for other items.</summary>
    public void ShowStars(UserItemData userItemData) => ShowStars(FindStats(userItemData.Item.ItemID), DataManager.GetStarLevel(userItemData));

    /// <summary>Shows the stars of a character that the player may not own.</summary>
    public void ShowStars(CharacterData characterData) => ShowStars(
        FindStats(characterData.pId) ?? DataManager.pInstance.GetCharacterStatsByIndex(characterData.pIndex),
        characterData.pStarLevel);

    public void ShowStars(int maxStar, int starLevel)
    {
        if (_StarsParent != null)
        {
            _StarsParent.pVisible = true;
        }
        StarRow.Show(_StarsParent, _StarTemplate, maxStar, pShowMaxStarFilled ? maxStar : starLevel, _DisabledSprite, _DisabledStarColor);
    }

    private void ShowStars(CharacterStatsImportData? row, StarLevel starLevel)
    {
        if (row is not null)
        {
            ShowStars(row._MaxStarLevel, (int)starLevel);
        }
    }

    /// <summary>Returns the icon name of a character, or null for other items.</summary>
    private static string? FindCharacterIcon(ItemData item) =>
        ItemCategory.IsCharacter(item) && FindStats(item.ItemID) is { } row && GameData.pInstance != null
            ? GameData.pInstance.GetCharacterInfoByIndex(row._Index)?._IconName
            : null;

    /// <summary>Loads an icon and shows it when it is ready. An icon that is still loading from an earlier call is no longer shown.</summary>
    private void LoadPicture(string name)
    {
        if (_Icon == null)
        {
            return;
        }
        if (mIconBundleItemData is { pIsReady: false })
        {
            mIconBundleItemData.pWidget = null;
        }
        name = name.Trim();
        // The card may still show another item. An icon from a bundle becomes visible by itself when it is loaded.
        _Icon.pVisible = false;
        _Icon.pSprite = null;
        mIconBundleItemData = name.Length == 0 ? null : CharacterInfo.SetImage(_Icon, name);
        _Icon.pVisible |= _Icon.pSprite != null;
    }
}
