using System.Globalization;
using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Gets what was granted; nothing when the reward could not be fetched, and then it still waits.</summary>
public delegate void RedeemRewardHandler(AchievementReward[] achievementRewards);

/// <summary>
/// How far the user is with all achievement tasks, and the rewards that wait, as the services last told. The hub counts these
/// every second, so what it asks is looked for without making anything.
/// </summary>
public static class RedeemableAchievements
{
    private const string WORLD_CHEST = "World chest";
    private const string DAILY_REWARDS = "Daily rewards";

    /// <summary>
    /// Rewards that were asked for without an answer. The services may have given them, and then no longer list them: whoever
    /// asks again hears what was given.
    /// </summary>
    private static readonly List<UserAchievementTaskRedeemableReward> mUnanswered = [];

    /// <summary>The answers to an earlier user's questions come too late.</summary>
    private static object mUser = new();

    /// <summary>An answer was lost: there may be more by now.</summary>
    private static bool mIsOutdated;

    /// <summary>No fetch has ended since one was last begun.</summary>
    private static bool mIsAwaited;

    /// <summary>Told whenever a fetch has ended. The records of the fetch before are out of date then.</summary>
    public static event Action? OnGetAchievmentStatus;

    /// <summary>A fetch has ended, well or not.</summary>
    public static bool pIsReady { get; private set; }

    public static List<UserAchievementTask> pUserAchievementTasks { get; private set; } = [];

    public static List<AchievementTaskInfo> pAchievementTaskInfo { get; private set; } = [];

    public static UserAchievementTaskRedeemableRewards? pRedeemableRewards { get; private set; }

    public static AchievementReward[]? pLastAcheivedRewards { get; private set; }

    /// <summary>Names the last redeemed reward for the analytics.</summary>
    public static string pRedeemableRewardEventType { get; private set; } = "";

    /// <summary>Asks for the tasks, and then for the rewards.</summary>
    public static void GetAchievements()
    {
        object user = mUser;
        (mIsOutdated, mIsAwaited) = (false, true);
        UserAchievementTask.Get(UserInfo.pInstance?.UserID ?? "", (serviceEvent, answer) =>
        {
            if (user != mUser)
            {
                return;
            }
            if (serviceEvent != ServiceEvent.COMPLETE)
            {
                VlxDebug.LogError("ERROR: Unable to fetch achievements!");
                OnFetched(null);
                return;
            }
            if (answer?.UserAchievementTask is { } tasks)
            {
                pUserAchievementTasks = [.. tasks];
                pAchievementTaskInfo = [.. tasks.Select(static task => new AchievementTaskInfo(task))];
            }
            AchievementService.GetUserAchievementTaskRedeemableRewards(
                (_, rewardEvent, _, rewards, _) =>
                {
                    if (rewardEvent.IsFinal() && user == mUser)
                    {
                        OnFetched(rewards as UserAchievementTaskRedeemableRewards);
                    }
                },
                null);
        }, null);
    }

    /// <summary>Asks again what a lost answer has left open.</summary>
    public static void Resume()
    {
        if (mIsOutdated)
        {
            GetAchievements();
        }
    }

    public static void Reset()
    {
        mUser = new object();
        mIsOutdated = mIsAwaited = false;
        mUnanswered.Clear();
        pIsReady = false;
        pUserAchievementTasks = [];
        pAchievementTaskInfo = [];
        pRedeemableRewards = null;
        pLastAcheivedRewards = null;
        pRedeemableRewardEventType = "";
    }

    public static AchievementTaskInfo? FindAchievementInfo(int groupId) => pAchievementTaskInfo.Find(info => info.pAchievementTaskGroupID == groupId);

    public static UserAchievementTask? FindAchievementTask(int groupId)
    {
        foreach (UserAchievementTask task in pUserAchievementTasks)
        {
            if (task.AchievementTaskGroupID == groupId)
            {
                return task;
            }
        }
        return null;
    }

    public static AchievementTaskInfoMap? FindAchievementInfoMap(int groupId)
    {
        foreach (AchievementTaskInfoMap map in GameData.pInstance == null ? [] : GameData.pInstance._AchievementTaskInfoMap)
        {
            if (map._AchievementTaskGroupID == groupId)
            {
                return map;
            }
        }
        return null;
    }

    /// <summary>Which levels of a group have a reward waiting.</summary>
    public static RedeemInfo[]? GetRedeemInfo(AchievementTaskInfoMap? map) => map is null ? null : Array.ConvertAll(map._AchievementTaskInfoIDs, static id =>
    {
        UserAchievementTaskRedeemableReward? reward = Find(id);
        return new RedeemInfo { _AchievementInfoID = id, _IsRedeemAvailable = reward is not null, _AchievementRewards = reward?.AchievementTaskRewards };
    });

    /// <summary>The first reward that waits for a group.</summary>
    public static RedeemInfo? FindWaitingReward(int groupId) => GetRedeemInfo(FindAchievementInfoMap(groupId))?.FirstOrDefault(static info => info._IsRedeemAvailable);

    public static RedeemStatus GetRedeemStatus(UserAchievementTask task) => GetRedeemStatus(FindAchievementInfoMap(task.AchievementTaskGroupID));

    public static RedeemStatus GetRedeemStatus(AchievementTaskInfo info) => GetRedeemStatus(FindAchievementInfoMap(info.pAchievementTaskGroupID));

    public static RedeemStatus GetRedeemStatus(AchievementTaskInfoMap? map)
    {
        foreach (int info in map?._AchievementTaskInfoIDs ?? [])
        {
            if (IsWaiting(info))
            {
                return RedeemStatus.Available;
            }
        }
        return RedeemStatus.Redeemed;
    }

    public static bool IsWaiting(int achievementInfoID) => Find(achievementInfoID) is not null;

    /// <summary>Whether a reward was asked for and may have been given, without anybody hearing of it.</summary>
    public static bool IsUnanswered(int achievementInfoID) => mUnanswered.Exists(reward => reward.AchievementInfoID == achievementInfoID);

    /// <summary>Names a reward that waits, the same on every device. A task that has begun anew lays out another one.</summary>
    public static string NameReward(int achievementInfoID) => string.Create(CultureInfo.InvariantCulture, $"{achievementInfoID}/{Find(achievementInfoID)?.CompletedDate?.Ticks}");

    /// <summary>The tasks with a reward that waits.</summary>
    public static List<UserAchievementTask> GetClaimableAchievements() => pUserAchievementTasks.FindAll(static task => GetRedeemStatus(task) == RedeemStatus.Available);

    /// <summary>Fetches the first reward that waits for a task, and counts it here.</summary>
    public static void RedeemReward(UserAchievementTask task, RedeemRewardHandler? inCallback)
    {
        if (FindWaitingReward(task.AchievementTaskGroupID) is not { } info)
        {
            inCallback?.Invoke([]);
            return;
        }
        object user = mUser;
        string kind = task.AchievementTaskGroupID == GameData.pInstance!._WorldStarsAchievementTaskGroupId ? WORLD_CHEST : DAILY_REWARDS;
        pRedeemableRewardEventType = kind;
        AchievementService.RedeemUserAchievementTaskReward(
            info._AchievementInfoID,
            (_, serviceEvent, _, answer, _) =>
            {
                if (serviceEvent.IsFinal() && user == mUser)
                {
                    inCallback?.Invoke(Take(info._AchievementInfoID, answer as RedeemUserAchievementTaskResponse, kind));
                }
            },
            info._AchievementInfoID);
    }

    /// <summary>Forgets a reward that was fetched.</summary>
    public static void RedeemDone(int achievementInfoID)
    {
        if (pRedeemableRewards is not null && Find(achievementInfoID) is { } reward)
        {
            pRedeemableRewards.RedeemableRewards = [.. pRedeemableRewards.RedeemableRewards.Where(other => other != reward)];
        }
    }

    private static AchievementReward[] Take(int info, RedeemUserAchievementTaskResponse? answer, string kind)
    {
        bool wasUnanswered = mUnanswered.RemoveAll(reward => reward.AchievementInfoID == info) > 0;
        if (answer is not { Success: true })
        {
            VlxDebug.LogError($"The reward {info} could not be fetched.");
            if (answer is null && Find(info) is { } open)
            {
                mUnanswered.Add(open);
            }
            return [];
        }
        AchievementReward[] rewards = answer.AchievementRewards ?? [];
        pLastAcheivedRewards = rewards;
        RedeemDone(info);
        GameUtilities.AddRewards(rewards, inUseRewardManager: false, inImmediateShow: true, kind, "");
        if (wasUnanswered)
        {
            // The wallet may have been read since it was given.
            Money.UpdateMoneyFromServer();
        }
        return rewards;
    }

    private static UserAchievementTaskRedeemableReward? Find(int info)
    {
        foreach (UserAchievementTaskRedeemableReward reward in pRedeemableRewards?.RedeemableRewards ?? [])
        {
            if (reward.AchievementInfoID == info && reward.IsRedeemed != true)
            {
                return reward;
            }
        }
        return null;
    }

    private static void OnFetched(UserAchievementTaskRedeemableRewards? rewards)
    {
        mIsOutdated = rewards is null;
        if (rewards is null && !mIsAwaited)
        {
            // An older fetch was lost. What has come since stays, and is asked for once more.
            return;
        }
        mIsAwaited = false;
        if (rewards is not null)
        {
            UserAchievementTaskRedeemableReward[] listed = rewards.RedeemableRewards ?? [];
            rewards.RedeemableRewards = [.. listed, .. mUnanswered.Where(open => !Array.Exists(listed, reward => reward.AchievementInfoID == open.AchievementInfoID))];
        }
        pRedeemableRewards = rewards;
        pIsReady = true;
        OnGetAchievmentStatus?.Invoke();
    }
}
