using System.Linq;

namespace Veltrix.Achievement;

/// <summary>Told how the report of an achievement task ended.</summary>
public delegate void SetAchievementTaskEventHandler(int achievementTypeID, bool success, object? inUserData);

/// <summary>Gets how far a user is with the tasks.</summary>
public delegate void ArrayUserAchievementTaskEventHandler(ServiceEvent inEvent, ArrayOfUserAchievementTask? arrayOfUserAchievementTask);

/// <summary>Gets every answer about reported tasks.</summary>
public delegate void ArrayOfAchievementTaskSetResponseHandler(ArrayOfAchievementTaskSetResponse response);

// Reports progress on achievement tasks.
public partial class UserAchievementTask
{
    /// <summary>The last answer that brought the user a message.</summary>
    public static AchievementTaskSetResponse? _LatestAchievement;

    /// <summary>Gets every answer before those who reported.</summary>
    public static ArrayOfAchievementTaskSetResponseHandler? mResponseDelegate;

    private static ArrayUserAchievementTaskEventHandler? mEventDelegate;

    /// <summary>Reports several tasks in one call; empty places are left out.</summary>
    public static void Set(AchievementTask?[] achTask)
    {
        AchievementTask[] tasks = [.. achTask.OfType<AchievementTask>()];
        if (tasks.Length > 0)
        {
            Set(tasks, displayRewards: false, callback: null, userdata: null);
        }
    }

    /// <summary>Reports several tasks in one call; the callback is called once for each.</summary>
    public static void Set(AchievementTask[] achTask, bool displayRewards, SetAchievementTaskEventHandler? callback, object? userdata) =>
        AchievementService.SetUserAchievementTask(
            achTask,
            ServiceEventHandler,
            Array.ConvertAll(achTask, task => new SetAchievementTaskEventData(callback, userdata, task.TaskID, displayRewards)));

    /// <summary>Reports one step of a task of the signed-in user.</summary>
    public static void Set(int taskID, string relatedID, bool displayRewards, int achievementInfoID, SetAchievementTaskEventHandler? callback, object? userdata) =>
        Set(taskID, AchievementOwner.USER, relatedID, displayRewards, achievementInfoID, callback, userdata);

    public static void Set(int taskID, int ownerType, string relatedID, bool displayRewards, int achievementInfoID, SetAchievementTaskEventHandler? callback, object? userdata) =>
        Set(UserInfo.pInstance?.UserID ?? "", taskID, ownerType, relatedID, displayRewards, achievementInfoID, callback, userdata);

    public static void Set(string ownerID, int taskID, int ownerType, string relatedID, bool displayRewards, int achievementInfoID, SetAchievementTaskEventHandler? callback, object? userdata) =>
        Set(ownerID, taskID, ownerType, relatedID, displayRewards, achievementInfoID, inPoints: 0, callback, userdata);

    public static void Set(string ownerID, int taskID, int ownerType, string relatedID, bool displayRewards, int achievementInfoID, int inPoints, SetAchievementTaskEventHandler? callback, object? userdata) =>
        Set([new AchievementTask(ownerID, taskID, relatedID, achievementInfoID, inPoints, ownerType)], displayRewards, callback, userdata);

    public static void SetByUserID(string userID, int taskID, string relatedID, int achievementInfoID) =>
        AchievementService.SetAchievementTaskByUserID(userID, taskID, achievementInfoID, relatedID, ServiceEventHandler, null);

    /// <summary>Asks how far a user is with the tasks. Only the last who asked gets an answer.</summary>
    public static void Get(string userID, ArrayUserAchievementTaskEventHandler? inEventDelegate, object? inUserData)
    {
        mEventDelegate = inEventDelegate;
        AchievementService.GetUserAchievementTask(userID, ServiceEventHandler, inUserData);
    }

    /// <summary>Hears all answers about tasks.</summary>
    public static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inType == AchievementService.GET_USER_ACHIEVEMENT_TASK)
        {
            mEventDelegate?.Invoke(inEvent, inObject as ArrayOfUserAchievementTask);
        }
        else if (inType == AchievementService.SET_USER_ACHIEVEMENT_TASK)
        {
            OnReported(inObject as ArrayOfAchievementTaskSetResponse, inUserData as SetAchievementTaskEventData[]);
        }
    }

    /// <summary>Everyone who reported a task hears how it ended; a task without an answer has failed.</summary>
    private static void OnReported(ArrayOfAchievementTaskSetResponse? response, SetAchievementTaskEventData[]? reports)
    {
        if (reports is [var first, ..] && first.mReporterID != UserInfo.pInstance?.UserID)
        {
            // The user has signed out, and another one may play now.
            return;
        }
        if (response is null)
        {
            VlxDebug.LogError("ERROR WHILE setting Achievement Task");
        }
        else
        {
            mResponseDelegate?.Invoke(response);
        }
        AchievementTaskSetResponse[] answers = response?.AchievementTaskSetResponse ?? [];
        reports ??= new SetAchievementTaskEventData[answers.Length];
        for (int i = 0; i < Math.Max(answers.Length, reports.Length); i++)
        {
            AchievementTaskSetResponse? answer = answers.ElementAtOrDefault(i);
            if (answer is { UserMessage: true })
            {
                _LatestAchievement = answer;
                FetchMessages();
            }
            if (i >= reports.Length)
            {
                VlxDebug.LogError("ERROR : Achievement task length not matching with response");
            }
            else if (reports[i] is { } report)
            {
                report.mCallback?.Invoke(report.mAchievementTypeID, answer?.Success ?? false, report.mUserData);
            }
        }
    }

    /// <summary>Whoever shows the user's messages is to ask for new ones.</summary>
    internal static void FetchMessages()
    {
        SceneObject? messages = Finder.ByName("PfCheckUserMessages");
        if (messages != null)
        {
            messages.Send("ForceUserMessageUpdate");
        }
    }
}

/// <summary>Who reported a task.</summary>
public sealed record SetAchievementTaskEventData(SetAchievementTaskEventHandler? mCallback, object? mUserData, int mAchievementTypeID, bool mDisplayRewards)
{
    public string? mReporterID { get; } = UserInfo.pInstance?.UserID;
}
