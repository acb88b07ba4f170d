using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// The cards that a character can use up to ascend.
public partial class UICharactersMenu
{
    /// <summary>Whether the last search found a card.</summary>
    public bool pAscendCardsAvailable { get; private set; }

    /// <summary>Marks the selected cards and removes the marks of all others.</summary>
    public void UpdateSelectedForAscenssion(List<UserItemData> inSelectedItems)
    {
        foreach (UiCardThumbnail card in pCards)
        {
            Mark(card, SELECTED, inSelectedItems.Contains((UserItemData)card.pData!));
        }
    }

    /// <summary>Lists the cards that meet a requirement and are not selected yet: materials first, members of parties last.</summary>
    public void UpdateMenuForAscendRequirements(EvolveCardRequirements inEvolveRequirement, List<UserItemData> inSelectedItems)
    {
        if (mItems is null)
        {
            return;
        }
        Sort(CharacterTrainingManager.pInstance == null ? ItemSorting.SortingType.NORMAL : CharacterTrainingManager.pInstance.pCurrentSortType);
        UserItemData[] fitting = [.. mItems.Where(item => CanShowItem(item) && !inSelectedItems.Contains(item) && inEvolveRequirement.AreMetBy(item))];
        ShowSource([
            .. fitting.Where(static item => ItemCategory.IsAscendMaterial(item.Item)).Reverse(),
            .. fitting.Where(static item => !ItemCategory.IsAscendMaterial(item.Item) && !IsInAnyParty(item)),
            .. fitting.Where(static item => !ItemCategory.IsAscendMaterial(item.Item) && IsInAnyParty(item)),
        ]);
        pAscendCardsAvailable = fitting.Length > 0;
    }
}
