namespace Framework.Tests.Web;

/// <summary>Calls that must count once, told to services that don't always answer.</summary>
public sealed class OutboxTests : IDisposable
{
    private const string HATCH = "Hatch";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(Outbox).Assembly, typeof(OutboxTests).Assembly);
    private readonly FakeServices services = new();

    public OutboxTests()
    {
        GameUtilities.pSubjects = [new Subject("Eggs", Calls: Eggs.Kind)];
        UserInfo.Init(new UserInfo { UserID = "me" });
        services.Answers[HATCH] = static _ => "";
    }

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    [Fact]
    public void Who_waits_hears_of_each_try_and_asks_the_same_call_again()
    {
        var heard = new List<string?>();
        OutboxKind<Egg, string>.Call call = Eggs.Kind.Add(new Egg("blue"));
        call.Ask(heard.Add);
        FakeServices.Settle(process);
        Assert.Equal([null], heard);

        services.Answers[HATCH] = static _ => "<string>hatched</string>";
        call.Ask(heard.Add);
        FakeServices.Settle(process);
        call.Ask(heard.Add);
        Assert.Equal([null, "hatched", "hatched"], heard);
        Assert.Equal(["blue hatched True"], Eggs.Counted);
        Assert.Equal(services.Calls[0].Fields, services.Calls[^1].Fields);
        Assert.Empty(Eggs.Kind.pCalls);
    }

    [Fact]
    public void Later_games_of_the_same_player_send_it_as_it_was()
    {
        Eggs.Kind.Add(new Egg("red"));
        FakeServices.Settle(process);
        Outbox.Reset();
        services.Answers[HATCH] = static _ => "<string>hatched</string>";

        UserInfo.Init(new UserInfo { UserID = "you" });
        Outbox.Resume();
        FakeServices.Settle(process);
        Outbox.Reset();
        Assert.Empty(Eggs.Counted);

        for (int game = 0; game < 2; game++)
        {
            UserInfo.Init(new UserInfo { UserID = "me" });
            Outbox.Resume();
            FakeServices.Settle(process);
            Outbox.Reset();
            Assert.Equal(["red hatched True"], Eggs.Counted);
        }
        Assert.Equal(services.Calls[0].Fields, services.Calls[^1].Fields);
    }

    [Fact]
    public void A_call_without_an_answer_holds_up_nobody_who_waits()
    {
        services.Answers[HATCH] = static call => call["egg"] == "blue" ? "" : "<string>hatched</string>";
        string? heard = null;
        Eggs.Kind.Add(new Egg("blue"));
        Eggs.Kind.Add(new Egg("red")).Ask(answer => heard = answer);
        FakeServices.Settle(process);
        Assert.Equal(("hatched", "blue"), (heard, Assert.Single(Eggs.Kind.pCalls).pContent.Colour));
    }

    private sealed record Egg(string Colour);

    private sealed class Eggs() : OutboxKind<Egg, string>("eggs")
    {
        public static Eggs Kind { get; } = new();

        public static List<string> Counted { get; } = [];

        protected override string pFamilyURL => WebService.mContentURL;

        protected override ServiceRequest Write(Egg egg)
        {
            ServiceRequest request = WebService.NewRequest(WebService.mContentURL, HATCH, null, null);
            request.AddParam("egg", egg.Colour);
            WebService.Sign(request);
            return request;
        }

        protected override void OnAnswered(Egg egg, string answer, bool isRepeated) => Counted.Add($"{egg.Colour} {answer} {isRepeated}");
    }
}
