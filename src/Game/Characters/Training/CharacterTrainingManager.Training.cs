using System.Globalization;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Training: the character that is shown consumes other cards and rises in level.
public partial class CharacterTrainingManager
{
    public LocaleString _SelectHeroText = new("Select Heroes to train with");

    /// <summary>The card that was clicked last.</summary>
    private UserItemData? _SelectedCardData;
    private TrainingFigures? mFigures;

    /// <summary>A card was clicked, in a list or in a place of the panel for ascending.</summary>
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

    /// <summary>Reckons anew what the chosen cards bring and cost, and shows it.</summary>
    public void UpdateStatswithTrainingCard()
    {
        if (pCurrentCharacterItem is not { } character)
        {
            return;
        }
        mFigures = new TrainingFigures(character, pSelectedItems);
        pMaxLevelReached = mFigures.pIsLastLevelReached;
        if (mTrainingUI != null)
        {
            mTrainingUI.SetFeedXP(mFigures.pFeedXP);
            mTrainingUI.SetPlayerLevel(mFigures);
            mTrainingUI.ShowPrice(pSelectedItems.Count > 0 ? mFigures.pCost : null);
        }
    }

    /// <summary>Sets the state of all cards that could still be chosen.</summary>
    public void SetTrainingMenuWidgetState(WidgetState widgetState)
    {
        if (mTrainingMenu == null)
        {
            return;
        }
        // Cards that come into view later take the same state.
        mTrainingMenu.pInitializeEvent.Remove(DisableCard);
        if (widgetState == WidgetState.DISABLED)
        {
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
        pSelectedItems.Clear();
        UpdateStatswithTrainingCard();
        if (mTrainingMenu != null)
        {
            mTrainingMenu.PopulateMenu(sorting);
        }
    }

    /// <summary>Trains with the chosen cards, if the player can pay for it.</summary>
    public void HandleOnTrain()
    {
        UpdateStatswithTrainingCard();
        if (pCurrentCharacterItem is not { } character || mFigures is not { } figures || pSelectedItems.Count == 0)
        {
            FreePanels();
            return;
        }
        // Also whoever can't pay has learnt how it is done.
        TrainingTutorialManager.Advance(TrainingTutorialManager.TRAIN);
        if (Money.pGameCurrency < figures.pCost)
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            OfferMoney(new ItemData { Cost = figures.pCost });
            return;
        }
        SetState(mTrainingMenu, WidgetState.NOT_INTERACTIVE);
        var attributes = new Dictionary<string, string>
        {
            [DataManager.LEVEL] = Text(figures.pNewLevel),
            [DataManager.CHARACTER_XP] = Text(figures.pMissingXP),
        };
        mIsEvolve = false;
        mIsCharacterLeveledUp = figures.pLevel < figures.pNewLevel;
        if (mIsCharacterLeveledUp)
        {
            attributes[GrowthBonus.MARK] = GrowthBonus.Mark(character, figures.pStarLevel, figures.pNewLevel);
        }
        RollForAbility(character, figures.pAbilityChance, attributes);
        Upgrade(character, attributes, ascendCurrency: 0, figures.pCost, Currency.SOFT_CURRENCY);
        pMaxLevelReached = false;
    }

    /// <summary>The offer of money has been closed.</summary>
    public void OnBuyClosestPopup() => FreePanels();

    /// <summary>The player closes the panel without having trained.</summary>
    public void OnTrainUIClosed()
    {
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

    private static bool IsInAnyParty(UserItemData item) => CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.IsItemInAnyParty(item.UserInventoryID);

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

    private bool IsFree(UIWidget card) => card.pData is UserItemData item && !pSelectedItems.Contains(item) && !IsInAnyParty(item);

    private void DisableCard(UIWidget card)
    {
        if (pMaxLevelReached && IsFree(card))
        {
            card.pState = WidgetState.DISABLED;
        }
    }

    private void SelectForTraining(UserItemData card)
    {
        if (pSelectedItems.Remove(card))
        {
            bool wasFull = pMaxLevelReached;
            MarkClickedCard(mTrainingMenu, isSelected: false);
            UpdateStatswithTrainingCard();
            if (wasFull && !pMaxLevelReached)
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

    /// <summary>Tells what is missing, and how to get it.</summary>
    private void OfferMoney(ItemData price)
    {
        UIBuyClosestItem? offer = UIBuyClosestItem.ShowByItemData(price, 1, ItemManager.SUNDRIES_STORE);
        if (offer == null)
        {
            OnBuyClosestPopup();
        }
        else
        {
            offer.OnPopupClosed = OnBuyClosestPopup;
        }
    }
}
