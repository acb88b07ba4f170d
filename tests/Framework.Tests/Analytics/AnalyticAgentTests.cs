/*
 * Checks the static AnalyticAgent from two sides. Listeners registered directly write what they
 * receive into a shared list, which shows order and recipients. The other tests attach the real
 * agents and a ReportFile to a scene object, log events, and read the JSON lines written to a
 * temporary user folder. There the object is destroyed and a frame played before the file is read.
 */
using System.Globalization;
using System.IO;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Framework.Tests.Analytics;

/// <summary>Tests which events the analytics agents receive, and what is written to files.</summary>
public sealed class AnalyticAgentTests : IDisposable
{
    /// <summary>
    /// A folder of its own for each test case, so that reports of one test cannot appear in
    /// another.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-reports-");
    private readonly GameProcess process;

    public AnalyticAgentTests() => process = GameProcess.Begin(new RuntimeOptions { UserFolder = folder.FullName }, typeof(AnalyticAgent).Assembly);

    public void Dispose()
    {
        // The process goes first, because files it still held open could prevent the folder from
        // being deleted.
        process.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Agents_receive_all_events_in_order_even_if_one_throws()
    {
        var received = new List<string>();
        var first = new Listener("First", received.Add);
        var second = new Listener("Second", received.Add);
        // Registered first, so that its exception comes before the others have had their turn.
        AnalyticAgent.RegisterAgent(new Listener("Broken", static _ => throw new InvalidOperationException("broken")));
        AnalyticAgent.RegisterAgent(first);
        AnalyticAgent.RegisterAgent(second);
        // Registering the same agent again must have no effect; otherwise each of its entries
        // would appear twice.
        AnalyticAgent.RegisterAgent(first);

        // An empty value leaves the name alone, "Startup", while the next call joins both parts to
        // "Level:3".
        AnalyticAgent.LogEvent(AnalyticEvent.ENTER, "Startup", "");
        AnalyticAgent.LogEvent(AnalyticEvent.ENTER, "Level", "3");
        // Addressed to one agent by name, so First receives nothing.
        AnalyticAgent.LogEvent("Second", AnalyticEvent.APP_LAUNCHED, new Dictionary<string, object>());
        AnalyticAgent.UnregisterAgent(first);
        // Ending the session belongs to removal, and the repeated call must not end it again:
        // "First ends" is expected once.
        AnalyticAgent.UnregisterAgent(first);
        AnalyticAgent.LogEvent(AnalyticEvent.GENERIC);

        Assert.Equal(
            [
                "First Enter Startup", "Second Enter Startup", "First Enter Level:3", "Second Enter Level:3", "Second App_Launched", "First ends",
                "Second GENERIC",
            ],
            received);
        // The broken agent fails on the three events sent to everyone; the one addressed to Second
        // never reaches it.
        Assert.Equal(3, process.Log.Count(static entry => entry.Text.Contains("broken", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_session_ends_once_when_the_game_is_paused_or_closes()
    {
        var received = new List<string>();
        new SceneObject("Analytics").Add<AnalyticAgent>();
        // Two components hear the same pause, yet each message is expected once.
        new SceneObject("Second").Add<AnalyticAgent>();
        process.Game.Advance(0.1f);
        AnalyticAgent.RegisterAgent(new Listener("One", received.Add));

        process.Game.NotifyPaused(true);
        process.Game.NotifyPaused(false);
        // The events lie inside the session: the ending is reported before the agent's session
        // ends, and the resumption after it has begun.
        Assert.Equal(["One App_SessionEnded CurrentLocation:Empty", "One ends", "One begins", "One App_SessionResume CurrentLocation:Empty"], received);
        received.Clear();
        process.Game.NotifyPaused(true);
        // The pause has already ended the session, so closing the game adds nothing.
        process.Game.NotifyClosing();
        Assert.Equal(["One App_SessionEnded CurrentLocation:Empty", "One ends"], received);
    }

    [Fact]
    public void A_full_report_file_is_kept_and_a_new_one_is_begun()
    {
        var root = new SceneObject("Analytics");
        ReportFile file = root.Add<ReportFile>();
        // Small enough for the reports below to overflow the file.
        file._MaxFileSize = 1000;
        root.Add<EngineAnalyticsAgent>()._File = file;
        root.Add<AppsFlyerAnalyticAgent>()._File = file;
        process.Game.Advance(0.1f);

        // The line break and the quotes must be escaped, since a raw line break would split one
        // report into two unreadable lines.
        var level = new Dictionary<string, object> { ["Level"] = 3, ["Name"] = "Mill\n\"Pond\"" };
        AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_COMPLETE, "Mill", level);
        // An event given as a bare number, an empty dictionary and empty texts follow, to check
        // that none of them produces a line that is not valid JSON.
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

        string[] currentLines = File.ReadAllLines(Path.Combine(folder.FullName, "Reports.jsonl"));
        // Reading also proves that the full file was kept, because a missing file throws here.
        string[] previousLines = File.ReadAllLines(Path.Combine(folder.FullName, "Reports_Prev.jsonl"));
        // The loop ends with 19, so the newest report must be the last line of the current file.
        Assert.Equal("19", JsonDocument.Parse(currentLines[^1]).RootElement.GetProperty("name").GetString());
        Assert.All([.. currentLines, .. previousLines], static line => JsonDocument.Parse(line));
    }

    [Fact]
    public void Each_service_receives_only_the_reports_meant_for_it()
    {
        var root = new SceneObject("Analytics");
        // The size limit keeps its default here. Only the current file is compared, so starting a
        // new one midway would make the test fail.
        ReportFile file = root.Add<ReportFile>();
        root.Add<EngineAnalyticsAgent>()._File = file;
        root.Add<AppsFlyerAnalyticAgent>()._File = file;
        process.Game.Advance(0.1f);
        // Stands for calls that must write nothing. The table below pairs each call with its
        // expected lines, and where both agents report, the EngineAnalyticsAgent line comes first.
        // AppsFlyerAnalyticAgent takes few events: a completed tutorial, a completed level unless
        // it is BOSS_BATTLE, a level-up only with TierStart, and events addressed to it with text
        // parameters.
        string[] none = [];
        var extra = new Dictionary<string, object> { ["Level"] = 3 };
        // Expected texts use single quotes for legibility; Shorten converts the written lines to
        // match.
        const string parametersJson = ",'parameters':{'Level':3}";
        (Action Call, string[] Sent)[] reports =
        [
            (AnalyticAgent.StartSession, none),
            (static () => AnalyticAgent.LogEvent(AnalyticEvent.APP_LAUNCHED), none),
            (static () => AnalyticAgent.LogEvent(AnalyticEvent.ENTER, "Startup", ""), none),
            (static () => AnalyticAgent.LogEvent("Rain", null), none),
            (() => AnalyticAgent.LogEvent("Rain", extra), ["Movara Rain" + parametersJson]),
            (() => AnalyticAgent.LogEvent("AppsFlyer", AnalyticEvent.EXIT, extra), none),
            (static () => AnalyticAgent.LogEvent("AppsFlyer", AnalyticEvent.EXIT, new Dictionary<string, string> { ["Door"] = "left" }),
                ["AppsFlyer Exit,'parameters':{'Door':'left'}"]),
            (static () => AnalyticAgent.LogEvent("Nobody", AnalyticEvent.EXIT, new Dictionary<string, string>()), none),
            (() => AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.CUTSCENE_START, "Ending", extra),
                ["Movara CUTSCENE_START,'name':'Ending'" + parametersJson]),
            (static () => AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, "Runes", 0), ["Movara TUTORIAL_START,'id':'Runes'"]),
            (static () => AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_STEP, "Runes", 0), ["Movara TUTORIAL_STEP,'id':'Runes','step':0"]),
            (static () => AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, "Runes", 5),
                ["Movara TUTORIAL_COMPLETE,'id':'Runes'", "AppsFlyer Runes"]),
            (static () => AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.GAME_START, "Mill"), ["Movara GAME_START"]),
            (static () => AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_COMPLETE, "BOSS_BATTLE"),
                ["Movara LEVEL_COMPLETE,'name':'BOSS_BATTLE'"]),
            (() => AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_COMPLETE, "Mill", extra),
                ["Movara LEVEL_COMPLETE,'name':'Mill'" + parametersJson, "AppsFlyer Mill"]),
            (() => AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_UP, "Mill", extra), ["Movara LEVEL_UP,'name':'Mill'" + parametersJson]),
            (static () => AnalyticAgent.LogProgressionEvent(
                    EngineProgressionEvent.LEVEL_UP, "BOSS_2", new Dictionary<string, object> { ["TierStart"] = true }),
                ["Movara LEVEL_UP,'name':'BOSS_2','parameters':{'TierStart':true}", "AppsFlyer BOSS_2"]),
            (static () => AnalyticAgent.LogEngagementEvent(EngineEngagementEvent.ACHIEVEMENT_UNLOCKED, "First"), ["Movara ACHIEVEMENT_UNLOCKED,'id':'First'"]),
            (static () => AnalyticAgent.LogEngagementEvent(EngineEngagementEvent.ACHIEVEMENT_STEP, "First"), none),
            (static () => AnalyticAgent.LogEngagementEvent(EngineEngagementEvent.CHAT_MESSAGE_SENT, "First"), ["Movara CHAT_MESSAGE_SENT"]),
            (static () => AnalyticAgent.LogAdEvents(EngineMonetizationEvent.AD_START, rewarded: true, AdNetwork.AdMob, "SUMMONS"),
                ["Movara AD_START,'rewarded':true,'network':'AdMob','placement':'SUMMONS'"]),
            (static () => AnalyticAgent.LogAdEvents(EngineMonetizationEvent.STORE_OPENED, rewarded: true, AdNetwork.AdMob, "SUMMONS"), none),
            (static () => AnalyticAgent.LogMonetizationEvent(
                    EngineMonetizationEvent.STORE_OPENED, CurrencyKind.Premium, CurrencyKind.Soft, "", 0f, "", "", "", ""),
                ["Movara STORE_OPENED,'store':'Premium'"]),
            (static () => AnalyticAgent.LogMonetizationEvent(
                    EngineMonetizationEvent.IAP_ITEM_ACQUIRED, CurrencyKind.Soft, CurrencyKind.Premium, "Chest", 2.5f, "7", "Seal", "3", "9"),
                ["Movara IAP_ITEM_ACQUIRED,'currency':'Premium','context':'Chest','amount':2.5,'item':'7','kind':'Seal','level':'3','transaction':'9'"]),
            (AnalyticAgent.EndSession, none),
        ];
        // Runs the calls in table order, which is also the order in which the lines must stand in
        // the file.
        Array.ForEach(reports, static report => report.Call());
        EngineObject.Destroy(root);
        process.Game.Advance(0.1f);
        // Calls that send nothing add no element, so any unexpected line shifts the sequence and
        // fails the comparison.
        Assert.Equal(reports.SelectMany(static report => report.Sent), File.ReadLines(Path.Combine(folder.FullName, "Reports.jsonl")).Select(Shorten));

        // Drops the time, which differs in each run, and keeps agent, report name and the
        // remaining fields. A line with agent AppsFlyer, report Runes and no more fields becomes
        // "AppsFlyer Runes". A line of another shape stays whole and so fails to match.
        static string Shorten(string line) =>
            Regex.Replace(line.Replace('"', '\''), "^\\{'time':'[^']*','agent':'([^']*)','report':'([^']*)'(.*)\\}$", "$1 $2$3");
    }

    /// <summary>
    /// Begins each entry with its own name, so that several listeners can share one list and the
    /// list still shows who received what, and in which order.
    /// </summary>
    private sealed class Listener(string name, Action<string> addReport) : IAnalyticAgent
    {
        public string GetAgentName() => name;

        public void LogEvent(AnalyticEvent inEventID, string description) => addReport($"{name} {description}");

        public void LogEvent(AnalyticEvent inEventID, string description, string inMessage) => addReport($"{name} {description} {inMessage}");

        /// <summary>
        /// Leaves out the parameters, so tests with listeners prove only that a named event
        /// arrived; its contents are checked through the report file.
        /// </summary>
        public void LogEvent(string inEventName, IReadOnlyDictionary<string, object>? parameters) => addReport($"{name} {inEventName}");

        public void StartSession() => addReport(name + " begins");

        /// <summary>
        /// Called when a session ends and also when the agent is unregistered, so both leave the
        /// same entry.
        /// </summary>
        public void EndSession() => addReport(name + " ends");
    }
}
