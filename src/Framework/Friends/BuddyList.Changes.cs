namespace Veltrix.Friends;

// Changes made by other players, and those that both sides' actions share.
public partial class BuddyList
{
    /// <summary>Changes the state of a friendship. Returns false if the player was not in the list or the change doesn't apply.</summary>
    public static bool SetBuddyStatus(string userID, BuddyStatus status, bool bestBuddy)
    {
        if (Find(userID) is not { } buddy)
        {
            if (status is BuddyStatus.Approved or BuddyStatus.BlockedByOther)
            {
                InsertNewBuddy(userID, "", status, online: false);
            }
            return false;
        }
        if (status == BuddyStatus.Approved && buddy.Status == BuddyStatus.BlockedByOther)
        {
            return false;
        }
        if (status == BuddyStatus.BlockedByOther)
        {
            if (buddy.Status == BuddyStatus.PendingApprovalFromOther)
            {
                AddRefusal(userID);
            }
            status = buddy.Status == BuddyStatus.BlockedBySelf ? BuddyStatus.BlockedByBoth : status;
        }
        buddy.Status = status;
        buddy.BestBuddy = bestBuddy;
        SyncUiStatus();
        return true;
    }

    /// <summary>Adds a player to the list; a missing name is requested from the server.</summary>
    public static void InsertNewBuddy(string userID, string displayName, BuddyStatus status, bool online)
    {
        var buddy = new Buddy { UserID = userID, DisplayName = displayName, Status = status, Online = online };
        mList ??= [];
        int index = mList.BinarySearch(buddy, mBC);
        mList.Insert(index < 0 ? ~index : index, buddy);
        if (displayName.Length == 0)
        {
            BuddyService.GetDisplayNameByUserID(userID, LimitToSession(ServiceEventHandler), userID);
        }
    }

    /// <summary>Removes a player who has ended the friendship or refused the request.</summary>
    public static void RemoveBuddy(string userID)
    {
        if (Find(userID) is not { } buddy)
        {
            return;
        }
        switch (buddy.Status)
        {
            case BuddyStatus.BlockedBySelf:
                break;
            case BuddyStatus.BlockedByBoth:
                buddy.Status = BuddyStatus.BlockedBySelf;
                break;
            default:
                if (buddy.Status == BuddyStatus.PendingApprovalFromOther)
                {
                    AddRefusal(userID);
                }
                mList!.Remove(buddy);
                break;
        }
        SyncUiStatus();
    }
}
