/*
 * Gathers the collected characters and all listed ones, and gives the latter to the scroll menu as
 * its source. ShowMenuItems first brings the saved codex up to date and copies it to pItems;
 * PopulateMenu then builds the full list, reports achievements and updates the progress bar.
 * UICharacterCodex reads pItems to decide which cards are masked.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The cards of the codex, leaders first, and the number of characters collected.</summary>
public class UICharacterCodexMenu : UiScrollMenu
{
    public UIProgressBar? _CollectedProgressBar;

    private List<CharacterData> mAllCharacterDetails = [];

    /// <summary>Characters that the player has or once had.</summary>
    public List<CharacterData> pItems { get; } = [];

    /// <summary>Fills the codex. It is always sorted by element; <paramref name="inSortingType"/> is ignored.</summary>
    public void ShowMenuItems(ItemSorting.SortingType inSortingType)
    {
        CharacterInventoryManager? manager = CharacterInventoryManager.pInstance;
        if (manager != null)
        {
            manager.GetCharacterCodexList();
            // Must run before GetCollected, or characters that are owned but not yet in the codex
            // would appear masked and be missing from the count.
            manager.AddOwnedToCodex();
            pItems.AddRange(manager.GetCollected());
        }
        PopulateMenu(manager);
    }

    private void PopulateMenu(CharacterInventoryManager? manager)
    {
        // A lookup returns an empty sequence for a missing key, so either group can be read
        // without a check.
        ILookup<bool, CharacterData> charactersByIsLeader = DataManager.GetRows(DataManager.pInstance._CharacterStatData)
            .Where(static row => row._ItemID > 0 && row._EnableCodex)
            .Select(static row => CharacterData.GetDataForItemId(row._ItemID, 1, StarLevel.STAR_1)!)
            .ToLookup(static character => character.pIsLeader);
        if (charactersByIsLeader[true].Any())
        {
            mAllCharacterDetails =
            [
                .. ItemSorting.GetSortingByElement([.. charactersByIsLeader[true]], true),
                .. ItemSorting.GetSortingByElement([.. charactersByIsLeader[false]], true),
            ];
            pSource = mAllCharacterDetails;
        }
        if (manager != null)
        {
            // Sends nothing for an achievement whose counter has caught up: with 12 matching
            // characters and a counter of 12, it is skipped.
            manager.SetCodexAchievements(pItems, true);
        }
        if (_CollectedProgressBar != null)
        {
            _CollectedProgressBar.ShowCount(pItems.Count, mAllCharacterDetails.Count);
        }
    }
}
