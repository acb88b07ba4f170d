/*
 * Reports the result of a fight in one of two layouts: the rewards of a newly reached tier, or the
 * wins still missing for the next one. ShowSoloTitanEventRewardPopUp loads the screen and passes
 * its arguments to Init, which picks the layout and fills the texts. For a new tier, ShowRewards
 * copies the slots of the tier widget that the open ladder screen holds in
 * pCurrentClaimableWidget, so that screen must still exist.
 */
using System.Globalization;
using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells the player after a fight which rewards were won, or how many wins are still needed.</summary>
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
    public LocaleString _ReachedTopTierText =
        new("[Review] You have claimed all rewards from reward ladder.You can still fight the titan to raise leaderborad ranking");

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>Opens the popup. It only informs the player, so nothing has to be done if it can't be opened.</summary>
    public static void ShowSoloTitanEventRewardPopUp(bool tierUpdate, BossEvent.EventReward claimReward, float killsRequired, int nextTierIndex) =>
        ScreenRequest.For<UISoloTitanEventRewardsPopUp>(
            _SoloTitanEventRewardPopUpPath,
            popUp => popUp.Init(tierUpdate, claimReward, killsRequired, nextTierIndex),
            onGivenUp: RetryDialog.JustClose).Send();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // Not joined to the next check by an else, because this button must also close the popup.
        // If the event has ended meanwhile, GoToBattle shows that message instead.
        if (widget == _BtnGoToEvent)
        {
            UISoloTitanEventMain.GoToBattle();
        }
        if (widget == _BackButton || widget == _BtnOk || widget == _BtnTierRewardOk || widget == _BtnGoToEvent)
        {
            Dismiss();
        }
    }

    private void Init(bool isTierNew, BossEvent.EventReward reward, float missingKills, int nextTierIndex)
    {
        SetExclusive();
        _TierUpdateWidget.pVisible = isTierNew;
        _NoTierUpdateWidget.pVisible = !isTierNew;
        // Inactive buttons take up no space, so the others stay in the middle.
        _BtnOk.Owner.IsActive = !isTierNew;
        _BtnTierRewardOk.Owner.IsActive = isTierNew;
        _BtnGoToEvent.Owner.IsActive = pEvents.CanFightTitan();
        if (isTierNew)
        {
            ShowRewards(reward);
        }
        else
        {
            SetText(_DescriptionWidget, GetNextTierText(missingKills, nextTierIndex));
        }
        // Filled in both layouts. The ladder passes the reached tier if it is new and otherwise
        // the next tier, so without a new tier these are the amounts still to be won.
        SetText(_XPWidget, $"XP:{reward._RewardXP}");
        SetText(_CoinsWidget, $"Coins:{reward._Coins}");
    }

    private void ShowRewards(BossEvent.EventReward reward)
    {
        var ladder = Finder.OfType<UISoloTitanEventRewards>();
        // Without the ladder screen or a newly completed tier there is nothing to copy, and the
        // popup shows its texts only.
        List<UISoloTitanEventRewardItem> wonRewards = ladder == null || ladder.pCurrentClaimableWidget == null
            ? []
            : ladder.pCurrentClaimableWidget._TierReward;
        // Zip pairs the slots by position and stops at the shorter list: with 3 slots here and 5
        // in the tier, the first 3 are shown.
        foreach ((UISoloTitanEventRewardItem shown, UISoloTitanEventRewardItem source) in _ClaimReward.Zip(wonRewards))
        {
            // The tier fills its slots from load callbacks. One that is still inactive or has no
            // image is passed over, and the slot here stays as it was.
            if (source.Owner.IsActive && source.pSprite != null)
            {
                shown.Show(source);
            }
        }
        SetText(_DescriptionWidget, "");
        SetText(_TierRewardsWidget, pEvents.GetEventTierCategoryName(reward.Tier) + " tier rewards");
    }

    private string GetNextTierText(float missingKills, int nextTierIndex)
    {
        // Checked first, because at the top of the ladder there is no further tier to name.
        if (pEvents.IsMaxKillsReached())
        {
            return _ReachedTopTierText.GetLocalizedString();
        }
        // An index outside the ladder gives null, and {Y} then becomes empty text.
        BossEvent.EventReward? nextTier = pEvents.pParticipatedBossBattleEvent?.pRewardLadder.ElementAtOrDefault(nextTierIndex);
        return _KillsRequiredText.GetLocalizedString()
            .Replace("{X}", missingKills.ToString(CultureInfo.InvariantCulture))
            .Replace("{Y}", nextTier is null ? "" : pEvents.GetEventTierCategoryName(nextTier.Tier));
    }
}
