using System.Globalization;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Reports achievement progress to the server and saves the highest completed level of each task group.</summary>
public class AchievementManager : Singleton<AchievementManager>
{
    public List<AchievementData> _AchievementDataList = [];
    public List<AchievementTitleInfo> _AchievementInfoList = [];

    /// <summary>Reports one step of an achievement. An achievement without a task is ignored.</summary>
    /// <param name="step">Identifies the step, for achievements that count each step only once.</param>
    public void SetAchievement(AchievementType type, string step = "")
    {
        if (_AchievementDataList.Find(data => data._Achievement == type) is { } achievement)
        {
            AchievementSteps.Add(achievement._TaskID, step);
        }
    }

    /// <summary>
    /// Reports a step that counts only once, however often it is reported. The callback receives whether the server confirmed it, or
    /// true if the achievement has no task.
    /// </summary>
    public void SetAchievement(AchievementType type, string step, Action<bool> callback)
    {
        if (_AchievementDataList.Find(data => data._Achievement == type) is { } achievement)
        {
            UserAchievementTask.Set(
                achievement._TaskID, step, displayRewards: false, achievementInfoID: 0, (_, success, _) => callback(success), userdata: null);
        }
        else
        {
            callback(true);
        }
    }

    public void SetAchievement(int achievementTaskID) => AchievementSteps.Add(achievementTaskID);

    public void SetAchievement(AchievementTask[] achievementTasks) => UserAchievementTask.Set(achievementTasks);

    public AchievementTitleInfo? FindAchievementInfo(int groupId) => _AchievementInfoList.Find(info => info._ID == groupId);

    protected override void OnCreated()
    {
        base.OnCreated();
        UserAchievementTask.mResponseDelegate = OnTasksReported;
        CommonLevelBrm.OnLevelReady += OnLevelReady;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CommonLevelBrm.OnLevelReady -= OnLevelReady;
        if (pInstance == null)
        {
            UserAchievementTask.mResponseDelegate = null;
        }
    }

    /// <summary>Saves the highest completed level of each task group in the player's public data, and loads the rewards if a level was completed.</summary>
    private static void OnTasksReported(ArrayOfAchievementTaskSetResponse response)
    {
        AchievementTaskSetResponse[] results = response.AchievementTaskSetResponse ?? [];
        if (Array.Exists(
            results, static result => result.AchievementInfoID is not null && pInstance!.FindAchievementInfo(result.AchievementTaskGroupID ?? 0) is not null))
        {
            // Rewards of missions are loaded by <see cref="MissionSteps"/>.
            RedeemableAchievements.GetAchievements();
        }
        foreach (AchievementTaskSetResponse result in results)
        {
            string key = DataManager.ACHIEVEMENT_TASK_CLAIM + (result.AchievementTaskGroupID ?? 0).ToString(CultureInfo.InvariantCulture);
            if (result is { Success: true, AchievementInfoID: { } info } && PlayerPairData.pPairData is { } pairs && pairs.GetIntValue(key, 0) < info)
            {
                pairs.SetValueAndSave(key, info.ToString(CultureInfo.InvariantCulture));
            }
        }
    }

    private void OnLevelReady(string level)
    {
        CommonLevelBrm.OnLevelReady -= OnLevelReady;
        if (GameData.pInstance != null && UserState.TutorialComplete(GameData.pInstance._SummonsTutorialTutorialKey))
        {
            SetAchievement(AchievementType.COMPLETE_TUTORIAL);
        }
    }
}
