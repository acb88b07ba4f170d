/*
 * Sends the player's friend actions and shows their results. Approve and AskToRemove, reached from
 * a click in a row, store the friend in mBuddy; approval is sent at once, removal only after the
 * dialog calls RemoveFriend. Responses, also those to a submitted friend code, arrive at
 * BuddyListHandler, which hides the loading gear, reports a missing result and otherwise branches
 * on the request type. The result handlers read mBuddy again to find the row or the list
 * concerned.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// The player's actions with friends, and their results.
public partial class UIFriends
{
    /// <summary>The friend whom the current action concerns.</summary>
    private Buddy? mBuddy;

    /// <summary>Called by the dialog when the player confirms.</summary>
    public void RemoveFriend()
    {
        // OnClick clears mBuddy, so without a chosen friend nothing is sent.
        if (mBuddy is { } buddy)
        {
            ShowGear(true);
            BuddyList.pInstance!.RemoveBuddy(buddy.UserID, BuddyListHandler);
        }
    }

    /// <summary>Handles the result of an action.</summary>
    public void BuddyListHandler(string inType, object? inResult)
    {
        // The response can arrive after the screen was destroyed; OnDestroyed has hidden the gear
        // by then.
        if (this == null)
        {
            return;
        }
        ShowGear(false);
        if (IsNullOrDestroyed(inResult))
        {
            string action = inType == BuddyService.REMOVE_BUDDY ? "Remove friend" : inType;
            VlxDebug.LogError($"{action} failed. Friend Name: {mBuddy?.DisplayName}");
            FriendErrorMessages.ShowRequestFailed();
            // Returning here skips ClearCode, so a typed friend code stays for another try.
            return;
        }
        switch (inType)
        {
            case BuddyService.ADD_BUDDY_BY_FRIEND_CODE:
                OnAdded((BuddyActionResult)inResult);
                break;
            case BuddyService.REMOVE_BUDDY:
                OnRemoved();
                break;
            case BuddyService.APPROVE_BUDDY:
                OnApproved(inResult);
                break;
        }
    }

    private void Approve(Buddy buddy, UserRankData? rank)
    {
        mBuddy = buddy;
        ShowGear(true);
        BuddyManagerBrm.pInstance!.ValidateAndApproveFriend(buddy.UserID, rank, BuddyListHandler, addFromFriendCode: false);
    }

    /// <summary>
    /// Serves rejecting a request as well as removing a friend: both end in RemoveFriend, and only
    /// the question and title differ.
    /// </summary>
    private void AskToRemove(Buddy buddy, LocaleString question, LocaleString title)
    {
        mBuddy = buddy;
        UIGenericDB? dialog = GameUtilities.DisplayGenericDB(
            "PfUIGenericDB",
            $"{question.GetLocalizedString()} \"{buddy.DisplayName}\"",
            title.GetLocalizedString(),
            Owner,
            okMessage: null,
            nameof(RemoveFriend),
            GameUtilities.JUST_CLOSE);
        if (dialog != null)
        {
            // Players may call themselves anything, for example "<b>Robin".
            dialog._TxtDialog!._Text!.HasTags = false;
        }
    }

    private void OnAdded(BuddyActionResult added)
    {
        switch (added.Result)
        {
            case BuddyActionResultType.Success:
                // ShowLists filters mBuddies, so UpdateFriends has to fetch the new list first.
                UpdateFriends();
                ShowLists();
                if (added.Status == BuddyStatus.PendingApprovalFromOther)
                {
                    ShowNotice(_FriendCodeAddedTxt, _FriendInvitedTitleTxt);
                }
                break;
            case BuddyActionResultType.AlreadyInList:
                // The response to an earlier request may have been lost, so the list is reloaded.
                BuddyList.ReInit();
                ShowNotice(_AlreadyAddedFriendCodeTxt, GameData.pInstance!._AlreadyFriendTitleTxt);
                break;
            case BuddyActionResultType.InvalidFriendCode:
                ShowNotice(_InvalidFriendCodeTxt, _InvalidFriendCodeTitleTxt);
                break;
            case BuddyActionResultType.CannotAddSelf:
                ShowNotice(_CannotAddSelfTxt, _CannotAddSelfTitleTxt);
                break;
            default:
                // Shows nothing unless one of the two friends lists is full.
                FriendErrorMessages.ShowIfListFull(added.Result);
                break;
        }
        ClearCode();
    }

    private void OnRemoved()
    {
        UpdateFriends();
        // The status tells which menu held the row: a sent request is in the requests menu, a
        // friend or received request in the friends menu. Only that menu is refilled.
        if (mBuddy?.Status == BuddyStatus.PendingApprovalFromOther)
        {
            ShowRequests();
        }
        else
        {
            ShowFriends();
        }
    }

    private void OnApproved(object result)
    {
        // Here a BuddyActionResult means a refusal; any other non-null result counts as approval.
        if (result is BuddyActionResult refusal)
        {
            GameData texts = GameData.pInstance!;
            UIFriendDetails? row = _UIFriendsMenu.pChildWidgets.Cast<UIFriendDetails>().FirstOrDefault(row => row.pBuddy?.UserID == mBuddy?.UserID);
            if (row != null)
            {
                LocaleString reason =
                    refusal.Result == BuddyActionResultType.FriendBuddyListFull ? texts._FriendFriendsListFullTxt : texts._FriendsListFullTxt;
                row.ShowNotificationBubble(reason.GetLocalizedString());
            }
        }
        else
        {
            UpdateFriends();
            // Sent requests are not affected, so only the friends menu is refilled; the approved
            // player moves from the requests at its top to the friends below.
            ShowFriends();
        }
    }

    private static void ShowNotice(LocaleString text, LocaleString title) => GameUtilities.ShowMessage(text.GetLocalizedString(), title.GetLocalizedString());
}
