using Brindlemoor.Battles;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>A popup in which the player feeds a leader to restore its energy. Without food it leads to the store.</summary>
public partial class UIPetFeedPopup : UI
{
    public UIMenu _Menu;
    public UIButton _FeedBtn;
    public UIButton _CloseBtn;
    public UIWidget? _TitleWidget;
    public UIFigure _IconWidget;
    public UIProgressBar _EnergyProgressBar;
    public LocaleString _TitleText = new("Feed food for more energy?");
    public LocaleString _InsufficientFoodDBText = new("[REVIEW] Are you sure want to purchase from store?");

    private const string PATH = "RS_DATA/pfuipetfeedpopup/PfUIPetFeedPopup";

    /// <summary>Leader that is being fed.</summary>
    private UserItemData? mCurrentCharacter;

    /// <summary>Called once when the popup closes.</summary>
    public Action? OnFeedPopupClosed { get; set; }

    /// <summary>Opens the pop-up for the leader of the active party.</summary>
    public static void ShowFeedPopup() => ShowFeedPopup(null, null);

    /// <param name="OnFeedPopupLoaded">Receives the popup, or null if it could not be loaded and the player does not want to wait any longer.</param>
    /// <param name="inUserItemData">Leader to feed; null uses the leader of the active party.</param>
    public static void ShowFeedPopup(Action<UIPetFeedPopup?>? OnFeedPopupLoaded, UserItemData? inUserItemData) =>
        ScreenRequest.For<UIPetFeedPopup>(
            PATH,
            popup =>
            {
                popup.Open(inUserItemData);
                OnFeedPopupLoaded?.Invoke(popup);
            },
            onGivenUp: () =>
            {
                VlxDebug.LogError("Could not load PfUiFeedPopup! from ShowFeedPopup()");
                OnFeedPopupLoaded?.Invoke(null);
            }).Send();

    public void Open(UserItemData? leader)
    {
        mCurrentCharacter = leader ?? (CharacterInventoryManager.pInstance == null ? null : CharacterInventoryManager.pInstance.pLeaderInParty);
        if (CharacterData.GetDataForInventoryItem(mCurrentCharacter) is { } character)
        {
            _IconWidget.ShowFigure(character, _IconWidget.pSize);
        }
        if (leader is not null && EnergyManager.pInstance != null)
        {
            // The given leader is fed, not the leader of the active party.
            EnergyManager.pInstance.InitializeLeaderEnergyData(leader);
        }
        SetExclusive();
        PopulateMenu();
        UpdateEnergy();
    }

    /// <summary>Opens the store at the food.</summary>
    public void GoToStore()
    {
        StoreLoader.OnStoreLoaded += OnStoreLoaded;
        StateManager.pInstance!.SetState(HubState.STORE, "PowerUps", "Food");
        Close();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _FeedBtn.pState = WidgetState.DISABLED;
        SetText(_TitleWidget, _TitleText.GetLocalizedString());
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate += ShowEnergy;
        }
        UpdateEnergy();
    }

    protected override void OnDisabled()
    {
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.OnEnergyUpdate -= ShowEnergy;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _CloseBtn)
        {
            Close();
        }
        else if (widget == _FeedBtn)
        {
            Feed();
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        UpdateEnergy();
    }

    /// <summary>Closes the character's details when the store has opened.</summary>
    private static void OnStoreLoaded(ResourceLoadEvent inEvent, UIStore? store)
    {
        if (inEvent.IsFinal())
        {
            StoreLoader.OnStoreLoaded -= OnStoreLoaded;
            if (inEvent == ResourceLoadEvent.COMPLETE && CharacterTrainingManager.pInstance != null)
            {
                CharacterTrainingManager.pInstance.OnHandleClose();
            }
        }
    }

    private static void UpdateEnergy()
    {
        if (EnergyManager.pInstance != null)
        {
            EnergyManager.pInstance.UpdateUI();
        }
    }

    private void ShowEnergy(int current, int max)
    {
        _EnergyProgressBar.ShowCount(current, max);
        _FeedBtn.pState = current < max && !pMustChoose ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
    }

    private void Close()
    {
        Dismiss();
        Action? callback = OnFeedPopupClosed;
        OnFeedPopupClosed = null;
        callback?.Invoke();
    }
}
