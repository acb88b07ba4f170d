/*
 * Exercises friendships between players from the first request to blocking, the limit of the list,
 * invented players who answer by themselves, and invitations by mail. The tests log guests in on
 * one Device, call the services with each player's token and compare short texts made from the
 * answers. A friendship is seen from two sides, so many checks read both players' lists after a
 * step. The steps within a test build on each other, and their order matters.
 */
using System.IO;
using System.Threading.Tasks;
using Backend.Services;
using Veltrix.Accounts;
using Veltrix.Friends;
using Veltrix.Message;
using Veltrix.Util;

namespace Backend.Tests;

public sealed class FriendTests
{
    [Fact]
    public async Task Two_players_become_friends_by_a_code()
    {
        await using Device device = await Device.Start();
        (UserLoginInfo ada, UserLoginInfo ben) = (LogIn(device, "one"), LogIn(device, "two"));
        string code = device.Request<string>(ServiceFamily.Content, "GetFriendCode", ben.ApiToken, ("userId", ben.UserID));
        // The text ends with a space because there is no player to name in the answer.
        Assert.Equal("InvalidFriendCode Unknown ", Add(device, ada, "????"));
        Assert.Equal($"CannotAddSelf Unknown {ben.UserID}", Add(device, ben, code));
        // In lower case and with spaces, as a player may type the code.
        Assert.Equal($"Success PendingApprovalFromOther {ben.UserID}", Add(device, ada, $" {code.ToLowerInvariant()} "));
        Assert.Equal($"AlreadyInList Unknown {ben.UserID}", Add(device, ada, code));
        // The number tells who is in the list: 2 is Ben in Ada's list, 1 is Ada in Ben's. One
        // request thus shows as two different states.
        Assert.Equal(("2:PendingApprovalFromOther", "1:PendingApprovalFromSelf"), Lists());
        // Ada sent the request, so she can't approve it herself.
        Assert.False(CallForFriend("ApproveBuddy", ada, ben));
        Assert.True(CallForFriend("ApproveBuddy", ben, ada));
        // The game repeats the call because the response was lost.
        Assert.True(CallForFriend("ApproveBuddy", ben, ada));
        Assert.Equal(("2:Approved", "1:Approved"), Lists());

        Assert.True(device.Request<bool>(ServiceFamily.Content, "UpdateBestBuddy", ada.ApiToken, ("buddyUserID", ben.UserID), ("bestBuddy", "True")));
        Assert.True(Assert.Single(List(device, ada)).BestBuddy);
        Assert.Equal(ben.UserID, device.Request<BuddyLocation>(ServiceFamily.Content, "GetBuddyLocation", ada.ApiToken, ("buddyUserID", ben.UserID)).UserID);
        // Both calls succeed, but the queue below holds a single message, so a repeated invitation
        // doesn't pile up.
        Assert.True(CallForFriend("InviteBuddy", ada, ben) && CallForFriend("InviteBuddy", ada, ben));
        MessageInfo invitation = Assert.Single(device.Request<ArrayOfMessageInfo>(
            ServiceFamily.Messaging, "GetUserMessageQueue", ben.ApiToken, ("showOldMessages", "False"), ("showDeletedMessages", "False")).MessageInfo);
        Assert.Equal((ada.UserID, (int)BuddyMessageType.INVITE), (invitation.FromUserID, invitation.MessageTypeID));

        // Each player can only end their own block.
        Assert.True(CallForFriend("BlockBuddy", ada, ben));
        Assert.Equal(("2:BlockedBySelf", "1:BlockedByOther"), Lists());
        // A block hides the location that Ada could read while the two were friends.
        Assert.Equal("", device.Call(ServiceFamily.Content, "GetBuddyLocation", ada.ApiToken, ("buddyUserID", ben.UserID)).Text);
        Assert.True(CallForFriend("BlockBuddy", ben, ada));
        // RemoveBuddy ends only Ada's own block. Ben's block remains, and the lists now show it
        // from both sides.
        Assert.True(CallForFriend("RemoveBuddy", ada, ben));
        Assert.Equal(("2:BlockedByOther", "1:BlockedBySelf"), Lists());
        // Ada has no block left to end. The call still reports success but must leave Ben's block
        // untouched.
        Assert.True(CallForFriend("RemoveBuddy", ada, ben));
        Assert.Equal(("2:BlockedByOther", "1:BlockedBySelf"), Lists());
        // With the last block gone both lists are empty, so the earlier friendship doesn't return.
        Assert.True(CallForFriend("RemoveBuddy", ben, ada));
        Assert.Equal(("", ""), Lists());

        // A one-way friend needs no approval, and is in one list only until the other player adds the first one, too.
        ArrayOfBuddyActionResult added = device.Request<ArrayOfBuddyActionResult>(
            ServiceFamily.Content,
            "AddOneWayBuddy",
            ada.ApiToken,
            ("buddyUserIDs", Utilities.ProcessSendObject<Guid[]>([Guid.Parse(ben.UserID), Guid.NewGuid()])));
        // The second ID belongs to no player. It gets a result of its own, in the order of the
        // request, and doesn't spoil the first.
        Assert.Equal([BuddyActionResultType.Success, BuddyActionResultType.Unknown], added.BuddyActionResult!.Select(static one => one.Result));
        Assert.Equal(("2:Approved", ""), Lists());
        // The other player has not agreed, so their location stays hidden and they get no invitations.
        Assert.Equal("", device.Call(ServiceFamily.Content, "GetBuddyLocation", ada.ApiToken, ("buddyUserID", ben.UserID)).Text);
        Assert.False(CallForFriend("InviteBuddy", ada, ben));
        // Ada already has Ben in her list, so his request is approved at once instead of waiting
        // for her.
        Assert.Equal(
            $"Success Approved {ada.UserID}",
            Describe(device.Request<BuddyActionResult>(ServiceFamily.Content, "AddBuddy", ben.ApiToken, ("buddyUserID", ada.UserID))));

        // A deleted player is no longer in anyone's list.
        device.Backend.State.Execute($"UPDATE child SET isDeleted = 1 WHERE id = {ben.UserID}");
        Assert.Empty(List(device, ada));

        bool CallForFriend(string method, UserLoginInfo user, UserLoginInfo otherUser) =>
            device.Request<bool>(ServiceFamily.Content, method, user.ApiToken, ("buddyUserID", otherUser.UserID));
        (string, string) Lists() => (DescribeFriends(ada), DescribeFriends(ben));
        // Tells only Ada from everyone else, which is enough as long as these two are the only
        // players in the test.
        string DescribeFriends(UserLoginInfo user) =>
            string.Join(" ", List(device, user).Select(buddy => $"{(buddy.UserID == ada.UserID ? 1 : 2)}:{buddy.Status}"));
    }

    [Fact]
    public async Task A_full_friend_list_accepts_no_more_players()
    {
        await using Device device = await Device.Start();
        (UserLoginInfo ada, UserLoginInfo ben) = (LogIn(device, "one"), LogIn(device, "two"));
        // Sent while there is still room, so that Ada has a pending request to approve once her
        // list is full.
        Assert.Equal("Success", RequestFriendship(ben, ada));
        // Gives Ada fifteen approved friends besides Ben's pending request. The rows are written
        // in her direction only, so the others don't have her in their lists.
        for (int i = 0; i < 15; i++)
        {
            UserLoginInfo otherUser = LogIn(device, $"other {i}");
            device.Backend.State.Execute(
                $"INSERT INTO friend (user, other, status, since) VALUES ({ada.UserID}, {otherUser.UserID}, {(int)BuddyStatus.Approved}, 0)");
        }
        UserLoginInfo zoe = LogIn(device, "three");
        // The result names the side without room: Ada's own list is full in the first call, and in
        // the second it is the list of the player being asked.
        Assert.Equal(("BuddyListFull", "FriendBuddyListFull"), (RequestFriendship(ada, zoe), RequestFriendship(zoe, ada)));
        // An approval is refused as well, so a request from earlier is no way around the limit.
        Assert.False(device.Request<bool>(ServiceFamily.Content, "ApproveBuddy", ada.ApiToken, ("buddyUserID", ben.UserID)));
        // A player who is already in the full list needs no more room there.
        Assert.Equal("Success", RequestFriendship(LogIn(device, "other 0"), ada));
        // Other players don't see the pending requests.
        Assert.Equal(15, device.Request<BuddyList>(ServiceFamily.Content, "GetBuddyListByUser", zoe.ApiToken, ("childID", ada.UserID)).Buddy!.Length);

        string RequestFriendship(UserLoginInfo user, UserLoginInfo otherUser) =>
            device.Request<BuddyActionResult>(ServiceFamily.Content, "AddBuddy", user.ApiToken, ("buddyUserID", otherUser.UserID)).Result.ToString();
    }

    [Fact]
    public async Task Invented_players_answer_friend_requests_after_a_delay()
    {
        // A player ID without its last digit, which each player adds below.
        const string id = "00000000-0000-0000-0000-00000000000";
        // Each entry is a digit, a space and a name: "1 Hazel" gives the ID that ends in 1 and the
        // name Hazel.
        string players = string.Concat("1 Hazel,2 Quill,3 Moss,4 Comma".Split(',')
            .Select(static player => $"<Result><UID>{id}{player[0]}</UID><UDN>{player[2..]}</UDN></Result>"));
        // Each player shows one behavior: Hazel is a friend from the start, Quill sends a request,
        // Moss has no habit and accepts after a minute, and Comma refuses after a minute.
        await using Device device = await Device.Start(content => content
            .Add("server/Players.xml", $"<SuggestFriendListResponse>{players}</SuggestFriendListResponse>")
            .Add("server/Friends.xml", $"""
                <Friends>
                  <Player ID="{id}1" Code="HAZEL" Habit="Befriended" Post="Hello"/><Player ID="{id}2" Code="QUILL" Habit="Asks"/>
                  <Player ID="{id}3" Code="MOSS" Minutes="1"/><Player ID="{id}4" Code="COMMA" Habit="Refuses" Minutes="1"/>
                </Friends>
                """));
        UserLoginInfo ada = LogIn(device, "one");
        // Ada has made no friend calls yet, so both entries come from the tables alone.
        Assert.Equal("Hazel Approved, Quill PendingApprovalFromSelf", DescribeFriends());
        Assert.Equal("Hello", Assert.Single(device.Request<ArrayOfMessage>(ServiceFamily.Message, "GetBuddyStatusList", ada.ApiToken).Messages!).Content);
        Assert.StartsWith("Success", Add(device, ada, "moss"));
        Assert.StartsWith("Success", Add(device, ada, "comma"));
        Assert.Equal("Hazel Approved, Quill PendingApprovalFromSelf, Moss PendingApprovalFromOther, Comma PendingApprovalFromOther", DescribeFriends());
        // Exactly the minute from the table passes. Moss becomes a friend and Comma's entry
        // disappears, as a refusal leaves nothing in the list.
        device.Clock.Now += TimeSpan.FromMinutes(1);
        Assert.Equal("Hazel Approved, Quill PendingApprovalFromSelf, Moss Approved", DescribeFriends());
        // This request is dated in the future, since the clock was ahead.
        Assert.StartsWith("Success", Add(device, ada, "comma"));
        // The request is now a day ahead of the clock. It counts as answered, so Comma is gone
        // again instead of staying pending until the clock catches up.
        device.Clock.Now -= TimeSpan.FromDays(1);
        Assert.Equal("Hazel Approved, Quill PendingApprovalFromSelf, Moss Approved", DescribeFriends());

        // An invented player who was removed from the list doesn't come back.
        Assert.True(device.Request<bool>(ServiceFamily.Content, "RemoveBuddy", ada.ApiToken, ("buddyUserID", id + "1")));
        // In older versions friend codes were long numbers.
        device.Backend.State.Execute($"UPDATE child SET friendCode = id WHERE friendCode = {"MOSS"}");
        // The new backend reads the tables again. It has to give Moss the code from the table back
        // and must not add Hazel a second time.
        await device.Restart();
        Assert.StartsWith("AlreadyInList", Add(device, ada, "MOSS"));
        Assert.Equal("Quill PendingApprovalFromSelf, Moss Approved", DescribeFriends());

        string DescribeFriends() => string.Join(", ", List(device, ada).Select(static buddy => $"{buddy.DisplayName} {buddy.Status}"));
    }

    [Fact]
    public async Task Invitations_are_saved_as_letters_in_the_user_folder()
    {
        await using Device device =
            await Device.Start(static content => content.Add("server/Names.xml", "<Names Shortest=\"2\" Longest=\"32\"><Word>crap</Word></Names>"));
        UserLoginInfo ada = LogIn(device, "one");
        // The table has the word in lower case, so case doesn't matter. A refused name gives no
        // results per address, and nothing follows the colon.
        Assert.Equal("False:", Invite("Crap", "cy@example.org"));
        Assert.Empty(Letters());
        // The address with spaces is trimmed and the empty one gives no result at all. A line
        // break makes an address invalid, and the last address equals the first except for case,
        // so it earns no second reward.
        Assert.Equal(
            "True: cy@example.org Sent, nobody InvalidEmailAddress, x@y.org\r\nHi InvalidEmailAddress, CY@example.org SentNoReward",
            Invite("Ada", " cy@example.org ", "", "nobody", "x@y.org\r\nHi", "CY@example.org"));
        // Refuses two addresses in one entry, an address with a display name, and a domain without
        // a dot.
        Assert.Equal(
            "True: a@b.org,c@d.org InvalidEmailAddress, \"Cy\"<a@b.org> InvalidEmailAddress, cy@example InvalidEmailAddress",
            Invite("Ada", "a@b.org,c@d.org", "\"Cy\"<a@b.org>", "cy@example"));
        // Expects a single file although the same mailbox was named twice, so neither the repeated
        // nor the invalid addresses have left a letter.
        string letter = File.ReadAllText(Assert.Single(Letters()));
        Assert.Contains(device.Request<string>(ServiceFamily.Content, "GetFriendCode", ada.ApiToken, ("userId", ada.UserID)), letter);
        Assert.Contains("Ada plays", letter);

        string[] Letters() => Directory.GetFiles(device.UserFolder, "Invitation*");
        string Invite(string name, params string[] emails)
        {
            InviteData response = device.Request<InviteData>(
                ServiceFamily.InviteV2, "SendFriendInvite", ada.ApiToken, ("firstNameInviter", name), ("friendEmailds", Utilities.ProcessSendObject(emails)));
            // Puts a space before each result, so an answer without results is just "False:" or
            // "True:".
            return $"{response.FilterNameResponse}:"
                + string.Join(",", (response.InviteFriendResult ?? []).Select(static one => $" {one.Email} {one.MailingResult}"));
        }
    }

    /// <summary>
    /// Each guest name stands for one player. A second login with the same name gives the same
    /// player, which the test of the full list relies on.
    /// </summary>
    private static UserLoginInfo LogIn(Device device, string name) => device.LoginGuest(Device.Agreement, name).ChildList[0];

    /// <summary>
    /// A player without friends may get an answer without the array, which counts as an empty list
    /// here.
    /// </summary>
    private static Buddy[] List(Device device, UserLoginInfo user) =>
        device.Request<BuddyList>(ServiceFamily.Content, "GetBuddyList", user.ApiToken).Buddy ?? [];

    private static string Add(Device device, UserLoginInfo user, string code) =>
        Describe(device.Request<BuddyActionResult>(ServiceFamily.Content, "AddBuddyByFriendCode", user.ApiToken, ("friendCode", code)));

    /// <summary>
    /// Gives for example "Success Approved" and the other player's ID, so that one comparison
    /// covers all three values.
    /// </summary>
    private static string Describe(BuddyActionResult response) => $"{response.Result} {response.Status} {response.BuddyUserID}";
}
