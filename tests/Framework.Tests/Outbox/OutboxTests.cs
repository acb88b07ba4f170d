/*
 * Exercises an Outbox with a test kind, Eggs, whose calls stay pending until the service gives a
 * usable answer. Adding an Egg creates a call, SendFirst asks for its result, and OnResponse
 * records the answer with a flag for repeated tries. Outbox.Reset followed by UserInfo.Init and
 * Outbox.Resume imitates the start of another game. Waiting for responses is what lets requests
 * complete, so assertions about results come after it.
 */
namespace Framework.Tests.Web;

/// <summary>Tests calls that must count exactly once, with services that don't always respond.</summary>
public sealed class OutboxTests : IDisposable
{
    private const string HATCH = "Hatch";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(Outbox).Assembly, typeof(OutboxTests).Assembly);
    private readonly FakeServices services = new();

    public OutboxTests()
    {
        // Registers the kind as part of the data lifecycles before a user is set, so the Outbox
        // knows which calls belong to the player.
        GameUtilities.pDataLifecycles = [new DataLifecycle("Eggs", Calls: Eggs.Kind)];
        UserInfo.Init(new UserInfo { UserID = "me" });
        // An empty body counts as no answer: the caller gets null and the call stays pending.
        services.Responses[HATCH] = static _ => "";
    }

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void A_caller_gets_the_result_of_each_try_of_the_same_call()
    {
        var received = new List<string?>();
        OutboxKind<Egg, string>.Call call = Eggs.Kind.Add(new Egg("blue"));
        call.SendFirst(received.Add);
        FakeServices.WaitForResponses(process);
        Assert.Equal([null], received);

        services.Responses[HATCH] = static _ => "<string>hatched</string>";
        call.SendFirst(received.Add);
        FakeServices.WaitForResponses(process);
        // No wait follows, so the third result must come at once from the answer already received.
        call.SendFirst(received.Add);
        Assert.Equal([null, "hatched", "hatched"], received);
        Assert.Equal(["blue hatched True"], Eggs.Answered);
        // A retry must repeat the first request field by field, so that the service can recognise
        // it as the same call.
        Assert.Equal(services.Calls[0].Fields, services.Calls[^1].Fields);
        Assert.Empty(Eggs.Kind.pCalls);
    }

    [Fact]
    public void A_pending_call_is_sent_unchanged_in_the_players_next_game()
    {
        Eggs.Kind.Add(new Egg("red"));
        FakeServices.WaitForResponses(process);
        Outbox.Reset();
        services.Responses[HATCH] = static _ => "<string>hatched</string>";

        // Another player signs in while the call of "me" is pending; it must not be sent or
        // answered under that account.
        UserInfo.Init(new UserInfo { UserID = "you" });
        Outbox.Resume();
        FakeServices.WaitForResponses(process);
        Outbox.Reset();
        Assert.Empty(Eggs.Answered);

        // The first round delivers the call. The second expects the same single answer, which
        // proves that a finished call is not delivered again in a later game.
        for (int game = 0; game < 2; game++)
        {
            UserInfo.Init(new UserInfo { UserID = "me" });
            // While GetSendTime returns LATER, the first Resume must leave the call waiting; the
            // second, after the switch to NOW, sends it.
            Eggs.IsNestReady = false;
            Outbox.Resume();
            Eggs.IsNestReady = true;
            Outbox.Resume();
            FakeServices.WaitForResponses(process);
            Outbox.Reset();
            Assert.Equal(["red hatched True"], Eggs.Answered);
        }
        Assert.Equal(services.Calls[0].Fields, services.Calls[^1].Fields);
    }

    [Fact]
    public void A_call_without_a_response_neither_blocks_the_others_nor_is_sent_without_pause()
    {
        services.Responses[HATCH] = static call => call["egg"] == "blue" ? "" : "<string>hatched</string>";
        string? received = null;
        Eggs.Kind.Add(new Egg("blue"));
        Eggs.Kind.Add(new Egg("red")).SendFirst(response => received = response);
        FakeServices.WaitForResponses(process);
        Assert.Equal(("hatched", "blue"), (received, Assert.Single(Eggs.Kind.pCalls).pContent.Colour));
        FakeServices.WaitForResponses(process);
        // Over both waits "blue" is tried only twice, so an unanswered call is not repeated in a
        // tight loop, and "red" gets its turn between the tries.
        Assert.Equal(["blue", "red", "blue"], services.Calls.Select(static call => call["egg"]));
    }

    private sealed record Egg(string Colour);

    private sealed class Eggs() : OutboxKind<Egg, string>("eggs")
    {
        public static Eggs Kind { get; } = new();

        /// <summary>
        /// Collects entries such as "blue hatched True" in static state; the exact comparisons need
        /// it to be empty when a test begins.
        /// </summary>
        public static List<string> Answered { get; } = [];

        public static bool IsNestReady { get; set; } = true;

        protected override string pFamilyURL => WebService.mContentURL;

        protected override SendTime GetSendTime(Egg egg) => IsNestReady ? SendTime.NOW : SendTime.LATER;

        protected override ServiceRequest CreateRequest(Egg egg)
        {
            ServiceRequest request = WebService.NewRequest(WebService.mContentURL, HATCH, null, null);
            request.AddParam("egg", egg.Colour);
            WebService.Sign(request);
            return request;
        }

        protected override void OnResponse(Egg egg, string answer, bool isRepeated) => Answered.Add($"{egg.Colour} {answer} {isRepeated}");
    }
}
