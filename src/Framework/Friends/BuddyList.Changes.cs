namespace Veltrix.Friends;

// What other players do, and the changes that both sides' actions come down to.
public partial class BuddyList
{
    /// <summary>Notes how a friendship stands now. Tells whether it was known before.</summary>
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

    /// <summary>Puts somebody into the list; a missing name is asked for.</summary>
    public static void InsertNewBuddy(string userID, string displayName, BuddyStatus status, bool online)
    {
        var buddy = new Buddy { UserID = userID, DisplayName = displayName, Status = status, Online = online };
        mList ??= [];
        int place = mList.BinarySearch(buddy, mBC);
        mList.Insert(place < 0 ? ~place : place, buddy);
        if (displayName.Length == 0)
        {
            BuddyService.GetDisplayNameByUserID(userID, Answer(ServiceEventHandler), userID);
        }
    }

    /// <summary>The other player has ended the friendship, or refused.</summary>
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
