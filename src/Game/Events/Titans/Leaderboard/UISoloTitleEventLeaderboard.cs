using System.Linq;
using Veltrix.HighScore;
using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Events;

/// <summary>The best in the hunt for a titan: while it lasts, and once more when it is over, with what the player has won by it.</summary>
public class UISoloTitleEventLeaderboard : UI
{
    private const string SCORE = "highscore";

    public UISoloTitanEventLBMenu _Menu;
    public UISoloTitanLBRewardsDB? _RewardsDB;
    public UISoloTitanEventLBRewards? _UISoloTitanEventLBRewards;
    public int _Count = 100;

    /// <summary>Lists the event in which the player takes part; otherwise the last one in which the player fought.</summary>
    public bool _UseCurrentBossEvent = true;
    public UIWidget? _BannerWidget;

    /// <summary>Seen when there is nobody to list.</summary>
    public UIWidget? _EmptyWidget;

    /// <summary>Seen when the list did not arrive.</summary>
    public UIWidget? _LostWidget;

    /// <summary>Tells the player's own place, which may lie far down in the list.</summary>
    public UIWidget? _PlaceWidget;
    public LocaleString _PlaceText = new("sleeps again. Your place: {0}");

    private bool mInitialized;
    private bool mIsLost;
    private string mMonsterName = "";
    private List<ScoreRow> mGameData = [];
    private int mWaiting;
    private bool mIsClaimed;

    /// <summary>The results are gone, whether there was something to fetch or not.</summary>
    public event Action? onCloseRewardsUI;

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    private static string pUser => UserInfo.pInstance?.UserID ?? "";

    /// <summary>Asks for the best of an event's time.</summary>
    public void GetGameDataByEvent(BossBattleEvent inEvent)
    {
        AddWaiting(1);
        HighScoreService.GetUserGameDataForDateRange(
            pUser, pEvents._GameID, isMultiplayer: false, difficulty: 0, level: 1, SCORE, _Count, ascendingOrder: false, inEvent.pStartDate, inEvent.pEndDate,
            (_, serviceEvent, _, answer, _) =>
            {
                if (serviceEvent.IsFinal() && this != null)
                {
                    mIsLost = answer is not GameDataSummary;
                    OnBest(inEvent, (answer as GameDataSummary)?.GameDataList ?? []);
                }
            },
            null);
    }

    /// <summary>Closes the screen.</summary>
    public void Destroy()
    {
        Dismiss();
        Action? closed = onCloseRewardsUI;
        onCloseRewardsUI = null;
        closed?.Invoke();
    }

    /// <summary>The last event is done with: its results are not shown again.</summary>
    internal static void ForgetLastEvent()
    {
        GamePairData.pPairData?.RemoveByKey(DataManager.BOSS_PLAYED_ID);
        if (PairDataConfig.pInstance.GetID(GamePairData.Key) is { } group)
        {
            UserService.DeleteKeyValuePairByKey(group, DataManager.BOSS_PLAYED_ID, null, null);
        }
    }

    internal static bool IsOwn(ScoreRow row) => row.UserID.ToString().Equals(pUser, StringComparison.OrdinalIgnoreCase);

    /// <summary>The titan against which the player fought last.</summary>
    internal static BossData? GetLastBoss() => pEvents.GetBossData(GetLastEvent());

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // A lost list is asked for again when its tab is opened the next time.
        if (mInitialized && !(mIsLost && _UseCurrentBossEvent))
        {
            return;
        }
        mInitialized = true;
        if (_UseCurrentBossEvent)
        {
            if (pEvents.pParticipatedBossBattleEvent is { } present)
            {
                GetGameDataByEvent(present);
            }
            return;
        }
        SetExclusive();
        _RewardsDB!.OnRewardsClaimed += AskForNextReward;
        _RewardsDB.OnRewardsLeft += Destroy;
        ShowBoss();
        GetGameDataByEvent(FindLastEvent());
        // The places were settled when the event ended, perhaps after the rewards were last asked for.
        AskForRewards();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        RedeemableAchievements.OnGetAchievmentStatus -= OnRewardsKnown;
        if (mWaiting > 0)
        {
            AddWaiting(-mWaiting);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.Name == "BtnRewards" && _UISoloTitanEventLBRewards != null)
        {
            _UISoloTitanEventLBRewards.SetupUI();
        }
        else if (widget.Name == "OkBtn")
        {
            CloseOrClaim();
        }
    }

    private static int GetLastEvent() => GamePairData.pPairData?.GetIntValue(DataManager.BOSS_PLAYED_ID, -1) ?? -1;

    /// <summary>The event in which the player fought last.</summary>
    internal static BossBattleEvent FindLastEvent()
    {
        int id = GetLastEvent();
        BossEvent? told = pEvents.GetBossEventByID(id);
        return new BossBattleEvent(id, told?.pStartDate ?? pEvents.pParticipateBossBattleDates._StartDate, told?.pEndDate ?? pEvents.pParticipateBossBattleDates._EndDate);
    }

    private void ShowBoss()
    {
        if (GetLastBoss() is not { } data || BossBattleManager.GetBoss(data._LevelData) is not { } boss)
        {
            return;
        }
        mMonsterName = DataManager.pInstance.GetCharacterStatsByIndex(boss._Id)?._Name ?? mMonsterName;
        if (_BannerWidget != null)
        {
            _BannerWidget.pText = mMonsterName;
            ItemManager.CreateBundleItemData(data._LeaderboardBannerPath, _BannerWidget, showLoadingItem: false);
        }
    }

    private void OnBest(BossBattleEvent listed, ScoreRow[] best)
    {
        mGameData = [.. best];
        if (mGameData.Count == 0 || mGameData.Exists(IsOwn))
        {
            ShowList();
            return;
        }
        HighScoreService.GetGameDataByUserForDateRange(
            pUser, pEvents._GameID, isMultiplayer: false, difficulty: 0, level: 1, SCORE, count: 1, ascendingOrder: false, listed.pStartDate, listed.pEndDate,
            (_, serviceEvent, _, answer, _) =>
            {
                if (!serviceEvent.IsFinal() || this == null)
                {
                    return;
                }
                if (answer is GameDataSummary { GameDataList: [var own, ..] })
                {
                    own.RankID = null;
                    own.UserID = Guid.Parse(pUser);
                    mGameData.Add(own);
                }
                ShowList();
            },
            null);
    }

    private void ShowList()
    {
        AddWaiting(-1);
        _Menu.pUseCurrentBossEvent = _UseCurrentBossEvent;
        _Menu.SetMenuData(mGameData);
        if (mGameData.Find(IsOwn)?.RankID is { } place)
        {
            SetText(_PlaceWidget, _PlaceText.GetLocalizedString().Replace("{0}", $"{place}"));
        }
        SetVisible(_EmptyWidget, mGameData.Count == 0 && !mIsLost);
        SetVisible(_LostWidget, mIsLost);
    }

    private void AskForRewards()
    {
        AddWaiting(1);
        RedeemableAchievements.OnGetAchievmentStatus += OnRewardsKnown;
        RedeemableAchievements.GetAchievements();
    }

    /// <summary>An event before, whose results the player has missed, may have brought a reward, too.</summary>
    private void AskForNextReward()
    {
        mIsClaimed = true;
        AskForRewards();
    }

    private void OnRewardsKnown()
    {
        RedeemableAchievements.OnGetAchievmentStatus -= OnRewardsKnown;
        AddWaiting(-1);
        if (mIsClaimed)
        {
            CloseOrClaim();
        }
    }

    /// <summary>The gear turns until everything that was asked for has been answered.</summary>
    private void AddWaiting(int calls)
    {
        bool hadGear = mWaiting > 0;
        mWaiting += calls;
        if (mWaiting > 0 != hadGear)
        {
            UICursorManager.ShowExclusiveLoadingGear(mWaiting > 0);
        }
    }

    private void CloseOrClaim()
    {
        foreach ((int place, int group) in pEvents._LBTaskGroupIDs.Index())
        {
            if (RedeemableAchievements.FindAchievementTask(group) is { } task
                && RedeemableAchievements.FindWaitingReward(group)?._AchievementRewards is { Length: > 0 } rewards)
            {
                pVisible = true;
                _RewardsDB!.SetupUI(rewards, task, place + 1, mMonsterName);
                return;
            }
        }
        // Without an answer nobody knows whether a reward waits: the results come again.
        if (RedeemableAchievements.pRedeemableRewards is not null)
        {
            ForgetLastEvent();
        }
        Destroy();
    }
}
