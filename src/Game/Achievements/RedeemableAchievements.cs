using System.Globalization;
using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Receives the granted rewards. The array is empty if the claim failed; the reward can then still be claimed.</summary>
public delegate void RedeemRewardHandler(AchievementReward[] achievementRewards);

/// <summary>
/// The user's progress in all achievement tasks and the rewards that can be claimed, as last loaded from the server. The hub counts
/// the rewards every second, so the lookups for that allocate no memory.
/// </summary>
public static class RedeemableAchievements
{
    private const string WORLD_CHEST = "World chest";
    private const string DAILY_REWARDS = "Daily rewards";

    /// <summary>
    /// Rewards whose claim got no response. The server may have granted them and no longer list them; claiming them again returns
    /// what was granted.
    /// </summary>
    private static readonly List<UserAchievementTaskRedeemableReward> mUnconfirmedClaims = [];

    /// <summary>Replaced when the user changes, so that responses to an earlier user's requests are ignored.</summary>
    private static object mUser = new();

    /// <summary>Whether the last load failed, so that there may be newer data on the server.</summary>
    private static bool mIsOutdated;

    /// <summary>The latest load; null as soon as it has ended or an older one has succeeded.</summary>
    private static object? mPendingLoad;

    /// <summary>Raised when a load has ended. Records of the previous load are outdated then.</summary>
    public static event Action? OnGetAchievmentStatus;

    /// <summary>Whether a load has ended, successfully or not.</summary>
    public static bool pIsReady { get; private set; }

    public static List<UserAchievementTask> pUserAchievementTasks { get; private set; } = [];

    public static List<AchievementTaskInfo> pAchievementTaskInfo { get; private set; } = [];

    public static UserAchievementTaskRedeemableRewards? pRedeemableRewards { get; private set; }

    public static AchievementReward[]? pLastAcheivedRewards { get; private set; }

    /// <summary>Source of the last claimed reward, for analytics.</summary>
    public static string pRedeemableRewardEventType { get; private set; } = "";

    /// <summary>Loads the tasks and then the rewards that can be claimed.</summary>
    public static void GetAchievements()
    {
        object user = mUser;
        object load = new();
        (mIsOutdated, mPendingLoad) = (false, load);
        UserAchievementTask.Get(UserInfo.pInstance?.UserID ?? "", (serviceEvent, response) =>
        {
            if (user != mUser)
            {
                return;
            }
            if (serviceEvent != ServiceEvent.COMPLETE)
            {
                VlxDebug.LogError("ERROR: Unable to fetch achievements!");
                OnLoadEnded(null, load);
                return;
            }
            if (response?.UserAchievementTask is { } tasks)
            {
                pUserAchievementTasks = [.. tasks];
                pAchievementTaskInfo = [.. tasks.Select(static task => new AchievementTaskInfo(task))];
            }
            AchievementService.GetUserAchievementTaskRedeemableRewards(
                (_, rewardEvent, _, rewards, _) =>
                {
                    if (rewardEvent.IsFinal() && user == mUser)
                    {
                        OnLoadEnded(rewards as UserAchievementTaskRedeemableRewards, load);
                    }
                },
                null);
        }, null);
    }

    /// <summary>Loads everything again if the last load failed.</summary>
    public static void ReloadIfOutdated()
    {
        if (mIsOutdated)
        {
            GetAchievements();
        }
    }

    public static void Reset()
    {
        mUser = new object();
        (mIsOutdated, mPendingLoad) = (false, null);
        mUnconfirmedClaims.Clear();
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

    /// <summary>Returns the levels of a group, and for each whether its reward can be claimed.</summary>
    public static RedeemInfo[]? GetRedeemInfo(AchievementTaskInfoMap? map) => map is null ? null : Array.ConvertAll(map._AchievementTaskInfoIDs, static id =>
    {
        UserAchievementTaskRedeemableReward? reward = FindReward(id);
        return new RedeemInfo { _AchievementInfoID = id, _IsRedeemAvailable = reward is not null, _AchievementRewards = reward?.AchievementTaskRewards };
    });

    /// <summary>Returns the first reward of a group that can be claimed, or null.</summary>
    public static RedeemInfo? FindClaimableReward(int groupId) =>
        GetRedeemInfo(FindAchievementInfoMap(groupId))?.FirstOrDefault(static info => info._IsRedeemAvailable);

    public static RedeemStatus GetRedeemStatus(UserAchievementTask task) => GetRedeemStatus(FindAchievementInfoMap(task.AchievementTaskGroupID));

    public static RedeemStatus GetRedeemStatus(AchievementTaskInfo info) => GetRedeemStatus(FindAchievementInfoMap(info.pAchievementTaskGroupID));

    public static RedeemStatus GetRedeemStatus(AchievementTaskInfoMap? map)
    {
        foreach (int info in map?._AchievementTaskInfoIDs ?? [])
        {
            if (IsClaimable(info))
            {
                return RedeemStatus.Available;
            }
        }
        return RedeemStatus.Redeemed;
    }

    public static bool IsClaimable(int achievementInfoID) => FindReward(achievementInfoID) is not null;

    /// <summary>Whether a claim for this reward got no response, so that the server may have granted it already.</summary>
    public static bool IsClaimUnconfirmed(int achievementInfoID) => mUnconfirmedClaims.Exists(reward => reward.AchievementInfoID == achievementInfoID);

    /// <summary>
    /// Returns a key for a claimable reward that is the same on every device. A task that starts again gets a new key each time it is
    /// completed.
    /// </summary>
    public static string GetRewardKey(int achievementInfoID) =>
        string.Create(CultureInfo.InvariantCulture, $"{achievementInfoID}/{FindReward(achievementInfoID)?.CompletedDate?.Ticks}");

    /// <summary>Returns the tasks with a reward that can be claimed.</summary>
    public static List<UserAchievementTask> GetClaimableAchievements() =>
        pUserAchievementTasks.FindAll(static task => GetRedeemStatus(task) == RedeemStatus.Available);

    /// <summary>Claims the first available reward of a task and adds it to the player's local data.</summary>
    public static void RedeemReward(UserAchievementTask task, RedeemRewardHandler? inCallback)
    {
        if (FindClaimableReward(task.AchievementTaskGroupID) is not { } info)
        {
            inCallback?.Invoke([]);
            return;
        }
        object user = mUser;
        string eventType = task.AchievementTaskGroupID == GameData.pInstance!._WorldStarsAchievementTaskGroupId ? WORLD_CHEST : DAILY_REWARDS;
        pRedeemableRewardEventType = eventType;
        AchievementService.RedeemUserAchievementTaskReward(
            info._AchievementInfoID,
            (_, serviceEvent, _, response, _) =>
            {
                if (serviceEvent.IsFinal() && user == mUser)
                {
                    inCallback?.Invoke(ApplyClaim(info._AchievementInfoID, response as RedeemUserAchievementTaskResponse, eventType));
                }
            },
            info._AchievementInfoID);
    }

    /// <summary>Removes a claimed reward from the list.</summary>
    public static void RedeemDone(int achievementInfoID)
    {
        if (pRedeemableRewards is not null && FindReward(achievementInfoID) is { } reward)
        {
            pRedeemableRewards.RedeemableRewards = [.. pRedeemableRewards.RedeemableRewards.Where(other => other != reward)];
        }
    }

    private static AchievementReward[] ApplyClaim(int info, RedeemUserAchievementTaskResponse? response, string eventType)
    {
        bool wasUnconfirmed = mUnconfirmedClaims.RemoveAll(reward => reward.AchievementInfoID == info) > 0;
        if (response is not { Success: true })
        {
            VlxDebug.LogError($"The reward {info} could not be fetched.");
            if (response is null && FindReward(info) is { } unconfirmed)
            {
                mUnconfirmedClaims.Add(unconfirmed);
            }
            return [];
        }
        AchievementReward[] rewards = response.AchievementRewards ?? [];
        pLastAcheivedRewards = rewards;
        RedeemDone(info);
        GameUtilities.AddRewards(rewards, inUseRewardManager: false, inImmediateShow: true, eventType, "");
        if (wasUnconfirmed)
        {
            // The wallet may have been loaded after the server granted the reward; then it would be counted twice.
            Money.UpdateMoneyFromServer();
        }
        return rewards;
    }

    private static UserAchievementTaskRedeemableReward? FindReward(int info)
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

    private static void OnLoadEnded(UserAchievementTaskRedeemableRewards? rewards, object load)
    {
        mIsOutdated = rewards is null;
        if (rewards is null && load != mPendingLoad)
        {
            // Another load has succeeded, or a newer one is still running.
            return;
        }
        mPendingLoad = null;
        if (rewards is not null)
        {
            UserAchievementTaskRedeemableReward[] loadedRewards = rewards.RedeemableRewards ?? [];
            rewards.RedeemableRewards =
            [
                .. loadedRewards,
                .. mUnconfirmedClaims.Where(unconfirmed => !Array.Exists(loadedRewards, reward => reward.AchievementInfoID == unconfirmed.AchievementInfoID)),
            ];
        }
        pRedeemableRewards = rewards;
        pIsReady = true;
        OnGetAchievmentStatus?.Invoke();
    }
}
