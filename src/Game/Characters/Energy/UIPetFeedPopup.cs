using Brindlemoor.Battles;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The player feeds a leader, which gives it energy back. Without food it leads to where food is sold.</summary>
public partial class UIPetFeedPopup : UI
{
    public UIMenu _Menu;
    public UIButton _FeedBtn;
    public UIButton _CloseBtn;
    public UIWidget? _TitleWidget;
    public UIFigure _IconWidget;
    public UIProgressBar _EnergyProgressBar;
    public LocaleString _TitleText = new("Feed food for more energy?");

    /// <summary>Why nothing can be fed.</summary>
    public LocaleString _FullText = new("Nobody is hungry now!");
    public LocaleString _InsufficientFoodDBText = new("[REVIEW] Are you sure want to purchase from store?");

    private const string PATH = "RS_DATA/pfuipetfeedpopup/PfUIPetFeedPopup";

    /// <summary>The leader that is fed.</summary>
    private UserItemData? mCurrentCharacter;

    /// <summary>Raised once, when the pop-up closes.</summary>
    public Action? OnFeedPopupClosed { get; set; }

    /// <summary>Opens the pop-up for the leader of the active party.</summary>
    public static void ShowFeedPopup() => ShowFeedPopup(null, null);

    /// <param name="OnFeedPopupLoaded">Gets the pop-up; none when it didn't come and the player doesn't want to wait any longer.</param>
    /// <param name="inUserItemData">The leader to feed; without one that of the active party.</param>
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
            // It is this leader who eats, not the one who is about to fight.
            EnergyManager.pInstance.InitializeLeaderEnergyData(leader);
        }
        SetExclusive();
        PopulateMenu();
        UpdateEnergy();
    }

    /// <summary>Leads to the shelf with food.</summary>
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

    /// <summary>The character's details make room for the store.</summary>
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
        bool isHungry = current < max;
        _FeedBtn.pState = isHungry && !pMustChoose ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        SetText(_TitleWidget, (isHungry ? _TitleText : _FullText).GetLocalizedString());
    }

    private void Close()
    {
        Dismiss();
        Action? closed = OnFeedPopupClosed;
        OnFeedPopupClosed = null;
        closed?.Invoke();
    }
}
