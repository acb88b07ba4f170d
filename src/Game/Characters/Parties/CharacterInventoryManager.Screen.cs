using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The team screen: it shows what this manager tells it, and reports every click.
public partial class CharacterInventoryManager
{
    public string _AssetPath = "RS_DATA/pfuicharacterinventory/PfUICharacterInventory";

    /// <summary>How many parties the player can keep.</summary>
    public int _MaxPartyCount = 5;

    private UICharacterInventory? mUIInventory;
    private ItemSorting.SortingType mCurrentSorting;

    /// <summary>The player has opened an empty place for another party.</summary>
    public event Action? OnHandleTabClicked;

    private static bool IsBeforeBattle => UICharacterInventory.IsBeforeBattle;

    /// <summary>Opens the screen as the hub's content.</summary>
    public void ShowUI() => StateManager.pInstance!.SetContent(_AssetPath, showLoadingGear: true, (ui, _) => SetupUI(ui));

    /// <summary>Takes a team screen over, also one that is part of another screen.</summary>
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

    /// <summary>Removes the screen, if it hasn't gone with another one already. What wasn't saved is forgotten.</summary>
    public void HideUI()
    {
        ResetUncompleteParty();
        if (mLeaderChanged)
        {
            mLeaderChanged = false;
            TakeCurrentParty();
            SetupLeaderForEnergy();
        }
        if (mUIInventory != null)
        {
            Destroy(mUIInventory.Owner);
        }
        mUIInventory = null;
        HandleOnSellCanceledClicked();
    }

    /// <summary>The player is back from the details.</summary>
    public void SetInteractive()
    {
        SetScreenInteractive(isInteractive: true);
        if (mUIInventory != null)
        {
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

    /// <summary>A character looks different now, on its card and in its party, or has gone from both; parties may have gone, too.</summary>
    public void OnHandleCharacterUpgraded()
    {
        if (CommonInventoryData.pIsReady && !CommonInventoryData.pHasFailed)
        {
            pQuellaranParty.RemoveAll(static member => FindHeld(member.UserInventoryID) is null);
        }
        RefillCards();
        ShowParty();
        if (mUIInventory == null)
        {
            return;
        }
        if (pPartyEditStatus)
        {
            mUIInventory.SetupEditParty(pPlaces);
        }
        else
        {
            mUIInventory.SetupPartyTabs(GetNumberOfParties());
        }
    }

    /// <summary>Sorts the cards as one of the names of <see cref="ItemSorting.SortingType"/> says.</summary>
    public void HandleOnSortingSelected(string inName)
    {
        if (mUIInventory != null && inName != mCurrentSorting.ToString() && Enum.TryParse(inName, out ItemSorting.SortingType sorting) && Enum.IsDefined(sorting))
        {
            mCurrentSorting = sorting;
            mUIInventory._UICharactersMenu.PopulateMenu(sorting);
            mUIInventory._UICharactersMenu.ShowTop();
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

    /// <summary>A card was clicked, in a list or in the party. What that means depends on what the player is doing.</summary>
    private void HandleOnMenuItemSelected(UserItemData inItem)
    {
        if (pPartyEditStatus)
        {
            ChangeMember(inItem);
        }
        else if (pSelling)
        {
            if (ToggleSellItem(inItem) && mUIInventory != null)
            {
                mUIInventory._UICharactersMenu.SetSelectedState(inUpdateSelectedStatus: true, IsSelectedToSell(inItem), inUpdateInPartyStatus: false, inParty: false);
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

    /// <summary>While the details are open, the screen rests; they wake it when they close.</summary>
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
            mUIInventory.SetupParty(pPlaces);
        }
    }

    partial void SetScreenInteractive(bool isInteractive)
    {
        if (mUIInventory != null)
        {
            mUIInventory.pState = isInteractive ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
        }
    }

    partial void ShowSellInfo(bool isSelling, int count, int value)
    {
        if (mUIInventory != null)
        {
            mUIInventory.UpdateSellWidgets(isSelling, count, value);
            mUIInventory.SetEditButtonsVisibility(!isSelling);
        }
    }

    partial void ShowSellMarks(bool isSelling)
    {
        if (mUIInventory != null)
        {
            mUIInventory._UICharactersMenu.UpdateSelectedState(inStatus: false);
        }
    }

    partial void RefillCards()
    {
        if (mUIInventory != null)
        {
            mUIInventory._UICharactersMenu.ShowMenuItems(mCurrentSorting);
        }
    }
}
