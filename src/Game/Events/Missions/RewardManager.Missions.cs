using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

// The daily missions: dealt, counted, rested after their reward, and dealt anew.
public partial class RewardManager
{
    private const string ACTIVE_MISSIONS_KEY = "activedailymissions";
    private const string SWAP_TIMER_KEY = "swaptimer";

    private ActiveDailyMissionTasks? mActiveMissions;
    private bool mIsReloadDue;

    /// <summary>Raised in every frame for every mission that rests, with the seconds left.</summary>
    public event Action<double, DailyMissionTask>? OnDailyTaskCooldown;

    /// <summary>Raised in every frame: whether a mission may be swapped.</summary>
    public event Action<bool>? OnSwapTaskCoolDown;

    /// <summary>Other missions are there than before, or one of them rests now.</summary>
    public event Action? OnMissionsChanged;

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

    /// <summary>The missions, those with a waiting reward first.</summary>
    public List<DailyMissionTask>? GetActiveMissionTasks()
    {
        if (mActiveMissions is not null)
        {
            mActiveMissions._ActiveMissions = [.. mActiveMissions._ActiveMissions.OrderBy(static mission => MissionRows.IsClaimable(mission) ? 0 : 1)];
        }
        return mActiveMissions?._ActiveMissions;
    }

    /// <summary>Tells the missions who has come. The services count an entry once, also when its stats were lost and are drawn again.</summary>
    public static void CountFriend(UserItemData friend)
    {
        if (pInstance != null && DataManager.pInstance.GetCharacterStats(friend.Item.ItemID) is { _RarityType: var rarity })
        {
            pInstance.StartRoutine(pInstance.CountFriend(friend.UserInventoryID, rarity));
        }
    }

    /// <summary>Tells the missions and the challenge of the day what has happened; true when one of them is further now.</summary>
    /// <param name="relatedID">With what it has to do; some missions count each only once.</param>
    public bool UpdateMissionTask(TaskSubType task, int count, string attribute, string relatedID = "")
    {
        bool isCounted = false;
        if (mActiveMissions?._ActiveMissions.Find(candidate => candidate._TaskData?._TaskSubType == task) is { pIsOnCooldown: false } mission)
        {
            isCounted = mission.UpdateCount(count, attribute) && MissionRows.IsOpen(mission);
            if (mission._TaskData!._TaskSubType == TaskSubType.FEED_FOOD)
            {
                // The food that was tried counts on after the next start.
                SaveMissionsData(false);
            }
            if (isCounted)
            {
                MissionSteps.Add(mission, relatedID);
            }
        }
        ActiveDailyMissionTasks? challenges = CrossOverEventManager.pInstance == null ? null : CrossOverEventManager.pInstance.pActiveMissions;
        if (count >= 1 && challenges?._ActiveMissions.Find(candidate => candidate is { pTaskActive: true, pClaimed: false } && candidate._TaskData?._TaskSubType == task) is { } challenge
            && challenge.UpdateCount(count, attribute) && MissionRows.IsOpen(challenge))
        {
            isCounted = true;
            bool isOncePerPlace = task is TaskSubType.DEFEAT_WITHOUT_MODIFIER or TaskSubType.DEFEAT_WITHOUT_ANY_POWERUP;
            bool isAmount = task is TaskSubType.DEAL_DAMAGE_BOSS or TaskSubType.DEAL_DAMAGE_ENEMIES or TaskSubType.DAMAGE_WITH_BOMB_MODIFIER;
            MissionSteps.Add(challenge, isOncePerPlace ? attribute : relatedID, isAmount ? count : 0);
        }
        return isCounted;
    }

    /// <summary>Whether a swap is allowed, in spite of the name.</summary>
    public static bool IsSwapTaskOnCooldown() =>
        GamePairData.pPairData is not { } pairs || !pairs.KeyExists(SWAP_TIMER_KEY)
        || ServerTime.pCurrentTime >= ReadTime(SWAP_TIMER_KEY).AddSeconds(DataManager.pInstance._DailyTaskSwapRefreshTime);

    /// <summary>Deals another mission in place of one, unless the last swap was a short time ago.</summary>
    public void OnSwapDailyTask(DailyMissionTask mission)
    {
        if (mActiveMissions is not null && IsSwapTaskOnCooldown())
        {
            AddMission(mission);
            WriteTime(SWAP_TIMER_KEY, ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._DailyTaskSwapRefreshTime));
            SaveMissionsData(true);
        }
    }

    /// <summary>The reward of a mission was fetched: it rests, and another one follows.</summary>
    public void OnMissionRedeemed(DailyMissionTask mission)
    {
        mission.mDailyTaskCooldownTimer = ServerTime.pCurrentTime.AddSeconds(GameData.pInstance!.DailyAchievementTaskRefreshTime);
        GetDailyTaskCooldown(mission);
        SaveMissionsData(true);
        OnMissionsChanged?.Invoke();
    }

    public static void GetDailyTaskCooldown(DailyMissionTask mission) => mission.pIsOnCooldown = mission.mDailyTaskCooldownTimer > ServerTime.pCurrentTime;

    public void SaveMissionsData(bool send)
    {
        MissionRows.Write(ACTIVE_MISSIONS_KEY, mActiveMissions);
        if (send)
        {
            GamePairData.Save();
        }
    }

    /// <summary>Moves the end of every rest; for the developers' console.</summary>
    public void UpdateDailyTaskTimer(int seconds)
    {
        foreach (DailyMissionTask mission in mActiveMissions?._ActiveMissions ?? [])
        {
            if (mission.pIsOnCooldown)
            {
                mission.mDailyTaskCooldownTimer = mission.mDailyTaskCooldownTimer.AddSeconds(seconds);
            }
        }
    }

    /// <summary>Puts a mission of the tables in the place of another; for the developers' console. False when one of them doesn't exist.</summary>
    public bool SetMissionAt(int index, string taskCode)
    {
        if (mActiveMissions is not { _ActiveMissions: var missions, TaskCodePool: var pool }
            || index < 0 || index >= missions.Count
            || Array.Find(GetRows(), row => row._TaskCode == taskCode) is not { } found)
        {
            return false;
        }
        pool.Remove(missions[index]._TaskCode ?? "");
        Utilities.Add(pool, taskCode, allowDuplicate: false);
        missions[index] = new DailyMissionTask(found);
        SaveMissionsData(true);
        OnMissionsChanged?.Invoke();
        return true;
    }

    private static DailyRewardsStatsImportData[] GetRows() =>
        DataManager.RowsOf(DataManager.pInstance.GetDailyRewardsData());

    private void LoadMissions()
    {
        if (mActiveMissions is not null && !mIsReloadDue)
        {
            return;
        }
        mIsReloadDue = false;
        if (MissionRows.Read(ACTIVE_MISSIONS_KEY) is { } saved)
        {
            pActiveMissions = saved;
            saved._ActiveMissions.RemoveAll(static mission => mission._TaskData is null);
            double rest = GameData.pInstance!.DailyAchievementTaskRefreshTime;
            bool isChanged = false;
            foreach (DailyMissionTask mission in saved._ActiveMissions.ToArray())
            {
                if (mission.mDailyTaskCooldownTimer > ServerTime.pCurrentTime.AddSeconds(rest))
                {
                    // The clock has been set back since.
                    mission.mDailyTaskCooldownTimer = ServerTime.pCurrentTime.AddSeconds(rest);
                    isChanged = true;
                }
                if (mission.pIsOnCooldown && mission.mDailyTaskCooldownTimer.AddSeconds(rest) < ServerTime.pCurrentTime)
                {
                    AddMission(mission);
                    isChanged = true;
                }
            }
            if (isChanged)
            {
                SaveMissionsData(true);
            }
        }
        else
        {
            mActiveMissions = new ActiveDailyMissionTasks();
        }
        AddMissions();
        LevelController.ResumeSoon();
    }

    /// <summary>The player may have more missions now.</summary>
    private void OnRankUpdate(int rank) => AddMissions();

    private void AddMissions()
    {
        if (mActiveMissions is not null && DataManager.pInstance.GetMaxMissionsCount() - mActiveMissions._ActiveMissions.Count is > 0 and var missing)
        {
            mActiveMissions._ActiveMissions.AddRange(Deal(missing));
            SaveMissionsData(true);
            OnMissionsChanged?.Invoke();
        }
    }

    /// <summary>Deals a mission in place of another. Sometimes there is none, until the next time that missions are added.</summary>
    private void AddMission(DailyMissionTask old)
    {
        List<DailyMissionTask> missions = mActiveMissions!._ActiveMissions;
        int index = missions.IndexOf(old);
        if (index >= 0)
        {
            List<DailyMissionTask> dealt = Deal(1);
            missions.RemoveAt(index);
            missions.InsertRange(index, dealt);
            OnMissionsChanged?.Invoke();
        }
    }

    /// <summary>Who came without an answer is found before the missions are there.</summary>
    private IEnumerator CountFriend(int entry, RarityType rarity)
    {
        while (mActiveMissions is null)
        {
            yield return null;
        }
        UpdateMissionTask(TaskSubType.COLLECTION, 1, rarity.ToString(), entry.ToString(CultureInfo.InvariantCulture));
    }

    private List<DailyMissionTask> Deal(int count) =>
        new MissionDealer(MissionRows.GetUnlocked(GetRows()), mActiveMissions!, static choices => Runtime.Current.Random.Range(0, choices)).Deal(count);

    private void TickMissions()
    {
        bool isRested = false;
        // Whoever is told may put the missions in another order.
        for (int i = 0; i < mActiveMissions!._ActiveMissions.Count; i++)
        {
            DailyMissionTask mission = mActiveMissions._ActiveMissions[i];
            // One that has rested no longer counts, also when somebody who lists the missions has noticed it first.
            if (!mission.pIsOnCooldown && mission.mDailyTaskCooldownTimer == DateTime.UnixEpoch)
            {
                continue;
            }
            double left = (mission.mDailyTaskCooldownTimer - ServerTime.pCurrentTime).TotalSeconds;
            OnDailyTaskCooldown?.Invoke(left, mission);
            if (left <= 0)
            {
                mission.pIsOnCooldown = false;
                AddMission(mission);
                SaveMissionsData(true);
                isRested = true;
            }
        }
        if (isRested)
        {
            // In a game that stays open for days, the set would become smaller and smaller.
            AddMissions();
            // A mission that comes again has begun anew at the services.
            RedeemableAchievements.GetAchievements();
        }
        OnSwapTaskCoolDown?.Invoke(IsSwapTaskOnCooldown());
    }

    /// <summary>Each fetch makes new records.</summary>
    private void OnHandleGetAchievementStatus()
    {
        foreach (ActiveDailyMissionTasks? set in (ReadOnlySpan<ActiveDailyMissionTasks?>)[mActiveMissions, CrossOverEventManager.pInstance == null ? null : CrossOverEventManager.pInstance.pActiveMissions])
        {
            set?._ActiveMissions.ForEach(static mission => mission.Attach());
        }
        if (RedeemableAchievements.pRedeemableRewards is not null)
        {
            // The services answer.
            LevelController.ResumeSoon();
        }
    }
}
