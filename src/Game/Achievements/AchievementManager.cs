using System.Globalization;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Reports the game's fixed achievements, and notes how far the player is in each group of tasks.</summary>
public class AchievementManager : Singleton<AchievementManager>
{
    public List<AchievementData> _AchievementDataList = [];
    public List<AchievementTitleInfo> _AchievementInfoList = [];

    /// <summary>Reports a step of an achievement; one without a task is none.</summary>
    public void SetAchievement(AchievementType type)
    {
        if (_AchievementDataList.Find(data => data._Achievement == type) is { } achievement)
        {
            SetAchievement(achievement._TaskID);
        }
    }

    /// <summary>Reports a step that counts once, however often it is reported. The callback hears whether it has arrived.</summary>
    public void SetAchievement(AchievementType type, string step, Action<bool> callback)
    {
        if (_AchievementDataList.Find(data => data._Achievement == type) is { } achievement)
        {
            UserAchievementTask.Set(achievement._TaskID, step, displayRewards: false, achievementInfoID: 0, (_, success, _) => callback(success), userdata: null);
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

    /// <summary>Tells those who look at the player the highest level that was completed.</summary>
    private static void OnTasksReported(ArrayOfAchievementTaskSetResponse response)
    {
        foreach (AchievementTaskSetResponse answer in response.AchievementTaskSetResponse ?? [])
        {
            string key = DataManager.ACHIEVEMENT_TASK_CLAIM + (answer.AchievementTaskGroupID ?? 0).ToString(CultureInfo.InvariantCulture);
            if (answer is { Success: true, AchievementInfoID: { } info } && PlayerPairData.pPairData is { } pairs && pairs.GetIntValue(key, 0) < info)
            {
                pairs.SetValueAndSave(key, info.ToString(CultureInfo.InvariantCulture));
                return;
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
