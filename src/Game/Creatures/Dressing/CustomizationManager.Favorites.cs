/*
 * Keeps the ids of the player's favourite items as a comma-separated string in the progress data.
 * The list is loaded when the creature display is ready, changed from the popup of a held item,
 * and read by the category menu to fill the Favorites entry.
 */
using System.Globalization;
using System.Linq;

namespace Brindlemoor.Creatures;

// The player's favourite items in the wardrobe.
public partial class CustomizationManager
{
    private const string NO_FAVORITES = "-";

    private List<int> mFavoriteItemIds = [];

    /// <summary>
    /// Text that isn't a positive whole number is dropped, so "12,x,0,7" gives 12 and 7. The "-"
    /// stored for an empty list fails to parse and gives no ids, as does missing progress data.
    /// </summary>
    private void LoadFavorites() => mFavoriteItemIds =
    [
        .. (GamePairData.pPairData?.GetStringValue(DataManager.FAVORITE_ITEMS, NO_FAVORITES) ?? NO_FAVORITES).Split(',')
            .Select(static text => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : 0).Where(static id => id > 0),
    ];

    /// <summary>Stores the favourites in the player's progress data, which is saved when the player leaves the wardrobe.</summary>
    private void StoreFavorites()
    {
        string favorites = mFavoriteItemIds.Count == 0
            ? NO_FAVORITES
            : string.Join(',', mFavoriteItemIds.Select(static id => id.ToString(CultureInfo.InvariantCulture)));
        GamePairData.pPairData?.SetValue(DataManager.FAVORITE_ITEMS, favorites);
    }

    private void OnSetFavorite(CustomizationItem item, bool isFavorite)
    {
        int id = item.pItem.ItemID;
        if (!item.pIsAvailable)
        {
            return;
        }
        if (isFavorite)
        {
            if (!mFavoriteItemIds.Contains(id))
            {
                mFavoriteItemIds.Add(id);
                StoreFavorites();
            }
        }
        else if (mFavoriteItemIds.Remove(id))
        {
            StoreFavorites();
            // Only the open Favorites list has to lose the item at once; other categories still
            // list it.
            if (mCurrentCategory?._Name == CustomizationCategory.FAVORITES)
            {
                mOwnedItems.RemoveAll(owned => owned.pItem.ItemID == id);
                ShowItems();
            }
        }
    }
}
