using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A guest's friends, with everything that can be done with them; also what no screen of the game does.</summary>
public class FriendsPage : GuestPage
{
    public UIMenu _Friends;
    public UIEditBox _Code;

    /// <summary>They need somebody who is chosen in the list.</summary>
    public List<UIButton> _ForOne = [];

    private string mChosen = "";

    protected override IEnumerator Enter()
    {
        AllowForOne(false);
        BuddyList.ReInit(ShowFriends);
        yield return Wait.Until(static () => BuddyList.pIsReady);
        pState = WidgetState.INTERACTIVE;
        UserInfo.GetBuddyCode(code => Tell($"Your own code is {code}. Try MOSS, COMMA or WORDSWORTHY."));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        BuddyList.RemoveSyncBuddyListEventHandler(ShowFriends);
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        mChosen = widget != null && widget.pData is Buddy friend ? friend.UserID : "";
        AllowForOne(mChosen.Length > 0);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (BuddyList.pInstance is not { } friends)
        {
            return;
        }
        switch (widget.Name)
        {
            case "Add":
                friends.AddBuddyByFriendCode(_Code.pText, OnDone);
                break;
            case "OneWay":
                AddStranger(friends);
                break;
            case "Accept":
                friends.ApproveBuddy(mChosen, OnDone, addFromFriendCode: false);
                break;
            case "Remove":
                friends.RemoveBuddy(mChosen, OnDone);
                break;
            case "Block":
                friends.BlockBuddy(mChosen, OnDone);
                break;
            case "Best":
                BuddyService.UpdateBestBuddy(mChosen, friends.GetBuddy(mChosen)?.BestBuddy == false, OnAnswered, null);
                break;
            case "Invite":
                BuddyService.InviteBuddy(mChosen, OnAnswered, null);
                break;
            case "Where":
                BuddyService.GetBuddyLocation(mChosen, OnAnswered, null);
                break;
            case "Posts":
                BuddyService.GetBuddyStatusList(OnAnswered, null);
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

    private void AllowForOne(bool allow) => _ForOne.ForEach(button => button.pState = allow ? WidgetState.INTERACTIVE : WidgetState.DISABLED);

    private void ShowFriends()
    {
        string chosen = mChosen;
        _Friends.ClearChildren();
        foreach (Buddy friend in BuddyList.pList)
        {
            UIWidget row = _Friends.AddWidget(friend.DisplayName)!;
            row.pData = friend;
            row.pText = $"{friend.DisplayName}: {Describe(friend)}";
        }
        _Friends.pSelectedWidget = _Friends.pChildWidgets.Find(row => ((Buddy)row.pData!).UserID == chosen);
    }

    /// <summary>Somebody whom the services suggest need not be asked.</summary>
    private void AddStranger(BuddyList friends) => MatchSystemService.GetSuggestedFriendList(
        1, 0, int.MaxValue, ServerTime.pCurrentTime.AddMonths(-1), PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, UserRankType.UserRank, (_, serviceEvent, _, answer, _) =>
        {
            if (answer is SuggestFriendListResponse { result: [var stranger, ..] })
            {
                friends.AddOneWayBuddy([stranger.userId], OnDone);
            }
            else if (serviceEvent.IsFinal())
            {
                Tell("There is nobody new.");
            }
        }, null);

    private void OnDone(string inType, object? inResult)
    {
        Tell(inResult switch
        {
            BuddyActionResult added => $"{inType}: {added.Result}",
            ArrayOfBuddyActionResult { BuddyActionResult: [var added, ..] } => $"{inType}: {added.Result}",
            true => $"{inType}: done",
            _ => $"{inType}: refused",
        });
        BuddyList.ReInit();
    }

    private void OnAnswered(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || this == null)
        {
            return;
        }
        switch (inObject)
        {
            case BuddyLocation place:
                Tell($"In the {place.Zone}, {place.Room}");
                break;
            case Veltrix.Message.ArrayOfMessage posts:
                Tell(string.Join("\n", (posts.Messages ?? []).Select(static post => post.Content).DefaultIfEmpty("Nobody has posted anything.")));
                break;
            default:
                OnDone(inType, inObject);
                break;
        }
    }
}
