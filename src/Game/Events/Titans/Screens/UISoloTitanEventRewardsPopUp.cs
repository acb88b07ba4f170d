using System.Globalization;
using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells after a fight which rewards it has brought, or how many wins they are away.</summary>
public class UISoloTitanEventRewardsPopUp : UI
{
    public const string _SoloTitanEventRewardPopUpPath = "RS_DATA/pfuisoloeventrewardpopup/PfUISoloEventRewardPopUp";

    public UIWidget _TierUpdateWidget;
    public UIWidget _NoTierUpdateWidget;
    public List<UISoloTitanEventRewardItem> _ClaimReward = [];
    public UIWidget? _XPWidget;
    public UIWidget? _CoinsWidget;
    public UIWidget _BtnOk;
    public UIWidget _BtnGoToEvent;
    public UIWidget _BtnTierRewardOk;
    public UIWidget? _DescriptionWidget;
    public UIWidget? _TierRewardsWidget;

    /// <summary>{X} is the number of wins, {Y} the tier.</summary>
    public LocaleString _KillsRequiredText = new("[Review] Get {X} more wins to reach {Y} tier and get Tier rewards!");
    public LocaleString _ReachedTopTierText = new("[Review] You have claimed all rewards from reward ladder.You can still fight the titan to raise leaderborad ranking");

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>Without the pop-up the player misses only the news.</summary>
    public static void ShowSoloTitanEventRewardPopUp(bool tierUpdate, BossEvent.EventReward claimReward, float killsRequired, int nextTierIndex) =>
        ScreenRequest.For<UISoloTitanEventRewardsPopUp>(_SoloTitanEventRewardPopUpPath, popUp => popUp.Init(tierUpdate, claimReward, killsRequired, nextTierIndex), onGivenUp: static () => { }).Send();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnGoToEvent)
        {
            UISoloTitanEventMain.GoToBattle();
        }
        if (widget == _BackButton || widget == _BtnOk || widget == _BtnTierRewardOk || widget == _BtnGoToEvent)
        {
            Dismiss();
        }
    }

    private void Init(bool isTierNew, BossEvent.EventReward reward, float missing, int next)
    {
        SetExclusive();
        _TierUpdateWidget.pVisible = isTierNew;
        _NoTierUpdateWidget.pVisible = !isTierNew;
        if (isTierNew)
        {
            ShowRewards(reward);
        }
        else
        {
            _BtnGoToEvent.pVisible = pEvents.IsParticipatedSoloTitanEventActive();
            SetText(_DescriptionWidget, TellNext(missing, next));
        }
        SetText(_XPWidget, $"XP:{reward._RewardXP}");
        SetText(_CoinsWidget, $"Coins:{reward._Coins}");
    }

    private void ShowRewards(BossEvent.EventReward reward)
    {
        var ladder = Finder.OfType<UISoloTitanEventRewards>();
        List<UISoloTitanEventRewardItem> won = ladder == null || ladder.pCurrentClaimableWidget == null ? [] : ladder.pCurrentClaimableWidget._TierReward;
        foreach ((UISoloTitanEventRewardItem shown, UISoloTitanEventRewardItem source) in _ClaimReward.Zip(won).Where(static pair => pair.Second.Owner.IsActive && pair.Second.pSprite != null))
        {
            shown.Show(source);
        }
        SetText(_DescriptionWidget, "");
        SetText(_TierRewardsWidget, pEvents.GetEventTierCategoryName(reward.Tier) + " tier rewards");
    }

    private string TellNext(float missing, int next)
    {
        if (pEvents.IsMaxKillsReached())
        {
            return _ReachedTopTierText.GetLocalizedString();
        }
        BossEvent.EventReward? rung = pEvents.pParticipatedBossBattleEvent?.pRewardLadder.ElementAtOrDefault(next);
        return _KillsRequiredText.GetLocalizedString()
            .Replace("{X}", missing.ToString(CultureInfo.InvariantCulture))
            .Replace("{Y}", rung is null ? "" : pEvents.GetEventTierCategoryName(rung.Tier));
    }
}
