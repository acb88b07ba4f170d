using System.Globalization;
using System.IO;
using System.Text.Json;
using Veltrix.Analytics;

namespace Framework.Tests.Analytics;

/// <summary>What agents hear, and what is written down of it.</summary>
public sealed class AnalyticAgentTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-reports-");
    private readonly GameProcess process;

    public AnalyticAgentTests() => process = GameProcess.Begin(new RuntimeOptions { UserFolder = folder.FullName }, typeof(AnalyticAgent).Assembly);

    public void Dispose()
    {
        process.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Agents_hear_everything_in_their_order_and_one_that_fails_stops_nobody()
    {
        var heard = new List<string>();
        var first = new Listener("First", heard.Add);
        var second = new Listener("Second", heard.Add);
        AnalyticAgent.RegisterAgent(new Listener("Broken", static _ => throw new InvalidOperationException("broken")));
        AnalyticAgent.RegisterAgent(first);
        AnalyticAgent.RegisterAgent(second);
        AnalyticAgent.RegisterAgent(first);

        AnalyticAgent.LogEvent(AnalyticEvent.ENTER, "Startup", "");
        AnalyticAgent.LogEvent(AnalyticEvent.ENTER, "Level", "3");
        AnalyticAgent.LogEvent("Second", AnalyticEvent.APP_LAUNCHED, new Dictionary<string, object>());
        AnalyticAgent.UnregisterAgent(first);
        AnalyticAgent.UnregisterAgent(first);
        AnalyticAgent.LogEvent(AnalyticEvent.GENERIC);

        Assert.Equal(["First Enter Startup", "Second Enter Startup", "First Enter Level:3", "Second Enter Level:3", "Second App_Launched", "First ends", "Second GENERIC"], heard);
        Assert.Equal(3, process.Log.Count(static entry => entry.Text.Contains("broken", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_session_ends_once_while_nobody_plays_or_the_game_closes()
    {
        var heard = new List<string>();
        new SceneObject("Analytics").Add<AnalyticAgent>();
        new SceneObject("Second").Add<AnalyticAgent>();
        process.Game.Advance(0.1f);
        AnalyticAgent.RegisterAgent(new Listener("One", heard.Add));

        process.Game.NotifyPaused(true);
        process.Game.NotifyPaused(false);
        Assert.Equal(["One App_SessionEnded CurrentLocation:Empty", "One ends", "One begins", "One App_SessionResume CurrentLocation:Empty"], heard);
        heard.Clear();
        process.Game.NotifyPaused(true);
        process.Game.NotifyClosing();
        Assert.Equal(["One App_SessionEnded CurrentLocation:Empty", "One ends"], heard);
    }

    [Fact]
    public void The_file_has_what_each_service_would_get_and_the_full_one_before()
    {
        var root = new SceneObject("Analytics");
        ReportFile file = root.Add<ReportFile>();
        file._LargestFile = 1000;
        root.Add<EngineAnalyticsAgent>()._File = file;
        root.Add<AppsFlyerAnalyticAgent>()._File = file;
        process.Game.Advance(0.1f);

        var level = new Dictionary<string, object> { ["Level"] = 3, ["Name"] = "Mill\n\"Pond\"" };
        AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_COMPLETE, "Mill", level);
        AnalyticAgent.LogProgressionEvent((EngineProgressionEvent)7, "Nothing", level);
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, "Training", 4);
        AnalyticAgent.LogEvent("Empty", new Dictionary<string, object>());
        AnalyticAgent.LogMonetizationEvent(EngineMonetizationEvent.STORE_ITEM_CLICKED, CurrencyKind.Soft, CurrencyKind.Soft, "", 0f, "", "", "", "");
        for (int i = 0; i < 20; i++)
        {
            AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.SCREEN_VISIT, i.ToString(CultureInfo.InvariantCulture));
        }
        EngineObject.Destroy(root);
        process.Game.Advance(0.1f);

        string[] last = File.ReadAllLines(Path.Combine(folder.FullName, "Reports.jsonl"));
        string[] before = File.ReadAllLines(Path.Combine(folder.FullName, "Reports_Prev.jsonl"));
        Assert.Equal("19", JsonDocument.Parse(last[^1]).RootElement.GetProperty("name").GetString());
        Assert.All([.. last, .. before], static line => JsonDocument.Parse(line));
    }

    private sealed class Listener(string name, Action<string> hear) : IAnalyticAgent
    {
        public string GetAgentName() => name;

        public void LogEvent(AnalyticEvent inEventID, string description) => hear($"{name} {description}");

        public void LogEvent(AnalyticEvent inEventID, string description, string inMessage) => hear($"{name} {description} {inMessage}");

        public void LogEvent(string inEventName, IReadOnlyDictionary<string, object>? parameters) => hear($"{name} {inEventName}");

        public void StartSession() => hear(name + " begins");

        public void EndSession() => hear(name + " ends");
    }
}
