using Backend.Accounts;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Friends;
using Veltrix.Message;

namespace Backend.Friends;

/// <summary>Brings players together.</summary>
internal sealed class FriendModule : IServiceModule
{
    private FriendHabits habits = new();

    public void AddTo(ServiceRoutes routes)
    {
        Friendships.Prepare(routes.State);
        MessageQueue.Prepare(routes.State);
        habits = ServerTable.Read<FriendHabits>(routes.Options, "Friends");
        habits.Prepare(routes.State);

        Ask("GetBuddyList", call =>
        {
            habits.CatchUp(call.State, call.User!.Value, call.Clock.GetUtcNow());
            return ListOf(Friendships.Of(call.State, call.User.Value));
        });
        // Whom others have asked or blocked is their own business.
        Ask("GetBuddyListByUser", static call => ListOf(Friendships.Of(call.State, call.GetUser("childID")).Where(static buddy => buddy.Status == BuddyStatus.Approved)));
        Ask("GetDisplayNameByUserID", static call => WebAnswer.Xml(AccountAccess.NameOf(call.State, call.GetUser("userId"))));
        routes.Add(new WebMethod(ServiceFamily.Message, "GetBuddyStatusList", call =>
            WebAnswer.Xml(new ArrayOfMessage { Messages = habits.PostsFor(call.State, call.User!.Value, call.Clock.GetUtcNow()) })) { Demands = Proof.Token });

        Do("AddBuddy", static call => WebAnswer.Xml(Add(call, call.GetUser("buddyUserID"))));
        Do("AddBuddyByFriendCode", static call => WebAnswer.Xml(AddByCode(call)));
        Do("AddOneWayBuddy", static call => WebAnswer.Xml(new ArrayOfBuddyActionResult
        {
            BuddyActionResult = [.. call.GetRecord<Guid[]>("buddyUserIDs").Select(other => IsPlayer(call.State, other)
                ? Friendships.AddOneWay(call.State, call.User!.Value, other, call.Clock.GetUtcNow())
                : new BuddyActionResult { BuddyUserID = other.ToString() })],
        }));
        Change("ApproveBuddy", static (call, other) => Friendships.Approve(call.State, call.User!.Value, other, call.Clock.GetUtcNow()));
        Change("RemoveBuddy", static (call, other) =>
        {
            Friendships.Remove(call.State, call.User!.Value, other);
            return true;
        });
        Change("BlockBuddy", static (call, other) =>
        {
            bool isOther = other != call.User && IsPlayer(call.State, other);
            if (isOther)
            {
                Friendships.Block(call.State, call.User!.Value, other, call.Clock.GetUtcNow());
            }
            return isOther;
        });
        Change("UpdateBestBuddy", static (call, other) => Friendships.SetBest(call.State, call.User!.Value, other, call.GetFlag("bestBuddy")));
        Change("InviteBuddy", static (call, other) => Invite(call.State, call.User!.Value, other));
        Do("GetBuddyLocation", static call =>
        {
            Guid other = call.GetUser("buddyUserID");
            return AreFriends(call.State, call.User!.Value, other)
                ? WebAnswer.Xml(new BuddyLocation { UserID = other.ToString(), Server = "Quillhaven", Zone = "Forest", Room = "Clearing" })
                : new WebAnswer();
        });

        void Ask(string name, Func<WebCall, WebAnswer> answer) => routes.Add(new WebMethod(ServiceFamily.Content, name, answer) { Demands = Proof.Token });
        void Do(string name, Func<WebCall, WebAnswer> answer) => routes.Add(new WebMethod(ServiceFamily.Content, name, answer));
        void Change(string name, Func<WebCall, Guid, bool> change) => Do(name, call => WebAnswer.Xml(change(call, call.GetUser("buddyUserID"))));
    }

    private static WebAnswer ListOf(IEnumerable<Buddy> buddies) => WebAnswer.Xml(new BuddyList { Buddy = [.. buddies] });

    private static bool IsPlayer(StateStore state, Guid user) => AccountAccess.NameOf(state, user).Length > 0;

    /// <summary>Both must have said so: whoever was added without being asked has not.</summary>
    private static bool AreFriends(StateStore state, Guid user, Guid other) =>
        Friendships.Find(state, user, other) == BuddyStatus.Approved && Friendships.Find(state, other, user) == BuddyStatus.Approved;

    private static BuddyActionResult Add(WebCall call, Guid other) =>
        IsPlayer(call.State, other) ? Friendships.Add(call.State, call.User!.Value, other, call.Clock.GetUtcNow()) : new BuddyActionResult { BuddyUserID = other.ToString() };

    /// <summary>Codes are told and typed by people: blanks around them and the letter case don't matter.</summary>
    private static BuddyActionResult AddByCode(WebCall call)
    {
        string code = call.Get("friendCode").Trim().ToUpperInvariant();
        return call.State.Value<string>($"SELECT id FROM child WHERE friendCode = {code} AND NOT isDeleted") is { } other
            ? Add(call, Guid.Parse(other))
            : new BuddyActionResult { Result = BuddyActionResultType.InvalidFriendCode };
    }

    /// <summary>A message waits for the friend; the last one of a player is enough.</summary>
    private static bool Invite(StateStore state, Guid user, Guid other)
    {
        if (!AreFriends(state, user, other))
        {
            return false;
        }
        foreach (MessageInfo earlier in MessageQueue.Of(state, other, withOld: false, withDeleted: false).MessageInfo)
        {
            if (earlier.MessageTypeID == (int)BuddyMessageType.INVITE && earlier.FromUserID == user.ToString())
            {
                MessageQueue.Mark(state, earlier.UserMessageQueueID!.Value, isNew: false, isDeleted: true);
            }
        }
        MessageQueue.Add(state, other, new MessageInfo { FromUserID = user.ToString(), MessageTypeID = (int)BuddyMessageType.INVITE, MessageTypeName = "Invite", Data = "Forest" });
        return true;
    }
}
