using System.Globalization;
using System.Linq;
using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>What the hub tells of the player's leader: the figure, its name and stars, its energy, and what waits for the player.</summary>
public partial class UIWumbleMainHud : UI
{
    private const string PUMP = "Pump";

    /// <summary>Holds the figure.</summary>
    public UIWidget? _WumbleDisplayContainer;
    public UIWidget? _WumbleName;

    /// <summary>Lies there as long as nobody has hatched, and this stands in place of the name.</summary>
    public UIWidget? _Egg;
    public LocaleString _HatchText = new("Tap to hatch your egg");
    public UIWidget? _StarContainer;
    public UIWidget? _StarTemplate;
    public UIButton? _RewardButton;
    public UIWidget? _RewardCount;

    public UIButton? _NewsButton;

    /// <summary>Counts the news that were not read.</summary>
    public UIWidget? _NewsCount;

    /// <summary>Beats while there are such.</summary>
    public GraphPlayer? _NewsIconAnimator;

    public UIButton? _LoginBonusButton;

    /// <summary>Tells that today's bonus waits.</summary>
    public UIWidget? _LoginBonusMark;

    /// <summary>Beats while a reward waits.</summary>
    public GraphPlayer? _RewardChestAnimator;

    private static UserItemData? pLeader => CharacterInventoryManager.pInstance == null ? null : CharacterInventoryManager.pInstance.pLeaderInParty;

    /// <summary>Shows all of it, and from then on follows its changes.</summary>
    public void Init()
    {
        StartEnergy();
        StartTokens();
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
        EndEnergy();
        EndTokens();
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

    /// <summary>Where there is nobody to dress, the egg still has to hatch.</summary>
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
        if (_WumbleDisplayContainer != null)
        {
            UIWumbleDisplay.Load(static (_, _) => { }, _WumbleDisplayContainer, leader, showNonParts: true);
        }
        SetText(_WumbleName, character.pName);
        StarRow.Show(_StarContainer, _StarTemplate, (int)character.pStarLevel, (int)character.pStarLevel);
    }

    /// <summary>The chest and the missions open by the clock, each day brings its bonus, and offers begin and end.</summary>
    private IEnumerator WatchRewards()
    {
        while (true)
        {
            RewardCountUpdate();
            OfferCountUpdate();
            yield return Wait.Seconds(1f);
        }
    }

    /// <summary>Shows how many there are of something, if any, and lets its sign beat.</summary>
    private static void ShowCount(int count, UIWidget? text, GraphPlayer? sign)
    {
        SetText(text, count.ToString(CultureInfo.InvariantCulture), count > 0);
        if (sign != null)
        {
            sign.SetBool(PUMP, count > 0);
        }
    }

    private void NewsCountUpdate() => ShowCount(GameData.GetNews().Count(static message => message.IsUnread()), _NewsCount, _NewsIconAnimator);

    private void RewardCountUpdate()
    {
        ShowCount(RewardManager.pInstance == null ? 0 : RewardManager.pInstance.GetClaimableRewardsCount(), _RewardCount, _RewardChestAnimator);
        // Without the file that tells of the days there is nothing to see.
        SetVisible(_LoginBonusButton, DailyBonusAndPromo.pInstance?.BonusData.Count > 0);
        // A new day may have begun.
        DailyBonusAndPromo.pInstance?.GetDayCount();
        SetVisible(_LoginBonusMark, DailyBonusAndPromo.pInstance?.GetBonusInfoForToday() is not null);
    }
}
