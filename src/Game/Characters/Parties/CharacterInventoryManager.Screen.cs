using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The team screen. This manager decides what the screen shows, and handles its events.
public partial class CharacterInventoryManager
{
    public string _AssetPath = "RS_DATA/pfuicharacterinventory/PfUICharacterInventory";

    /// <summary>Maximum number of parties.</summary>
    public int _MaxPartyCount = 5;

    private UICharacterInventory? mUIInventory;
    private ItemSorting.SortingType mCurrentSorting;

    /// <summary>Raised when the player has opened the tab for a new party.</summary>
    public event Action? OnHandleTabClicked;

    private static bool IsBeforeBattle => UICharacterInventory.IsBeforeBattle;

    /// <summary>Opens the screen as the hub's content.</summary>
    public void ShowUI() => StateManager.pInstance!.SetContent(_AssetPath, showLoadingGear: true, (ui, _) => SetupUI(ui));

    /// <summary>Connects a team screen to this manager. The screen may be part of another one.</summary>
    public void SetupUI(UI? instantiatedUI)
    {
        if (instantiatedUI is not UICharacterInventory inventory || inventory == null)
        {
            return;
        }
        if (mUIInventory != inventory)
        {
            mUIInventory = inventory;
            Subscribe(inventory);
        }
        (pPartyEditStatus, mViewingLeaders, mLeaderChanged, mCurrentSorting) = (false, false, false, ItemSorting.SortingType.NORMAL);
        HandleOnSellCanceledClicked();
        inventory.Setup();
    }

    /// <summary>Removes the screen if it still exists. Unsaved changes are lost.</summary>
    public void HideUI()
    {
        ResetUncompleteParty();
        if (mLeaderChanged)
        {
            mLeaderChanged = false;
            LoadCurrentParty();
            SetupLeaderForEnergy();
        }
        if (mUIInventory != null)
        {
            Destroy(mUIInventory.Owner);
        }
        mUIInventory = null;
        HandleOnSellCanceledClicked();
    }

    /// <summary>Enables the screen when the player returns from a character's details.</summary>
    public void SetInteractive()
    {
        SetScreenInteractive(isInteractive: true);
        if (mUIInventory != null)
        {
            // The player may have changed a rune.
            mUIInventory.SetPower(pPartySlots, mUIInventory._PowerWidget);
            mUIInventory.BeginTraining();
        }
    }

    public void SetEnergyWigetVisibility(bool inStatus)
    {
        if (mUIInventory != null)
        {
            mUIInventory.SetEnergyWigetVisibility(inStatus);
        }
    }

    /// <summary>Updates the cards, the party and the tabs after a character has changed or has been removed.</summary>
    public void OnHandleCharacterUpgraded()
    {
        if (CommonInventoryData.pIsReady && !CommonInventoryData.pHasFailed)
        {
            pQuellaranParty.RemoveAll(static member => FindOwnedItem(member.UserInventoryID) is null);
        }
        RefreshCards();
        ShowParty();
        if (mUIInventory == null)
        {
            return;
        }
        if (pPartyEditStatus)
        {
            mUIInventory.SetupEditParty(pPartySlots);
        }
        else
        {
            mUIInventory.SetupPartyTabs(GetNumberOfParties());
        }
    }

    /// <summary>Sorts the cards by the name of a <see cref="ItemSorting.SortingType"/>.</summary>
    public void HandleOnSortingSelected(string inName)
    {
        if (mUIInventory != null
            && inName != mCurrentSorting.ToString()
            && Enum.TryParse(inName, out ItemSorting.SortingType sorting)
            && Enum.IsDefined(sorting))
        {
            mCurrentSorting = sorting;
            mUIInventory._UICharactersMenu.PopulateMenu(sorting);
            mUIInventory._UICharactersMenu.ScrollToTop();
        }
    }

    private void Subscribe(UICharacterInventory screen)
    {
        screen.OnHandleSortingSelected += HandleOnSortingSelected;
        screen.OnHandleEditPartyClicked += HandleOnEditParty;
        screen.OnHandlePartySelect += HandleOnPartySelected;
        screen.OnHandleSavePartyClicked += HandleOnSaveParty;
        screen.OnHandleSaveLeaderParty += HandleOnSavePartyForLeaders;
        screen.OnItemSelected += HandleOnMenuItemSelected;
        screen.OnCardSelected += HandleOnCardSelected;
        screen.OnHandleSellClicked += HandleOnSellClicked;
        screen.OnHandleSellCanceled += HandleOnSellCanceledClicked;
        screen.OnHandleViewLeadersClicked += HandleOnViewLeadersClicked;
        screen._UICharactersMenu.OnItemSelected += HandleOnMenuItemSelected;
        screen._UICharactersMenu.OnHandleBuySlots += HandleOnBuySlots;
        screen._LeadersMenu.OnItemSelected += HandleOnMenuItemSelected;
    }

    /// <summary>Handles a click on a card in a list or in the party. The effect depends on what the player is doing.</summary>
    private void HandleOnMenuItemSelected(UserItemData inItem)
    {
        if (pPartyEditStatus)
        {
            ToggleMember(inItem);
        }
        else if (pSelling)
        {
            if (ToggleSellItem(inItem) && mUIInventory != null)
            {
                mUIInventory._UICharactersMenu.SetSelectedState(
                    inUpdateSelectedStatus: true, IsSelectedToSell(inItem), inUpdateInPartyStatus: false, inParty: false);
            }
        }
        else if (mViewingLeaders)
        {
            ChooseLeader(inItem);
        }
        else
        {
            ShowDetails(inItem);
        }
    }

    private void ShowDetails(UserItemData item)
    {
        if (CharacterTrainingManager.pInstance == null)
        {
            return;
        }
        if (IsTitanNext)
        {
            CharacterTrainingManager.pInstance.pDisableEvolveButtons = true;
            CharacterTrainingManager.pInstance.pDisableTrainButtons = true;
        }
        SetScreenInteractive(isInteractive: false);
        CharacterTrainingManager.pInstance.LoadUI(CharacterTab.GENERAL, item, OnDetailsLoaded);
    }

    /// <summary>Keeps the screen disabled while the details are open; they enable it when they close.</summary>
    private void OnDetailsLoaded(UICharacterDetails? details)
    {
        if (details == null)
        {
            SetInteractive();
        }
        else if (mUIInventory != null)
        {
            mUIInventory.ContinueTutorials();
        }
    }

    private void ShowParty()
    {
        if (mUIInventory != null)
        {
            mUIInventory.SetupParty(pPartySlots);
        }
    }

    private void SetScreenInteractive(bool isInteractive)
    {
        if (mUIInventory != null)
        {
            mUIInventory.pState = isInteractive ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
        }
    }

    private void ShowSellInfo(bool isSelling, int count, int value)
    {
        if (mUIInventory != null)
        {
            mUIInventory.UpdateSellWidgets(isSelling, count, value);
            mUIInventory.SetEditButtonsVisibility(!isSelling);
        }
    }

    /// <summary>Clears the selection marks of all cards.</summary>
    private void ClearSellMarks()
    {
        if (mUIInventory != null)
        {
            mUIInventory._UICharactersMenu.UpdateSelectedState(inStatus: false);
        }
    }

    /// <summary>Fills the list of cards again in the current sort order.</summary>
    private void RefreshCards()
    {
        if (mUIInventory != null)
        {
            mUIInventory._UICharactersMenu.ShowMenuItems(mCurrentSorting);
        }
    }
}
