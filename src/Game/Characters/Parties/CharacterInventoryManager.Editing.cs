namespace Brindlemoor.Characters;

// Editing of parties on the team screen.
public partial class CharacterInventoryManager
{
    public LocaleString _SizeTitleText = new("Selected Leader too big");
    public LocaleString _SizeDescriptionText = new("Selected Leader too big to fit current party. Do you want to proceed?");
    public LocaleString _SelectLeaderText = new("Please select a Leader");
    public LocaleString _SelectLeaderTitleText = new("Select Leader");

    private const string DIALOG = "PfUIGenericDB";

    /// <summary>Whether the list of leaders is open.</summary>
    private bool mViewingLeaders;

    /// <summary>Whether another leader was chosen in that list but is not saved yet.</summary>
    private bool mLeaderChanged;

    /// <summary>Number of the party that was active when the player opened the tab for a new one.</summary>
    private int mPartyBeforeNew = 1;

    public event Action? OnPartySaved;

    /// <summary>Whether the current party is being edited.</summary>
    public bool pPartyEditStatus { get; private set; }

    /// <summary>Whether the current party may differ from the saved one.</summary>
    public bool pIsPartyUnsaved => pPartyEditStatus || mLeaderChanged;

    /// <summary>Number of the party that becomes active when the current one is removed, or when the player doesn't create it after all.</summary>
    private int pPartyAfterRemoval => mParties.ContainsKey(mCurrentPartyIndex) ? Math.Max(mCurrentPartyIndex - 1, 1) : mPartyBeforeNew;

    /// <summary>Tells the player that a party needs a leader.</summary>
    public void AskForLeader() =>
        GameUtilities.ShowMessage(_SelectLeaderText.GetLocalizedString(), _SelectLeaderTitleText.GetLocalizedString());

    /// <summary>Stops editing and restores the saved party. A new party that is still empty is removed.</summary>
    public void ResetUncompleteParty()
    {
        if (!pPartyEditStatus)
        {
            return;
        }
        SetEditing(isEditing: false);
        if (LoadCurrentParty().Count == 0 && !IsTitanNext && mCurrentPartyIndex > 1)
        {
            UpdatePartyData(pPartyAfterRemoval, "");
        }
        else
        {
            ShowSavedParty();
        }
    }

    /// <summary>Starts to edit the party, or stops without saving.</summary>
    private void HandleOnEditParty()
    {
        if (pPartyEditStatus)
        {
            ResetUncompleteParty();
        }
        else
        {
            BeginEditing();
        }
    }

    private void BeginEditing()
    {
        LoadCurrentParty();
        SetEditing(isEditing: true);
        mUIInventory!.SetupEditParty(pPartySlots);
    }

    private void SetEditing(bool isEditing)
    {
        pPartyEditStatus = isEditing;
        if (mUIInventory == null)
        {
            return;
        }
        UICharactersMenu cards = mUIInventory._UICharactersMenu;
        mUIInventory.SetPartyContainerStatus(isEditing);
        mUIInventory.SetSellButtonVisibility(!isEditing);
        cards.UpdateWidgetState("", inForceEnable: true);
        cards.ShowPartySize(isEditing);
        if (IsBeforeBattle)
        {
            RefreshCards();
        }
        cards.UpdateSelectedState(isEditing, inCheckInCurrentParty: true);
    }

    /// <summary>Adds a character to the party, or removes it.</summary>
    private void ToggleMember(UserItemData item)
    {
        if (item.UserInventoryID <= 0)
        {
            return;
        }
        if (IsLeader(item))
        {
            if (mLeaderInParty == item)
            {
                pLeaderInParty = null;
            }
            else if (CanPlayerFitInPartyBySize(item, inUseLeader: false))
            {
                pLeaderInParty = item;
            }
            else
            {
                mUIInventory!.PlaySizeAnimation(inEditState: true);
                return;
            }
        }
        else if (!pQuellaranParty.Remove(item))
        {
            if (!CanPlayerFitInPartyBySize(item, inUseLeader: true))
            {
                mUIInventory!.PlaySizeAnimation(inEditState: true);
                return;
            }
            if (pQuellaranParty.Count >= _MaxNumberOfPlayersInParty - 1)
            {
                mUIInventory!.ShowPartyFull();
                return;
            }
            pQuellaranParty.Add(item);
        }
        mUIInventory!._UICharactersMenu.UpdateWidgetState("", inForceEnable: true);
        mUIInventory._UICharactersMenu.UpdateSelectedState(inStatus: true, inCheckInCurrentParty: true);
        mUIInventory.SetupEditParty(pPartySlots);
    }

    /// <summary>Called when an empty slot of the party was clicked. Enables only the cards that fit there.</summary>
    private void HandleOnCardSelected(string inCard)
    {
        if (pPartyEditStatus)
        {
            mUIInventory!._UICharactersMenu.UpdateWidgetState(inCard, inForceEnable: false);
            mUIInventory._UICharactersMenu.ShowPartySize(enabled: true);
        }
    }

    private void HandleOnSaveParty()
    {
        if (mLeaderInParty is not null)
        {
            if (IsTitanNext)
            {
                UpdateSoloTitanPartyData(GetCurrentPartyString());
            }
            else
            {
                UpdatePartyData(mCurrentPartyIndex, GetCurrentPartyString());
            }
            return;
        }
        if (IsTitanNext || pQuellaranParty.Count > 0)
        {
            AskForLeader();
            return;
        }
        if (GetNumberOfParties() == 1 && mCurrentPartyIndex == 1)
        {
            // The only party cannot be removed; the saved one is shown again.
            AskForLeader();
        }
        UpdatePartyData(pPartyAfterRemoval, "");
    }

    /// <summary>Saves the active party, or removes it if <paramref name="party"/> is empty. Then shows the party with the given number.</summary>
    private void UpdatePartyData(int number, string party)
    {
        SetEditing(isEditing: false);
        UpdateAllPartiesData(party);
        PlayerPairData.pPairData?.SetValue(_ActivePartyIndex, Text(number));
        mCurrentPartyIndex = number;
        FinishSaving();
    }

    private void UpdateSoloTitanPartyData(string party)
    {
        SetEditing(isEditing: false);
        UpdateSoloTitanPartyPairData(party);
        FinishSaving();
    }

    private void FinishSaving()
    {
        LoadAllParties();
        ShowSavedParty();
        SavePairData();
        OnPartySaved?.Invoke();
    }

    /// <summary>Shows the current party and enables the tabs of the others.</summary>
    private void ShowSavedParty()
    {
        if (mUIInventory != null)
        {
            mUIInventory.SetupPartyTabs(GetNumberOfParties());
            ShowParty();
            mUIInventory._UICharactersMenu.UpdateSelectedState(inStatus: false, inCheckInCurrentParty: true);
        }
    }

    private void HandleOnPartySelected(int number)
    {
        if (pPartyEditStatus)
        {
            return;
        }
        // There is only one party for titan battles.
        bool canChoose = !mLeaderChanged && !IsTitanNext;
        if (canChoose && number <= GetNumberOfParties())
        {
            SetActivePartyIndex(number);
            SavePairData();
            ShowSavedParty();
        }
        else if (canChoose && !pSelling && !mViewingLeaders)
        {
            mPartyBeforeNew = mCurrentPartyIndex;
            SetActivePartyIndex(number);
            BeginEditing();
            mUIInventory!.CreateNewParty();
            OnHandleTabClicked?.Invoke();
        }
        else
        {
            // The clicked tab has marked itself as active, so set up the tabs again.
            mUIInventory!.SetupPartyTabs(GetNumberOfParties());
        }
        if (mViewingLeaders)
        {
            mUIInventory!._LeadersMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        }
    }

    private void HandleOnViewLeadersClicked() => ShowLeaders(!mViewingLeaders);

    private void ShowLeaders(bool isShown)
    {
        mViewingLeaders = isShown;
        mUIInventory!.SetLeaderContainerStatus(isShown);
    }

    /// <summary>Sets the leader chosen in the list of leaders for the current party.</summary>
    private void ChooseLeader(UserItemData item)
    {
        if (!IsLeader(item) || item.UserInventoryID <= 0 || item == mLeaderInParty)
        {
            return;
        }
        if (!CanPlayerFitInPartyBySize(item, inUseLeader: false))
        {
            mUIInventory!.PlaySizeAnimation(inEditState: false);
            GameUtilities.DisplayGenericDB(
                DIALOG,
                _SizeDescriptionText.GetLocalizedString(),
                _SizeTitleText.GetLocalizedString(),
                Owner,
                null,
                nameof(ProceedToEditParty),
                GameUtilities.JUST_CLOSE);
            return;
        }
        mLeaderChanged = true;
        pLeaderInParty = item;
        ShowParty();
        mUIInventory!.SetLeaderButtonStatus(inStatus: false);
        mUIInventory.ShowLeaderSize(enabled: true);
        mUIInventory._LeadersMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.InitializeLeaderEnergyData(item);
        }
    }

    /// <summary>Starts to edit the party, so that the player can make room for a large leader. Called by name from the dialog.</summary>
    public void ProceedToEditParty()
    {
        if (mUIInventory != null && !pPartyEditStatus)
        {
            mLeaderChanged = false;
            ShowLeaders(isShown: false);
            BeginEditing();
        }
    }

    private void HandleOnSavePartyForLeaders()
    {
        mLeaderChanged = false;
        if (IsTitanNext)
        {
            UpdateSoloTitanPartyPairData(GetCurrentPartyString());
        }
        else
        {
            UpdateAllPartiesData(GetCurrentPartyString());
        }
        LoadAllParties();
        SavePairData();
        ShowLeaders(isShown: false);
        mUIInventory!.SetLeaderButtonStatus(inStatus: true);
    }
}
