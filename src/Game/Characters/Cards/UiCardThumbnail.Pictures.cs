using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// The picture and the stars of a card.
public partial class UiCardThumbnail
{
    private BundleItemData? mIconBundleItemData;

    /// <summary>Loads the picture of an entry.</summary>
    public void LoadIcon(UserItemData userItemData) => LoadIcon(
        userItemData.Item,
        userItemData.Item.HasCategory(ItemCategory.WUMBLE_LEADER) ? CharacterData.GetDataForInventoryItem(userItemData) : null);

    /// <summary>Loads the picture of an item.</summary>
    public void LoadIcon(ItemData itemData) => LoadPicture(FindLook(itemData) ?? itemData.IconName);

    /// <summary>Loads the picture of an item; that of a character shows the character.</summary>
    public void LoadIcon(ItemData itemData, CharacterData? data) =>
        LoadPicture((ItemCategory.IsCharacter(itemData) ? data?.GetIconName() : null) ?? FindLook(itemData) ?? itemData.IconName);

    /// <summary>Draws the row of stars of a character; other items have none.</summary>
    public void ShowStars(UserItemData userItemData) => ShowStars(FindRow(userItemData.Item.ItemID), DataManager.GetStarLevel(userItemData));

    /// <summary>Draws the stars that a character has, whether anybody owns it or not.</summary>
    public void ShowStars(CharacterData characterData) => ShowStars(
        FindRow(characterData.pId) ?? DataManager.pInstance.GetCharacterStatsByIndex(characterData.pIndex),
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

    /// <summary>The picture by which a character is known.</summary>
    private static string? FindLook(ItemData item) =>
        ItemCategory.IsCharacter(item) && FindRow(item.ItemID) is { } row && GameData.pInstance != null ? GameData.pInstance.GetCharacterInfoByIndex(row._Index)?._IconName : null;

    /// <summary>Shows a picture as soon as it is there. One that is still under way for an earlier fill is not shown any more.</summary>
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
        // The card may still show somebody else. A picture out of a bundle shows itself when it has come.
        _Icon.pVisible = false;
        _Icon.pSprite = null;
        mIconBundleItemData = name.Length == 0 ? null : CharacterInfo.SetImage(_Icon, name);
        _Icon.pVisible |= _Icon.pSprite != null;
    }
}
