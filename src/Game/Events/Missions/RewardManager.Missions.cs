using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

// The daily missions: they are chosen, counted, paused after their reward was claimed, and then replaced.
public partial class RewardManager
{
    private const string ACTIVE_MISSIONS_KEY = "activedailymissions";
    private const string SWAP_TIMER_KEY = "swaptimer";

    private ActiveDailyMissionTasks? mActiveMissions;
    private bool mIsReloadDue;

    /// <summary>Raised in every frame for each paused mission, with the seconds left.</summary>
    public event Action<double, DailyMissionTask>? OnDailyTaskCooldown;

    /// <summary>Raised in every frame with whether a mission may be swapped.</summary>
    public event Action<bool>? OnSwapTaskCoolDown;

    /// <summary>Raised when missions were added or replaced, or one was paused.</summary>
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

    /// <summary>Returns the missions, those with an unclaimed reward first.</summary>
    public List<DailyMissionTask>? GetActiveMissionTasks()
    {
        if (mActiveMissions is not null)
        {
            mActiveMissions._ActiveMissions = [.. mActiveMissions._ActiveMissions.OrderBy(static mission => MissionRows.IsClaimable(mission) ? 0 : 1)];
        }
        return mActiveMissions?._ActiveMissions;
    }

    /// <summary>
    /// Counts a new character for the missions. The server counts each inventory entry once, even if its stats were lost and are
    /// drawn again.
    /// </summary>
    public static void CountNewCharacter(UserItemData character)
    {
        if (pInstance != null && DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is { _RarityType: var rarity })
        {
            pInstance.StartRoutine(pInstance.CountNewCharacter(character.UserInventoryID, rarity));
        }
    }

    /// <summary>Counts an event for the missions and the current day's challenge. Returns true if one of them progressed.</summary>
    /// <param name="relatedID">Identifies the inventory entry or level concerned; some missions count each of them only once.</param>
    public bool UpdateMissionTask(TaskSubType task, int count, string attribute, string relatedID = "")
    {
        bool isCounted = false;
        if (mActiveMissions?._ActiveMissions.Find(candidate => candidate._TaskData?._TaskSubType == task) is { pIsOnCooldown: false } mission)
        {
            isCounted = mission.UpdateCount(count, attribute) && MissionRows.CanProgress(mission);
            if (mission._TaskData!._TaskSubType == TaskSubType.FEED_FOOD)
            {
                // Saves the food that was used, so that it still counts after the next start.
                SaveMissionsData(false);
            }
            if (isCounted)
            {
                MissionSteps.Add(mission, relatedID);
            }
        }
        ActiveDailyMissionTasks? challenges = CrossOverEventManager.pInstance == null ? null : CrossOverEventManager.pInstance.pActiveMissions;
        DailyMissionTask? challenge = challenges?._ActiveMissions
            .Find(candidate => candidate is { pTaskActive: true, pClaimed: false } && candidate._TaskData?._TaskSubType == task);
        if (count >= 1 && challenge is not null && challenge.UpdateCount(count, attribute) && MissionRows.CanProgress(challenge))
        {
            isCounted = true;
            bool isOncePerLevel = task is TaskSubType.DEFEAT_WITHOUT_MODIFIER or TaskSubType.DEFEAT_WITHOUT_ANY_POWERUP;
            bool isAmount = task is TaskSubType.DEAL_DAMAGE_BOSS or TaskSubType.DEAL_DAMAGE_ENEMIES or TaskSubType.DAMAGE_WITH_BOMB_MODIFIER;
            MissionSteps.Add(challenge, isOncePerLevel ? attribute : relatedID, isAmount ? count : 0);
        }
        return isCounted;
    }

    /// <summary>Whether a swap is allowed, although the name says the opposite. The saved time is the middle of the pause, not its end.</summary>
    public static bool IsSwapTaskOnCooldown() =>
        GamePairData.pPairData is not { } pairs || !pairs.KeyExists(SWAP_TIMER_KEY)
        || ServerTime.pCurrentTime >= ReadTime(SWAP_TIMER_KEY).AddSeconds(DataManager.pInstance._DailyTaskSwapRefreshTime);

    /// <summary>Replaces a mission with another one, unless the last swap was too recent.</summary>
    public void OnSwapDailyTask(DailyMissionTask mission)
    {
        if (mActiveMissions is not null && IsSwapTaskOnCooldown())
        {
            AddMission(mission);
            WriteTime(SWAP_TIMER_KEY, ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance._DailyTaskSwapRefreshTime));
            SaveMissionsData(true);
        }
    }

    /// <summary>Pauses a mission whose reward was claimed. Another one replaces it after the pause.</summary>
    public void OnMissionRedeemed(DailyMissionTask mission) => OnMissionRedeemed(mission, ServerTime.pCurrentTime);

    /// <param name="claimTime">Start of the pause, which may lie before the last start of the game.</param>
    public void OnMissionRedeemed(DailyMissionTask mission, DateTime claimTime)
    {
        mission.mDailyTaskCooldownTimer = claimTime.AddSeconds(GameData.pInstance!.DailyAchievementTaskRefreshTime);
        GetDailyTaskCooldown(mission);
        SaveMissionsData(true);
        OnMissionsChanged?.Invoke();
    }

    /// <summary>Updates whether a mission is on cooldown.</summary>
    public static void GetDailyTaskCooldown(DailyMissionTask mission) => mission.pIsOnCooldown = mission.mDailyTaskCooldownTimer > ServerTime.pCurrentTime;

    public void SaveMissionsData(bool send)
    {
        MissionRows.Write(ACTIVE_MISSIONS_KEY, mActiveMissions);
        if (send)
        {
            GamePairData.Save();
        }
    }

    /// <summary>Changes the end of all pauses; for the developers' console.</summary>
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

    /// <summary>Replaces a mission with one from the tables; for the developers' console. Returns false if either doesn't exist.</summary>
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
        DataManager.GetRows(DataManager.pInstance.GetDailyRewardsData());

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
            DateTime latestEnd = ServerTime.pCurrentTime.AddSeconds(GameData.pInstance!.DailyAchievementTaskRefreshTime);
            List<DailyMissionTask> overlong = saved._ActiveMissions.FindAll(mission => mission.mDailyTaskCooldownTimer > latestEnd);
            if (overlong.Count > 0)
            {
                // A pause can't be that long, so the clock has been set back since.
                overlong.ForEach(mission => mission.mDailyTaskCooldownTimer = latestEnd);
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

    /// <summary>A higher level may allow more missions.</summary>
    private void OnRankUpdate(int rank) => AddMissions();

    /// <summary>Adds missions until the player has the maximum number.</summary>
    private void AddMissions()
    {
        if (mActiveMissions is not null && DataManager.pInstance.GetMaxMissionsCount() - mActiveMissions._ActiveMissions.Count is > 0 and var missingCount)
        {
            mActiveMissions._ActiveMissions.AddRange(ChooseMissions(missingCount));
            SaveMissionsData(true);
            OnMissionsChanged?.Invoke();
        }
    }

    /// <summary>
    /// Replaces a mission with a new one. If there is none, the old one is only removed, and the next call of <see
    /// cref="AddMissions"/> fills the gap.
    /// </summary>
    private void AddMission(DailyMissionTask old)
    {
        List<DailyMissionTask> missions = mActiveMissions!._ActiveMissions;
        int index = missions.IndexOf(old);
        if (index >= 0)
        {
            List<DailyMissionTask> newMissions = ChooseMissions(1);
            missions.RemoveAt(index);
            missions.InsertRange(index, newMissions);
            OnMissionsChanged?.Invoke();
        }
    }

    /// <summary>Waits until the missions are loaded, because a character whose response was lost can be found before that.</summary>
    private IEnumerator CountNewCharacter(int entry, RarityType rarity)
    {
        while (mActiveMissions is null)
        {
            yield return null;
        }
        // Characters from a pack have no inventory ID.
        UpdateMissionTask(TaskSubType.COLLECTION, 1, rarity.ToString(), entry == CommonInventoryData.NO_ID ? "" : entry.ToString(CultureInfo.InvariantCulture));
    }

    private List<DailyMissionTask> ChooseMissions(int count)
    {
        var selector = new MissionSelector(
            MissionRows.GetUnlocked(GetRows()), mActiveMissions!, static choices => Runtime.Current.Random.Range(0, choices));
        return selector.ChooseMissions(count);
    }

    private void TickMissions()
    {
        bool hasPauseEnded = false;
        // A foreach loop would fail, because event handlers may reorder the missions.
        for (int i = 0; i < mActiveMissions!._ActiveMissions.Count; i++)
        {
            DailyMissionTask mission = mActiveMissions._ActiveMissions[i];
            // The flag alone is not enough: other code may already have cleared it when the pause ended.
            if (!mission.pIsOnCooldown && mission.mDailyTaskCooldownTimer == DateTime.UnixEpoch)
            {
                continue;
            }
            double secondsLeft = ServerTime.GetSecondsLeft(mission.mDailyTaskCooldownTimer);
            OnDailyTaskCooldown?.Invoke(secondsLeft, mission);
            if (secondsLeft <= 0)
            {
                mission.pIsOnCooldown = false;
                AddMission(mission);
                SaveMissionsData(true);
                hasPauseEnded = true;
            }
        }
        if (hasPauseEnded)
        {
            // Replacing can leave gaps, so a game that stays open for days would have fewer and fewer missions.
            AddMissions();
            // A mission that is chosen again starts from zero on the server, so the progress is reloaded.
            RedeemableAchievements.GetAchievements();
        }
        OnSwapTaskCoolDown?.Invoke(IsSwapTaskOnCooldown());
    }

    /// <summary>Updates the progress of all missions, because each load creates new achievement objects.</summary>
    private void OnHandleGetAchievementStatus()
    {
        ActiveDailyMissionTasks? challenges = CrossOverEventManager.pInstance == null ? null : CrossOverEventManager.pInstance.pActiveMissions;
        mActiveMissions?._ActiveMissions.ForEach(static mission => mission.UpdateProgress());
        challenges?._ActiveMissions.ForEach(static challenge => challenge.UpdateProgress());
        if (RedeemableAchievements.pRedeemableRewards is not null)
        {
            // The server responds again, so interrupted work can go on.
            LevelController.ResumeSoon();
        }
    }
}
