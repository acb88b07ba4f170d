using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The ladder of rewards, with the highest tier at the top. After a fight it also shows what the player has won.</summary>
public class UISoloTitanEventRewards : UICharacterBrowser
{
    public const string _SoloTitanEventRewardPath = "RS_DATA/pfuisolotitanrewardsladder/PfUISoloTitanRewardsLadder";

    private const float NEW_TIER_HIGHLIGHT_SECONDS = 2f;

    public UIMenu _UIMenu;
    public UISoloTitanRewardContainer _UISoloTitanContainer;
    public Color _CompletedTierColor = new(0.5f, 0.5f, 0.5f);
    public Color _OnTierChangeColor = new(0f, 1f, 0f);

    /// <summary>Whether the screen was opened after a fight.</summary>
    private bool mEventRewardsUpdated;
    /// <summary>Whether the player has reached a new tier since the ladder was last shown.</summary>
    private bool mTierUpdate;
    /// <summary>Number of ladder parts created so far; each stands for one kill.</summary>
    private int mLadderCount;
    private bool mIsReloadDue;

    /// <summary>The tier that the last fight has completed; null if there is none.</summary>
    public UISoloTitanRewardTier? pCurrentClaimableWidget { get; private set; }

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>Loads the rewards of all tiers, then shows them.</summary>
    public void Init()
    {
        mIsReloadDue = false;
        ShowGear(true);
        new BoxContents<int>(
            static (_, _) => { },
            isComplete =>
            {
                if (this == null)
                {
                    return;
                }
                ShowGear(false);
                if (isComplete)
                {
                    SetupReward();
                }
                else
                {
                    RetryDialog.Ask(Init, GoBack);
                }
            },
            opens: static item => item.IsBundleItem())
            .Search(pEvents.pParticipatedBossBattleEvent?.pRewardLadder.ConvertAll(static tier => (tier._RewardBundleID, 0)) ?? []);
    }

    public void SetupReward()
    {
        if (pEvents.pParticipatedBossBattleEvent?.pRewardLadder is not { Count: > 0 } ladder)
        {
            return;
        }
        int reachedIndex = pEvents.GetEventClaimTierIndex();
        int nextIndex = pEvents.GetEventNextTierReachedIndex();
        mTierUpdate = reachedIndex != pEvents.mLastClaimIndex;
        pEvents.mLastClaimIndex = reachedIndex;
        _UISoloTitanContainer.Show(
            pEvents.pBossEventProgress.KillCount,
            pEvents.GetEventTotalKills(),
            pEvents.GetKillsRequiredForNextTier(nextIndex),
            ladder[nextIndex]._KillRequired);

        _UIMenu.ClearChildren();
        mLadderCount = 0;
        pCurrentClaimableWidget = null;
        UISoloTitanRewardTier? currentTier = null;
        for (int index = ladder.Count - 1; index >= 0; index--)
        {
            var tier = (UISoloTitanRewardTier)_UIMenu.AddWidget(ladder[index].Tier.ToString())!;
            if (index == Math.Max(reachedIndex, 0))
            {
                currentTier = tier;
            }
            if (index == reachedIndex && mEventRewardsUpdated && mTierUpdate)
            {
                pCurrentClaimableWidget = tier;
                tier.Highlight(true, _OnTierChangeColor);
            }
            else if (index <= reachedIndex)
            {
                tier.pColor = _CompletedTierColor;
            }
            tier.SetUpTierWidget(ladder[index]);
            tier.ShowLadder(ladder[index]._KillRequired, ref mLadderCount);
        }
        _UIMenu.BringIntoView(currentTier);
        if (mEventRewardsUpdated)
        {
            StartRoutine(ShowPopUp(ladder[mTierUpdate ? Math.Max(reachedIndex, 0) : nextIndex], pEvents.GetKillsRequiredForNextTier(nextIndex), nextIndex));
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        mEventRewardsUpdated = StateManager.pInstance != null && StateManager.pInstance.GetCurrentStateParams() is [_, true, ..];
        Init();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (mIsReloadDue)
        {
            Init();
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (widget != null && widget.pData is CharacterData character)
        {
            ShowCharacter(character);
        }
    }

    /// <summary>Returns to the titan's tab. The ladder is loaded again the next time its tab is opened.</summary>
    private void GoBack()
    {
        mIsReloadDue = true;
        var summary = Finder.OfType<UISoloTitanEventSummary>();
        if (summary != null)
        {
            summary.SetContent(UISoloTitanEventSummary.SummaryTab.MAIN);
        }
    }

    /// <summary>Highlights a new tier for a moment, then opens the popup about it, or about the next tier if there is no new one.</summary>
    private IEnumerator ShowPopUp(BossEvent.EventReward reward, int missingKills, int nextIndex)
    {
        yield return Wait.Seconds(mTierUpdate ? NEW_TIER_HIGHLIGHT_SECONDS : NEW_TIER_HIGHLIGHT_SECONDS / 2f);
        if (pCurrentClaimableWidget != null)
        {
            pCurrentClaimableWidget.Highlight(false, _CompletedTierColor);
        }
        UISoloTitanEventRewardsPopUp.ShowSoloTitanEventRewardPopUp(mTierUpdate, reward, missingKills, nextIndex);
    }
}
