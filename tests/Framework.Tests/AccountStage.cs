/*
 * Starts a game process with fake services that already answer for an empty but working account.
 * Tests replace entries in Services.Responses, let the game send requests, call WaitForResponses
 * and then read Sent.
 */
namespace Framework.Tests;

/// <summary>A game without content, whose services respond as a test says.</summary>
internal sealed class AccountStage : IDisposable
{
    public const string EMPTY_PAIRS = "<Pairs/>";

    private readonly GameProcess process;

    public AccountStage(DateTime? now = null)
    {
        process = GameProcess.Begin(
            new RuntimeOptions { TimeProvider = now is { } time ? new StoppedClock(time) : TimeProvider.System }, typeof(UserInfo).Assembly);
        Services = new FakeServices();
        Services.Responses["GetKeyValuePair"] = static _ => EMPTY_PAIRS;
        Services.Responses["SetKeyValuePair"] = static _ => "<boolean>true</boolean>";
        WebService.SetToken("child");
        // Maps pair groups to their keys. Load depends on the entry with ID 1.
        PairDataConfig.pInstance._PairDataIDs = [new() { _ID = 1, _Keys = ["Global"] }, new() { _ID = 2, _Keys = ["GameData"] }];
    }

    public FakeServices Services { get; }

    public Runtime Game => process.Game;

    /// <summary>The pairs of each save request so far, such as "a=1 b=2".</summary>
    public string[] Sent => [.. Services.Calls.Where(static call => call.Method == "SetKeyValuePair").Select(Describe)];

    public void WaitForResponses() => FakeServices.WaitForResponses(process);

    /// <summary>Loads the user's pair group 1.</summary>
    public PairData Load()
    {
        // Filled by the callback while WaitForResponses runs, so it would still be null if read
        // earlier.
        PairData? group = null;
        PairData.Load(1, (loaded, _) => group = loaded);
        WaitForResponses();
        return group!;
    }

    public void Dispose()
    {
        Services.Dispose();
        process.Dispose();
    }

    /// <summary>
    /// Reads the pairs back from the XML of the request. A request without pairs gives an empty
    /// string.
    /// </summary>
    private static string Describe(FakeCall call) =>
        string.Join(' ', (Utilities.DeserializeFromXml<PairData>(call["contentXML"])!.Pairs ?? []).Select(static pair => pair.PairKey + "=" + pair.PairValue));

    private sealed class StoppedClock(DateTime now) : TimeProvider
    {
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

        /// <summary>
        /// An offset of zero requires a time of kind Utc or Unspecified; a Local one throws where
        /// the system's zone differs from UTC.
        /// </summary>
        public override DateTimeOffset GetUtcNow() => new(now, TimeSpan.Zero);
    }
}
