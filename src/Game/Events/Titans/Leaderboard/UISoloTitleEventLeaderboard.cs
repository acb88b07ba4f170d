using System.Linq;
using Veltrix.HighScore;
using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Events;

/// <summary>Leaderboard of a titan event. It is shown during the event, and once more after its end with the player's reward.</summary>
public class UISoloTitleEventLeaderboard : UI
{
    private const string SCORE = "highscore";

    public UISoloTitanEventLBMenu _Menu;
    public UISoloTitanLBRewardsDB? _RewardsDB;
    public UISoloTitanEventLBRewards? _UISoloTitanEventLBRewards;
    public int _Count = 100;

    /// <summary>Whether the list is for the event in which the player takes part, and not for the last one in which the player fought.</summary>
    public bool _UseCurrentBossEvent = true;
    public UIWidget? _BannerWidget;

    /// <summary>Shown if the list is empty.</summary>
    public UIWidget? _EmptyWidget;

    /// <summary>Shown if the list could not be loaded.</summary>
    public UIWidget? _LostWidget;

    /// <summary>Shows the player's own rank, which may be far down in the list.</summary>
    public UIWidget? _PlaceWidget;
    public LocaleString _PlaceText = new("sleeps again. Your place: {0}");

    /// <summary>Shown instead of the titan's name with a reward from an event before the last one.</summary>
    public LocaleString _EarlierTitanText = new("an earlier titan");

    private bool mInitialized;
    private bool mHasFailed;
    private string mMonsterName = "";
    private List<ScoreRow> mGameData = [];
    private int mPendingRequests;
    private bool mIsClaimed;

    /// <summary>The player's rank in the event; null if it is unknown, 0 once its reward was offered.</summary>
    private int? mPlace;

    /// <summary>Raised when the results have closed, whether there was a reward or not.</summary>
    public event Action? onCloseRewardsUI;

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    private static string pUser => UserInfo.pInstance?.UserID ?? "";

    /// <summary>Loads the best scores between the start and the end of an event.</summary>
    public void GetGameDataByEvent(BossBattleEvent inEvent)
    {
        AddPendingRequests(1);
        HighScoreService.GetUserGameDataForDateRange(
            pUser, pEvents._GameID, isMultiplayer: false, difficulty: 0, level: 1, SCORE, _Count, ascendingOrder: false, inEvent.pStartDate, inEvent.pEndDate,
            (_, serviceEvent, _, response, _) =>
            {
                if (serviceEvent.IsFinal() && this != null)
                {
                    mHasFailed = response is not GameDataSummary;
                    OnBestScoresLoaded(inEvent, (response as GameDataSummary)?.GameDataList ?? []);
                }
            },
            null);
    }

    /// <summary>Closes the screen.</summary>
    public void Destroy()
    {
        Dismiss();
        Action? onClosed = onCloseRewardsUI;
        onCloseRewardsUI = null;
        onClosed?.Invoke();
    }

    /// <summary>Forgets the last event, so that its results are not shown again.</summary>
    private static void ForgetLastEvent()
    {
        GamePairData.pPairData?.RemoveByKey(DataManager.BOSS_PLAYED_ID);
        if (PairDataConfig.pInstance.GetID(GamePairData.Key) is { } group)
        {
            UserService.DeleteKeyValuePairByKey(group, DataManager.BOSS_PLAYED_ID, null, null);
        }
    }

    internal static bool IsOwn(ScoreRow row) => row.UserID.ToString().Equals(pUser, StringComparison.OrdinalIgnoreCase);

    /// <summary>Returns the titan that the player fought last.</summary>
    internal static BossData? GetLastBoss() => pEvents.GetBossData(GetLastEventID());

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // If the list could not be loaded, it is requested again when its tab is opened.
        if (mInitialized && !(mHasFailed && _UseCurrentBossEvent))
        {
            return;
        }
        mInitialized = true;
        if (_UseCurrentBossEvent)
        {
            if (pEvents.pParticipatedBossBattleEvent is { } currentEvent)
            {
                GetGameDataByEvent(currentEvent);
            }
            return;
        }
        SetExclusive();
        _RewardsDB!.OnRewardsClaimed += RequestNextReward;
        _RewardsDB.OnRewardsPostponed += Destroy;
        ShowBoss();
        GetGameDataByEvent(FindLastEvent());
        // The ranks were settled at the end of the event, perhaps after the rewards were last loaded.
        RequestRewards();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        RedeemableAchievements.OnGetAchievmentStatus -= OnRewardsLoaded;
        if (mPendingRequests > 0)
        {
            AddPendingRequests(-mPendingRequests);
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

    private static int GetLastEventID() => GamePairData.pPairData?.GetIntValue(DataManager.BOSS_PLAYED_ID, -1) ?? -1;

    /// <summary>Returns the event in which the player fought last.</summary>
    internal static BossBattleEvent FindLastEvent()
    {
        int id = GetLastEventID();
        BossEvent? listedEvent = pEvents.GetBossEventByID(id);
        return new BossBattleEvent(
            id,
            listedEvent?.pStartDate ?? pEvents.pParticipateBossBattleDates._StartDate,
            listedEvent?.pEndDate ?? pEvents.pParticipateBossBattleDates._EndDate);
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

    private void OnBestScoresLoaded(BossBattleEvent titanEvent, ScoreRow[] best)
    {
        mGameData = [.. best];
        if (mGameData.Count == 0 || mGameData.Exists(IsOwn))
        {
            ShowList();
            return;
        }
        HighScoreService.GetGameDataByUserForDateRange(
            pUser,
            pEvents._GameID,
            isMultiplayer: false,
            difficulty: 0,
            level: 1,
            SCORE,
            count: 1,
            ascendingOrder: false,
            titanEvent.pStartDate,
            titanEvent.pEndDate,
            (_, serviceEvent, _, response, _) =>
            {
                if (!serviceEvent.IsFinal() || this == null)
                {
                    return;
                }
                if (response is GameDataSummary { GameDataList: [var own, ..] })
                {
                    mGameData.Add(own);
                }
                ShowList();
            },
            null);
    }

    private void ShowList()
    {
        AddPendingRequests(-1);
        _Menu.pUseCurrentBossEvent = _UseCurrentBossEvent;
        _Menu.SetMenuData(mGameData);
        if (mGameData.Find(IsOwn)?.RankID is { } place)
        {
            mPlace = place;
            SetText(_PlaceWidget, _PlaceText.GetLocalizedString().Replace("{0}", $"{place}"));
        }
        SetVisible(_EmptyWidget, mGameData.Count == 0 && !mHasFailed);
        SetVisible(_LostWidget, mHasFailed);
    }

    private void RequestRewards()
    {
        AddPendingRequests(1);
        RedeemableAchievements.OnGetAchievmentStatus += OnRewardsLoaded;
        RedeemableAchievements.GetAchievements();
    }

    /// <summary>Loads the rewards again, because there may also be one from an earlier event whose results the player has missed.</summary>
    private void RequestNextReward()
    {
        mIsClaimed = true;
        RequestRewards();
    }

    private void OnRewardsLoaded()
    {
        RedeemableAchievements.OnGetAchievmentStatus -= OnRewardsLoaded;
        AddPendingRequests(-1);
        if (mIsClaimed)
        {
            CloseOrClaim();
        }
    }

    /// <summary>Changes the number of unanswered requests. The loading gear is shown until there are none.</summary>
    private void AddPendingRequests(int calls)
    {
        bool hadGear = mPendingRequests > 0;
        mPendingRequests += calls;
        if (mPendingRequests > 0 != hadGear)
        {
            UICursorManager.ShowExclusiveLoadingGear(mPendingRequests > 0);
        }
    }

    private void CloseOrClaim()
    {
        foreach ((int place, int group) in pEvents._LBTaskGroupIDs.Index())
        {
            if (RedeemableAchievements.FindAchievementTask(group) is { } task
                && RedeemableAchievements.FindClaimableReward(group)?._AchievementRewards is { Length: > 0 } rewards)
            {
                pVisible = true;
                bool isFromThisEvent = mPlace is null || mPlace == place + 1;
                mPlace = isFromThisEvent ? 0 : mPlace;
                _RewardsDB!.SetupUI(rewards, task, place + 1, isFromThisEvent ? mMonsterName : _EarlierTitanText.GetLocalizedString());
                return;
            }
        }
        // The hub shows the results at each visit until all rewards are claimed. Without a response it is unknown whether there is one.
        if (RedeemableAchievements.pRedeemableRewards is not null)
        {
            ForgetLastEvent();
        }
        Destroy();
    }
}
