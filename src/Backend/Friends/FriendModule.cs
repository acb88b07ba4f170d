using Backend.Accounts;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Friends;
using Veltrix.Message;

namespace Backend.Friends;

/// <summary>The web methods for friend lists, friend requests and invitations.</summary>
internal sealed class FriendModule : IServiceModule
{
    private FriendHabits habits = new();

    public void AddTo(ServiceRoutes routes)
    {
        Friendships.CreateTables(routes.State);
        MessageQueue.CreateTables(routes.State);
        habits = ServerTable.Read<FriendHabits>(routes.Options, "Friends");
        habits.CreateFriendships(routes.State);

        AddQuery("GetBuddyList", call =>
        {
            habits.CatchUp(call.State, call.User!.Value, call.Clock.GetUtcNow());
            return ListOf(Friendships.GetAll(call.State, call.User.Value));
        });
        // Other users may only see accepted friends: requests and blocks are private.
        AddQuery("GetBuddyListByUser", static call => ListOf(Friendships.GetAll(call.State, call.GetUser("childID")).Where(static buddy => buddy.Status == BuddyStatus.Approved)));
        AddQuery("GetDisplayNameByUserID", static call => ServiceResponse.Xml(AccountAccess.GetDisplayName(call.State, call.GetUser("userId"))));
        routes.Add(new WebMethod(ServiceFamily.Message, "GetBuddyStatusList", call =>
            ServiceResponse.Xml(new ArrayOfMessage { Messages = habits.PostsFor(call.State, call.User!.Value, call.Clock.GetUtcNow()) })) { Demands = AuthenticationKind.Token });

        AddCommand("AddBuddy", static call => ServiceResponse.Xml(Add(call, call.GetUser("buddyUserID"))));
        AddCommand("AddBuddyByFriendCode", static call => ServiceResponse.Xml(AddByCode(call)));
        AddCommand("AddOneWayBuddy", static call => ServiceResponse.Xml(new ArrayOfBuddyActionResult
        {
            BuddyActionResult = [.. call.GetRecord<Guid[]>("buddyUserIDs").Select(other => IsPlayer(call.State, other)
                ? Friendships.AddOneWay(call.State, call.User!.Value, other, call.Clock.GetUtcNow())
                : new BuddyActionResult { BuddyUserID = other.ToString() })],
        }));
        AddBuddyCommand("ApproveBuddy", static (call, other) => Friendships.Approve(call.State, call.User!.Value, other, call.Clock.GetUtcNow()));
        AddBuddyCommand("RemoveBuddy", static (call, other) =>
        {
            Friendships.Remove(call.State, call.User!.Value, other);
            return true;
        });
        AddBuddyCommand("BlockBuddy", static (call, other) =>
        {
            bool canBlock = other != call.User && IsPlayer(call.State, other);
            if (canBlock)
            {
                Friendships.Block(call.State, call.User!.Value, other, call.Clock.GetUtcNow());
            }
            return canBlock;
        });
        AddBuddyCommand("UpdateBestBuddy", static (call, other) => Friendships.SetBestFriend(call.State, call.User!.Value, other, call.GetFlag("bestBuddy")));
        AddBuddyCommand("InviteBuddy", static (call, other) => Invite(call.State, call.User!.Value, other));
        AddCommand("GetBuddyLocation", static call =>
        {
            Guid other = call.GetUser("buddyUserID");
            return AreFriends(call.State, call.User!.Value, other)
                ? ServiceResponse.Xml(new BuddyLocation { UserID = other.ToString(), Server = "Quillhaven", Zone = "Forest", Room = "Clearing" })
                : new ServiceResponse();
        });

        void AddQuery(string name, Func<WebCall, ServiceResponse> handler) => routes.Add(new WebMethod(ServiceFamily.Content, name, handler) { Demands = AuthenticationKind.Token });
        void AddCommand(string name, Func<WebCall, ServiceResponse> handler) => routes.Add(new WebMethod(ServiceFamily.Content, name, handler));
        void AddBuddyCommand(string name, Func<WebCall, Guid, bool> change) => AddCommand(name, call => ServiceResponse.Xml(change(call, call.GetUser("buddyUserID"))));
    }

    private static ServiceResponse ListOf(IEnumerable<Buddy> buddies) => ServiceResponse.Xml(new BuddyList { Buddy = [.. buddies] });

    private static bool IsPlayer(StateStore state, Guid user) => AccountAccess.GetDisplayName(state, user).Length > 0;

    /// <summary>Whether both players have accepted the friendship. A player who was added without being asked has not.</summary>
    private static bool AreFriends(StateStore state, Guid user, Guid other) =>
        Friendships.Find(state, user, other) == BuddyStatus.Approved && Friendships.Find(state, other, user) == BuddyStatus.Approved;

    private static BuddyActionResult Add(WebCall call, Guid other) =>
        IsPlayer(call.State, other) ? Friendships.Add(call.State, call.User!.Value, other, call.Clock.GetUtcNow()) : new BuddyActionResult { BuddyUserID = other.ToString() };

    /// <summary>Adds a friend by friend code. Surrounding blanks and letter case are ignored, because players type the codes.</summary>
    private static BuddyActionResult AddByCode(WebCall call)
    {
        string code = call.Get("friendCode").Trim().ToUpperInvariant();
        return call.State.Value<string>($"SELECT id FROM child WHERE friendCode = {code} AND NOT isDeleted") is { } other
            ? Add(call, Guid.Parse(other))
            : new BuddyActionResult { Result = BuddyActionResultType.InvalidFriendCode };
    }

    /// <summary>Sends a friend an invitation, which replaces the player's earlier unread one.</summary>
    private static bool Invite(StateStore state, Guid user, Guid other)
    {
        if (!AreFriends(state, user, other))
        {
            return false;
        }
        foreach (MessageInfo earlier in MessageQueue.GetMessages(state, other, withOld: false, withDeleted: false).MessageInfo)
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
