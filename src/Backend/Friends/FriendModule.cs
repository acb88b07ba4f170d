/*
 * Connects the friend web methods to the stored friendships, the message queue and the invented
 * players. AddTo prepares the tables and the habits, then registers handlers that take the acting
 * player from the call and the other player from a parameter. Friendships are stored separately
 * for each direction, so checks that need mutual consent look at both. Invented players have no
 * timer of their own: they act when a player loads the friends list.
 */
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
    /// <summary>
    /// Empty until AddTo replaces it. The handlers read the field when they are called, so they see
    /// the loaded table.
    /// </summary>
    private FriendHabits habits = new();

    public void AddTo(ServiceRoutes routes)
    {
        // The order matters: CreateFriendships writes friendships between the invented players, so
        // the tables must exist and the habits must be loaded before it runs.
        Friendships.CreateTables(routes.State);
        MessageQueue.CreateTables(routes.State);
        habits = ServerTable.Read<FriendHabits>(routes.Options, "Friends");
        habits.CreateFriendships(routes.State);

        AddQuery("GetBuddyList", call =>
        {
            // This query also writes. Catching up first lets the same response show new friends
            // and answered requests: with a habit of 60 minutes, a request is answered at the
            // first load at least 60 minutes after it was sent.
            habits.CatchUp(call.State, call.User!.Value, call.Clock.GetUtcNow());
            return CreateListResponse(Friendships.GetAll(call.State, call.User.Value));
        });
        // Other users may only see accepted friends: requests and blocks are private.
        AddQuery("GetBuddyListByUser", static call =>
            CreateListResponse(Friendships.GetAll(call.State, call.GetUser("childID")).Where(static buddy => buddy.Status == BuddyStatus.Approved)));
        AddQuery("GetDisplayNameByUserID", static call => ServiceResponse.Xml(AccountAccess.GetDisplayName(call.State, call.GetUser("userId"))));
        // Posts are read without catching up, so an invented friend who is still to be added or to
        // accept appears here only after GetBuddyList has run.
        routes.Add(new WebMethod(ServiceFamily.Message, "GetBuddyStatusList", AuthenticationKind.Token, call =>
            ServiceResponse.Xml(new ArrayOfMessage { Messages = habits.GetPosts(call.State, call.User!.Value, call.Clock.GetUtcNow()) })));

        AddCommand("AddBuddy", static call => ServiceResponse.Xml(Add(call, call.GetUser("buddyUserID"))));
        AddCommand("AddBuddyByFriendCode", static call => ServiceResponse.Xml(AddByCode(call)));
        // Gives one result per requested ID, in the same order. An ID that belongs to no player
        // gets a result with just that ID, so it doesn't stop the others from being added.
        AddCommand("AddOneWayBuddy", static call => ServiceResponse.Xml(new ArrayOfBuddyActionResult
        {
            BuddyActionResult = [.. call.GetRecord<Guid[]>("buddyUserIDs").Select(otherUser => IsPlayer(call.State, otherUser)
                ? Friendships.AddOneWay(call.State, call.User!.Value, otherUser, call.Clock.GetUtcNow())
                : new BuddyActionResult { BuddyUserID = otherUser.ToString() })],
        }));
        // The first player passed is the one who approves, and the second is the one who asked, as
        // in FriendHabits.CatchUp.
        AddBuddyCommand("ApproveBuddy", static (call, otherUser) => Friendships.Approve(call.State, call.User!.Value, otherUser, call.Clock.GetUtcNow()));
        AddBuddyCommand("RemoveBuddy", static (call, otherUser) =>
        {
            // The answer is true without a check whether there was a friendship to remove.
            Friendships.Remove(call.State, call.User!.Value, otherUser);
            return true;
        });
        AddBuddyCommand("BlockBuddy", static (call, otherUser) =>
        {
            // Players can't block themselves or an ID without a display name; the answer is then
            // false and nothing is stored.
            bool canBlock = otherUser != call.User && IsPlayer(call.State, otherUser);
            if (canBlock)
            {
                Friendships.Block(call.State, call.User!.Value, otherUser, call.Clock.GetUtcNow());
            }
            return canBlock;
        });
        AddBuddyCommand("UpdateBestBuddy", static (call, otherUser) =>
            Friendships.SetBestFriend(call.State, call.User!.Value, otherUser, call.GetFlag("bestBuddy")));
        AddBuddyCommand("InviteBuddy", static (call, otherUser) => Invite(call.State, call.User!.Value, otherUser));
        AddCommand("GetBuddyLocation", static call =>
        {
            Guid otherUser = call.GetUser("buddyUserID");
            // The location is the same for every friend. Anyone who isn't a mutual friend gets a
            // response without a location record.
            return AreFriends(call.State, call.User!.Value, otherUser)
                ? ServiceResponse.Xml(new BuddyLocation { UserID = otherUser.ToString(), Server = "Quillhaven", Zone = "Forest", Room = "Clearing" })
                : new ServiceResponse();
        });

        // Handlers that use the call's User assume it is set, so a method added here needs a kind
        // of authentication that identifies the player.
        void AddQuery(string name, Func<WebCall, ServiceResponse> handler) =>
            routes.Add(new WebMethod(ServiceFamily.Content, name, AuthenticationKind.Token, handler));
        void AddCommand(string name, Func<WebCall, ServiceResponse> handler) => routes.Add(new WebMethod(ServiceFamily.Content, name, handler));
        void AddBuddyCommand(string name, Func<WebCall, Guid, bool> change) =>
            AddCommand(name, call => ServiceResponse.Xml(change(call, call.GetUser("buddyUserID"))));
    }

    private static ServiceResponse CreateListResponse(IEnumerable<Buddy> buddies) => ServiceResponse.Xml(new BuddyList { Buddy = [.. buddies] });

    /// <summary>
    /// An account that has no display name yet counts as no player, just as CatchUp doesn't greet
    /// it until it has one.
    /// </summary>
    private static bool IsPlayer(StateStore state, Guid user) => AccountAccess.GetDisplayName(state, user).Length > 0;

    /// <summary>Whether both players have accepted the friendship. A player who was added without being asked has not.</summary>
    private static bool AreFriends(StateStore state, Guid user, Guid otherUser) =>
        Friendships.Find(state, user, otherUser) == BuddyStatus.Approved && Friendships.Find(state, otherUser, user) == BuddyStatus.Approved;

    private static BuddyActionResult Add(WebCall call, Guid otherUser) =>
        IsPlayer(call.State, otherUser)
            ? Friendships.Add(call.State, call.User!.Value, otherUser, call.Clock.GetUtcNow())
            : new BuddyActionResult { BuddyUserID = otherUser.ToString() };

    /// <summary>Adds a friend by friend code. Surrounding blanks and letter case are ignored, because players type the codes.</summary>
    private static BuddyActionResult AddByCode(WebCall call)
    {
        // The typed text " ab12 " is looked up as "AB12".
        string code = call.Get("friendCode").Trim().ToUpperInvariant();
        // Codes of deleted accounts count as invalid. A match still goes through Add, so it must
        // also have a display name.
        return call.State.QueryValue<string>($"SELECT id FROM child WHERE friendCode = {code} AND NOT isDeleted") is { } otherUser
            ? Add(call, Guid.Parse(otherUser))
            : new BuddyActionResult { Result = BuddyActionResultType.InvalidFriendCode };
    }

    /// <summary>Sends a friend an invitation, which replaces the player's earlier unread one.</summary>
    private static bool Invite(StateStore state, Guid user, Guid otherUser)
    {
        if (!AreFriends(state, user, otherUser))
        {
            return false;
        }
        // Runs before the new invitation is added, which would otherwise match as well and be
        // marked deleted. Sender and type are both compared, so invitations from other players and
        // other kinds of messages stay. After two invitations in a row, the friend has only the
        // second one unread.
        foreach (MessageInfo earlier in MessageQueue.GetMessages(state, otherUser, withOld: false, withDeleted: false).MessageInfo)
        {
            if (earlier.MessageTypeID == (int)BuddyMessageType.INVITE && earlier.FromUserID == user.ToString())
            {
                MessageQueue.SetFlags(state, earlier.UserMessageQueueID!.Value, isNew: false, isDeleted: true);
            }
        }
        MessageQueue.Add(
            state,
            otherUser,
            new MessageInfo { FromUserID = user.ToString(), MessageTypeID = (int)BuddyMessageType.INVITE, MessageTypeName = "Invite", Data = "Forest" });
        return true;
    }
}
