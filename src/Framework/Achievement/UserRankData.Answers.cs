/*
 * Takes the final answers to rank and point requests and stores them in the static state of
 * UserRankData. WsGetEventHandler picks the case by request name: ranks, attributes and the user's
 * own points go to OnRanks, OnAttributes and OnPoints, while ranks of others go straight to the
 * handler in the Question that travelled with the request. A failed load leaves earlier data in
 * place and is logged.
 */
using Veltrix.Achievement;

namespace Veltrix.Accounts;

public partial class UserRankData
{
    private const string UPDATE_RANK = "OnUpdateRank";

    /// <summary>Who asked for the ranks of others: several may wait at once.</summary>
    private sealed record Question(UserRankDataEventHandler Handler, object? UserData)
    {
        public void Answer(UserRankData[]? ranks) => Handler(ranks, UserData);
    }

    /// <summary>Hears all answers about ranks and points.</summary>
    public static void WsGetEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        // A final event may also be a failure, so the cases below must tell the two apart.
        bool isAnswered = inEvent == ServiceEvent.COMPLETE;
        switch (inType)
        {
            case AchievementService.GET_ALL_RANKS:
                OnRanks((inObject as ArrayOfUserRank)?.UserRank, isAnswered);
                break;
            case TempServices.GET_RANK_ATTRIBUTE_DATA:
                OnAttributes((inObject as ArrayOfRankAttributeData)?.RankAttributeData, isAnswered);
                break;
            // An answer that carries a SignIn other than the current mSignIn matches no case and
            // is dropped, so points asked for under an earlier sign-in cannot replace the present
            // ones.
            case AchievementService.GET_USER_ACHIEVEMENTS when inUserData is not SignIn asker || asker == mSignIn:
                OnPoints(inObject as ArrayOfUserAchievementInfo, isAnswered);
                break;
            case AchievementService.GET_RANK_BY_USER_ID when isAnswered:
                (inUserData as Question)?.Answer(inObject is UserRankData rank ? [rank] : null);
                break;
            // The handler is not called on this path, whereas a failed GET_RANK_BY_USER_IDS
            // request still calls it.
            case AchievementService.GET_RANK_BY_USER_ID:
                VlxDebug.LogError("WEB SERVICE CALL GetRankByUserID FAILED!!!");
                break;
            case AchievementService.GET_RANK_BY_USER_IDS:
                (inUserData as Question)?.Answer((inObject as ArrayOfUserRankData)?.UserRank);
                if (!isAnswered)
                {
                    VlxDebug.LogError("WEB SERVICE CALL GetRankByUserIDs FAILED!!!");
                }
                break;
        }
    }

    /// <summary>Without ranks everyone is at the first one; the next scene asks again. Those from an earlier answer stay.</summary>
    private static void OnRanks(UserRank[]? ranks, bool isAnswered)
    {
        // An empty list counts as a failure too and returns before InitRanks, so it does not touch
        // ranks already held.
        if (ranks is not { Length: > 0 })
        {
            mRanks ??= [];
            mInitialized = false;
            VlxDebug.LogError(isAnswered ? "WEB SERVICE CALL GetAllRanks RETURNED NO DATA!!!" : "WEB SERVICE CALL GetAllRanks FAILED!!!");
            return;
        }
        InitRanks();
        foreach (UserRank rank in ranks)
        {
            if (!mRanks!.TryGetValue(rank.PointTypeID, out List<UserRank>? table))
            {
                mRanks.Add(rank.PointTypeID, table = []);
            }
            table.Add(rank);
            // The number is the position within the point type, in the order of the answer: types
            // 1, 3, 1 get ranks 1, 1, 2. Lookups use RankID - 1 as the index, so both must stay in
            // step.
            rank.RankID = table.Count;
        }
    }

    private static void OnAttributes(RankAttributeData[]? attributes, bool isAnswered)
    {
        // Only null is a failure here; an empty array is accepted as a valid answer.
        if (attributes is null)
        {
            mRankAttributeData ??= [];
            mInitialized = false;
            VlxDebug.LogError(isAnswered ? "WEB SERVICE CALL GetRankAttibuteData RETURNED NO DATA!!!" : "WEB SERVICE CALL GetRankAttibuteData FAILED!!!");
            return;
        }
        InitRankAttributeData();
        foreach (RankAttributeData entry in attributes)
        {
            // If a rank occurs twice, its first entry wins and no exception is thrown.
            mRankAttributeData!.TryAdd(entry.RankID, entry.Attributes);
        }
    }

    private static void OnPoints(ArrayOfUserAchievementInfo? points, bool isAnswered)
    {
        // Without new points, older ones stay in use but are marked outdated; pHasFailed is set to
        // true only if there are none to fall back on.
        mIsOutdated = points is null && mInstance is not null;
        if (points is null)
        {
            pHasFailed = mInstance is null;
            VlxDebug.LogError(isAnswered ? "WEB SERVICE CALL UserAchievementInfo RETURNED NO DATA!!!" : "WEB SERVICE CALL UserAchievementInfo FAILED!!!");
            return;
        }
        mInstance = points;
        TellToolbar();
    }

    private static void TellToolbar()
    {
        if (AvAvatar.pToolbar != null)
        {
            AvAvatar.pToolbar.Send(UPDATE_RANK);
        }
    }
}
