/*
 * Routes finished rank and point requests to the code that stores or passes on their results.
 * WsGetEventHandler ignores progress events and switches on the request name. The three load
 * methods fill mRanks, mRankAttributeData and mInstance, which the lookups of UserRankData read;
 * when a load fails they keep what is there and set flags instead. Requests about other users
 * store nothing and end in their RankCallback.
 */
using Veltrix.Achievement;

namespace Veltrix.Accounts;

public partial class UserRankData
{
    private const string UPDATE_RANK = "OnUpdateRank";

    /// <summary>The callback of a request for other users' ranks. Several requests can be pending at once.</summary>
    private sealed record RankCallback(UserRankDataEventHandler Handler, object? UserData)
    {
        /// <summary>
        /// Handlers must accept null, which stands for a response without usable ranks.
        /// </summary>
        public void Invoke(UserRankData[]? ranks) => Handler(ranks, UserData);
    }

    /// <summary>Handles the responses to all rank and point requests.</summary>
    public static void WsGetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        bool isComplete = inEvent == ServiceEvent.COMPLETE;
        switch (inType)
        {
            case AchievementService.GET_ALL_RANKS:
                OnRanksLoaded((inObject as ArrayOfUserRank)?.UserRank, isComplete);
                break;
            case TempServices.GET_RANK_ATTRIBUTE_DATA:
                OnAttributesLoaded((inObject as ArrayOfRankAttributeData)?.RankAttributeData, isComplete);
                break;
            // User data of another type, or none, passes this filter; a UserSession passes only if
            // it equals mUserSession. A late response for a former session therefore falls through
            // the switch unused.
            case AchievementService.GET_USER_ACHIEVEMENTS when inUserData is not UserSession session || session == mUserSession:
                OnPointsLoaded(inObject as ArrayOfUserAchievementInfo, isComplete);
                break;
            // The single rank is wrapped in an array so that both kinds of request can share one
            // handler type.
            case AchievementService.GET_RANK_BY_USER_ID when isComplete:
                (inUserData as RankCallback)?.Invoke(inObject is UserRankData rank ? [rank] : null);
                break;
            case AchievementService.GET_RANK_BY_USER_ID:
                VlxDebug.LogError("WEB SERVICE CALL GetRankByUserID FAILED!!!");
                break;
            case AchievementService.GET_RANK_BY_USER_IDS:
                (inUserData as RankCallback)?.Invoke((inObject as ArrayOfUserRankData)?.UserRank);
                // The callback has already run by now, with null if the failed request brought no
                // ranks.
                if (!isComplete)
                {
                    VlxDebug.LogError("WEB SERVICE CALL GetRankByUserIDs FAILED!!!");
                }
                break;
        }
    }

    /// <summary>
    /// Stores the loaded ranks. If there are none, earlier ones are kept and the next Init loads them again; without any ranks
    /// everyone has rank 1.
    /// </summary>
    private static void OnRanksLoaded(UserRank[]? ranks, bool isComplete)
    {
        if (ranks is not { Length: > 0 })
        {
            // Creates an empty table only if none exists; ranks from an earlier load survive.
            mRanks ??= [];
            mInitialized = false;
            VlxDebug.LogError(isComplete ? "WEB SERVICE CALL GetAllRanks RETURNED NO DATA!!!" : "WEB SERVICE CALL GetAllRanks FAILED!!!");
            return;
        }
        InitRanks();
        foreach (UserRank rank in ranks)
        {
            // Each point type gets its own list, created when its first rank turns up.
            if (!mRanks!.TryGetValue(rank.PointTypeID, out List<UserRank>? table))
            {
                mRanks.Add(rank.PointTypeID, table = []);
            }
            table.Add(rank);
            // Replaces whatever number the response held with the place in the list, so the third
            // rank of a type becomes 3 and sits at index 2. Finding a rank by points also needs
            // this order to have rising Value.
            rank.RankID = table.Count;
        }
    }

    private static void OnAttributesLoaded(RankAttributeData[]? attributes, bool isComplete)
    {
        if (attributes is null)
        {
            mRankAttributeData ??= [];
            mInitialized = false;
            VlxDebug.LogError(isComplete ? "WEB SERVICE CALL GetRankAttibuteData RETURNED NO DATA!!!" : "WEB SERVICE CALL GetRankAttibuteData FAILED!!!");
            return;
        }
        InitRankAttributeData();
        foreach (RankAttributeData entry in attributes)
        {
            // Keys are global rank numbers, so ranks of different point types do not collide. For
            // a repeated key the first entry is kept.
            mRankAttributeData!.TryAdd(entry.RankID, entry.Attributes);
        }
    }

    private static void OnPointsLoaded(ArrayOfUserAchievementInfo? points, bool isComplete)
    {
        // Must run before mInstance is replaced below, as it asks whether older points exist. A
        // successful load clears the flag.
        mIsOutdated = points is null && mInstance is not null;
        if (points is null)
        {
            // With older points at hand this becomes false, because the game can go on with them.
            pHasFailed = mInstance is null;
            VlxDebug.LogError(isComplete ? "WEB SERVICE CALL UserAchievementInfo RETURNED NO DATA!!!" : "WEB SERVICE CALL UserAchievementInfo FAILED!!!");
            return;
        }
        mInstance = points;
        NotifyToolbar();
    }

    private static void NotifyToolbar()
    {
        // The toolbar may not exist at the time of a response; the stored points are kept either
        // way.
        if (AvAvatar.pToolbar != null)
        {
            AvAvatar.pToolbar.Send(UPDATE_RANK);
        }
    }
}
