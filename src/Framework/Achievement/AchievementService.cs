namespace Veltrix.Achievement;

/// <summary>Web-service calls for points, ranks, achievements and their rewards.</summary>
public static class AchievementService
{
    public const string APPLY_PAYOUT = "ApplyPayout";
    public const string GET_PAYOUT = "GetPayout";
    public const string GET_USER_ACHIEVEMENTS = "GetUserAchievements";
    public const string GET_PET_ACHIEVEMENTS_BY_USER_ID = "GetPetAchievementsByUserID";
    public const string GET_ACHIEVEMENTS_BY_USER_ID = "GetAchievementsByUserID";
    public const string GET_ALL_RANKS = "GetAllRanks";
    public const string GET_RANK_BY_USER_ID = "GetRankByUserID";
    public const string GET_RANK_BY_USER_IDS = "GetRankByUserIDs";
    public const string SET_USER_ACHIEVEMENT_AND_GET_REWARD = "SetUserAchievementAndGetReward";
    public const string SET_USER_ACHIEVEMENT_TASK = "SetUserAchievementTask";
    public const string SET_ACHIEVEMENT_TASK_BY_USER_ID = "SetUserAchievementTaskByUserID";
    public const string RESET_USER_ACHIEVEMENT_POINT_TOTAL = "ResetUserAchievementPointTotal";
    public const string GET_USER_ACHIEVEMENT_TASK = "GetUserAchievementTask";
    public const string GET_REDEEMABLE_REWARDS = "GetUserAchievementTaskRedeemableRewards";
    public const string REDEEM_REWARD = "RedeemUserAchievementTaskReward";
    public const string APPLY_REWARDS = "ApplyRewards";

    /// <summary>Pays out the points of a mini-game; the response lists the rewards.</summary>
    public static void ApplyPayout(string? moduleName, int points, ServiceEventHandler callback, object? userData) =>
        Get<AchievementReward[]>(WebService.mAchievementURL, APPLY_PAYOUT, callback, userData, isSigned: true, ("ModuleName", moduleName), ("points", points));

    /// <summary>Requests how many coins the points of a mini-game would earn.</summary>
    public static void GetPayout(string? moduleName, int points, ServiceEventHandler callback, object? userData) =>
        Get<int>(WebService.mMissionURL, GET_PAYOUT, callback, userData, isSigned: false, ("ModuleName", moduleName), ("points", points));

    /// <summary>Loads the logged-in user's points of each type.</summary>
    public static void GetUserAchievements(ServiceEventHandler callback, object? userData) =>
        Get<ArrayOfUserAchievementInfo>(WebService.mAchievementURL, GET_USER_ACHIEVEMENTS, callback, userData, isSigned: false);

    public static void GetPetAchievementsByUserID(string userID, ServiceEventHandler callback, object? userData) =>
        Get<ArrayOfUserAchievementInfo>(WebService.mAchievementURL, GET_PET_ACHIEVEMENTS_BY_USER_ID, callback, userData, isSigned: false, ("userID", userID));

    public static void GetAchievementsByUserID(string userID, ServiceEventHandler callback, object? userData) =>
        Get<ArrayOfUserAchievementInfo>(WebService.mAchievementURL, GET_ACHIEVEMENTS_BY_USER_ID, callback, userData, isSigned: false, ("userID", userID));

    /// <summary>Loads the ranks of all point types.</summary>
    public static void GetAllRanks(ServiceEventHandler callback, object? userData) =>
        Get<ArrayOfUserRank>(WebService.mAchievementURL, GET_ALL_RANKS, callback, userData, isSigned: false);

    public static void GetRankByUserID(string userID, ServiceEventHandler callback, object? userData) =>
        Get<UserRankData>(WebService.mAchievementURL, GET_RANK_BY_USER_ID, callback, userData, isSigned: false, ("userID", userID));

    public static void GetRankByUserIDs(Guid[] userIDs, ServiceEventHandler callback, object? userData) =>
        Get<ArrayOfUserRankData>(
            WebService.mAchievementURL, GET_RANK_BY_USER_IDS, callback, userData, isSigned: false, ("userIDs", Utilities.ProcessSendObject(userIDs)));

    /// <summary>Reports an achievement; the response lists the rewards, or nothing if they were already granted.</summary>
    public static void SetUserAchievementAndGetReward(int achievementId, ServiceEventHandler callback, object? userData) =>
        ServiceCall<AchievementReward[]>.Create(NewAchievementRequest(achievementId, callback, userData)).DoGet();

    /// <summary>Creates the request that reports an achievement, for callers that store it until the server has responded.</summary>
    public static ServiceRequest NewAchievementRequest(int achievementId, ServiceEventHandler? callback = null, object? userData = null) =>
        NewRequest(WebService.mAchievementURL, SET_USER_ACHIEVEMENT_AND_GET_REWARD, callback, userData, isSigned: true, [("achievementID", achievementId)]);

    /// <summary>Reports progress on tasks; the response has one entry for each task, in the same order.</summary>
    public static void SetUserAchievementTask(AchievementTask[] inAchievementTasks, ServiceEventHandler callback, object? userData) =>
        ServiceCall<ArrayOfAchievementTaskSetResponse>.Create(NewProgressRequest(inAchievementTasks, callback, userData)).DoSet();

    /// <summary>Creates the request that reports progress on tasks, for callers that store it until the server has responded.</summary>
    public static ServiceRequest NewProgressRequest(AchievementTask[] tasks, ServiceEventHandler? callback = null, object? userData = null) => NewRequest(
        WebService.mAchievementV2URL,
        SET_USER_ACHIEVEMENT_TASK,
        callback,
        userData,
        isSigned: true,
        [("achievementTaskSetRequest", Encrypt(new AchievementTaskSetRequest { AchievementTaskSet = tasks }))]);

    public static void SetAchievementTaskByUserID(
        string userID, int taskID, int achievementInfoID, string? relatedID, ServiceEventHandler callback, object? userData) =>
        Set<AchievementTaskSetResponse>(
            WebService.mAchievementURL,
            SET_ACHIEVEMENT_TASK_BY_USER_ID,
            callback,
            userData,
            ("userId", userID),
            ("taskId", taskID),
            ("achievementInfoID", achievementInfoID),
            ("relatedID", relatedID));

    /// <summary>Resets the points of achievements to 0.</summary>
    public static void ResetUserAchievementPointTotal(List<int> inInfoIDs, ServiceEventHandler callback, object? userData) =>
        Set<UserAchievementResetResponse>(
            WebService.mAchievementURL, RESET_USER_ACHIEVEMENT_POINT_TOTAL, callback, userData, ("achievementInfoIDs", Encrypt(inInfoIDs)));

    /// <summary>Loads a user's progress in each group of tasks.</summary>
    public static void GetUserAchievementTask(string userID, ServiceEventHandler callback, object? userData) =>
        Get<ArrayOfUserAchievementTask>(WebService.mAchievementURL, GET_USER_ACHIEVEMENT_TASK, callback, userData, isSigned: false, ("userId", userID));

    public static void GetUserAchievementTaskRedeemableRewards(ServiceEventHandler callback, object? userData) =>
        Get<UserAchievementTaskRedeemableRewards>(WebService.mAchievementV2URL, GET_REDEEMABLE_REWARDS, callback, userData, isSigned: false);

    /// <summary>Claims the reward of a completed task. It is granted only once; a repeated call gets the same response.</summary>
    public static void RedeemUserAchievementTaskReward(int achievementInfoID, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = NewRequest(
            WebService.mAchievementV2URL, REDEEM_REWARD, callback, userData, isSigned: false, [("achievementInfoID", achievementInfoID)]);
        request.pTimeoutSeconds = ServiceRequest.SHORT_TIMEOUT_SECONDS;
        ServiceCall<RedeemUserAchievementTaskResponse>.Create(request).DoGet();
    }

    /// <summary>Requests the rewards for a level that was played.</summary>
    public static void ApplyRewards(ApplyRewardsRequest request, ServiceEventHandler callback, object? userData) =>
        ServiceCall<ApplyRewardsResponse>.Create(NewLevelRewardRequest(request, callback, userData)).DoSet();

    /// <summary>Creates the request for a level's rewards, for callers that store it until the server has responded.</summary>
    public static ServiceRequest NewLevelRewardRequest(ApplyRewardsRequest request, ServiceEventHandler? callback = null, object? userData = null) =>
        NewRequest(WebService.mContentV2URL, APPLY_REWARDS, callback, userData, isSigned: true, [("request", Utilities.ProcessSendObject(request))]);

    private static void Get<T>(
        string url, string method, ServiceEventHandler callback, object? userData, bool isSigned, params ReadOnlySpan<(string Name, object? Value)> fields) =>
        ServiceCall<T>.Create(NewRequest(url, method, callback, userData, isSigned, fields)).DoGet();

    private static void Set<T>(
        string url, string method, ServiceEventHandler callback, object? userData, params ReadOnlySpan<(string Name, object? Value)> fields) =>
        ServiceCall<T>.Create(NewRequest(url, method, callback, userData, isSigned: true, fields)).DoSet();

    private static ServiceRequest NewRequest(
        string url, string method, ServiceEventHandler? callback, object? userData, bool isSigned, ReadOnlySpan<(string Name, object? Value)> fields)
    {
        ServiceRequest request = WebService.NewRequest(url, method, callback, userData);
        foreach ((string name, object? value) in fields)
        {
            request.AddParam(name, value);
        }
        if (isSigned)
        {
            WebService.Sign(request);
        }
        return request;
    }

    private static string? Encrypt<T>(T record) => TripleDES.EncryptUnicode(Utilities.ProcessSendObject(record), WebService.pSecret)?.Trim();
}
