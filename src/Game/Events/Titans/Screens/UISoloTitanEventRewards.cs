using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The ladder of rewards, the highest rung above. After a fight it also tells what the fight has brought.</summary>
public class UISoloTitanEventRewards : UICharacterAlbum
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
    private bool mIsMissing;

    /// <summary>The rung that the last fight has completed.</summary>
    public UISoloTitanRewardTier? pCurrentClaimableWidget { get; private set; }

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>Fetches what the rungs bring, and shows them.</summary>
    public void Init()
    {
        mIsMissing = false;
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
            .Look(pEvents.pParticipatedBossBattleEvent?.pRewardLadder.ConvertAll(static rung => (rung._RewardBundleID, 0)) ?? []);
    }

    public void SetupReward()
    {
        if (pEvents.pParticipatedBossBattleEvent?.pRewardLadder is not { Count: > 0 } ladder)
        {
            return;
        }
        int reached = pEvents.GetEventClaimTierIndex();
        int next = pEvents.GetEventNextTierReachedIndex();
        mTierUpdate = reached != pEvents.mLastClaimIndex;
        pEvents.mLastClaimIndex = reached;
        _UISoloTitanContainer.Show(pEvents.pBossEventProgress.KillCount, pEvents.GetEventTotalKills(), pEvents.GetKillsRequiredForNextTier(next), ladder[next]._KillRequired);

        _UIMenu.ClearChildren();
        mLadderCount = 0;
        pCurrentClaimableWidget = null;
        UISoloTitanRewardTier? present = null;
        for (int index = ladder.Count - 1; index >= 0; index--)
        {
            var rung = (UISoloTitanRewardTier)_UIMenu.AddWidget(ladder[index].Tier.ToString())!;
            if (index == Math.Max(reached, 0))
            {
                present = rung;
            }
            if (index == reached && mEventRewardsUpdated && mTierUpdate)
            {
                pCurrentClaimableWidget = rung;
                rung.Highlight(true, _OnTierChangeColor);
            }
            else if (index <= reached)
            {
                rung.pColor = _CompletedTierColor;
            }
            rung.SetUpTierWidget(ladder[index]);
            rung.ShowLadder(ladder[index]._KillRequired, ref mLadderCount);
        }
        StartRoutine(AutoScrollLadderTo(present!));
        if (mEventRewardsUpdated)
        {
            StartRoutine(ShowPopUp(ladder[mTierUpdate ? Math.Max(reached, 0) : next], pEvents.GetKillsRequiredForNextTier(next), next));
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
        if (mIsMissing)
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

    /// <summary>Leads to the titan. The ladder is asked for again when its tab is opened the next time.</summary>
    private void GoBack()
    {
        mIsMissing = true;
        var place = Finder.OfType<UISoloTitanEventSummary>();
        if (place != null)
        {
            place.SetContent(UISoloTitanEventSummary.SummaryTab.MAIN);
        }
    }

    /// <summary>Lets the new rung shine for a moment, and then tells of it, or of the next one.</summary>
    private IEnumerator ShowPopUp(BossEvent.EventReward reward, int missing, int next)
    {
        yield return Wait.Seconds(mTierUpdate ? SECONDS_FOR_A_NEW_TIER : SECONDS_FOR_A_NEW_TIER / 2f);
        if (pCurrentClaimableWidget != null)
        {
            pCurrentClaimableWidget.Highlight(false, _CompletedTierColor);
        }
        UISoloTitanEventRewardsPopUp.ShowSoloTitanEventRewardPopUp(mTierUpdate, reward, missing, next);
    }

    /// <summary>Brings a rung into the middle of the view, as far as the ladder reaches.</summary>
    private IEnumerator AutoScrollLadderTo(UISoloTitanRewardTier rung)
    {
        yield return null;
        ScrollView? list = _UIMenu.pScrollRect;
        if (rung == null || list == null)
        {
            yield break;
        }
        float middle = list.GetSnapToPositionToBringChildIntoView(rung.pRectTransform).Y;
        float view = list.Viewport!.Size.Y;
        list.Content!.AnchoredPosition = new Vector2(0f, Math.Clamp(middle - (view / 2f), 0f, Math.Max(0f, list.Content.Size.Y - view)));
    }
}
