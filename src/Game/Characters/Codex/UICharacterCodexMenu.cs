using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The album's cards, leaders first, and how many of them the player has collected.</summary>
public class UICharacterCodexMenu : UiScrollMenu
{
    public UIProgressBar? _CollectedProgressBar;

    private List<CharacterData> mAllCharacterDetails = [];

    /// <summary>Whom the player has, or once had.</summary>
    public List<CharacterData> pItems { get; } = [];

    /// <summary>Fills the album; it lies in the order of the elements, whatever sorting is asked for.</summary>
    public void ShowMenuItems(ItemSorting.SortingType inSortingType)
    {
        CharacterInventoryManager? manager = CharacterInventoryManager.pInstance;
        if (manager != null)
        {
            manager.GetCharacterCodexList();
            manager.EnterHeldCharacters();
            pItems.AddRange(manager.GetCollected());
        }
        PopulateMenu(manager);
    }

    private void PopulateMenu(CharacterInventoryManager? manager)
    {
        ILookup<bool, CharacterData> listed = DataManager.RowsOf(DataManager.pInstance._CharacterStatData)
            .Where(static row => row._ItemID > 0 && row._EnableCodex)
            .Select(static row => CharacterData.GetDataForItemId(row._ItemID, 1, StarLevel.STAR_1)!)
            .ToLookup(static character => character.pIsLeader);
        if (listed[true].Any())
        {
            mAllCharacterDetails = [.. ItemSorting.GetSortingByElement([.. listed[true]], true), .. ItemSorting.GetSortingByElement([.. listed[false]], true)];
            pSource = mAllCharacterDetails;
        }
        if (manager != null)
        {
            manager.SetCodexAchievements(pItems, true);
        }
        if (_CollectedProgressBar != null)
        {
            _CollectedProgressBar.ShowCount(pItems.Count, mAllCharacterDetails.Count);
        }
    }
}
