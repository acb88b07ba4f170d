/*
 * Handles the choice of cards that a character uses up to gain levels, and the payment for it. A
 * click changes pSelectedItems; UpdateStatswithTrainingCard then builds a new TrainingPreview from
 * that list and refreshes the panel. The preview also sets pMaxLevelReached, which decides whether
 * further cards can be picked, so the list must change before the preview is built. HandleOnTrain
 * builds the preview once more, checks the money and hands the resulting attributes to Upgrade.
 */
using System.Globalization;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Training: the character that is shown uses up other cards to gain levels.
public partial class CharacterTrainingManager
{
    public LocaleString _SelectHeroText = new("Select Heroes to train with");

    /// <summary>Card that was clicked last.</summary>
    private UserItemData? _SelectedCardData;
    /// <summary>
    /// Null until a character has been previewed. It is a snapshot: changing pSelectedItems doesn't
    /// update it.
    /// </summary>
    private TrainingPreview? mPreview;

    /// <summary>Handles a click on a card in a list, or in a slot of the panel for ascending.</summary>
    public void HandleOnItemSelected(UserItemData data)
    {
        _SelectedCardData = data;
        if (pType == TrainingType.TRAIN)
        {
            SelectForTraining(data);
            UpdateButton(mTrainingUI);
        }
        else if (pType == TrainingType.EVOLVE)
        {
            SelectForAscension(data);
            UpdateButton(mAscendUI);
        }
    }

    /// <summary>Calculates and shows the effect and the price of the selected cards.</summary>
    public void UpdateStatswithTrainingCard()
    {
        // Without a character the old preview and pMaxLevelReached stay as they are, so callers
        // can't take a preview as proof that a character is shown.
        if (pCurrentCharacterItem is not { } character)
        {
            return;
        }
        mPreview = new TrainingPreview(character, pSelectedItems);
        pMaxLevelReached = mPreview.pIsLastLevelReached;
        if (mTrainingUI != null)
        {
            mTrainingUI.SetFeedXP(mPreview.pFeedXP);
            mTrainingUI.SetPlayerLevel(mPreview);
            // The cost includes the character's own level, so it isn't zero without cards; null is
            // passed instead. With a multiplier of 20, a level 10 character and cards of levels 3
            // and 5 cost (3 + 5 + 10) * 20 = 360.
            mTrainingUI.ShowPrice(pSelectedItems.Count > 0 ? mPreview.pCost : null);
        }
    }

    /// <summary>Sets the state of all cards that can still be selected.</summary>
    public void SetTrainingMenuWidgetState(WidgetState widgetState)
    {
        if (mTrainingMenu == null)
        {
            return;
        }
        // Cards that scroll into view later get the same state.
        mTrainingMenu.pInitializeEvent.Remove(DisableCard);
        if (widgetState == WidgetState.DISABLED)
        {
            // The handler was removed above, so repeated calls don't register it twice.
            mTrainingMenu.pInitializeEvent.Add(DisableCard);
        }
        foreach (UIWidget card in mTrainingMenu.pChildWidgets)
        {
            if (IsFree(card))
            {
                card.pState = widgetState;
            }
        }
    }

    public void HandleOnSortingSelected(string inType)
    {
        // TryParse also accepts numbers that match no member, such as "999"; IsDefined rejects
        // these.
        if (!Enum.TryParse(inType, out ItemSorting.SortingType sorting) || !Enum.IsDefined(sorting))
        {
            return;
        }
        pCurrentSortType = sorting;
        if (pType == TrainingType.EVOLVE)
        {
            SortForAscension();
            return;
        }
        // With no cards the new preview has no feed experience, which resets pMaxLevelReached
        // before the list is filled, so DisableCard leaves the new cards alone.
        pSelectedItems.Clear();
        UpdateStatswithTrainingCard();
        if (mTrainingMenu != null)
        {
            mTrainingMenu.PopulateMenu(sorting);
        }
    }

    /// <summary>Trains with the selected cards if the player can pay; otherwise offers to buy money.</summary>
    public void HandleOnTrain()
    {
        UpdateStatswithTrainingCard();
        if (pCurrentCharacterItem is not { } character || mPreview is not { } preview || pSelectedItems.Count == 0)
        {
            // Every way out without an upgrade ends in EnablePanels: here directly, and through
            // OnBuyClosestPopup when money is short.
            EnablePanels();
            return;
        }
        // The tutorial continues even if the player cannot pay.
        TrainingTutorialManager.Advance(TrainingTutorialManager.TRAIN);
        // Having exactly the price is enough.
        if (Money.pGameCurrency < preview.pCost)
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            OfferMoney(new ItemData { Cost = preview.pCost });
            return;
        }
        SetState(mTrainingMenu, WidgetState.NOT_INTERACTIVE);
        var attributes = new Dictionary<string, string>
        {
            [DataManager.LEVEL] = Text(preview.pNewLevel),
            [DataManager.CHARACTER_XP] = Text(preview.pMissingXP),
        };
        mIsEvolve = false;
        mIsCharacterLeveledUp = preview.pLevel < preview.pNewLevel;
        if (mIsCharacterLeveledUp)
        {
            // One step is added per training, not per level: going from level 3 to 6 at star value
            // 2 appends only "2:6". It travels with the new level, and LevelUpRewards later reads
            // it to give what is due.
            attributes[LevelUpRewards.PENDING_ATTRIBUTE] = LevelUpRewards.AppendStep(character, preview.pStarLevel, preview.pNewLevel);
        }
        RollForAbility(character, preview.pAbilityChance, attributes);
        Upgrade(character, attributes, ascendCurrency: 0, preview.pCost, Currency.SOFT_CURRENCY);
        pMaxLevelReached = false;
    }

    /// <summary>Called when the offer of money has closed.</summary>
    public void OnBuyClosestPopup() => EnablePanels();

    /// <summary>Called when the player closes the panel without training.</summary>
    public void OnTrainUIClosed()
    {
        // Only the card clicked last is reset here; the whole selection is dropped below.
        if (_SelectedCardData is { } card)
        {
            ResetSelectedCard(card);
        }
        pMaxLevelReached = false;
        pSelectedItems.Clear();
        if (pCurrentTab == CharacterTab.ASCEND)
        {
            ShowGeneralTab();
        }
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static bool IsInAnyParty(UserItemData item) =>
        CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.IsItemInAnyParty(item.UserInventoryID);

    private static void UpdateButton(UICharacterTraining? panel)
    {
        if (panel != null)
        {
            panel.UpdateButtonState();
        }
    }

    private static void SetState(UIBase? element, WidgetState state)
    {
        if (element != null)
        {
            element.pState = state;
        }
    }

    /// <summary>
    /// Selected cards don't count as free, so they keep their state at the maximum level and can
    /// still be clicked to deselect them.
    /// </summary>
    private bool IsFree(UIWidget card) => card.pData is UserItemData item && !pSelectedItems.Contains(item) && !IsInAnyParty(item);

    private void DisableCard(UIWidget card)
    {
        // The flag is checked again because the handler can still be registered after sorting,
        // training or closing has cleared it.
        if (pMaxLevelReached && IsFree(card))
        {
            card.pState = WidgetState.DISABLED;
        }
    }

    private void SelectForTraining(UserItemData card)
    {
        // Removal comes first, so a selected card can be taken back even when the card limit or
        // the last level is reached.
        if (pSelectedItems.Remove(card))
        {
            // Saved now because the update below overwrites the flag; the other cards are enabled
            // only when it changes from true to false.
            bool wasMaxLevelReached = pMaxLevelReached;
            MarkClickedCard(mTrainingMenu, isSelected: false);
            UpdateStatswithTrainingCard();
            if (wasMaxLevelReached && !pMaxLevelReached)
            {
                SetTrainingMenuWidgetState(WidgetState.INTERACTIVE);
            }
            if (mTrainingUI != null)
            {
                mTrainingUI.HideMaxCardSelected();
            }
        }
        else if (pSelectedItems.Count >= DataManager.pInstance._MaxCardsToTrain)
        {
            if (mTrainingUI != null)
            {
                mTrainingUI.ShowMaxCardSelected();
            }
        }
        else if (!pMaxLevelReached)
        {
            pSelectedItems.Add(card);
            MarkClickedCard(mTrainingMenu, isSelected: true);
            UpdateStatswithTrainingCard();
            if (pMaxLevelReached)
            {
                SetTrainingMenuWidgetState(WidgetState.DISABLED);
            }
        }
    }

    private static void MarkClickedCard(UICharactersMenu? list, bool isSelected)
    {
        if (list != null)
        {
            list.SetSelectedState(inUpdateSelectedStatus: true, isSelected, inUpdateInPartyStatus: true, inParty: false);
        }
    }

    /// <summary>Tells the player how much money is missing, and offers to buy it.</summary>
    private void OfferMoney(ItemData price)
    {
        UIBuyClosestItem? offer = UIBuyClosestItem.ShowByItemData(price, 1, ItemManager.GENERAL_STORE_ID);
        if (offer == null)
        {
            // No popup means no closing event, so the panels are enabled at once.
            OnBuyClosestPopup();
        }
        else
        {
            offer.OnPopupClosed = OnBuyClosestPopup;
        }
    }
}
