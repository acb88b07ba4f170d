using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The ladder of rewards, with the highest step at the top. After a fight it also shows what the fight has brought.</summary>
public class UISoloTitanEventRewards : UICharacterBrowser
{
    public const string _SoloTitanEventRewardPath = "RS_DATA/pfuisolotitanrewardsladder/PfUISoloTitanRewardsLadder";

    private const float SECONDS_FOR_A_NEW_TIER = 2f;

    public UIMenu _UIMenu;
    public UISoloTitanRewardContainer _UISoloTitanContainer;
    public Color _CompletedTierColor = new(0.5f, 0.5f, 0.5f);
    public Color _OnTierChangeColor = new(0f, 1f, 0f);

    private bool mEventRewardsUpdated;
    private bool mTierUpdate;
    private int mLadderCount;
    private bool mIsReloadDue;

    /// <summary>The step that the last fight has completed.</summary>
    public UISoloTitanRewardTier? pCurrentClaimableWidget { get; private set; }

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>Loads the rewards of all steps, then shows them.</summary>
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
            .Look(pEvents.pParticipatedBossBattleEvent?.pRewardLadder.ConvertAll(static tier => (tier._RewardBundleID, 0)) ?? []);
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
        _UISoloTitanContainer.Show(pEvents.pBossEventProgress.KillCount, pEvents.GetEventTotalKills(), pEvents.GetKillsRequiredForNextTier(nextIndex), ladder[nextIndex]._KillRequired);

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
        StartRoutine(AutoScrollLadderTo(currentTier!));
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

    /// <summary>Highlights a new step for a moment, then opens the popup about it, or about the next step if there is no new one.</summary>
    private IEnumerator ShowPopUp(BossEvent.EventReward reward, int missingKills, int nextIndex)
    {
        yield return Wait.Seconds(mTierUpdate ? SECONDS_FOR_A_NEW_TIER : SECONDS_FOR_A_NEW_TIER / 2f);
        if (pCurrentClaimableWidget != null)
        {
            pCurrentClaimableWidget.Highlight(false, _CompletedTierColor);
        }
        UISoloTitanEventRewardsPopUp.ShowSoloTitanEventRewardPopUp(mTierUpdate, reward, missingKills, nextIndex);
    }

    /// <summary>Scrolls a step to the middle of the view, as far as the ends of the ladder allow.</summary>
    private IEnumerator AutoScrollLadderTo(UISoloTitanRewardTier tier)
    {
        yield return null;
        ScrollView? list = _UIMenu.pScrollRect;
        if (tier == null || list == null)
        {
            yield break;
        }
        float middle = list.GetSnapToPositionToBringChildIntoView(tier.pRectTransform).Y;
        float view = list.Viewport!.Size.Y;
        list.Content!.AnchoredPosition = new Vector2(0f, Math.Clamp(middle - (view / 2f), 0f, Math.Max(0f, list.Content.Size.Y - view)));
    }
}
