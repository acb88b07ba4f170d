namespace Veltrix.Accounts;

/// <summary>Told how the report of an achievement task ended.</summary>
public delegate void SetAchievementTaskEventHandler(int achievementTypeID, bool success, object? inUserData);

/// <summary>Reports progress on achievement tasks.</summary>
public partial class UserAchievementTask
{
    public static void Set(int taskID, string relatedID, bool displayRewards, int achievementInfoID, SetAchievementTaskEventHandler? callback, object? userdata) =>
        callback?.Invoke(taskID, success: true, userdata);
}
