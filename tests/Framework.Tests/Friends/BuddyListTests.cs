/*
 * Drives the static BuddyList and BuddyService against fake web services and compares the list,
 * its messages and the recorded calls with what is expected. A test sets the response texts first,
 * then calls the list and lets frames pass with WaitForResponses, as results arrive only after
 * that. The two AddCallback methods write to one list of callbacks: "changed" for a refreshed
 * list, and the type with the result for a single request. BuddyList keeps its state between
 * tests, so it is reset before and after each one.
 */
using System.Globalization;
using Veltrix.Message;

namespace Framework.Tests.Friends;

/// <summary>Tests the game's friends list against services that respond as a test says.</summary>
public sealed class BuddyListTests : IDisposable
{
    private readonly AccountStage stage = new();
    private readonly List<string> callbacks = [];

    public BuddyListTests()
    {
        BuddyList.Reset();
        // The friends are out of order on purpose, and "anna" in lower case comes before "Bob"
        // only if the comparison ignores case.
        SetResponse(BuddyService.GET_BUDDY_LIST, FriendsXml("b Bob 3", "c Cara 3", "a anna 3 best"));
    }

    private static string Statuses => string.Join(" ", BuddyList.pList.Select(static buddy => $"{buddy.UserID}:{buddy.Status}"));

    public void Dispose()
    {
        BuddyList.Reset();
        stage.Dispose();
    }

    [Fact]
    public void The_list_is_loaded_once_and_sorted_by_name()
    {
        // The first access starts the load and returns null until the response is there. The
        // second must not start another, which the single recorded call confirms.
        Assert.Null(BuddyList.pInstance);
        Assert.Null(BuddyList.pInstance);
        Assert.Empty(BuddyList.pList);
        stage.WaitForResponses();
        Assert.Equal(["anna", "Bob", "Cara"], BuddyList.pList.Select(static buddy => buddy.DisplayName));
        Assert.Equal("GetBuddyList", stage.Services.CalledMethods);
        // Two friends may have the same name.
        BuddyList.InsertNewBuddy("b2", "Bob", BuddyStatus.Approved, online: true);
        Assert.Equal(["anna", "Bob", "Bob", "Cara"], BuddyList.pList.Select(static buddy => buddy.DisplayName));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public void A_failed_load_gives_an_empty_list_and_still_calls_back(string? response)
    {
        if (response is null)
        {
            // A method without a response is answered with status 500, while an empty text is a
            // successful answer without data. Both have to end in the same state.
            stage.Services.Responses.Remove(BuddyService.GET_BUDDY_LIST);
        }
        else
        {
            SetResponse(BuddyService.GET_BUDDY_LIST, response);
        }
        // The delegate is kept in a variable so that the same one can be removed from the static
        // event below.
        Action onReady = () => callbacks.Add("ready");
        BuddyList.OnBuddyListReady += onReady;
        BuddyList.ReInit(AddCallback);
        stage.WaitForResponses();
        BuddyList.OnBuddyListReady -= onReady;
        BuddyList.RemoveSyncBuddyListEventHandler(AddCallback);
        // A failed load still counts as ready, with no friends, so that callers don't wait
        // forever. The callback of ReInit comes before the event.
        Assert.Equal((true, 0), (BuddyList.pIsReady, BuddyList.pCount));
        Assert.Equal(["changed", "ready"], callbacks);

        // The next scene loads the friends, and a refresh that fails then removes nobody.
        SetResponse(BuddyService.GET_BUDDY_LIST, FriendsXml("b Bob 3"));
        BuddyList.Init();
        stage.WaitForResponses();
        Assert.Equal("b:Approved", Statuses);
        // A missing response is replaced by text that isn't a friends list, so this refresh fails
        // on its content and not on its status.
        SetResponse(BuddyService.GET_BUDDY_LIST, response ?? "<html>");
        BuddyList.ReInit();
        stage.WaitForResponses();
        Assert.Equal("b:Approved", Statuses);
    }

    [Fact]
    public void A_caller_during_a_refresh_is_notified_too()
    {
        BuddyList.ReInit();
        // The refresh is already running, so these calls join it instead of sending their own.
        // Passing the same callback twice registers it once.
        BuddyList.ReInit(AddCallback);
        BuddyList.ReInit(AddCallback);
        stage.WaitForResponses();
        BuddyList.RemoveSyncBuddyListEventHandler(AddCallback);
        Assert.Equal(["changed"], callbacks);
        Assert.Equal("GetBuddyList", stage.Services.CalledMethods);
    }

    [Fact]
    public void Responses_for_the_previous_player_are_ignored()
    {
        BuddyList.ReInit();
        // The reset happens while the response is still on its way; accepting it would give the
        // next player the friends of the previous one.
        BuddyList.Reset();
        stage.WaitForResponses();
        Assert.False(BuddyList.pIsReady);
        // The lost refresh doesn't block the next one.
        BuddyList.ReInit(AddCallback);
        stage.WaitForResponses();
        BuddyList.RemoveSyncBuddyListEventHandler(AddCallback);
        Assert.Equal((3, 1), (BuddyList.pCount, callbacks.Count));
    }

    /// <summary>The status of a friendship before and after an action of one of the two players; "-" means that there is no friendship.</summary>
    [Theory]
    [InlineData("approve", "- Approved, 1 Approved, 2 Approved, 3 Approved, 4 BlockedByOther, 5 Approved, 6 Approved")]
    [InlineData("remove", "- -, 1 -, 2 -, 3 -, 4 BlockedByOther, 5 -, 6 BlockedByOther")]
    [InlineData("block", "- BlockedBySelf, 1 BlockedBySelf, 2 BlockedBySelf, 3 BlockedBySelf, 4 BlockedByBoth, 5 BlockedBySelf, 6 BlockedBySelf")]
    [InlineData("is removed", "- -, 1 -, 2 -, 3 -, 4 -, 5 BlockedBySelf, 6 BlockedBySelf")]
    [InlineData("is blocked", "- BlockedByOther, 1 BlockedByOther, 2 BlockedByOther, 3 BlockedByOther, 4 BlockedByOther, 5 BlockedByBoth, 6 BlockedByOther")]
    public void An_action_changes_the_status_of_a_friendship(string action, string changes)
    {
        foreach (string method in new[] { BuddyService.APPROVE_BUDDY, BuddyService.REMOVE_BUDDY, BuddyService.BLOCK_BUDDY })
        {
            SetResponse(method, "<boolean>true</boolean>");
        }
        foreach (string[] change in changes.Split(", ").Select(static change => change.Split(' ')))
        {
            // Every entry starts from a freshly loaded list. The reset also empties the messages,
            // without which a refusal from one entry would be counted in the next.
            BuddyList.Reset();
            SetResponse(BuddyService.GET_BUDDY_LIST, change[0] == "-" ? FriendsXml() : FriendsXml($"x Fox {change[0]}"));
            BuddyList.Init();
            stage.WaitForResponses();
            BuddyList list = BuddyList.pInstance!;
            switch (action)
            {
                case "approve":
                    list.ApproveBuddy("x", AddCallback, addFromFriendCode: false);
                    break;
                case "remove":
                    list.RemoveBuddy("x", AddCallback);
                    break;
                case "block":
                    list.BlockBuddy("x", AddCallback);
                    break;
                // The actions that begin with "is" come from the other player. They change the
                // local list directly, while the three above are requests to the services.
                case "is removed":
                    BuddyList.RemoveBuddy("x");
                    break;
                default:
                    BuddyList.SetBuddyStatus("x", BuddyStatus.BlockedByOther, bestBuddy: false);
                    break;
            }
            stage.WaitForResponses();
            // The starting status is repeated on both sides so that a failure shows which entry it
            // belongs to.
            Assert.Equal($"{change[0]} {change[1]}", $"{change[0]} {list.GetBuddy("x")?.Status.ToString() ?? "-"}");
            // Only a request that has not been answered yet counts as refused.
            int refusals = BuddyList.pMessageList.Count(static message => message.MessageTypeID == (int)BuddyMessageType.REFUSAL);
            // One refusal is expected for starting status 1 when the other player removes or
            // blocks; all other combinations expect none.
            Assert.Equal(change[0] == "1" && action.StartsWith("is", StringComparison.Ordinal) ? 1 : 0, refusals);
        }
    }

    [Fact]
    public void New_friends_are_listed_with_their_names()
    {
        BuddyList.Init();
        stage.WaitForResponses();
        SetResponse(
            BuddyService.ADD_BUDDY_BY_FRIEND_CODE, "<BuddyActionResult><Result>1</Result><Status>1</Status><BuddyUserID>n</BuddyUserID></BuddyActionResult>");
        // The response to the friend code has just the user ID "n", so the name has to come from
        // this second call.
        SetResponse(BuddyService.GET_DISPLAYNAME_BY_USER_ID, "<string>Newcomer</string>");
        BuddyList.pInstance!.AddBuddyByFriendCode("CODE", AddCallback);
        stage.WaitForResponses();
        Assert.Equal("AddBuddyByFriendCode Success", Assert.Single(callbacks));
        Buddy added = BuddyList.pInstance.GetBuddy("n")!;
        Assert.Equal(("Newcomer", BuddyStatus.PendingApprovalFromOther), (added.DisplayName, added.Status));

        // Result 3 is reported as FriendBuddyListFull, and the friend must then not be added,
        // although the request itself succeeded.
        SetResponse(BuddyService.ADD_BUDDY, "<BuddyActionResult><Result>3</Result><BuddyUserID>m</BuddyUserID></BuddyActionResult>");
        BuddyList.pInstance.AddBuddy("m", "Max", AddCallback);
        // A refresh in between must not drop the callback that waits for a response.
        BuddyList.ReInit();
        stage.WaitForResponses();
        Assert.Equal("AddBuddy FriendBuddyListFull", callbacks[^1]);
        Assert.Null(BuddyList.pInstance.GetBuddy("m"));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("<boolean>false</boolean>")]
    public void A_failed_or_refused_request_changes_nothing(string? response)
    {
        BuddyList.Init();
        stage.WaitForResponses();
        string previousStatuses = Statuses;
        // Without a response the calls fail with status 500; with "false" they succeed but are
        // refused. The callbacks get no usable result either way, hence "none".
        if (response is not null)
        {
            SetResponse(BuddyService.REMOVE_BUDDY, response);
            SetResponse(BuddyService.APPROVE_BUDDY, response);
        }
        BuddyList.pInstance!.RemoveBuddy("b", AddCallback);
        // Calls run in parallel, so each is answered before the next one starts; otherwise the
        // order of the callbacks would vary.
        stage.WaitForResponses();
        BuddyList.pInstance.ApproveBuddy("b", AddCallback, addFromFriendCode: true);
        stage.WaitForResponses();
        BuddyList.pInstance.JoinBuddy("b", AddCallback);
        stage.WaitForResponses();
        Assert.Equal(["RemoveBuddy none", "ApproveBuddy none", "GetBuddyLocation JoinFailedCommon"], callbacks);
        Assert.Equal(previousStatuses, Statuses);
    }

    [Fact]
    public void Posts_belong_to_friends_and_the_newest_is_first()
    {
        BuddyList.Init();
        // The number is both the content and the day of the post, so a higher one is newer. The
        // user x is not a friend, and that post must be left out.
        IEnumerable<string> messages = new[] { "b 1", "x 2", "a 3", "b 4" }
            .Select(static post => post.Split(' '))
            .Select(static post =>
                $"<Message><Creator>{post[0]}</Creator><Content>{post[1]}</Content><CreateTime>2026-01-0{post[1]}T00:00:00</CreateTime></Message>");
        SetResponse(BuddyService.GET_BUDDY_STATUS_LIST, $"<ArrayOfMessage>{string.Concat(messages)}</ArrayOfMessage>");
        // The friends have to be loaded before the posts are requested, because each post is
        // matched with its friend.
        stage.WaitForResponses();
        BuddyList.GetBuddyStatusList();
        stage.WaitForResponses();
        Assert.Equal(["4 Bob", "3 anna", "1 Bob"], BuddyList.pStatusMessages.Select(static post => $"{post.StatusMessage.Content} {post.Buddy.DisplayName}"));
    }

    [Fact]
    public void Messages_are_listed_in_order_with_friend_requests_last()
    {
        Add(1, "first");
        // The friend request is added second but has to be listed last.
        Add((int)BuddyMessageType.APPROVE, "asks");
        Add(2, "second");
        Add(MessageInfoType.GroupInvite, "group");
        SetResponse(BuddyService.SAVE_MESSAGE, "<boolean>true</boolean>");
        // This repeats the group invitation from the same sender. It isn't listed again; instead
        // its queue entry 17 is deleted on the server, which is the one call that the adding of
        // messages causes.
        BuddyList.AddMessage(new MessageInfo { MessageTypeID = MessageInfoType.GroupInvite, FromUserID = "u", Data = "group", UserMessageQueueID = 17 });
        Assert.Equal(["first", "second", "group", "asks"], BuddyList.pMessageList.Select(static message => message.Data));
        stage.WaitForResponses();
        FakeCall deleted = Assert.Single(stage.Services.Calls);
        Assert.Equal(("17", "False", "True"), (deleted["userMessageQueueID"], deleted["isNew"], deleted["isDeleted"]));

        foreach (string invitation in new[] { "u Forest", "v Forest", "u Town", "v Forest", "v Town" })
        {
            // The text is split by position: "u Forest" gives the sender "u" and the data
            // "Forest".
            BuddyList.AddInvite(invitation[..1], invitation[2..], -1);
        }
        Assert.Equal(["u Forest", "u Town", "v Town"], BuddyList.pInviteMessageList.Select(static message => $"{message.FromUserID} {message.Data}"));
        // Clearing removes the friend request, the group invitation and the invites, but keeps the
        // messages of types 1 and 2.
        BuddyList.ClearMessages();
        Assert.Equal(["first", "second"], BuddyList.pMessageList.Select(static message => message.Data));
        Assert.Empty(BuddyList.pInviteMessageList);

        static void Add(int type, string data) => BuddyList.AddMessage(new MessageInfo { MessageTypeID = type, FromUserID = "u", Data = data });
    }

    /// <summary>The services refuse a call unless its signature covers exactly what was sent.</summary>
    [Fact]
    public void Calls_are_signed_over_what_they_send()
    {
        BuddyService.UpdateBestBuddy("u", bestBuddy: true, null, null);
        BuddyService.AddOneWayBuddy([Guid.Empty], null, null);
        BuddyService.SendFriendInvite("Ada", ["a@b.org", " "], null, null);
        stage.WaitForResponses();
        Assert.Equal("True", GetCall(BuddyService.UPDATE_BEST_BUDDY)[BuddyService.PARAM_BEST_BUDDY]);
        // The address list travels as XML inside a form field, and the entry that is a single
        // space must survive both encodings.
        Assert.Equal(["a@b.org", " "], Utilities.DeserializeFromXml<string[]>(GetCall(BuddyService.SEND_FRIEND_INVITE)["friendEmailds"])!);
        string[] commonFields = ["apiToken", "apiKey", "ticks", "signature"];
        Assert.All(stage.Services.Calls, call =>
        {
            // The values are joined in the order in which they were sent, so a signature over
            // another order would fail. The common fields are left out here; ticks and token go in
            // front, around the secret.
            string values = string.Concat(call.Fields.Where(field => !commonFields.Contains(field.Key)).Select(static field => field.Value));
            Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + call["apiToken"] + values), call["signature"]);
        });
        // The calls are made in quick succession, yet each needs its own ticks value.
        Assert.Equal(3, stage.Services.Calls.Select(static call => call["ticks"]).Distinct().Count());

        // The calls are sent in parallel, so their order is not fixed.
        FakeCall GetCall(string method) => Assert.Single(stage.Services.Calls, call => call.Method == method);
    }

    /// <summary>
    /// Each friend is given as "ID name status", and any fourth word makes it a best buddy. Without
    /// arguments the result is a valid but empty list, which differs from a failed response.
    /// </summary>
    private static string FriendsXml(params string[] friends)
    {
        IEnumerable<string> rows = friends.Select(static friend => friend.Split(' ')).Select(static friend => $"""
            <Buddy>
              <UserID>{friend[0]}</UserID><DisplayName>{friend[1]}</DisplayName><Status>{friend[2]}</Status>
              <BestBuddy>{(friend.Length > 3 ? "true" : "false")}</BestBuddy>
            </Buddy>
            """);
        return $"<ArrayOfBuddy xmlns=\"urn:quillhaven:service\">{string.Concat(rows)}</ArrayOfBuddy>";
    }

    /// <summary>
    /// The fake services look the response up when a call arrives, so a new text applies to later
    /// calls and replaces the earlier one.
    /// </summary>
    private void SetResponse(string method, string text) => stage.Services.Responses[method] = _ => text;

    private void AddCallback() => callbacks.Add("changed");

    /// <summary>
    /// The parameter type of the called method decides which overload is passed: requests about one
    /// friend take this one, refreshes the one without parameters. Results of an unexpected type,
    /// null included, are written as "none".
    /// </summary>
    private void AddCallback(string type, object? result) =>
        callbacks.Add($"{type} {result switch { BuddyActionResult added => added.Result, Enum or bool => result, _ => "none" }}");
}
