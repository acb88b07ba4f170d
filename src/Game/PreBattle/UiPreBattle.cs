using System.Globalization;
using Brindlemoor.Battles;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// The screen before a battle, on which the player can change the party, choose an ally and select power-ups. It starts nothing
/// itself but raises events.
/// </summary>
public partial class UiPreBattle : UI
{
    public const string PATH = "RS_DATA/pfuiprebattle/PfUiPreBattle";
    private const string INVENTORY_PATH = "RS_DATA/pfuicharacterinventory/PfUICharacterInventory";
    private const string PROGRESSION_PATH = "RS_DATA/pfuiprebattleprogression/PfUiPreBattleProgression";

    public string _UICharacterInventoryPath = INVENTORY_PATH;
    public string _UIPreBattleProgressionPath = PROGRESSION_PATH;
    public UiPreBattleAlliesMenu _AlliesMenu;
    public UiPreBattlePowerUpsMenu _PowerupsMenu;

    /// <summary>The area around the open list of power-ups; a tap on it closes the list.</summary>
    public UIWidget _Outside;

    private ScreenRequest? mRequest;
    private UICharacterInventory? mUICharacterInventory;

    /// <summary>Whether the list of leaders is shown again when the list of power-ups closes.</summary>
    private bool mIsLeadersContainerActive;

    private int mShownPower = -1;

    public event Action? OnBackClicked;

    /// <summary>Raised with the selected ally, or null, and the selected power-ups.</summary>
    public event Action<CharacterData?, List<PowerUp>>? OnBattleClicked;

    public event Action? OnHandleBottomBarLoaded;

    public event Action? OnUICharacterInventoryLoaded;

    /// <summary>The bar with the buttons, or null until it is loaded.</summary>
    public UiPreBattleProgression? pProgression { get; private set; }

    private static CharacterInventoryManager? pParties => CharacterInventoryManager.pInstance;

    private static SelectedLevelInfo? pSelectedLevel => StateManager.FindParam<SelectedLevelInfo>();

    private static bool IsTitanNext => GameManager.pGameMode == GameMode.SOLO_TITAN;

    private bool IsChoosingLeader =>
        mUICharacterInventory != null && mUICharacterInventory._LeadersContainer != null && mUICharacterInventory._LeadersContainer.IsActive;

    /// <summary>Loads the screen and its parts before they are needed.</summary>
    public static void Preload() => Array.ForEach([PATH, INVENTORY_PATH, PROGRESSION_PATH], ResourceManager.KeepInScene);

    /// <summary>Loads the parts of the screen. If one fails to load, the player can retry or go back.</summary>
    public void Setup()
    {
        _AlliesMenu.SetMenu();
        mRequest = ScreenRequest.For<UICharacterInventory>(_UICharacterInventoryPath, OnCharacterInventoryLoaded, GoBack);
        mRequest.Send();
        StateManager.pInstance!.SetBottomActionBar(
            _UIPreBattleProgressionPath, (ui, _) => OnUIPreBattleProgressionLoaded(ui), onGivenUp: GoBack, showLoadingGear: true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateWidgetStates();
        ShowPower();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mRequest?.Cancel();
        if (pProgression != null)
        {
            pProgression.pEventReceiver.OnClick -= OnClick;
        }
        if (_PowerupsMenu.pVisible)
        {
            DeactivateTopHud(false);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (_PowerupsMenu.pVisible)
        {
            if (widget.pParentUI != _PowerupsMenu)
            {
                ClosePowerUps();
            }
        }
        else if (pProgression != null && widget.pParentUI == pProgression)
        {
            OnBarClick(widget);
        }
        else if (widget.pParentUI == _AlliesMenu)
        {
            OnAllyClick(widget);
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (widget == null)
        {
            return;
        }
        if (fromUI == _PowerupsMenu)
        {
            OnPowerUpSelected(widget);
        }
        else if (fromUI == _AlliesMenu)
        {
            OnAllySelected(widget);
        }
    }

    private static void DeactivateTopHud(bool isDeactivated)
    {
        if (StateManager.pInstance != null && StateManager.pInstance.pTopHud is UITopHud hud && hud != null)
        {
            hud.DeactivateButtons(isDeactivated);
        }
    }

    private void GoBack() => OnBackClicked?.Invoke();

    private void OnCharacterInventoryLoaded(UICharacterInventory inventory)
    {
        mUICharacterInventory = inventory;
        AddUI(inventory);
        inventory.Transform.SiblingIndex = 0;
        pParties!.SetupUI(inventory);
        UpdatePower();
        if ((CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)?.Length ?? 0) <= 1 && inventory._LeadersBtn != null)
        {
            inventory._LeadersBtn.pState = WidgetState.DISABLED;
        }
        OnUICharacterInventoryLoaded?.Invoke();
    }

    private void OnUIPreBattleProgressionLoaded(UI? instantiated)
    {
        pProgression = (UiPreBattleProgression)instantiated!;
        pProgression.pEventReceiver.OnClick += OnClick;
        if (pSelectedLevel?._Level is { } level)
        {
            pProgression.ShowLevel(level);
        }
        ShowTokens();
        PreparePowerUps();
        OnHandleBottomBarLoaded?.Invoke();
    }

    private void OnBarClick(UIWidget widget)
    {
        if (widget == pProgression!._BackButton)
        {
            if (pParties != null)
            {
                pParties.ResetUncompleteParty();
            }
            SaveSelectedPowerUps(GetSelectedPowerUps());
            GoBack();
        }
        else if (widget == pProgression._BattleButton)
        {
            List<PowerUp> powerUps = GetSelectedPowerUps();
            SaveSelectedPowerUps(powerUps);
            OnBattleClicked?.Invoke(pSelectedAlly, powerUps);
        }
        else if (widget is UiPreBattlePowerUpCard)
        {
            OpenPowerUps();
        }
    }

    /// <summary>Updates the party's power, which includes the ally.</summary>
    private void UpdatePower()
    {
        if (mUICharacterInventory != null && pParties != null)
        {
            mUICharacterInventory.pAllyCharacter = pSelectedAlly;
            mUICharacterInventory.SetPower(pParties.pCurrentParty, mUICharacterInventory._PowerWidget);
        }
    }

    /// <summary>
    /// Hides or disables what can't be used while the party or its leader is being changed. Called each frame, because such a change
    /// can begin and end in many ways.
    /// </summary>
    private void UpdateWidgetStates()
    {
        bool isEditing = pParties != null && pParties.pPartyEditStatus;
        _AlliesMenu.pVisible = !isEditing && !IsChoosingLeader && !_PowerupsMenu.pVisible;
        _Outside.pVisible = _PowerupsMenu.pVisible;
        if (pProgression != null)
        {
            pProgression._SelectedPowerUps.IsActive = !isEditing;
            pProgression._DoneButton.pVisible = _PowerupsMenu.pVisible;
            pProgression._BattleButton.pState = pParties != null && pParties.pIsPartyUnsaved ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
    }

    /// <summary>Shows the party's power beside the power that the level requires, also while the party is being changed.</summary>
    private void ShowPower()
    {
        int power = UICharacterInventory.mPartyPower + UICharacterInventory.mFriendPower;
        if (power != mShownPower && pProgression != null && mUICharacterInventory != null)
        {
            mShownPower = power;
            pProgression.ShowPower(power, pSelectedLevel?._Level?._PowerRequired ?? 0);
        }
    }

    /// <summary>Shows the tokens that a titan battle costs; an ally costs extra.</summary>
    private void ShowTokens()
    {
        if (IsTitanNext && pProgression != null && BossBattleManager.pInstance != null)
        {
            string cost = BossBattleManager.pInstance.pPlayTokensCost.ToString(CultureInfo.InvariantCulture);
            string friendCost = BossBattleManager.pInstance.pEventFriendTokensCost.ToString(CultureInfo.InvariantCulture);
            pProgression.ShowTokens(pSelectedAlly is null ? cost : cost + "+" + friendCost);
        }
    }
}
