/*
 * Turns the final answer of each friend call into changes to the friends list, the posts and the
 * messages. ServiceEventHandler goes by the name of the call: loads and lookups are dealt with on
 * the spot, while the player's actions go through Apply, which changes mList, and then Tell, which
 * runs the callback kept in mInstance. Callers wrap the handler with LimitToSession, so progress
 * events and answers from an earlier login don't get here.
 */
namespace Veltrix.Friends;

// The answers of the services, by which the list stays as the services have it.
public partial class BuddyList
{
    /// <summary>
    /// The type of inUserData depends on inType: a display name for ADD_BUDDY, a BuddyData for
    /// APPROVE_BUDDY, a user ID for REMOVE_BUDDY and BLOCK_BUDDY. The casts rely on what the action
    /// passed in.
    /// </summary>
    private static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        switch (inType)
        {
            case BuddyService.GET_BUDDY_LIST:
                TakeList(inEvent, inObject as BuddyList);
                break;
            case BuddyService.GET_BUDDY_STATUS_LIST:
                // After an error the posts loaded earlier stay as they are.
                if (inEvent == ServiceEvent.COMPLETE)
                {
                    mStatusMessages = inObject as Message.ArrayOfMessage;
                    SyncBuddyStatus(isNew: false);
                }
                break;
            case BuddyService.GET_DISPLAYNAME_BY_USER_ID:
                // Looks the player up by ID again, since the entry may have left the list while
                // the name was on its way.
                if (inObject is string name && Find((string)inUserData!) is { } named)
                {
                    named.DisplayName = name;
                }
                break;
            case BuddyService.GET_BUDDY_LOCATION:
                if (inObject is not BuddyLocation)
                {
                    Tell(inType, JoinBuddyResultType.JoinFailedCommon);
                }
                break;
            default:
                // A refusal is told as none, like a call that failed.
                if (IsGone(inObject) || inObject is false)
                {
                    Tell(inType, null);
                    break;
                }
                // The list changes first, so that the callback already finds the new state.
                Apply(inType, inObject!, inUserData);
                Tell(inType, inObject);
                break;
        }
    }

    private static void TakeList(ServiceEvent serviceEvent, BuddyList? list)
    {
        if (list is null)
        {
            VlxDebug.LogError(serviceEvent == ServiceEvent.ERROR ? "WEB SERVICE CALL GetBuddyList FAILED!!!" : "WEB SERVICE CALL GetBuddyList RETURNED NO DATA!!!", 0);
            // The next scene tries again.
            mInitialized = false;
        }
        if (list is not null)
        {
            Take(list);
        }
        else if (mInstance is null)
        {
            // Nobody waits for ever. Whoever was a friend before a refresh is one still.
            InitDefault();
        }
        // Set by ReInit. The posts refer to Buddy objects, so they are matched with the current
        // list before the handlers run. The flag is cleared first, so that a handler may call
        // ReInit again.
        if (mReInitialize)
        {
            mReInitialize = false;
            SyncBuddyStatus(isNew: false);
            SyncUiStatus();
        }
        OnBuddyListReady?.Invoke();
    }

    private static void Tell(string type, object? result)
    {
        if (mInstance?.pEventDelegate is { } callback)
        {
            // The callback may begin another action, which brings its own.
            mInstance.pEventDelegate = null;
            callback(type, result);
        }
    }

    /// <summary>Does here what the services have done.</summary>
    private static void Apply(string type, object result, object? userData)
    {
        switch (type)
        {
            // Only ADD_BUDDY brings a name as user data. For a friend code it is the code, so an
            // empty name is passed and InsertNewBuddy requests the real one.
            case BuddyService.ADD_BUDDY or BuddyService.ADD_BUDDY_BY_FRIEND_CODE:
                Insert(result as BuddyActionResult, type == BuddyService.ADD_BUDDY ? (string)userData! : "");
                break;
            case BuddyService.ADD_ONE_WAY_BUDDY:
                Array.ForEach((result as ArrayOfBuddyActionResult)?.BuddyActionResult ?? [], static added => Insert(added, ""));
                break;
            case BuddyService.APPROVE_BUDDY:
                var approved = (BuddyData)userData!;
                SetBuddyStatus(approved._UserID, BuddyStatus.Approved, approved._AddFromBFFCode);
                // The same flag was stored as BestBuddy, which BuddyComparer sorts by, so the
                // entry may have to move.
                if (approved._AddFromBFFCode)
                {
                    Sort();
                }
                break;
            case BuddyService.REMOVE_BUDDY:
                DropOwnPart((string)userData!);
                break;
            case BuddyService.BLOCK_BUDDY:
                Block((string)userData!);
                break;
        }
    }

    private static void Insert(BuddyActionResult? added, string displayName)
    {
        if (added is { Result: BuddyActionResultType.Success, BuddyUserID: { } user })
        {
            InsertNewBuddy(user, displayName, added.Status, online: false);
        }
    }

    /// <summary>
    /// Takes back the player's side only: BlockedByBoth becomes BlockedByOther, BlockedByOther
    /// stays, and others, such as Approved or BlockedBySelf, leave the list.
    /// </summary>
    private static void DropOwnPart(string userID)
    {
        if (Find(userID) is not { } buddy || buddy.Status == BuddyStatus.BlockedByOther)
        {
            return;
        }
        if (buddy.Status == BuddyStatus.BlockedByBoth)
        {
            buddy.Status = BuddyStatus.BlockedByOther;
        }
        else
        {
            mList!.Remove(buddy);
        }
    }

    private static void Block(string userID)
    {
        if (Find(userID) is not { } buddy)
        {
            InsertNewBuddy(userID, "", BuddyStatus.BlockedBySelf, online: false);
            return;
        }
        // Tested before the status is overwritten: the player's own approval was still pending, so
        // the request's messages are settled by the block.
        if (buddy.Status == BuddyStatus.PendingApprovalFromSelf)
        {
            RemoveApproval(userID);
        }
        buddy.Status = buddy.Status == BuddyStatus.BlockedByOther ? BuddyStatus.BlockedByBoth : BuddyStatus.BlockedBySelf;
    }
}
