namespace Brindlemoor.Characters;

// Putting a party together on the team screen.
public partial class CharacterInventoryManager
{
    public LocaleString _SizeTitleText = new("Selected Leader too big");
    public LocaleString _SizeDescriptionText = new("Selected Leader too big to fit current party. Do you want to proceed?");
    public LocaleString _SelectLeaderText = new("Please select a Leader");
    public LocaleString _SelectLeaderTitleText = new("Select Leader");

    private const string DIALOG = "PfUIGenericDB";

    /// <summary>The list of leaders is open.</summary>
    private bool mViewingLeaders;

    /// <summary>A leader was picked there and not saved yet.</summary>
    private bool mLeaderChanged;

    public event Action? OnPartySaved;

    /// <summary>The party in hand is being changed.</summary>
    public bool pPartyEditStatus { get; private set; }

    /// <summary>The party in hand is not the one that was saved.</summary>
    public bool pIsPartyUnsaved => pPartyEditStatus || mLeaderChanged;

    /// <summary>Tells that a party needs a leader.</summary>
    public void AskForLeader() =>
        GameUtilities.ShowMessage(_SelectLeaderText.GetLocalizedString(), _SelectLeaderTitleText.GetLocalizedString());

    /// <summary>The player leaves while a party is being put together: it stays as it was saved, and a new one that is still empty is forgotten.</summary>
    public void ResetUncompleteParty()
    {
        if (!pPartyEditStatus)
        {
            return;
        }
        SetEditing(isEditing: false);
        if (TakeCurrentParty().Count == 0 && !IsTitanNext && mCurrentPartyIndex > 1)
        {
            UpdatePartyData(mCurrentPartyIndex - 1, "");
        }
        else
        {
            ShowSavedParty();
        }
    }

    /// <summary>Begins to change the party, or stops without keeping the changes.</summary>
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
        TakeCurrentParty();
        SetEditing(isEditing: true);
        mUIInventory!.SetupEditParty(pPlaces);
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
            RefillCards();
        }
        cards.UpdateSelectedState(isEditing, inCheckInCurrentParty: true);
    }

    /// <summary>Puts a character into the party, or takes it out.</summary>
    private void ChangeMember(UserItemData item)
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
        mUIInventory.SetupEditParty(pPlaces);
    }

    /// <summary>An empty place was clicked: the cards that may go there can be pressed.</summary>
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
            // The only party isn't given up: it comes back as it was saved.
            AskForLeader();
        }
        UpdatePartyData(Math.Max(mCurrentPartyIndex - 1, 1), "");
    }

    /// <summary>Keeps the active party, or with an empty text removes it, and shows the one of a number.</summary>
    private void UpdatePartyData(int number, string party)
    {
        SetEditing(isEditing: false);
        UpdateAllPartiesData(party);
        PlayerPairData.pPairData?.SetValue(_ActivePartyIndex, Text(number));
        mCurrentPartyIndex = number;
        AfterSaving();
    }

    private void UpdateSoloTitanPartyData(string party)
    {
        SetEditing(isEditing: false);
        UpdateSoloTitanPartyPairData(party);
        AfterSaving();
    }

    private void AfterSaving()
    {
        LoadAllParties();
        ShowSavedParty();
        SavePairData();
        OnPartySaved?.Invoke();
    }

    /// <summary>Shows the party that has come into the hand; the others can be chosen.</summary>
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
        // Against titans there is no choice of parties.
        bool canChoose = !mLeaderChanged && !IsTitanNext;
        if (canChoose && number <= GetNumberOfParties())
        {
            SetActivePartyIndex(number);
            SavePairData();
            ShowSavedParty();
        }
        else if (canChoose && !pSelling && !mViewingLeaders)
        {
            SetActivePartyIndex(number);
            BeginEditing();
            mUIInventory!.CreateNewParty();
            OnHandleTabClicked?.Invoke();
        }
        else
        {
            // The tab that was clicked has marked itself.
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

    /// <summary>Another leader for the party in hand, picked in the list of leaders.</summary>
    private void ChooseLeader(UserItemData item)
    {
        if (!IsLeader(item) || item.UserInventoryID <= 0 || item == mLeaderInParty)
        {
            return;
        }
        if (!CanPlayerFitInPartyBySize(item, inUseLeader: false))
        {
            mUIInventory!.PlaySizeAnimation(inEditState: false);
            GameUtilities.DisplayGenericDB(DIALOG, _SizeDescriptionText.GetLocalizedString(), _SizeTitleText.GetLocalizedString(), Owner, null, nameof(ProceedToEditParty), "OnNo");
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

    /// <summary>The player makes room for a big leader; called by the question's button.</summary>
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
