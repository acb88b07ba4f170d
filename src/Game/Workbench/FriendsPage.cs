/*
 * Shows the guest's friends as rows and sends the action of the clicked button to BuddyList or
 * BuddyService for the selected friend. The answers end in a report: OnDone takes the results of
 * list actions, and OnResponse takes service events and hands those it has no text for to OnDone.
 * OnDone then initializes the list again, and ShowFriends, registered in LoadContent, rebuilds the
 * rows. The selection is kept as a user ID, since the rows don't survive a rebuild.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A guest's friends, with everything that can be done with them, including what the game's own screens don't offer.</summary>
public class FriendsPage : GuestPage
{
    public UIMenu _Friends;
    public UIEditBox _Code;

    /// <summary>Buttons that need a friend selected in the list.</summary>
    public List<UIButton> _ForOne = [];

    private string mSelectedFriend = "";

    protected override IEnumerator LoadContent()
    {
        // Nothing is selected yet, so these buttons wait for OnSelected.
        EnableFriendButtons(false);
        BuddyList.ReInit(ShowFriends);
        yield return Wait.Until(static () => BuddyList.pIsReady);
        pState = WidgetState.INTERACTIVE;
        UserInfo.GetBuddyCode(code => ShowReport($"Your own code is {code}. Try MOSS, COMMA or WORDSWORTHY."));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Takes back the handler given to ReInit in LoadContent, so that the list doesn't call a
        // page that is gone.
        BuddyList.RemoveSyncBuddyListEventHandler(ShowFriends);
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        // No widget, or a row without a friend as its data, gives an empty ID, and that disables
        // the buttons in _ForOne.
        mSelectedFriend = widget != null && widget.pData is Buddy friend ? friend.UserID : "";
        EnableFriendButtons(mSelectedFriend.Length > 0);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // Clicks are ignored as long as there is no list.
        if (BuddyList.pInstance is not { } friends)
        {
            return;
        }
        // The cases are the names of the button widgets, so renaming a button in the layout cuts
        // it off from its action.
        switch (widget.Name)
        {
            case "Add":
                friends.AddBuddyByFriendCode(_Code.pText, OnDone);
                break;
            case "OneWay":
                AddStranger(friends);
                break;
            case "Accept":
                friends.ApproveBuddy(mSelectedFriend, OnDone, addFromFriendCode: false);
                break;
            case "Remove":
                friends.RemoveBuddy(mSelectedFriend, OnDone);
                break;
            case "Block":
                friends.BlockBuddy(mSelectedFriend, OnDone);
                break;
            case "Best":
                // Asks for the opposite of the present state: a plain friend gives true and a best
                // friend false. A friend who isn't found gives null, which isn't equal to false,
                // so the argument is false as well.
                BuddyService.UpdateBestBuddy(mSelectedFriend, friends.GetBuddy(mSelectedFriend)?.BestBuddy == false, OnResponse, null);
                break;
            case "Invite":
                BuddyService.InviteBuddy(mSelectedFriend, OnResponse, null);
                break;
            case "Where":
                BuddyService.GetBuddyLocation(mSelectedFriend, OnResponse, null);
                break;
            case "Posts":
                BuddyService.GetBuddyStatusList(OnResponse, null);
                break;
        }
    }

    private static string Describe(Buddy friend) => friend.Status switch
    {
        BuddyStatus.Approved => friend.BestBuddy ? "best friend" : "friend",
        BuddyStatus.PendingApprovalFromOther => "was asked",
        BuddyStatus.PendingApprovalFromSelf => "asks you",
        BuddyStatus.BlockedByOther => "has blocked you",
        BuddyStatus.BlockedBySelf => "is blocked",
        BuddyStatus.BlockedByBoth => "both blocked",
        _ => "unknown",
    };

    private void EnableFriendButtons(bool allow) => _ForOne.ForEach(button => button.pState = allow ? WidgetState.INTERACTIVE : WidgetState.DISABLED);

    private void ShowFriends()
    {
        // Kept in a local variable, because a selection event while the rows are replaced would
        // overwrite the field.
        string selectedID = mSelectedFriend;
        _Friends.ClearChildren();
        foreach (Buddy friend in BuddyList.pList)
        {
            UIWidget row = _Friends.AddWidget(friend.DisplayName)!;
            row.pData = friend;
            row.pText = $"{friend.DisplayName}: {Describe(friend)}";
        }
        // The rows are new widgets, so the former selection is found by its user ID. If that
        // friend is gone, nothing is selected.
        _Friends.pSelectedWidget = _Friends.pChildWidgets.Find(row => ((Buddy)row.pData!).UserID == selectedID);
    }

    /// <summary>Adds a player whom the server suggests. That player doesn't have to agree.</summary>
    private void AddStranger(BuddyList friends) => MatchSystemService.GetSuggestedFriendList(
        1,
        0,
        int.MaxValue,
        ServerTime.pCurrentTime.AddMonths(-1),
        PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0,
        UserRankType.UserRank,
        (_, serviceEvent, _, response, _) =>
        {
            // A response with at least one player is used at once, and only the first player is
            // added. Without one, the report waits for the final event, so progress events don't
            // announce that nobody was found.
            if (response is SuggestFriendListResponse { result: [var stranger, ..] })
            {
                friends.AddOneWayBuddy([stranger.userId], OnDone);
            }
            else if (serviceEvent.IsFinal())
            {
                ShowReport("There is nobody new.");
            }
        }, null);

    /// <summary>
    /// Success comes as a single result, as an array of which the first entry is reported, or as
    /// true. Everything else counts as refused, including null, false and an empty array. The list
    /// is initialized again even after a refusal.
    /// </summary>
    private void OnDone(string inType, object? inResult)
    {
        ShowReport(inResult switch
        {
            BuddyActionResult added => $"{inType}: {added.Result}",
            ArrayOfBuddyActionResult { BuddyActionResult: [var added, ..] } => $"{inType}: {added.Result}",
            true => $"{inType}: done",
            _ => $"{inType}: refused",
        });
        BuddyList.ReInit();
    }

    private void OnResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Progress events are skipped, and so is an answer that comes when the page no longer
        // exists, before a report would touch its widgets.
        if (!inEvent.IsFinal() || this == null)
        {
            return;
        }
        switch (inObject)
        {
            case BuddyLocation location:
                ShowReport($"In the {location.Zone}, {location.Room}");
                break;
            case Veltrix.Message.ArrayOfMessage posts:
                // A missing array of messages is treated like an empty one, and both give the
                // sentence that nobody has posted.
                ShowReport(string.Join("\n", (posts.Messages ?? []).Select(static post => post.Content).DefaultIfEmpty("Nobody has posted anything.")));
                break;
            // Answers without a text of their own, such as those to "Best" and "Invite", are
            // reported as done or refused.
            default:
                OnDone(inType, inObject);
                break;
        }
    }
}
