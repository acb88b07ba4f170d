using System.Linq;

namespace Veltrix.Achievement;

/// <summary>Called with the result of a reported achievement task.</summary>
public delegate void SetAchievementTaskEventHandler(int achievementTypeID, bool success, object? inUserData);

/// <summary>Receives a user's progress on the tasks.</summary>
public delegate void ArrayUserAchievementTaskEventHandler(ServiceEvent inEvent, ArrayOfUserAchievementTask? arrayOfUserAchievementTask);

/// <summary>Receives every response to reported tasks.</summary>
public delegate void ArrayOfAchievementTaskSetResponseHandler(ArrayOfAchievementTaskSetResponse response);

// Reports progress on achievement tasks.
public partial class UserAchievementTask
{
    /// <summary>The last response that came with a new message for the user.</summary>
    public static AchievementTaskSetResponse? _LatestAchievement;

    /// <summary>Receives every response, before the callbacks of the individual reports.</summary>
    public static ArrayOfAchievementTaskSetResponseHandler? mResponseDelegate;

    private static ArrayUserAchievementTaskEventHandler? mEventDelegate;

    /// <summary>Reports several tasks in one request; null entries are skipped.</summary>
    public static void Set(AchievementTask?[] achTask)
    {
        AchievementTask[] tasks = [.. achTask.OfType<AchievementTask>()];
        if (tasks.Length > 0)
        {
            Set(tasks, displayRewards: false, callback: null, userdata: null);
        }
    }

    /// <summary>Reports several tasks in one request; the callback is called once for each task.</summary>
    public static void Set(AchievementTask[] achTask, bool displayRewards, SetAchievementTaskEventHandler? callback, object? userdata) =>
        AchievementService.SetUserAchievementTask(
            achTask,
            ServiceEventHandler,
            Array.ConvertAll(achTask, task => new SetAchievementTaskEventData(callback, userdata, task.TaskID, displayRewards)));

    /// <summary>Reports one step of a task of the logged-in user.</summary>
    public static void Set(
        int taskID, string relatedID, bool displayRewards, int achievementInfoID, SetAchievementTaskEventHandler? callback, object? userdata) =>
        Set(taskID, AchievementOwner.USER, relatedID, displayRewards, achievementInfoID, callback, userdata);

    public static void Set(
        int taskID, int ownerType, string relatedID, bool displayRewards, int achievementInfoID, SetAchievementTaskEventHandler? callback, object? userdata) =>
        Set(UserInfo.pInstance?.UserID ?? "", taskID, ownerType, relatedID, displayRewards, achievementInfoID, callback, userdata);

    public static void Set(
        string ownerID,
        int taskID,
        int ownerType,
        string relatedID,
        bool displayRewards,
        int achievementInfoID,
        SetAchievementTaskEventHandler? callback,
        object? userdata) =>
        Set(ownerID, taskID, ownerType, relatedID, displayRewards, achievementInfoID, inPoints: 0, callback, userdata);

    public static void Set(
        string ownerID,
        int taskID,
        int ownerType,
        string relatedID,
        bool displayRewards,
        int achievementInfoID,
        int inPoints,
        SetAchievementTaskEventHandler? callback,
        object? userdata) =>
        Set([new AchievementTask(ownerID, taskID, relatedID, achievementInfoID, inPoints, ownerType)], displayRewards, callback, userdata);

    public static void SetByUserID(string userID, int taskID, string relatedID, int achievementInfoID) =>
        AchievementService.SetAchievementTaskByUserID(userID, taskID, achievementInfoID, relatedID, ServiceEventHandler, null);

    /// <summary>Loads a user's progress on the tasks. A new call replaces the callback of an unfinished one.</summary>
    public static void Get(string userID, ArrayUserAchievementTaskEventHandler? inEventDelegate, object? inUserData)
    {
        mEventDelegate = inEventDelegate;
        AchievementService.GetUserAchievementTask(
            userID,
            (type, serviceEvent, progress, result, userData) =>
            {
                // The response to an earlier request may be about another player.
                if (mEventDelegate == inEventDelegate)
                {
                    ServiceEventHandler(type, serviceEvent, progress, result, userData);
                }
            },
            inUserData);
    }

    /// <summary>Handles the responses to all task requests.</summary>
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

    /// <summary>Calls the callback of every reported task; a task without a response counts as failed.</summary>
    private static void OnReported(ArrayOfAchievementTaskSetResponse? response, SetAchievementTaskEventData[]? reports)
    {
        if (reports is [var first, ..] && first.mReporterID != UserInfo.pInstance?.UserID)
        {
            // The user who sent the report has logged out, and another one may be playing now.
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
        AchievementTaskSetResponse[] taskResponses = response?.AchievementTaskSetResponse ?? [];
        reports ??= new SetAchievementTaskEventData[taskResponses.Length];
        for (int i = 0; i < Math.Max(taskResponses.Length, reports.Length); i++)
        {
            AchievementTaskSetResponse? taskResponse = taskResponses.ElementAtOrDefault(i);
            if (taskResponse is { UserMessage: true })
            {
                _LatestAchievement = taskResponse;
                FetchMessages();
            }
            if (i >= reports.Length)
            {
                VlxDebug.LogError("ERROR : Achievement task length not matching with response");
            }
            else if (reports[i] is { } report)
            {
                report.mCallback?.Invoke(report.mAchievementTypeID, taskResponse?.Success ?? false, report.mUserData);
            }
        }
    }

    /// <summary>Makes the user-message component load new messages.</summary>
    internal static void FetchMessages()
    {
        SceneObject? messages = Finder.ByName("PfCheckUserMessages");
        if (messages != null)
        {
            messages.Send("ForceUserMessageUpdate");
        }
    }
}

/// <summary>Data of a reported task, kept until the response arrives.</summary>
public sealed record SetAchievementTaskEventData(SetAchievementTaskEventHandler? mCallback, object? mUserData, int mAchievementTypeID, bool mDisplayRewards)
{
    public string? mReporterID { get; } = UserInfo.pInstance?.UserID;
}
