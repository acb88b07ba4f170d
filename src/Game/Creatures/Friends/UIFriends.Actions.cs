using System.Linq;

namespace Brindlemoor.Creatures;

// What the player does with friends, and what came of it.
public partial class UIFriends
{
    /// <summary>With whom something is done.</summary>
    private Buddy? mBuddy;

    /// <summary>The dialog's message: the player is sure.</summary>
    public void RemoveFriend()
    {
        if (mBuddy is { } buddy)
        {
            ShowGear(true);
            BuddyList.pInstance!.RemoveBuddy(buddy.UserID, BuddyListHandler);
        }
    }

    /// <summary>Hears how an action ended.</summary>
    public void BuddyListHandler(string inType, object? inResult)
    {
        if (this == null)
        {
            return;
        }
        ShowGear(false);
        if (IsGone(inResult))
        {
            string action = inType == BuddyService.REMOVE_BUDDY ? "Remove friend" : inType;
            VlxDebug.LogError($"{action} failed. Friend Name: {mBuddy?.DisplayName}");
            FriendAnswers.TellLost();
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

    private void AskToRemove(Buddy buddy, LocaleString question, LocaleString title)
    {
        mBuddy = buddy;
        GameUtilities.DisplayGenericDB(
            "PfUIGenericDB", $"{question.GetLocalizedString()} \"{buddy.DisplayName}\"", title.GetLocalizedString(), Owner, okMessage: null, nameof(RemoveFriend), "OnNo");
    }

    private void OnAdded(BuddyActionResult added)
    {
        switch (added.Result)
        {
            case BuddyActionResultType.Success:
                TakeFriends();
                ShowLists();
                if (added.Status == BuddyStatus.PendingApprovalFromOther)
                {
                    Tell(_FriendCodeAddedTxt, _FriendInvitedTitleTxt);
                }
                break;
            case BuddyActionResultType.AlreadyInList:
                // The answer to an earlier question may have been lost.
                BuddyList.ReInit();
                Tell(_AlreadyAddedFriendCodeTxt, GameData.pInstance!._AlreadyFriendTitleTxt);
                break;
            case BuddyActionResultType.InvalidFriendCode:
                Tell(_InvalidFriendCodeTxt, _InvalidFriendCodeTitleTxt);
                break;
            case BuddyActionResultType.CannotAddSelf:
                Tell(_CannotAddSelfTxt, _CannotAddSelfTitleTxt);
                break;
            default:
                FriendAnswers.TellFullList(added.Result);
                break;
        }
        ClearCode();
    }

    private void OnRemoved()
    {
        TakeFriends();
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
        if (result is BuddyActionResult refusal)
        {
            GameData texts = GameData.pInstance!;
            UIFriendDetails? row = _UIFriendsMenu.pChildWidgets.Cast<UIFriendDetails>().FirstOrDefault(row => row.pBuddy?.UserID == mBuddy?.UserID);
            if (row != null)
            {
                row.ShowNotificationBubble((refusal.Result == BuddyActionResultType.FriendBuddyListFull ? texts._FriendFriendsListFullTxt : texts._FriendsListFullTxt).GetLocalizedString());
            }
        }
        else
        {
            TakeFriends();
            ShowFriends();
        }
    }

    private static void Tell(LocaleString text, LocaleString title) => GameUtilities.ShowMessage(text.GetLocalizedString(), title.GetLocalizedString());
}
