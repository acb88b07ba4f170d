using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

/// <summary>Manages the week's challenges: one for each day, and a grand one at the end.</summary>
public partial class CrossOverEventManager : Singleton<CrossOverEventManager>
{
    public const string ACTIVE_EASTER_MISSION_KEY = "aemk";
    public const string SWAPPED_KEY = DataManager.CROSSOVER_SWAP_TASK;

    /// <summary>Key that is set once the player has been notified of the week.</summary>
    public const string NOTICE_KEY = DataManager.SHOW_CROSSOVER_NOTIFYDB;

    /// <summary>Start of the first week, in US format with the month before the day.</summary>
    public string _EventStartDate = "";
    public int _WumblesRewardsInWeekCount = 4;
    public int _EasyTaskCount = 3;
    public int _MediumTaskCount = 2;
    public int _HardTaskCount = 1;

    /// <summary>Tolerance for the end of the week, because correcting the device's clock can move it a little.</summary>
    private const int DAYS_OF_GRACE = 2;

    private ActiveDailyMissionTasks? mActiveMissions;
    private DateTime mStartDate = DateTime.MaxValue;
    /// <summary>Whether the challenges have to be read from the player's data again.</summary>
    private bool mUpdatePairdata = true;
    private long mLastSecond;

    /// <summary>Raised every second with the seconds left in the week, or until the first week starts.</summary>
    public event Action<double>? OnWeeklyTimer;

    public ActiveDailyMissionTasks? pActiveMissions
    {
        get => mActiveMissions;
        set
        {
            mActiveMissions = value;
            if (value is not null)
            {
                MissionRows.Resolve(value, GetRows());
            }
        }
    }

    private static DateTime pNow => ServerTime.pCurrentTime;

    private int pTaskCount => _EasyTaskCount + _MediumTaskCount + _HardTaskCount;

    private CrossOverCalendar pCalendar => new(mStartDate, _WumblesRewardsInWeekCount);

    private ChallengeSelector pSelector => new(pCalendar, _EasyTaskCount, _MediumTaskCount, _HardTaskCount);

    public bool IsEventActive() => pCalendar.IsActive(pNow);

    public bool IsEventStarted() => IsEventActive() && mActiveMissions is not null;

    public int GetCurrentWeek() => pCalendar.GetWeek(pNow);

    public int GetCurrentDay() => pCalendar.GetDay(pNow);

    public bool IsWumbleRewardWeek() => pCalendar.IsRewardWeek(pNow);

    /// <summary>Returns the seconds until a challenge ends, or -1 if it is over. Without challenges, returns the seconds until the first week starts.</summary>
    public double GetRemainingTimeForEvent(int index)
    {
        if (mActiveMissions is not { _ActiveMissions: var missions })
        {
            return ServerTime.GetSecondsLeft(mStartDate);
        }
        DateTime end = index >= 0 && index < missions.Count ? missions[index].mDailyTaskCooldownTimer : pCalendar.GetWeekEnd(pNow);
        return pNow > end ? -1 : ServerTime.GetSecondsLeft(end);
    }

    public void UpdateStartTime()
    {
        if (!DateTime.TryParse(_EventStartDate, Utilities.GetCultureInfo("en-US"), DateTimeStyles.None, out mStartDate))
        {
            VlxDebug.LogError($"The start date of the challenges can't be read: \"{_EventStartDate}\"");
            mStartDate = DateTime.MaxValue;
        }
    }

    /// <summary>Marks the reward of a challenge as claimed.</summary>
    public void SetClaimedStatus(string taskCode)
    {
        if (mActiveMissions?._ActiveMissions.Find(mission => mission._TaskCode == taskCode) is { } mission)
        {
            mission.pClaimed = true;
            SaveMissionsData();
        }
    }

    /// <summary>Returns a finished challenge of any week whose reward is not claimed yet, or null.</summary>
    public DailyMissionTask? FindClaimableChallenge() =>
        mActiveMissions?._ActiveMissions.Find(MissionRows.IsClaimable)
        ?? GetRows().Select(static row => new DailyMissionTask(row)).FirstOrDefault(MissionRows.IsClaimable);

    /// <summary>Loads the challenges, chooses new ones if their week is over, and activates the current day's.</summary>
    public void GetEasterMissions()
    {
        if (!GamePairData.pIsReady || !IsEventActive())
        {
            return;
        }
        if (mUpdatePairdata || mActiveMissions is null)
        {
            mUpdatePairdata = false;
            pActiveMissions = MissionRows.Read(ACTIVE_EASTER_MISSION_KEY);
        }
        if (mActiveMissions is not { _ActiveMissions: [.., var last] missions })
        {
            SetNewMissions([]);
        }
        else if (pNow > last.mDailyTaskCooldownTimer
            || last.mDailyTaskCooldownTimer > pCalendar.GetChallengeEnd(pNow, pTaskCount - 1, pTaskCount).AddDays(DAYS_OF_GRACE))
        {
            // The week is over, or the clock was wrong when the challenges were chosen.
            List<DailyMissionTask> unclaimed = missions.FindAll(HasUnclaimedReward);
            ResetPoints([.. missions.Except(unclaimed)]);
            SetNewMissions(unclaimed);
        }
        else
        {
            ReplaceUnknown(missions);
        }
        List<DailyMissionTask> challenges = mActiveMissions?._ActiveMissions ?? [];
        for (int i = 0; i < challenges.Count; i++)
        {
            challenges[i].pTaskActive = i == GetTodaysIndex(challenges);
        }
        LevelController.ResumeSoon();
        if (mCrossoverUI != null)
        {
            mCrossoverUI.PopulateMenu();
        }
    }

    /// <summary>Replaces a challenge with another one of the same difficulty, if there is one.</summary>
    public void GetNewMissionForSwapping(DailyMissionTask old, string code = "")
    {
        int index = mActiveMissions?._ActiveMissions.IndexOf(old) ?? -1;
        if (index < 0 || GetUnlockedTasks().Find(CanReplace) is not { } found)
        {
            return;
        }
        mActiveMissions!._ActiveMissions[index] = new DailyMissionTask(found)
        {
            pTaskActive = old.pTaskActive,
            mDailyTaskCooldownTimer = old.mDailyTaskCooldownTimer,
        };
        GamePairData.pPairData!.SetValue(SWAPPED_KEY, found._TaskCode);
        SaveMissionsData();
        ResetPoints([old]);

        bool CanReplace(DailyRewardsStatsImportData row) =>
            row._TaskDifficulty == old._TaskData?._TaskDifficulty && (code.Length == 0 || row._TaskCode == code);
    }

    /// <summary>Swaps a challenge; for the developers' console.</summary>
    public void SwapTaskAt(int index, string taskCode)
    {
        if (mActiveMissions is { _ActiveMissions: var missions } && index >= 0 && index < missions.Count)
        {
            GetNewMissionForSwapping(missions[index], taskCode);
        }
    }

    /// <summary>Resets the end times of all challenges; for the developers' console.</summary>
    public void ResetCooldownTimer()
    {
        List<DailyMissionTask> missions = mActiveMissions?._ActiveMissions ?? [];
        for (int i = 0; i < missions.Count; i++)
        {
            missions[i].mDailyTaskCooldownTimer = pCalendar.GetChallengeEnd(pNow, i, missions.Count);
        }
        SaveMissionsData();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        UpdateStartTime();
        GamePairData.OnReady += UpdatePairData;
        RedeemableAchievements.OnGetAchievmentStatus += OnHandleGetAchievementStatus;
        UIQuellaraCrossOver.OnSwapDailyTask += AskToSwap;
        UIQuellaraCrossOver.OnPurchaseAutoCompleteQuest += AskToComplete;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GamePairData.OnReady -= UpdatePairData;
        RedeemableAchievements.OnGetAchievmentStatus -= OnHandleGetAchievementStatus;
        UIQuellaraCrossOver.OnSwapDailyTask -= AskToSwap;
        UIQuellaraCrossOver.OnPurchaseAutoCompleteQuest -= AskToComplete;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!GamePairData.pIsReady || !RedeemableAchievements.pIsReady || !ServerTime.IsUpdateDue(ref mLastSecond))
        {
            return;
        }
        List<DailyMissionTask> missions = mActiveMissions?._ActiveMissions ?? [];
        // The clock may also have been set back to an earlier day.
        bool isOtherDay = missions.Count > 0 && IsEventActive()
            && (pNow > missions[^1].mDailyTaskCooldownTimer || !missions[GetTodaysIndex(missions)].pTaskActive);
        if (mUpdatePairdata || isOtherDay || (mActiveMissions is null && IsEventActive() && GetRows().Length > 0))
        {
            GetEasterMissions();
        }
        OnWeeklyTimer?.Invoke(GetRemainingTimeForEvent((mActiveMissions?._ActiveMissions.Count ?? 0) - 1));
    }

    /// <summary>Returns the index of the current day's challenge; the last one stays for the rest of the week.</summary>
    private int GetTodaysIndex(List<DailyMissionTask> challenges) => Math.Min(GetCurrentDay(), challenges.Count - 1);

    private static DailyRewardsStatsImportData[] GetRows() =>
        DataManager.GetRows(DataManager.pInstance.GetCrossOverEventData());

    /// <summary>Whether the challenge has an unclaimed reward, or will have one when the achievements are reloaded.</summary>
    private static bool HasUnclaimedReward(DailyMissionTask mission) =>
        !mission.pClaimed
            && (MissionRows.IsClaimable(mission) || mission._AchievementInfo is { pTargetValue: > 0 and var target } && mission.pTotalCounter >= target);

    private static void ResetPoints(List<DailyMissionTask> missions)
    {
        List<int> achievementIds = [.. missions
            .Where(static mission => mission.pTotalCounter > 0 && mission._TaskData is not null)
            .Select(static mission => mission._TaskData!._AchievementInfoID)];
        if (achievementIds.Count > 0)
        {
            Veltrix.Achievement.AchievementService.ResetUserAchievementPointTotal(
                achievementIds,
                static (_, serviceEvent, _, _, _) =>
                {
                    if (serviceEvent.IsFinal())
                    {
                        // The same challenge may have been chosen again, so the progress is reloaded.
                        RedeemableAchievements.GetAchievements();
                    }
                },
                null);
        }
    }

    /// <summary>
    /// Returns the rows that can be chosen now, in random order. Rows with an unclaimed reward come last, because they would be
    /// complete at once.
    /// </summary>
    private List<DailyRewardsStatsImportData> GetUnlockedTasks()
    {
        MissionCategory category = IsWumbleRewardWeek() ? MissionCategory.CROSSOVER_MISSION : MissionCategory.DAILY_MISSION;
        List<DailyRewardsStatsImportData> rows = [.. MissionRows.GetUnlocked(GetRows())
            .Where(row => row._MissionCategory == category && mActiveMissions?._ActiveMissions.Exists(mission => mission._TaskCode == row._TaskCode) != true)];
        rows.Shuffle();
        return [.. rows.OrderBy(static row => MissionRows.IsClaimable(new DailyMissionTask(row)))];
    }

    /// <param name="unclaimed">Challenges with unclaimed rewards; they are chosen again only if there are no others.</param>
    private void SetNewMissions(List<DailyMissionTask> unclaimed)
    {
        mActiveMissions = null;
        if (GetRows().Length == 0)
        {
            return;
        }
        IEnumerable<DailyRewardsStatsImportData> rows = GetUnlockedTasks().OrderBy(row => unclaimed.Exists(mission => mission._TaskCode == row._TaskCode));
        mActiveMissions = new ActiveDailyMissionTasks { _ActiveMissions = pSelector.ChooseChallenges(rows, pNow) };
        GamePairData.pPairData!.RemoveByKey(SWAPPED_KEY);
        GamePairData.pPairData.RemoveByKey(NOTICE_KEY);
        SaveMissionsData();
        if (PairDataConfig.pInstance.GetID(GamePairData.Key) is { } group)
        {
            // If they were only removed on the device, they would be back after the next start.
            UserService.DeleteKeyValuePairByKeys(UserInfo.pInstance?.UserID ?? "", group, [SWAPPED_KEY, NOTICE_KEY], null, null);
        }
    }

    /// <summary>Replaces challenges that are no longer in the tables. They could not be finished, and the grand challenge requires all others.</summary>
    private void ReplaceUnknown(List<DailyMissionTask> missions)
    {
        for (int i = 0; i < missions.Count; i++)
        {
            if (missions[i] is { _TaskData: null } old && GetUnlockedTasks().Find(row => row._TaskDifficulty == pSelector.GetDifficulty(i)) is { } row)
            {
                missions[i] = new DailyMissionTask(row) { mDailyTaskCooldownTimer = old.mDailyTaskCooldownTimer, pClaimed = old.pClaimed };
                SaveMissionsData();
            }
        }
    }

    private void SaveMissionsData()
    {
        MissionRows.Write(ACTIVE_EASTER_MISSION_KEY, mActiveMissions);
        GamePairData.Save();
    }

    private void UpdatePairData() => mUpdatePairdata = true;

    private void OnHandleSwapTask(DailyMissionTask challenge)
    {
        GetNewMissionForSwapping(challenge);
        if (mCrossoverUI != null)
        {
            mCrossoverUI.PopulateMenu();
        }
    }
}
