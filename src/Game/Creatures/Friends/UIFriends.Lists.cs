using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// The contents of the two lists: friends with received requests, and sent requests.
public partial class UIFriends
{
    /// <summary>The players in the lists; null until they are loaded.</summary>
    private Buddy[]? mBuddies;

    private UserRankData[] mUserRankDatas = [];

    /// <summary>Updates the lists if the friends have changed.</summary>
    public void UpdateFriendsList()
    {
        if (!IsFriendsListChanged())
        {
            // A failed load was already reported when the lists were first shown; this update follows an action with a friend.
            StopWaiting(isLost: false);
            return;
        }
        UpdateFriends();
        if (mBuddies is [])
        {
            ShowLists();
            StopWaiting(BuddyList.pHasFailed);
            return;
        }
        UserRankData.GetUserRankByUserID(Array.ConvertAll(mBuddies!, static buddy => buddy.UserID), UserRankDataHandler, null);
    }

    /// <summary>Whether the current friends differ from those shown.</summary>
    public bool IsFriendsListChanged()
    {
        Buddy[] friends = BuddyList.pList;
        return mBuddies is null
            ? BuddyList.pIsReady
            : friends.Length != mBuddies.Length || !friends.All(friend => Array.Exists(mBuddies, shown => shown.UserID == friend.UserID));
    }

    private void UserRankDataHandler(UserRankData[]? userRankData, object? inUserData)
    {
        if (this != null)
        {
            mUserRankDatas = userRankData ?? [];
            ShowLists();
            StopWaiting(BuddyList.pHasFailed);
        }
    }

    private void FillRow(UIWidget widget)
    {
        var row = (UIFriendDetails)widget;
        row.pPlayerLevel = Array.Find(mUserRankDatas, rank => rank.UserID.ToString() == row.pBuddy!.UserID);
        row.SetDetails();
    }

    private void UpdateFriends()
    {
        mBuddies = BuddyList.pList;
        BuddyManagerBrm rules = BuddyManagerBrm.pInstance!;
        _FriendsListSize.pText = $"{rules.GetCurrentFriendsCount()}/{rules.GetCapLimit()}";
    }

    private void ShowLists()
    {
        ShowFriends();
        ShowRequests();
    }

    /// <summary>Shows the friends, with received requests above them.</summary>
    private void ShowFriends() => Show(_UIFriendsMenu, _NoFriends, static buddy => buddy.Status is BuddyStatus.PendingApprovalFromSelf or BuddyStatus.Approved);

    private void ShowRequests() => Show(_UIPendingRequestsMenu, _NoRequests, static buddy => buddy.Status == BuddyStatus.PendingApprovalFromOther);

    private void Show(UiScrollMenu menu, UIWidget? emptyHint, Func<Buddy, bool> filter)
    {
        // The status puts received requests above the friends; within each group, the order of BuddyList remains.
        Buddy[] shown = [.. mBuddies!.Where(filter).OrderBy(static buddy => buddy.Status)];
        // A row is only refilled when it gets a different record, so clearing the list first also updates friends that have changed.
        menu.pSource = [];
        menu.pSource = shown;
        SetVisible(emptyHint, shown.Length == 0);
    }
}
