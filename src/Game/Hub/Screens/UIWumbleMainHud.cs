using System.Globalization;
using System.Linq;
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Shows the player's leader with its name, stars and energy, and the buttons for rewards, news and offers.</summary>
public partial class UIWumbleMainHud : UI
{
    private const string PUMP = "Pump";

    /// <summary>Parent of the figure.</summary>
    public UIWidget? _WumbleDisplayContainer;
    public UIWidget? _WumbleName;

    /// <summary>Shown as long as the player has no creature; the text below then replaces the name.</summary>
    public UIWidget? _Egg;
    public LocaleString _HatchText = new("Tap to hatch your egg");
    public UIWidget? _StarContainer;
    public UIWidget? _StarTemplate;
    public UIButton? _RewardButton;
    public UIWidget? _RewardCount;

    public UIButton? _NewsButton;

    /// <summary>Shows the number of unread news.</summary>
    public UIWidget? _NewsCount;

    /// <summary>Pulses while there are unread news.</summary>
    public GraphPlayer? _NewsIconAnimator;

    public UIButton? _LoginBonusButton;

    /// <summary>Shown while today's login bonus can be claimed.</summary>
    public UIWidget? _LoginBonusMark;

    /// <summary>Pulses while a reward can be claimed.</summary>
    public GraphPlayer? _RewardChestAnimator;

    private static UserItemData? pLeader => CharacterInventoryManager.pInstance == null ? null : CharacterInventoryManager.pInstance.pLeaderInParty;

    /// <summary>Shows the current values and subscribes to their changes.</summary>
    public void Init()
    {
        StartEnergyDisplay();
        StartTokenDisplay();
        RedeemableAchievements.OnGetAchievmentStatus += RewardCountUpdate;
        UINews.OnExit += NewsCountUpdate;
        UINewsMessagePopup.OnExit += NewsCountUpdate;
        NewsCountUpdate();
        ShowLeader();
        StartRoutine(WatchRewards());
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopEnergyDisplay();
        StopTokenDisplay();
        RedeemableAchievements.OnGetAchievmentStatus -= RewardCountUpdate;
        UINews.OnExit -= NewsCountUpdate;
        UINewsMessagePopup.OnExit -= NewsCountUpdate;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _FeedButton)
        {
            Feed();
        }
        else if (widget == _RewardButton)
        {
            StateManager.pInstance!.SetState(HubState.REWARDS);
        }
        else if (widget == _NewsButton)
        {
            UINews.Show();
        }
        else if (widget == _LoginBonusButton)
        {
            UIDailyBonus.Show(true);
        }
        else if (widget == _OffersButton)
        {
            UILimitedTimeSales.Show();
        }
        else if (widget == _NextOffer && widget.pData is PromoPackage offer)
        {
            UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(offer);
        }
        else if (widget == _WumbleDisplayContainer || widget == _WumbleName)
        {
            OpenWardrobe();
        }
    }

    /// <summary>Opens the wardrobe, or the creation of a creature if the player has none.</summary>
    private static void OpenWardrobe()
    {
        StateManager hub = StateManager.pInstance!;
        if (CustomizationManager.pHasCreature)
        {
            hub.SetState(HubState.CUSTOMIZATION, pLeader, HubState.MAIN);
        }
        else
        {
            hub.SetState(HubState.CREATION, CustomizationManager.pIsFirstCreationNext, HubState.MAIN);
        }
    }

    private void ShowLeader()
    {
        if (pLeader is not { } leader || CharacterData.GetDataForInventoryItem(leader) is not { } character)
        {
            SetVisible(_Egg, !CustomizationManager.pHasCreature);
            SetText(_WumbleName, CustomizationManager.pHasCreature ? "" : _HatchText.GetLocalizedString());
            return;
        }
        GameFlow.HubPictures.KeepClothes(CustomizationManager.GetEquippedItems(leader) ?? []);
        if (_WumbleDisplayContainer != null)
        {
            UIWumbleDisplay.Load(static (_, _) => { }, _WumbleDisplayContainer, leader, showNonParts: true);
        }
        SetText(_WumbleName, character.pName);
        StarRow.Show(_StarContainer, _StarTemplate, (int)character.pStarLevel, (int)character.pStarLevel);
    }

    /// <summary>Updates rewards and offers every second, because both depend on the time.</summary>
    private IEnumerator WatchRewards()
    {
        while (true)
        {
            RewardCountUpdate();
            OfferCountUpdate();
            yield return Wait.Seconds(1f);
        }
    }

    /// <summary>Shows a number if it is above 0, and lets its icon pulse.</summary>
    private static void ShowCount(int count, UIWidget? text, GraphPlayer? animator)
    {
        SetText(text, count.ToString(CultureInfo.InvariantCulture), count > 0);
        if (animator != null)
        {
            animator.SetBool(PUMP, count > 0);
        }
    }

    private void NewsCountUpdate() => ShowCount(GameData.GetNews().Count(static message => message.IsUnread()), _NewsCount, _NewsIconAnimator);

    private void RewardCountUpdate()
    {
        ShowCount(RewardManager.pInstance == null ? 0 : RewardManager.pInstance.GetClaimableRewardsCount(), _RewardCount, _RewardChestAnimator);
        // Without the downloaded file there are no days to show.
        SetVisible(_LoginBonusButton, DailyBonusAndPromo.pInstance?.BonusData.Count > 0);
        // Updates the day, because a new one may have begun.
        DailyBonusAndPromo.pInstance?.GetDayCount();
        SetVisible(_LoginBonusMark, DailyBonusAndPromo.pInstance?.GetBonusInfoForToday() is not null);
    }
}
