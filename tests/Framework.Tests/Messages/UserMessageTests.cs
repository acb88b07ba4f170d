/*
 * Covers the path of user messages from the service's queue into a UserMessage object, which files
 * them by type or turns them into alerts, and back to the service through SaveMessage. The
 * constructor registers a response that serializes queuedMessages at the time of the call, so a
 * test can change what the next load returns by assigning the field. CreateQueue builds the object
 * and completes the first load, including the later frame in which messages held by ParentData are
 * merged. SavedMessages then condenses the recorded saves into one comparable string.
 */
using Veltrix.Message;

namespace Framework.Tests.Messages;

public sealed class UserMessageTests : IDisposable
{
    private readonly AccountStage stage = new();
    /// <summary>
    /// Must be set before the load that should see it; the response lambda reads the field anew for
    /// each request.
    /// </summary>
    private MessageInfo[] queuedMessages = [];

    public UserMessageTests()
    {
        stage.Services.Responses["GetUserMessageQueue"] = _ => Utilities.ProcessSendObject(new ArrayOfMessageInfo { MessageInfo = queuedMessages });
        stage.Services.Responses["SaveMessage"] = static _ => "<boolean>true</boolean>";
    }

    /// <summary>The messages saved so far, sorted, since calls may overtake each other.</summary>
    private string SavedMessages => string.Join(' ', stage.Services.Calls
        .Where(static call => call.Method == "SaveMessage")
        .Select(static call => $"{call["userMessageQueueID"]}:{call["isNew"]}:{call["isDeleted"]}")
        .Order());

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// A tag counts only as a [[name]]=[[value]] pair, with any text around it ignored. An empty
    /// value is kept, a name without a value yields nothing, and of two values for the same name
    /// the later wins, so A=1 followed by A=2 gives 2. Null text gives an empty result instead of
    /// an exception.
    /// </summary>
    [Theory]
    [InlineData("[[A]]=[[1]]&&[[b]]=[[]]", "A=1 b=")]
    [InlineData("say [[A]]=[[1]][[b]]=[[x = y]] now", "A=1 b=x = y")]
    [InlineData("[[A]][[b]]=[[1]]", "")]
    [InlineData("[[A]]=[[1]] [[A]]=[[2]]", "A=2")]
    [InlineData("plain [[text]]", "")]
    [InlineData(null, "")]
    public void Values_are_read_from_tagged_texts(string? text, string values) =>
        Assert.Equal(values, string.Join(' ', TaggedMessageHelper.Match(text).Select(static pair => $"{pair.Key}={pair.Value}")));

    /// <summary>
    /// The type alone does not settle the destination: type 3 is filed with plain text but becomes
    /// an alert when its SubType is Challenge. An empty destination means the message is neither
    /// filed nor shown. Placeholders are filled from the data tags, and a count of 1 also turns
    /// "Gems" into "Gem".
    /// </summary>
    [Theory]
    [InlineData(3, "hello", "", "filed")]
    [InlineData(3, "[[SubType]]=[[Challenge]]", "", "alert")]
    [InlineData(9, "[[SubType]]=[[Trophy]]", "", "filed")]
    [InlineData(30, "[[SubType]]=[[Ribbon]]", "", "alert")]
    [InlineData(10, "hello", "", "")]
    [InlineData(null, "hello", "", "")]
    [InlineData(20, "{{BuddyCount}} friends", "[[BuddyCount]]=[[2]]", "alert", "2 friends")]
    [InlineData(29, "{{GemsCount}} Gems", "[[GemsCount]]=[[1]]", "alert", "1 Gem")]
    [InlineData(29, "{{GemsCount}} Gems", "[[GemsCount]]=[[3]]", "alert", "3 Gems")]
    public void The_message_type_decides_between_alerts_and_lists(int? type, string text, string data, string destination, string? shownText = null)
    {
        queuedMessages = [new MessageInfo { MessageTypeID = type, MemberMessage = text, Data = data }];
        UserMessage queue = CreateQueue();
        List<MessageInfo>? filed = queue.GetMessageByType(type ?? -1);
        Assert.Equal(destination, queue.pAlerts.Count == 1 ? "alert" : filed is not null ? "filed" : "");
        Assert.Equal(shownText ?? text, (queue.pAlerts.FirstOrDefault() ?? filed?[0])?.MemberMessage ?? text);
        // Taking a list also removes it from the queue, so a second request for the same type
        // returns null.
        Assert.Null(queue.GetMessageByType(type ?? -1));
    }

    [Fact]
    public void Duplicate_messages_are_deleted_or_marked_as_read()
    {
        queuedMessages =
        [
            Rank(1, "7"),
            Rank(2, "8"),
            Rank(3, "7"),
            new() { UserMessageQueueID = 4, MessageTypeID = 11 },
            new() { UserMessageQueueID = 5, MessageTypeID = 11 },
        ];
        UserMessage queue = CreateQueue();
        Assert.Equal([1, 2], queue.GetMessageByType(MessageInfoType.Rank)!.Select(static message => message.UserMessageQueueID));
        stage.WaitForResponses();
        // Ranks 1 and 3 share the kind "7", so 3 is deleted on the server while 1 stays listed. Of
        // the two messages of type 11, the first is saved as no longer new but not deleted, and 5
        // is not saved at all.
        Assert.Equal("3:False:True 4:False:False", SavedMessages);

        static MessageInfo Rank(int id, string kind) =>
            new() { UserMessageQueueID = id, MessageTypeID = MessageInfoType.Rank, MemberMessage = $"[[Type]]=[[{kind}]]" };
    }

    [Fact]
    public void The_queue_is_reloaded_until_the_expected_message_arrives()
    {
        UserMessage queue = CreateQueue();
        queue.Owner.Send("ForceUserMessageUpdate");
        Assert.False(UserMessage.pIsReady);
        // Asks for a particular type while the previous reload is still running. No extra request
        // starts for it at this point: the count below is 2, one from CreateQueue and one from
        // Send.
        queue.ForceUserMessageUpdate(MessageInfoType.SponsoredAd, null);
        stage.WaitForResponses();
        Assert.Equal(2, stage.Services.Calls.Count);
        // From here the service delivers the awaited type, so the next reload, the third call,
        // ends the waiting. The second WaitForReload proves that no further reload follows.
        queuedMessages = [new() { MessageTypeID = MessageInfoType.SponsoredAd }];
        WaitForReload();
        Assert.Equal((3, 1), (stage.Services.Calls.Count, queue.pAlerts.Count));
        WaitForReload();
        Assert.Equal(3, stage.Services.Calls.Count);

        // Thirty steps of 0.1 let about 3 seconds of game time pass, enough for the pause before a
        // reload, and then the request is completed.
        void WaitForReload()
        {
            for (int i = 0; i < 30; i++)
            {
                stage.Game.Advance(0.1f);
            }
            stage.WaitForResponses();
        }
    }

    [Fact]
    public void A_failed_or_destroyed_queue_counts_as_ready()
    {
        stage.Services.Responses.Remove("GetUserMessageQueue");
        UserMessage queue = CreateQueue();
        Assert.True(UserMessage.pIsReady);
        // Starts another load so that the queue is destroyed while it is still running; otherwise
        // pIsReady would already be true from the failure above.
        queue.ForceUserMessageUpdate();
        EngineObject.DestroyNow(queue.Owner);
        Assert.True(UserMessage.pIsReady);
    }

    [Fact]
    public void Each_message_is_listed_once_even_if_loaded_repeatedly()
    {
        ProductConfig.pToken = "child";
        stage.Services.Responses["GetCommonInventory"] = static _ => "<CI/>";
        stage.Services.Responses["GetUserInfoByApiToken"] = static _ => "";
        ParentData.Init();
        queuedMessages = [new() { UserMessageQueueID = 1, MessageTypeID = MessageInfoType.Rank, MemberMessage = "[[Type]]=[[7]]" }];
        UserMessage queue = CreateQueue();
        // With the load in CreateQueue, message 1 is delivered up to three times under the same
        // ID. It must be listed once, and the copies must not be mistaken for duplicates to
        // delete, which is why SavedMessages has to stay empty.
        queue.FetchUserMessages();
        queue.FetchUserMessages();
        // The parent's messages arrive while the user's are still loading.
        ParentData.pInstance!.ServiceEventHandler(
            "GetUserMessageQueue",
            ServiceEvent.COMPLETE,
            1f,
            new ArrayOfMessageInfo { MessageInfo = [new() { UserMessageQueueID = 6, MessageTypeID = MessageInfoType.Rank, MemberMessage = "[[Type]]=[[8]]" }] },
            null);
        // Runs one frame without letting time pass, so the parent's message is merged before the
        // user's responses are processed.
        stage.Game.Advance(0f);
        stage.WaitForResponses();
        Assert.Equal([1, 6], queue.GetMessageByType(MessageInfoType.Rank)!.Select(static message => message.UserMessageQueueID));
        Assert.Equal("", SavedMessages);
    }

    [Fact]
    public void A_parents_message_is_saved_with_the_parents_token()
    {
        stage.Services.Responses["GetUserInfoByApiToken"] = static _ => "";
        stage.Services.Responses["GetCommonInventory"] = static _ => "<CI/>";
        ProductConfig.pToken = "parent";
        ParentData.Init();
        ParentData.pInstance!.ServiceEventHandler(
            "GetUserMessageQueue",
            ServiceEvent.COMPLETE,
            1f,
            new ArrayOfMessageInfo { MessageInfo = [new() { UserMessageQueueID = 6, MessageTypeID = MessageInfoType.System }] },
            null);
        UserMessage queue = CreateQueue();
        queue.SaveMessage(Assert.Single(queue.GetMessageByType(MessageInfoType.System)!), inDelete: true);
        stage.WaitForResponses();
        FakeCall call = stage.Services.Calls.Single(static call => call.Method == "SaveMessage");
        // The request carries the parent's token although the user's own token is in force again
        // afterwards; later calls would otherwise run under the wrong account.
        Assert.Equal(("parent", "child"), (call["apiToken"], WebService.pUserToken));
        // The signed text joins the ticks, the secret, the token, the message ID and both flags
        // without separators. Here it ends in "parent6FalseTrue": ID 6, not new, deleted.
        Assert.Equal(Utilities.GetMd5Hash($"{call["ticks"]}{FakeServices.SECRET}parent6FalseTrue"), call["signature"]);
        // Saving the message as deleted also takes it out of ParentData, so it cannot be merged
        // into a queue again.
        Assert.Empty(ParentData.pInstance.GetMessages.MessageInfo);
    }

    private UserMessage CreateQueue()
    {
        UserMessage queue = new SceneObject("PfCheckUserMessages").Add<UserMessage>();
        stage.WaitForResponses();
        // The parent's messages are added one frame later.
        stage.Game.Advance(0.05f);
        return queue;
    }
}
