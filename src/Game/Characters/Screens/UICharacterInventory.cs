using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// The team screen: the party with its power, size and energy, and the player's characters below. It only reports clicks; <see
/// cref="CharacterInventoryManager"/> tells it what to show. It can also be part of another screen.
/// </summary>
public partial class UICharacterInventory : UI
{
    public UIDropDown? _DropDownUI;
    public SceneObject? _PartyContainer;

    /// <summary>Slots of the party, the leader's first.</summary>
    public List<UiCardThumbnail> _PartyCards = [];

    public SceneObject? _EditPartyContainer;

    /// <summary>The same slots while the party is being edited.</summary>
    public List<UiCardThumbnail> _EditPartyCards = [];

    public SceneObject? _LeadersBtnContainer;
    public SceneObject? _LeadersContainer;
    public SceneObject? _SellContainer;
    public UIWidget? _PowerWidget;
    public UIWidget? _EditPowerWidget;
    /// <summary>Starts to edit the party, or stops without saving.</summary>
    public UIWidget? _EditPartyBtn;

    public Sprite? _EditSign;
    public Sprite? _StopEditingSign;

    /// <summary>Saves the edited party.</summary>
    public UIWidget? _ReadyPartyBtn;

    public UIWidget? _SizeWidget;
    public UIWidget? _EditSizeWidget;
    public UIWidget? _LeadersBtn;

    /// <summary>Saves the chosen leader.</summary>
    public UIWidget? _LeadersReadyBtn;

    public UICharactersMenu _UICharactersMenu;
    public UICharactersMenu _LeadersMenu;

    private const string LEADER_CARD = "LeaderCard";
    private const string MEMBER_CARD = "QuellaranCard";
    private const string EMPTY_HINT = "HeroText";
    private const string SIZE_ANIMATION = "PartySize";
    private const string FULL_ANIMATION = "PartyFull";
    private const string PUMP_ANIMATION = "Pump";

    /// <summary>The power of the party that was shown last.</summary>
    public static int mPartyPower { get; private set; }

    /// <summary>Power of that party's ally.</summary>
    public static int mFriendPower { get; private set; }

    /// <summary>Whether the screen is shown before a battle. The player's characters are then listed only while the party is being edited.</summary>
    public static bool IsBeforeBattle =>
        StateManager.pInstance != null && StateManager.pInstance.pState is HubState.PRE_BATTLE or HubState.SOLO_TITAN_PRE_BATTLE;

    /// <summary>Ally that joins the party in the next battle.</summary>
    public CharacterData? pAllyCharacter { get; set; }

    private static bool IsTitanMode => Battles.GameManager.pGameMode == Battles.GameMode.SOLO_TITAN;

    private static CharacterInventoryManager pManager => CharacterInventoryManager.pInstance!;

    public static void ResetPartyPower() => (mPartyPower, mFriendPower) = (0, 0);

    /// <summary>Shows the saved party and the player's characters.</summary>
    public void Setup()
    {
        UpdateContainersStatus(IsBeforeBattle);
        SetupSorting();
        if (!IsBeforeBattle)
        {
            _UICharactersMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        }
        SetupPartyTabs(pManager.GetNumberOfParties());
        SetPartyContainerStatus(inEdit: false);
        SetEnergyWigetVisibility(inStatus: true);
        SetupParty(IsTitanMode ? pManager.GetSoloTitanParty() : pManager.GetPartySelected(pManager.GetActivePartyIndex()));
    }

    /// <summary>Shows the button for leaders before a battle, otherwise the player's characters.</summary>
    public void UpdateContainersStatus(bool inPrebattleStatus)
    {
        SetActive(_LeadersBtnContainer, inPrebattleStatus);
        SetActive(_DropDownUI, !inPrebattleStatus);
        SetActive(_SellContainer, !inPrebattleStatus);
        SetActive(_UICharactersMenu, !inPrebattleStatus);
        SetLeaderButtonStatus(inPrebattleStatus);
    }

    public void SetPartyContainerStatus(bool inEdit)
    {
        SetActive(_PartyContainer, !inEdit);
        SetActive(_EditPartyContainer, inEdit);
        if (_EditPartyBtn is UIButton button)
        {
            button.pIconSprite = inEdit ? _StopEditingSign : _EditSign;
        }
        if (inEdit)
        {
            if (_ReadyPartyBtn != null && _ReadyPartyBtn.Owner.TryGet(out GraphPlayer? player))
            {
                player.SetBool(PUMP_ANIMATION, value: true);
            }
            DisablePartyTabs();
        }
        if (IsBeforeBattle)
        {
            UpdateContainersStatus(!inEdit);
        }
    }

    public void SetupParty(IReadOnlyList<UserItemData?> inParty)
    {
        Fill(_PartyCards, inParty, showSize: false);
        SetPower(inParty, _PowerWidget);
        SetSize(_SizeWidget);
    }

    public void SetupEditParty(IReadOnlyList<UserItemData?> inParty)
    {
        Fill(_EditPartyCards, inParty, showSize: true);
        _UICharactersMenu.ShowPartySize(enabled: true);
        SetPower(inParty, _EditPowerWidget);
        SetSize(_EditSizeWidget);
        ShowEditedLeaderEnergy();
    }

    /// <summary>Shows the power of a party together with its ally.</summary>
    public void SetPower(IReadOnlyList<UserItemData?> inParty, UIWidget? inPowerWidget)
    {
        mPartyPower =
            inParty.Sum(static member => member is { UserInventoryID: not 0 } ? CharacterData.GetDataForInventoryItem(member)?.GetTotalPower() ?? 0 : 0);
        mFriendPower = pAllyCharacter?.GetTotalPower() ?? 0;
        SetText(inPowerWidget, GameUtilities.FormatNumber(mPartyPower + mFriendPower));
    }

    /// <summary>Shows how much of the maximum party size is used.</summary>
    public void SetSize(UIWidget? inSizeWidget) =>
        SetText(inSizeWidget, $"{pManager.GetCurrentPartySize()}/{DataManager.pInstance.GetMaxPartySize()}");

    /// <summary>Shows that a character is too large for the party.</summary>
    public void PlaySizeAnimation(bool inEditState) => Play(inEditState ? _EditSizeWidget : _SizeWidget, SIZE_ANIMATION);

    /// <summary>Shows that the party has no free slot, whatever the size of its members.</summary>
    public void ShowPartyFull() => Play(_EditSizeWidget, FULL_ANIMATION);

    /// <summary>Shows the button that opens the list of leaders, or the one that saves the chosen leader.</summary>
    public void SetLeaderButtonStatus(bool inStatus)
    {
        SetActive(_LeadersBtn, inStatus);
        SetActive(_LeadersReadyBtn, !inStatus);
    }

    /// <summary>Opens or closes the list of leaders. While it is open, only the leader can be changed.</summary>
    public void SetLeaderContainerStatus(bool inStatus)
    {
        SetActive(_LeadersContainer, inStatus);
        if (inStatus)
        {
            _LeadersMenu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        }
        _LeadersMenu.ShowPartySize(inStatus);
        ShowLeaderSize(inStatus);
        SetPartyState(inStatus ? WidgetState.DISABLED : WidgetState.INTERACTIVE);
    }

    public void ShowLeaderSize(bool enabled)
    {
        if (_PartyCards is [var leader, ..])
        {
            leader.ShowPartySize(enabled);
        }
    }

    public void SetEditButtonsVisibility(bool inStatus) => SetVisible(_EditPartyBtn, inStatus);

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _EditPartyBtn)
        {
            OnHandleEditPartyClicked?.Invoke();
        }
        else if (widget == _ReadyPartyBtn)
        {
            OnHandleSavePartyClicked?.Invoke();
        }
        else if (widget == _SellBtn)
        {
            OnHandleSellClicked?.Invoke();
        }
        else if (widget == _CancelSellBtn)
        {
            OnHandleSellCanceled?.Invoke();
        }
        else if (widget.Name == LEADER_CARD || widget.Name.Contains(MEMBER_CARD, StringComparison.Ordinal))
        {
            HandleSlotClick(widget);
        }
        else if (widget.Name == PARTY_TAB)
        {
            OnHandlePartySelect?.Invoke((int)widget.pData!);
        }
        else if (widget == _LeadersBtn)
        {
            OnHandleViewLeadersClicked?.Invoke();
        }
        else if (widget == _LeadersReadyBtn)
        {
            OnHandleSaveLeaderParty?.Invoke();
        }
        else
        {
            OnHandleSortingSelected?.Invoke(widget.Name);
        }
    }

    private static void Play(UIWidget? widget, string animation)
    {
        if (widget != null && widget.Owner.TryGet(out GraphPlayer? player))
        {
            player.Play(animation);
        }
    }

    private static void Fill(List<UiCardThumbnail> slots, IReadOnlyList<UserItemData?> party, bool showSize)
    {
        for (int i = 0; i < slots.Count; i++)
        {
            UserItemData? member = i < party.Count && party[i] is { UserInventoryID: not 0 } entry ? entry : null;
            UiCardThumbnail slot = slots[i];
            WidgetState state = slot.pState;
            slot.ResetCardThumbnail();
            slot.pState = state;
            slot.Setup(member, loadIcon: true);
            slot.ShowPartySize(showSize && member is not null);
            SetVisible(slot.FindWidget(EMPTY_HINT), member is null);
        }
    }

    private void HandleSlotClick(UIWidget slot)
    {
        TrainingTutorialManager.PointAt(null);
        if (slot.pData is UserItemData member && OnItemSelected is not null)
        {
            OnItemSelected(member);
        }
        else
        {
            OnCardSelected?.Invoke(slot.Name);
        }
    }

    private void SetupSorting()
    {
        if (_DropDownUI == null)
        {
            return;
        }
        _DropDownUI.pEventTarget = pEventReceiver;
        _DropDownUI._Menu.ClearChildren();
        foreach (string sorting in Enum.GetNames<ItemSorting.SortingType>())
        {
            _DropDownUI._Menu.AddWidget(sorting)!.pText = sorting;
        }
    }

    /// <summary>Sets the state of the edit button and of all party slots except the leader's.</summary>
    private void SetPartyState(WidgetState state)
    {
        if (_EditPartyBtn != null)
        {
            _EditPartyBtn.pState = state;
        }
        foreach (UiCardThumbnail slot in _PartyCards.Skip(1))
        {
            slot.pState = state;
        }
    }
}
