using System.Linq;

namespace Brindlemoor.Characters;

// Selection of the cards with which a character ascends: one for each slot of the panel.
public partial class CharacterTrainingManager
{
    /// <summary>Seconds for which the list of cards stays hidden after a click on an empty slot.</summary>
    private const float LIST_DELAY = 0.1f;

    /// <summary>Card that was put into a slot last; the next one replaces it.</summary>
    private UserItemData? mPreviousSelectedAscendItem;
    private int mCurrentAscendCurrency;

    public bool CardsAvailableForAscend() => mAscendMenu != null && mAscendMenu.pAscendCardsAvailable;

    /// <summary>Updates the player's amount of stardust, the currency for ascending, and shows it.</summary>
    public void SetAscendCurrency()
    {
        mCurrentAscendCurrency = ItemManager.GetAscendCurrency();
        if (pType == TrainingType.EVOLVE && mAscendUI != null && mAscendUI._AscendCurrency != null)
        {
            mAscendUI._AscendCurrency.pText = GameUtilities.FormatNumber(mCurrentAscendCurrency);
        }
    }

    /// <summary>Called when an empty slot was clicked. Lists the cards that fit.</summary>
    public void HandleOnAscendRequiredClicked(EvolveCardRequirements inEvolveRequirement)
    {
        ListCardsFor(inEvolveRequirement);
        if (mAscendMenu != null)
        {
            mAscendMenu.pVisible = false;
            StartRoutine(SetAscendMenuVisibility());
        }
        mPreviousSelectedAscendItem = null;
    }

    /// <summary>Returns the requirement of the slot that contains a card, or null.</summary>
    public EvolveCardRequirements? GetCardEvolveRequirements(UserItemData data)
    {
        int currentSlot = mAscendUI == null ? -1 : mAscendUI._EvolveRequiredCards.FindIndex(slot => slot.pData == data);
        return currentSlot >= 0 && currentSlot < pCurrentEvolveRequirements.Count ? pCurrentEvolveRequirements[currentSlot] : null;
    }

    /// <summary>Empties the slot that contains a card.</summary>
    public void ResetSelectedCard(UserItemData inCardData)
    {
        if (mAscendUI != null && GetCardEvolveRequirements(inCardData) is { } requirement)
        {
            mAscendUI.ShowRequirement(mAscendUI._EvolveRequiredCards.Find(slot => slot.pData == inCardData)!, requirement);
        }
    }

    private void SelectForAscension(UserItemData card)
    {
        if (pSelectedItems.Contains(card))
        {
            EvolveCardRequirements? requirement = GetCardEvolveRequirements(card);
            if (card == mPreviousSelectedAscendItem)
            {
                pSelectedItems.Remove(card);
                ResetSelectedCard(card);
            }
            ListCardsFor(requirement);
            mPreviousSelectedAscendItem = card;
        }
        else if (IsInAnyParty(card))
        {
            if (mAscendUI != null)
            {
                mAscendUI.ShowInPartyMessage();
            }
        }
        else if (mAscendUI != null && mAscendUI.SetUpSelectedCard(card, pCurrentEvolveRequirements))
        {
            if (mPreviousSelectedAscendItem is { } previousCard)
            {
                pSelectedItems.Remove(previousCard);
            }
            pSelectedItems.Add(card);
            ListCardsFor(GetCardEvolveRequirements(card));
            mPreviousSelectedAscendItem = card;
            AscendTutorialManager.Advance(AscendTutorialManager.HELPER);
        }
    }

    private void SortForAscension()
    {
        if (mAscendMenu == null)
        {
            return;
        }
        mAscendMenu.ScrollToTop();
        mAscendMenu.PopulateMenu(pCurrentSortType);
        object? currentSlot = mAscendUI == null || mAscendUI.pPreviousAscendWidget == null ? null : mAscendUI.pPreviousAscendWidget.pData;
        ListCardsFor(currentSlot as EvolveCardRequirements ?? (currentSlot is UserItemData card ? GetCardEvolveRequirements(card) : null));
    }

    private void ListCardsFor(EvolveCardRequirements? requirement)
    {
        if (mAscendMenu != null && requirement is not null)
        {
            mAscendMenu.UpdateMenuForAscendRequirements(requirement, pSelectedItems);
            mAscendMenu.UpdateSelectedForAscenssion(pSelectedItems);
        }
    }

    private IEnumerator SetAscendMenuVisibility()
    {
        yield return Wait.Seconds(LIST_DELAY);
        if (mAscendMenu != null)
        {
            mAscendMenu.pVisible = true;
            AscendTutorialManager.Advance(AscendTutorialManager.SLOT, mAscendMenu.pChildWidgets.FirstOrDefault());
        }
    }
}
