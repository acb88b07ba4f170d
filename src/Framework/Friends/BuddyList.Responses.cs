/*
 * Applies the final responses of the friend calls to the static state of BuddyList. A loaded list
 * goes through OnListLoaded, which replaces the old one or falls back to an empty one and then
 * raises OnBuddyListReady. Responses to the player's actions pass through Apply and then
 * InvokeCallback, so the local list changes only once the server has accepted. There is one
 * callback slot, pEventDelegate, which is emptied when it is used.
 */
namespace Veltrix.Friends;

// Handles the responses of the web services and updates the list to match them.
public partial class BuddyList
{
    private static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        switch (inType)
        {
            // A result of another type, or none, becomes null here, and OnListLoaded treats null
            // as a failed load.
            case BuddyService.GET_BUDDY_LIST:
                OnListLoaded(inEvent, inObject as BuddyList);
                break;
            case BuddyService.GET_BUDDY_STATUS_LIST:
                if (inEvent == ServiceEvent.COMPLETE)
                {
                    // A completed call without data sets null, which SyncBuddyStatus reads as no
                    // posts: pStatusMessages ends up empty and pIsStatusReady true.
                    mStatusMessages = inObject as Message.ArrayOfMessage;
                    SyncBuddyStatus(isNew: false);
                }
                break;
            case BuddyService.GET_DISPLAYNAME_BY_USER_ID:
                if (inObject is string name && Find((string)inUserData!) is { } buddy)
                {
                    buddy.DisplayName = name;
                }
                break;
            case BuddyService.GET_BUDDY_LOCATION:
                // Only a failure is reported here, with a JoinBuddyResultType in place of the null
                // that other failed actions give.
                if (inObject is not BuddyLocation)
                {
                    InvokeCallback(inType, JoinBuddyResultType.JoinFailedCommon);
                }
                break;
            default:
                // A refusal is reported as null, like a failed call.
                if (IsNullOrDestroyed(inObject) || inObject is false)
                {
                    InvokeCallback(inType, null);
                    break;
                }
                Apply(inType, inObject!, inUserData);
                InvokeCallback(inType, inObject);
                break;
        }
    }

    private static void OnListLoaded(ServiceEvent serviceEvent, BuddyList? list)
    {
        if (list is null)
        {
            VlxDebug.LogError(
                serviceEvent == ServiceEvent.ERROR ? "WEB SERVICE CALL GetBuddyList FAILED!!!" : "WEB SERVICE CALL GetBuddyList RETURNED NO DATA!!!", 0);
            // Allows another attempt.
            mInitialized = false;
        }
        // With InitDefault, mInstance is set while mInitialized stays false, and pHasFailed
        // reports just that combination. The next call of Init then loads again.
        if (list is not null)
        {
            SetList(list);
        }
        else if (mInstance is null)
        {
            // Without any list, an empty one lets the callers continue. After a failed reload the old list stays.
            InitDefault();
        }
        // SetList has brought in new Buddy objects after a successful reload, so the posts are
        // linked to them before the screens are told.
        if (mReInitialize)
        {
            mReInitialize = false;
            SyncBuddyStatus(isNew: false);
            SyncUiStatus();
        }
        OnBuddyListReady?.Invoke();
    }

    private static void InvokeCallback(string type, object? result)
    {
        if (mInstance?.pEventDelegate is { } callback)
        {
            // Cleared first, because the callback may start another action with a callback of its own.
            mInstance.pEventDelegate = null;
            callback(type, result);
        }
    }

    /// <summary>Applies a change that the server has accepted to the local list.</summary>
    private static void Apply(string type, object result, object? userData)
    {
        switch (type)
        {
            case BuddyService.ADD_BUDDY or BuddyService.ADD_BUDDY_BY_FRIEND_CODE:
                Insert(result as BuddyActionResult, type == BuddyService.ADD_BUDDY ? (string)userData! : "");
                break;
            case BuddyService.ADD_ONE_WAY_BUDDY:
                // A missing array counts as empty. Each result is judged by itself, so one failed
                // player doesn't keep the others out.
                Array.ForEach((result as ArrayOfBuddyActionResult)?.BuddyActionResult ?? [], static actionResult => Insert(actionResult, ""));
                break;
            case BuddyService.APPROVE_BUDDY:
                var approved = (BuddyData)userData!;
                // Also covers a player who isn't in the list yet: SetBuddyStatus then inserts an
                // approved entry and requests the name.
                SetBuddyStatus(approved._UserID, BuddyStatus.Approved, approved._AddFromBFFCode);
                if (approved._AddFromBFFCode)
                {
                    Sort();
                }
                break;
            case BuddyService.REMOVE_BUDDY:
                ApplyRemoval((string)userData!);
                break;
            case BuddyService.BLOCK_BUDDY:
                ApplyBlock((string)userData!);
                break;
        }
    }

    /// <summary>
    /// Skips results that aren't a success or lack a user ID. The status is the server's, so a new
    /// entry may still be waiting for approval.
    /// </summary>
    private static void Insert(BuddyActionResult? actionResult, string displayName)
    {
        if (actionResult is { Result: BuddyActionResultType.Success, BuddyUserID: { } user })
        {
            InsertNewBuddy(user, displayName, actionResult.Status, online: false);
        }
    }

    private static void ApplyRemoval(string userID)
    {
        // A block by the other player isn't this player's to lift, so the entry stays.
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

    private static void ApplyBlock(string userID)
    {
        if (Find(userID) is not { } buddy)
        {
            // Strangers can be blocked too; the entry is needed to remember the block, and its
            // empty name makes InsertNewBuddy request one.
            InsertNewBuddy(userID, "", BuddyStatus.BlockedBySelf, online: false);
            return;
        }
        if (buddy.Status == BuddyStatus.PendingApprovalFromSelf)
        {
            RemoveApproval(userID);
        }
        // Keeps the other side's block: BlockedByOther becomes BlockedByBoth, from which
        // ApplyRemoval can later go back to BlockedByOther. Approved becomes BlockedBySelf.
        buddy.Status = buddy.Status == BuddyStatus.BlockedByOther ? BuddyStatus.BlockedByBoth : BuddyStatus.BlockedBySelf;
    }
}
