using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>
/// The game's rules for friends: how many a player may have, how long their creatures are on cooldown after a battle, and which
/// other players are suggested.
/// </summary>
public partial class BuddyManagerBrm
{
    /// <summary>Seconds to wait for suggested players; a battle can start without them.</summary>
    private const float MAX_WAIT_SECONDS = 8f;

    private static BuddyManagerBrm? mInstance;

    private Action? mOnSuggestedFriendLoaded;

    /// <summary>Whether the friends are loaded; reading this starts loading them.</summary>
    public static bool pIsReady => BuddyList.pInstance is not null;

    /// <summary>Null until the friends are loaded.</summary>
    public static BuddyManagerBrm? pInstance => pIsReady ? mInstance : null;

    /// <summary>
    /// Suggested players of about the same level, whose creatures can be allies; null until they are loaded, which happens before the team
    /// screen opens.
    /// </summary>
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

    /// <summary>Returns how many friends the player may have: one more with each level.</summary>
    public int GetCapLimit() =>
        GameData.pInstance!._FriendsListInitialCap + (UserRankData.pInstance?.AchievementPointTotal is { } points
            ? UserRankData.GetUserRankByValue(points).RankID - 1
            : 0);

    /// <summary>Returns how many friends another player may have.</summary>
    public static int GetCapLimit(UserRankData? userRankData) => GameData.pInstance!._FriendsListInitialCap + (userRankData?.CurrentRank?.RankID ?? 1) - 1;

    public int GetCurrentFriendsCount() => GetCurrentFriendsCount(BuddyList.pList);

    /// <summary>Counts only accepted friends, not requests or blocked players.</summary>
    public static int GetCurrentFriendsCount(Buddy[]? buddies) => buddies?.Count(static buddy => buddy.Status == BuddyStatus.Approved) ?? 0;

    /// <summary>Loads players of about the same level while the loading gear is shown. The callback is also called if the request fails or times out.</summary>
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
            count,
            lowest.Value,
            highest.Value,
            ServerTime.pCurrentTime.AddMonths(-1),
            PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0,
            UserRankType.UserRank,
            OnSuggestions,
            callback);
        // The routine runs on the wallet, because that exists until the player logs out.
        Money.pInstance!.StartRoutine(ContinueAfterTimeout(callback));
    }

    private void OnSuggestions(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inObject is SuggestFriendListResponse response)
        {
            pSuggestFriendListResults = response.result;
        }
        else
        {
            VlxDebug.LogError("WEB SERVICE CALL GET_SUGGESTED_FRIEND_LIST!!!");
        }
        FinishPreLoad((Action)inUserData!);
    }

    private IEnumerator ContinueAfterTimeout(Action callback)
    {
        yield return Wait.UnscaledSeconds(MAX_WAIT_SECONDS);
        FinishPreLoad(callback);
    }

    private void FinishPreLoad(Action callback)
    {
        if (mOnSuggestedFriendLoaded != callback)
        {
            return;
        }
        mOnSuggestedFriendLoaded = null;
        UICursorManager.ShowExclusiveLoadingGear(false);
        // After a log-out the callback must not be called any more.
        if (mInstance == this)
        {
            callback();
        }
    }
}
