using System.Linq;

namespace Brindlemoor.Events;

public enum RewardTab
{
    DAILY,
    ACHIEVEMENT,
    BADGES,
}

/// <summary>The player's missions, the daily chest and the large box, and the screen on which they are seen.</summary>
public partial class RewardManager : Singleton<RewardManager>
{
    /// <summary>How much waits on the screen of daily rewards.</summary>
    public int GetDailyRewardsCount()
    {
        int missions = 0;
        foreach (DailyMissionTask mission in mActiveMissions?._ActiveMissions ?? [])
        {
            missions += !mission.pIsOnCooldown && MissionRows.IsClaimable(mission) ? 1 : 0;
        }
        return missions + (IsRewardOnCooldown() || IsDailyRewardOnCooldown() ? 0 : 1);
    }

    /// <summary>How many achievements have a reward waiting.</summary>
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

    /// <summary>How much waits for the player in all.</summary>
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
        Shorten(DAILY_REWARD_COOLDOWN_TIMER_KEY, pSteps.Select(static step => step._RewarUnlockTimer).DefaultIfEmpty().Max());
        Shorten(DAILY_REWARD_GLOBAL_REFRESHTIMER_KEY, DataManager.pInstance._DailyRewardLootBoxRefreshTime);
        Shorten(SWAP_TIMER_KEY, DataManager.pInstance._DailyTaskSwapRefreshTime);
        GetDailyRewardCooldown();
        mIsReloadDue = true;
    }

    /// <summary>A time of the player's group; one that is missing or unreadable has long passed.</summary>
    private static DateTime ReadTime(string key)
    {
        string text = GamePairData.pPairData?.GetStringValue(key, "") ?? "";
        return text.Length == 0 ? DateTime.UnixEpoch : Utilities.ParseDateTime(text);
    }

    /// <summary>A pause that has longer to go than it lasts was reckoned with a clock that has been set back since: it begins now.</summary>
    private static void Shorten(string key, int seconds)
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
