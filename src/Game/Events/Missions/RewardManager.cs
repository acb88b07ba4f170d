using System.Linq;

namespace Brindlemoor.Events;

public enum RewardTab
{
    DAILY,
    ACHIEVEMENT,
    BADGES,
}

/// <summary>Manages the player's missions, the daily chest and the large box, and opens the screen that shows them.</summary>
public partial class RewardManager : Singleton<RewardManager>
{
    /// <summary>Returns the number of missions with an unclaimed reward, plus one if the daily chest can be opened.</summary>
    public int GetDailyRewardsCount()
    {
        int missions = 0;
        foreach (DailyMissionTask mission in mActiveMissions?._ActiveMissions ?? [])
        {
            missions += !mission.pIsOnCooldown && MissionRows.IsClaimable(mission) ? 1 : 0;
        }
        return missions + (IsRewardOnCooldown() || IsDailyRewardOnCooldown() ? 0 : 1);
    }

    /// <summary>Returns the number of achievements with an unclaimed reward.</summary>
    public static int GetClaimableMissionAchievementCount()
    {
        int count = 0;
        foreach (AchievementTaskInfo info in AchievementManager.pInstance == null ? [] : RedeemableAchievements.pAchievementTaskInfo)
        {
            count += RedeemableAchievements.GetRedeemStatus(info) == RedeemStatus.Available
                && AchievementManager.pInstance!.FindAchievementInfo(info.pAchievementTaskGroupID) is { _Enable: true, _ID: not -1 } ? 1 : 0;
        }
        return count;
    }

    /// <summary>Returns the number of all rewards that the player can claim.</summary>
    public int GetClaimableRewardsCount() =>
        GamePairData.pIsReady ? GetDailyRewardsCount() + GetClaimableMissionAchievementCount() + (IsParentLootBoxFull() ? 1 : 0) : 0;

    protected override void OnStarted()
    {
        base.OnStarted();
        GamePairData.OnReady += OnGamePairDataReady;
        AppNotifier.OnScheduleNotifications += OnScheduleNotifications;
        UserRankData.OnRankUpdate += OnRankUpdate;
        RedeemableAchievements.OnGetAchievmentStatus += OnHandleGetAchievementStatus;
        if (GamePairData.pIsReady)
        {
            OnGamePairDataReady();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GamePairData.OnReady -= OnGamePairDataReady;
        AppNotifier.OnScheduleNotifications -= OnScheduleNotifications;
        UserRankData.OnRankUpdate -= OnRankUpdate;
        RedeemableAchievements.OnGetAchievmentStatus -= OnHandleGetAchievementStatus;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (GamePairData.pIsReady && GameData.pIsReady && UserRankData.pIsReady)
        {
            LoadMissions();
            TickChest();
            TickMissions();
        }
    }

    protected override void OnFocusChanged(bool focused)
    {
        base.OnFocusChanged(focused);
        if (!focused && GamePairData.pIsReady)
        {
            SaveMissionsData(true);
        }
    }

    private void OnGamePairDataReady()
    {
        LimitCooldown(DAILY_REWARD_COOLDOWN_TIMER_KEY, pSteps.Select(static step => step._RewarUnlockTimer).DefaultIfEmpty().Max());
        LimitCooldown(DAILY_REWARD_GLOBAL_REFRESHTIMER_KEY, DataManager.pInstance._DailyRewardLootBoxRefreshTime);
        LimitCooldown(SWAP_TIMER_KEY, DataManager.pInstance._DailyTaskSwapRefreshTime);
        GetDailyRewardCooldown();
        mIsReloadDue = true;
    }

    /// <summary>Reads a time from the player's data. If it is missing or unreadable, a time long past is returned.</summary>
    private static DateTime ReadTime(string key)
    {
        string text = GamePairData.pPairData?.GetStringValue(key, "") ?? "";
        return text.Length == 0 ? DateTime.UnixEpoch : Utilities.ParseDateTime(text);
    }

    /// <summary>Shortens a pause whose remaining time exceeds its full length, because the clock must have been set back since it began.</summary>
    private static void LimitCooldown(string key, int seconds)
    {
        DateTime latest = ServerTime.pCurrentTime.AddSeconds(seconds);
        if (ReadTime(key) > latest)
        {
            WriteTime(key, latest);
            GamePairData.Save();
        }
    }

    private static void WriteTime(string key, DateTime time) => GamePairData.pPairData?.SetValue(key, time.ToString(Utilities.pEnglish));
}
