using System.Linq;
using Brindlemoor.Items;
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
            pItems.AddRange(manager.pCharacterCodexList.SelectMany(static codex => codex._ItemIds).Select(MakeCharacter).OfType<CharacterData>());
            PullCharactersFromInventory(manager);
        }
        PopulateMenu(manager);
    }

    private static CharacterData? MakeCharacter(int itemId) => CharacterData.GetDataForItemId(itemId, 1, StarLevel.STAR_1);

    /// <summary>Notes held characters that the codex doesn't know yet.</summary>
    private void PullCharactersFromInventory(CharacterInventoryManager manager)
    {
        UserItemData[] held = CommonInventoryData.pInstance?.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [];
        if (pItems.Count >= held.Length)
        {
            return;
        }
        int known = pItems.Count;
        foreach (UserItemData entry in held)
        {
            if (!pItems.Exists(item => item.pId == entry.Item.ItemID) && MakeCharacter(entry.Item.ItemID) is { } character)
            {
                manager.UpdateCharacterCodex(character);
                pItems.Add(character);
            }
        }
        if (pItems.Count > known)
        {
            GamePairData.Save();
        }
    }

    private void PopulateMenu(CharacterInventoryManager? manager)
    {
        ILookup<bool, CharacterData> listed = DataManager.RowsOf(DataManager.pInstance!._CharacterStatData)
            .Where(static row => row._ItemID > 0 && row._EnableCodex)
            .Select(static row => MakeCharacter(row._ItemID)!)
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
            int count = mAllCharacterDetails.Count;
            _CollectedProgressBar.pText = $"{pItems.Count}/{count}";
            _CollectedProgressBar.pProgress = count == 0 ? 0f : (float)pItems.Count / count;
        }
    }
}
