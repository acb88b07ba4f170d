/*
 * Checks the requests that the achievement code sends and the callbacks it makes. Each test runs
 * in its own game process with FakeServices, which records the calls and answers from Responses. A
 * method without an entry there fails, and tests use this to provoke errors. Requests are answered
 * only while FakeServices.WaitForResponses runs, so results are checked after it.
 */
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

    /// <summary>
    /// The method, its own fields in the order of sending, and the code that sends it. In the
    /// second row the module name is null, and the field is then left out altogether.
    /// </summary>
    public static TheoryData<string, string, Action<ServiceEventHandler>> Calls { get; } = new()
    {
        { "ApplyPayout", "ModuleName=Words points=12", static callback => AchievementService.ApplyPayout("Words", 12, callback, null) },
        { "ApplyPayout", "points=12", static callback => AchievementService.ApplyPayout(null, 12, callback, null) },
        {
            "SetUserAchievementAndGetReward",
            "achievementID=205368",
            static callback => AchievementService.SetUserAchievementAndGetReward(205368, callback, null)
        },
        {
            "SetUserAchievementTaskByUserID",
            "userId=u taskId=3 achievementInfoID=4 relatedID=r",
            static callback => AchievementService.SetAchievementTaskByUserID("u", 3, 4, "r", callback, null)
        },
    };

    [Theory]
    [MemberData(nameof(Calls))]
    public void A_call_is_signed_over_its_own_fields(string method, string fields, Action<ServiceEventHandler> sendRequest)
    {
        sendRequest(static (_, _, _, _, _) => { });
        FakeServices.WaitForResponses(process);
        FakeCall call = services.Calls.First();
        // Fields that requests share are set aside; the order of the remaining ones matters,
        // because the signature depends on it.
        string[] commonFields = ["apiToken", "apiKey", "ticks", "signature"];
        IEnumerable<KeyValuePair<string, string>> ownFields = call.Fields.Where(field => !commonFields.Contains(field.Key));
        Assert.Equal((method, fields), (call.Method, string.Join(" ", ownFields.Select(static field => $"{field.Key}={field.Value}"))));
        // Joins the values without names or separators: "ModuleName=Words points=12" becomes
        // "Words12". The values in the table must therefore contain neither spaces nor equals
        // signs.
        string signed = string.Concat(fields.Split(' ').Select(static field => field.Split('=')[1]));
        // The signature is the MD5 hash of the ticks, the secret and these values, so a field that
        // is missing or out of order changes it.
        Assert.Equal(Utilities.GetMd5Hash(call["ticks"] + FakeServices.SECRET + signed), call["signature"]);
    }

    [Fact]
    public void The_callback_receives_the_rewards_as_an_array()
    {
        services.Responses["ApplyPayout"] =
            static _ => "<ArrayOfAchievementReward><AchievementReward><a>12</a><p>2</p></AchievementReward></ArrayOfAchievementReward>";
        AchievementReward[]? rewards = null;
        // Keeps the last array received, so that a call of the callback with another kind of
        // result does not erase it.
        AchievementService.ApplyPayout("Words", 12, (_, _, _, result, _) => rewards = result as AchievementReward[] ?? rewards, null);
        FakeServices.WaitForResponses(process);
        Assert.Equal((12, RewardType.Coins), (Assert.Single(rewards!).Amount, rewards![0].PointTypeID));
    }

    /// <summary>Three reports in one call: each gets its callback, whatever the server responds.</summary>
    [Theory]
    [InlineData("true true false", "1+ 2+ 3-")]
    [InlineData("true", "1+ 2- 3-")]
    [InlineData("true true true true", "1+ 2+ 3+")]
    [InlineData("", "1- 2- 3-")]
    [InlineData(null, "1- 2- 3-")]
    public void Every_report_gets_one_callback(string? successes, string expected)
    {
        if (successes is not null)
        {
            // An empty string stands for an empty response body, while null leaves the method
            // without any response, so that the request fails. Both must report failure for all
            // three tasks.
            services.Responses[REPORT] = _ => successes.Length == 0 ? "" : Utilities.SerializeToXml(new ArrayOfAchievementTaskSetResponse
            {
                AchievementTaskSetResponse = [.. successes.Split(' ')
                    .Select(static success => new AchievementTaskSetResponse { Success = bool.Parse(success), UserMessage = true })],
            });
        }
        MessageBox box = new SceneObject("PfCheckUserMessages").Add<MessageBox>();
        List<string> received = [];
        // Results are matched to tasks by position. With the single result "true", task 1 succeeds
        // and tasks 2 and 3 fail; a fourth result has no task and causes no callback.
        UserAchievementTask.Set(
            [Task(1), Task(2), Task(3)], displayRewards: false, (id, success, data) => received.Add($"{id}{(success ? '+' : '-')}{data}"), "");
        FakeServices.WaitForResponses(process);
        Assert.Equal(expected, string.Join(" ", received));
        // Every result asks for a user message, so the box is updated once per result, even for
        // the fourth one that belongs to no task.
        Assert.Equal((successes ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Length, box.UpdateCount);
        FakeCall report = services.Calls.Single(static call => call.Method == REPORT);
        // The three tasks travel in one encrypted field of a single request and must keep their
        // order.
        string request = TripleDES.DecryptUnicode(report["achievementTaskSetRequest"], FakeServices.SECRET)!;
        Assert.Equal([1, 2, 3], Utilities.DeserializeFromXml<AchievementTaskSetRequest>(request)!.AchievementTaskSet.Select(static task => task.TaskID));
    }

    [Fact]
    public void Without_tasks_nothing_is_sent()
    {
        // Null tasks are dropped, and a list with nothing left must not cause an empty request.
        UserAchievementTask.Set([null, null]);
        FakeServices.WaitForResponses(process);
        Assert.Empty(services.Calls);
    }

    [Fact]
    public void A_failed_request_for_tasks_is_reported_to_the_caller()
    {
        List<ServiceEvent> received = [];
        // No response is set for this method, so the request fails. The caller must hear of it
        // exactly once.
        UserAchievementTask.Get("u", (end, _) => received.Add(end), null);
        FakeServices.WaitForResponses(process);
        Assert.Equal([ServiceEvent.ERROR], received);
    }

    private static AchievementTask Task(int id) => new("u", id, "", 0, 1, AchievementOwner.USER);

    /// <summary>
    /// The achievement code cannot know this private type and has to find ForceUserMessageUpdate by
    /// name. If the method were renamed, the count would stay at zero.
    /// </summary>
    private sealed class MessageBox : Component
    {
        public int UpdateCount { get; private set; }

        public void ForceUserMessageUpdate() => UpdateCount++;
    }
}
