using Veltrix.Achievement;

namespace Framework.Tests.Achievement;

public sealed class AchievementCallTests : IDisposable
{
    private const string REPORT = "SetUserAchievementTask";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserAchievementTask).Assembly);
    private readonly FakeServices services = new();

    public void Dispose()
    {
        services.Dispose();
        process.Dispose();
    }

    public static TheoryData<string, string, Action<ServiceEventHandler>> Calls { get; } = new()
    {
        { "ApplyPayout", "ModuleName=Words points=12", static back => AchievementService.ApplyPayout("Words", 12, back, null) },
        { "ApplyPayout", "points=12", static back => AchievementService.ApplyPayout(null, 12, back, null) },
        { "SetUserAchievementAndGetReward", "achievementID=205368", static back => AchievementService.SetUserAchievementAndGetReward(205368, back, null) },
        { "SetUserAchievementTaskByUserID", "userId=u taskId=3 achievementInfoID=4 relatedID=r", static back => AchievementService.SetAchievementTaskByUserID("u", 3, 4, "r", back, null) },
    };

    [Theory]
    [MemberData(nameof(Calls))]
    public void A_call_is_signed_over_its_own_fields(string method, string fields, Action<ServiceEventHandler> make)
    {
        make(static (_, _, _, _, _) => { });
        FakeServices.Settle(process);
        FakeCall call = services.Calls.First();
        string[] own = ["apiToken", "apiKey", "ticks", "signature"];
        Assert.Equal((method, fields), (call.Method, string.Join(" ", call.Fields.Where(field => !own.Contains(field.Key)).Select(static field => $"{field.Key}={field.Value}"))));
        string signed = string.Concat(fields.Split(' ').Select(static field => field.Split('=')[1]));
        Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + signed), call["signature"]);
    }

    [Fact]
    public void Rewards_arrive_as_a_bare_list()
    {
        services.Answers["ApplyPayout"] = static _ => "<ArrayOfAchievementReward><AchievementReward><a>12</a><p>2</p></AchievementReward></ArrayOfAchievementReward>";
        AchievementReward[]? rewards = null;
        AchievementService.ApplyPayout("Words", 12, (_, _, _, result, _) => rewards = result as AchievementReward[] ?? rewards, null);
        FakeServices.Settle(process);
        Assert.Equal((12, RewardType.Coins), (Assert.Single(rewards!).Amount, rewards![0].PointTypeID));
    }

    /// <summary>Three reports in one call; whoever waits for one hears of it, whatever the server says.</summary>
    [Theory]
    [InlineData("true true false", "1+ 2+ 3-")]
    [InlineData("true", "1+ 2- 3-")]
    [InlineData("true true true true", "1+ 2+ 3+")]
    [InlineData("", "1- 2- 3-")]
    [InlineData(null, "1- 2- 3-")]
    public void Every_report_is_answered_once(string? successes, string expected)
    {
        if (successes is not null)
        {
            services.Answers[REPORT] = _ => successes.Length == 0 ? "" : Utilities.SerializeToXml(new ArrayOfAchievementTaskSetResponse
            {
                AchievementTaskSetResponse = [.. successes.Split(' ').Select(static success => new AchievementTaskSetResponse { Success = bool.Parse(success), UserMessage = true })],
            });
        }
        MessageBox box = new SceneObject("PfCheckUserMessages").Add<MessageBox>();
        List<string> heard = [];
        UserAchievementTask.Set([Task(1), Task(2), Task(3)], displayRewards: false, (id, success, data) => heard.Add($"{id}{(success ? '+' : '-')}{data}"), "");
        FakeServices.Settle(process);
        Assert.Equal(expected, string.Join(" ", heard));
        Assert.Equal((successes ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Length, box.Asked);
        string request = TripleDES.DecryptUnicode(services.Calls.Single(static call => call.Method == REPORT)["achievementTaskSetRequest"], FakeServices.SECRET)!;
        Assert.Equal([1, 2, 3], Utilities.DeserializeFromXml<AchievementTaskSetRequest>(request)!.AchievementTaskSet.Select(static task => task.TaskID));
    }

    [Fact]
    public void Without_tasks_nothing_is_sent()
    {
        UserAchievementTask.Set([null, null]);
        FakeServices.Settle(process);
        Assert.Empty(services.Calls);
    }

    [Fact]
    public void Whoever_asks_for_the_tasks_hears_of_a_failure()
    {
        List<ServiceEvent> heard = [];
        UserAchievementTask.Get("u", (end, _) => heard.Add(end), null);
        FakeServices.Settle(process);
        Assert.Equal([ServiceEvent.ERROR], heard);
    }

    private static AchievementTask Task(int id) => new("u", id, "", 0, 1, AchievementOwner.USER);

    private sealed class MessageBox : Component
    {
        public int Asked { get; private set; }

        public void ForceUserMessageUpdate() => Asked++;
    }
}
