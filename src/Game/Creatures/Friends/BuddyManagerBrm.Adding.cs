namespace Brindlemoor.Creatures;

// Adding friends, if both players have room for another one. The server checks this too; the check here only tells the player
// sooner.
public partial class BuddyManagerBrm
{
    private bool pIsListFull => GetCurrentFriendsCount() >= GetCapLimit();

    /// <summary>Sends a friend request to the player with this friend code. If the friends list is full, the callback is called at once.</summary>
    public void ValidateAndAddFriendByCode(string code, BuddyListEventHandler? callback)
    {
        if (pIsListFull)
        {
            callback?.Invoke(BuddyService.ADD_BUDDY_BY_FRIEND_CODE, new BuddyActionResult { Result = BuddyActionResultType.BuddyListFull });
        }
        else
        {
            BuddyList.pInstance?.AddBuddyByFriendCode(code, callback);
        }
    }

    public void ValidateAndAddFriend(string userID, string displayName, BuddyListEventHandler? callback)
    {
        if (pIsListFull)
        {
            callback?.Invoke(BuddyService.ADD_BUDDY, new BuddyActionResult { Result = BuddyActionResultType.BuddyListFull, BuddyUserID = userID });
        }
        else
        {
            BuddyList.pInstance?.AddBuddy(userID, displayName, callback);
        }
    }

    /// <summary>
    /// Accepts a friend request if both players have room for another friend. The callback gets true, or a <see
    /// cref="BuddyActionResult"/> that says whose list is full.
    /// </summary>
    public void ValidateAndApproveFriend(string userID, UserRankData? userRankData, BuddyListEventHandler? callback, bool addFromFriendCode)
    {
        if (pIsListFull)
        {
            callback?.Invoke(BuddyService.APPROVE_BUDDY, new BuddyActionResult { Result = BuddyActionResultType.BuddyListFull, BuddyUserID = userID });
            return;
        }
        var approval = new ValidateApproveBuddyData
        {
            pUserID = userID,
            pUserRankData = userRankData,
            pAddFromFriendCode = addFromFriendCode,
            pCallback = callback,
        };
        BuddyService.GetBuddyListByUser(userID, OnOtherPlayerFriendsLoaded, approval);
    }

    /// <summary>Approves the request if the other player's list has room. If that list can't be loaded, the server alone decides.</summary>
    private void OnOtherPlayerFriendsLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || mInstance != this)
        {
            return;
        }
        var approval = (ValidateApproveBuddyData)inUserData!;
        var friends = inObject as BuddyList;
        if (friends is null)
        {
            VlxDebug.LogError(inEvent == ServiceEvent.ERROR
                ? "WEB SERVICE CALL GetBuddyListByUser FAILED!!!"
                : "WEB SERVICE CALL GetBuddyListByUser RETURNED NO DATA!!!");
        }
        if (GetCurrentFriendsCount(friends?.Buddy) < GetCapLimit(approval.pUserRankData))
        {
            BuddyList.pInstance?.ApproveBuddy(approval.pUserID, approval.pCallback, approval.pAddFromFriendCode);
        }
        else
        {
            approval.pCallback?.Invoke(
                BuddyService.APPROVE_BUDDY, new BuddyActionResult { Result = BuddyActionResultType.FriendBuddyListFull, BuddyUserID = approval.pUserID });
        }
    }
}

/// <summary>A friend request that the player wants to accept.</summary>
public class ValidateApproveBuddyData
{
    public required string pUserID { get; init; }

    public UserRankData? pUserRankData { get; init; }

    public bool pAddFromFriendCode { get; init; }

    public BuddyListEventHandler? pCallback { get; init; }
}
