using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>A friend's character that rests until a time.</summary>
public record BuddyCooldownData(string BuddyUserId, DateTime CoolDownTime);

/// <summary>
/// The game's rules for friends: how many there may be, how long their characters rest after a battle, and which strangers
/// the player may meet.
/// </summary>
public class BuddyManagerBrm
{
    private static BuddyManagerBrm? mInstance;

    /// <summary>None until friends and shared data are there.</summary>
    private List<BuddyCooldownData>? mBuddyCooldownDatas;

    private Action? mOnSuggestedFriendLoaded;

    public static bool pIsReady => BuddyList.pIsReady;

    /// <summary>None until the friends are known.</summary>
    public static BuddyManagerBrm? pInstance => pIsReady ? mInstance : null;

    /// <summary>Players of about the same level; none before they were asked for.</summary>
    public List<SuggestFriendListResult>? pSuggestFriendListResults { get; private set; }

    public static void Init()
    {
        if (pIsReady)
        {
            return;
        }
        mInstance = new BuddyManagerBrm();
        BuddyList.Init();
        PlayerPairData.OnReady += mInstance.LoadBuddyCooldownData;
        mInstance.LoadBuddyCooldownData();
    }

    public static void Reset()
    {
        if (mInstance is not null)
        {
            PlayerPairData.OnReady -= mInstance.LoadBuddyCooldownData;
        }
        mInstance = null;
        BuddyList.Reset();
    }

    /// <summary>How many friends the player may have: one more with each level.</summary>
    public int GetCapLimit() =>
        GameData.pInstance!._FriendsListInitialCap + (UserRankData.pInstance?.AchievementPointTotal is { } points ? UserRankData.GetUserRankByValue(points).RankID - 1 : 0);

    public int GetCurrentFriendsCount() => BuddyList.pList.Count(static buddy => buddy.Status == BuddyStatus.Approved);

    public BuddyCooldownData? GetBuddyCooldownForUserId(string userId) => mBuddyCooldownDatas?.Find(entry => entry.BuddyUserId == userId);

    public void RemoveBuddyCooldownData(BuddyCooldownData data) => mBuddyCooldownDatas?.Remove(data);

    /// <summary>Lets a friend's character rest, and keeps all that rest with the player's shared data.</summary>
    public void AddBuddyCooldownData(BuddyCooldownData data, bool inSave)
    {
        if (mBuddyCooldownDatas is null)
        {
            return;
        }
        mBuddyCooldownDatas.RemoveAll(entry => entry.BuddyUserId == data.BuddyUserId);
        mBuddyCooldownDatas.Add(data);
        mBuddyCooldownDatas.ForEach(static entry => PlayerPairData.pPairData?.SetValue(entry.BuddyUserId, entry.CoolDownTime.ToString(Utilities.pEnglish)));
        if (inSave)
        {
            PlayerPairData.Save();
        }
    }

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
            count, lowest.Value, highest.Value, ServerTime.pCurrentTime.AddMonths(-1), PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, UserRankType.UserRank, OnSuggestions, null);
    }

    private void OnSuggestions(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inObject is SuggestFriendListResponse answer)
        {
            pSuggestFriendListResults = answer.result;
        }
        else
        {
            VlxDebug.LogError("WEB SERVICE CALL GET_SUGGESTED_FRIEND_LIST!!!");
        }
        Action? callback = mOnSuggestedFriendLoaded;
        mOnSuggestedFriendLoaded = null;
        // Nobody waits any more when the player has signed out.
        if (mInstance == this)
        {
            callback?.Invoke();
        }
    }

    /// <summary>Reads who still rests; what is over is deleted.</summary>
    private void LoadBuddyCooldownData()
    {
        if (PlayerPairData.pPairData is not { } shared)
        {
            return;
        }
        mBuddyCooldownDatas = [];
        var over = new List<string>();
        foreach (Buddy friend in BuddyList.pList.Where(static buddy => buddy.pIsFriend))
        {
            if (!DateTime.TryParse(shared.GetStringValue(friend.UserID, ""), Utilities.pEnglish, DateTimeStyles.None, out DateTime end))
            {
                continue;
            }
            if (end < ServerTime.pCurrentTime)
            {
                over.Add(friend.UserID);
            }
            else
            {
                mBuddyCooldownDatas.Add(new BuddyCooldownData(friend.UserID, end));
            }
        }
        if (over.Count > 0 && UserInfo.pInstance?.UserID is { } user)
        {
            UserService.DeleteKeyValuePairByKeys(user, PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, [.. over], null, null);
        }
    }
}
