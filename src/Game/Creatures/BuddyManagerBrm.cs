using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>
/// The game's rules for friends: how many there may be, how long their characters rest after a battle, and which strangers
/// the player may meet.
/// </summary>
public partial class BuddyManagerBrm
{
    /// <summary>Seconds for which the player waits for strangers; a battle needs none.</summary>
    private const float LONGEST_WAIT = 8f;

    private static BuddyManagerBrm? mInstance;

    private Action? mOnSuggestedFriendLoaded;

    /// <summary>Whether the friends are known; asking for it has them fetched.</summary>
    public static bool pIsReady => BuddyList.pInstance is not null;

    /// <summary>None until the friends are known.</summary>
    public static BuddyManagerBrm? pInstance => pIsReady ? mInstance : null;

    /// <summary>Players of about the same level; none before they were asked for.</summary>
    public List<SuggestFriendListResult>? pSuggestFriendListResults { get; private set; }

    public static void Init()
    {
        BuddyList.Init();
        if (mInstance is not null)
        {
            return;
        }
        mInstance = new BuddyManagerBrm();
        BuddyList.OnBuddyListReady += mInstance.LoadBuddyCooldownData;
        PlayerPairData.OnReady += mInstance.LoadBuddyCooldownData;
        mInstance.LoadBuddyCooldownData();
    }

    public static void Reset()
    {
        if (mInstance is not null)
        {
            BuddyList.OnBuddyListReady -= mInstance.LoadBuddyCooldownData;
            PlayerPairData.OnReady -= mInstance.LoadBuddyCooldownData;
        }
        mInstance = null;
        BuddyList.Reset();
    }

    /// <summary>How many friends the player may have: one more with each level.</summary>
    public int GetCapLimit() =>
        GameData.pInstance!._FriendsListInitialCap + (UserRankData.pInstance?.AchievementPointTotal is { } points ? UserRankData.GetUserRankByValue(points).RankID - 1 : 0);

    /// <summary>How many friends another player may have.</summary>
    public static int GetCapLimit(UserRankData? userRankData) => GameData.pInstance!._FriendsListInitialCap + (userRankData?.CurrentRank?.RankID ?? 1) - 1;

    public int GetCurrentFriendsCount() => GetCurrentFriendsCount(BuddyList.pList);

    /// <summary>Neither requests nor blocked players count.</summary>
    public static int GetCurrentFriendsCount(Buddy[]? buddies) => buddies?.Count(static buddy => buddy.Status == BuddyStatus.Approved) ?? 0;

    /// <summary>Asks for players of about the same level, while the gear turns. Also without an answer the callback is called.</summary>
    public void PreLoadSuggestedFriends(Action callback)
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        mOnSuggestedFriendLoaded = callback;
        GameData rules = GameData.pInstance!;
        int rank = UserRankData.pInstance?.RankID ?? 1;
        UserRank lowest = UserRankData.GetUserRank(Math.Max(rank - rules._SuggestedFriendLevelBuffer, 1));
        UserRank highest = UserRankData.GetUserRank(Math.Min(rank + rules._SuggestedFriendLevelBuffer, UserRankData.GetNumRanks()));
        int count = Math.Clamp(GetCapLimit() - GetCurrentFriendsCount(), 0, rules._MaxSuggestedAllyShown);
        MatchSystemService.GetSuggestedFriendList(
            count, lowest.Value, highest.Value, ServerTime.pCurrentTime.AddMonths(-1), PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, UserRankType.UserRank, OnSuggestions, callback);
        // The wallet is there until the player signs out.
        Money.pInstance!.StartRoutine(GoOnWithoutAnswer(callback));
    }

    private void OnSuggestions(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inObject is SuggestFriendListResponse answer)
        {
            pSuggestFriendListResults = answer.result;
        }
        else
        {
            VlxDebug.LogError("WEB SERVICE CALL GET_SUGGESTED_FRIEND_LIST!!!");
        }
        GoOn((Action)inUserData!);
    }

    private IEnumerator GoOnWithoutAnswer(Action waiting)
    {
        yield return Wait.UnscaledSeconds(LONGEST_WAIT);
        GoOn(waiting);
    }

    private void GoOn(Action waiting)
    {
        if (mOnSuggestedFriendLoaded != waiting)
        {
            return;
        }
        mOnSuggestedFriendLoaded = null;
        UICursorManager.ShowExclusiveLoadingGear(false);
        // Nobody waits any more when the player has signed out.
        if (mInstance == this)
        {
            waiting();
        }
    }
}
