/*
 * Keeps the selected cards in step with the places of the ascension panel. A click on an empty
 * place lists the cards that fit it, and SelectForAscension then adds, replaces or removes a card.
 * A place holds its requirement while empty and its card while filled, and its index is also the
 * index of its requirement. pSelectedItems has to match the filled places, because HandleOnEvolve
 * compares its count with the requirements.
 */
using System.Linq;

namespace Brindlemoor.Characters;

// Choosing the cards with which a character ascends: one for each place of the panel.
public partial class CharacterTrainingManager
{
    /// <summary>
    /// Seconds for which the list stays hidden after a click on an empty place.
    /// </summary>
    private const float LIST_DELAY = 0.1f;

    /// <summary>The card that was put into a place last; the next one takes that place.</summary>
    private UserItemData? mPreviousSelectedAscendItem;
    /// <summary>
    /// Stardust at the last count. HandleOnEvolve counts again before it compares this with the
    /// cost.
    /// </summary>
    private int mCurrentAscendCurrency;

    public bool CardsAvailableForAscend() => mAscendMenu != null && mAscendMenu.pAscendCardsAvailable;

    /// <summary>Counts the currency for ascending, and shows how much there is.</summary>
    public void SetAscendCurrency()
    {
        // Counted even if the panel is not open; only the display depends on it.
        mCurrentAscendCurrency = ItemManager.GetAscendCurrency();
        if (pType == TrainingType.EVOLVE && mAscendUI != null && mAscendUI._AscendCurrency != null)
        {
            mAscendUI._AscendCurrency.pText = GameUtilities.FormatNumber(mCurrentAscendCurrency);
        }
    }

    /// <summary>An empty place was clicked: the cards that fit it are listed.</summary>
    public void HandleOnAscendRequiredClicked(EvolveCardRequirements inEvolveRequirement)
    {
        ListCardsFor(inEvolveRequirement);
        if (mAscendMenu != null)
        {
            mAscendMenu.pVisible = false;
            StartRoutine(SetAscendMenuVisibility());
        }
        // The next card fills a new place. If the former card were kept here, SelectForAscension
        // would drop it from the selection although it still lies in its own place.
        mPreviousSelectedAscendItem = null;
    }

    /// <summary>What is asked of the place that holds a card.</summary>
    public EvolveCardRequirements? GetCardEvolveRequirements(UserItemData data)
    {
        // Gives -1, and so null, if there is no panel or no place holds the card.
        int place = mAscendUI == null ? -1 : mAscendUI._EvolveRequiredCards.FindIndex(slot => slot.pData == data);
        return place >= 0 && place < pCurrentEvolveRequirements.Count ? pCurrentEvolveRequirements[place] : null;
    }

    /// <summary>Empties the place that holds a card.</summary>
    public void ResetSelectedCard(UserItemData inCardData)
    {
        if (mAscendUI != null && GetCardEvolveRequirements(inCardData) is { } requirement)
        {
            // Find has a match here, since a requirement is only returned for a card that lies in
            // a place.
            mAscendUI.ShowRequirement(mAscendUI._EvolveRequiredCards.Find(slot => slot.pData == inCardData)!, requirement);
        }
    }

    private void SelectForAscension(UserItemData card)
    {
        if (pSelectedItems.Contains(card))
        {
            // Read before the place is emptied; afterwards the card could no longer be found in
            // it.
            EvolveCardRequirements? requirement = GetCardEvolveRequirements(card);
            // Only the current card is taken out. After choosing A and then B, the first click on
            // A just makes A current and lists the cards for its place; a second click removes it.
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
            // A party member cannot be used up, so the selection stays as it is.
            if (mAscendUI != null)
            {
                mAscendUI.ShowInPartyMessage();
            }
        }
        else if (mAscendUI != null && mAscendUI.SetUpSelectedCard(card, pCurrentEvolveRequirements))
        {
            if (mPreviousSelectedAscendItem is { } former)
            {
                // Must precede Add: a card that was just taken out is still the former one, and
                // choosing it again would otherwise remove it at once. If the former card is no
                // longer selected, Remove does nothing.
                pSelectedItems.Remove(former);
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
        if (mAscendMenu._VerticalScrollbar != null)
        {
            mAscendMenu._VerticalScrollbar.Value = 0f;
        }
        mAscendMenu.PopulateMenu(pCurrentSortType);
        object? place = mAscendUI == null || mAscendUI.pPreviousAscendWidget == null ? null : mAscendUI.pPreviousAscendWidget.pData;
        // Filling the menu anew loses the restriction to one place, so it is applied again. The
        // requirement comes from the place itself if it is empty, or is looked up through its
        // card; without either, the list stays complete.
        ListCardsFor(place as EvolveCardRequirements ?? (place is UserItemData card ? GetCardEvolveRequirements(card) : null));
    }

    /// <summary>
    /// Without a requirement the list is left unchanged.
    /// </summary>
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
        // The menu is checked again because it may have gone during the wait.
        if (mAscendMenu != null)
        {
            mAscendMenu.pVisible = true;
            // The tutorial gets the first entry of the list, or null if no card is listed.
            AscendTutorialManager.Advance(AscendTutorialManager.SLOT, mAscendMenu.pChildWidgets.FirstOrDefault());
        }
    }
}
