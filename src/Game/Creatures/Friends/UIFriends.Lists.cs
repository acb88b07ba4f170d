using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// Who stands in the two lists.
public partial class UIFriends
{
    /// <summary>Whom the lists show; none before the first answer.</summary>
    private Buddy[]? mBuddies;

    private UserRankData[] mUserRankDatas = [];

    /// <summary>Shows the friends as they stand now.</summary>
    public void UpdateFriendsList()
    {
        if (!IsFriendsListChanged())
        {
            // The loss was told when the lists were shown; now something is done with a friend.
            StopWaiting(isLost: false);
            return;
        }
        TakeFriends();
        if (mBuddies is [])
        {
            ShowLists();
            StopWaiting(BuddyList.pIsLost);
            return;
        }
        UserRankData.GetUserRankByUserID(Array.ConvertAll(mBuddies!, static buddy => buddy.UserID), UserRankDataHandler, null);
    }

    /// <summary>Whether others are friends now than those who are shown.</summary>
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
            StopWaiting(BuddyList.pIsLost);
        }
    }

    private void FillRow(UIWidget widget)
    {
        var row = (UIFriendDetails)widget;
        row.pPlayerLevel = Array.Find(mUserRankDatas, rank => rank.UserID.ToString() == row.pBuddy!.UserID);
        row.SetDetails();
    }

    private void TakeFriends()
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

    /// <summary>Those who ask stand above the friends.</summary>
    private void ShowFriends() => Show(_UIFriendsMenu, _NoFriends, static buddy => buddy.Status is BuddyStatus.PendingApprovalFromSelf or BuddyStatus.Approved);

    private void ShowRequests() => Show(_UIPendingRequestsMenu, _NoRequests, static buddy => buddy.Status == BuddyStatus.PendingApprovalFromOther);

    private void Show(UiScrollMenu menu, UIWidget? nobody, Func<Buddy, bool> belongs)
    {
        Buddy[] shown = [.. mBuddies!.Where(belongs).OrderBy(static buddy => buddy.Status)];
        // A row is filled only when somebody else is due there, but a friend may have changed.
        menu.pSource = [];
        menu.pSource = shown;
        SetVisible(nobody, shown.Length == 0);
    }
}
