/*
 * Tests loading of pair groups from the service through PairData.Load and through its users
 * GamePairData and UserState. Callbacks append to results, while the stage records the requests,
 * so the tests can compare what callers received with how often the service was asked. Responses
 * are held back until WaitForResponses, which lets a test start parallel loads or sign out in
 * between.
 */
namespace Framework.Tests.Pairs;

public sealed class PairLoadingTests : IDisposable
{
    private readonly AccountStage stage = new();
    private readonly List<string> results = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Parallel_loads_of_a_group_share_one_request_and_one_object()
    {
        PairData? first = null;
        PairData.Load(1, (group, _) => first = group);
        // Even with forceLoad, this joins the request that is already running, and the callbacks
        // run in the order of the calls, so first is set by then.
        PairData.Load(1, (group, data) => results.Add(ReferenceEquals(group, first) + " " + data), "second", forceLoad: true);
        stage.WaitForResponses();
        // The group is loaded by now, so the callback runs at once without another wait.
        PairData.Load(1, (group, data) => results.Add(ReferenceEquals(group, first) + " " + data), "third");
        Assert.Equal(["True second", "True third"], results);
        Assert.Equal("GetKeyValuePair", stage.Services.CalledMethods);
    }

    /// <summary>If an unreadable group were replaced by an empty one, saving it would overwrite the user's progress.</summary>
    [Theory]
    [InlineData("", "group")]
    [InlineData(AccountStage.EMPTY_PAIRS, "group")]
    [InlineData("<Pairs><Pair><PairKey>a", "none")]
    [InlineData("<html>Out of order</html>", "none")]
    public void Only_a_readable_response_creates_a_group(string response, string expected)
    {
        stage.Services.Responses["GetKeyValuePair"] = _ => response;
        PairData.Load(1, AddResult);
        stage.WaitForResponses();
        Assert.Equal([expected], results);
        PairData.Load(1, AddResult);
        stage.WaitForResponses();
        // A failed load is not kept, so the next one asks the service again, giving 2 calls; a
        // group that was created is reused.
        Assert.Equal(expected == "none" ? 2 : 1, stage.Services.Calls.Count);
    }

    [Fact]
    public void A_late_response_is_ignored_after_signing_out()
    {
        GamePairData.Init();
        PairData.Load(1, AddResult);
        // Both resets happen while the requests are still open, so the answers arrive for a
        // session that has ended and must neither call back nor make the data ready.
        GamePairData.Reset();
        PairData.Reset();
        stage.WaitForResponses();
        Assert.Empty(results);
        Assert.False(GamePairData.pIsReady);
    }

    [Fact]
    public void GamePairData_can_be_loaded_again_after_a_failure()
    {
        stage.Services.Responses.Remove("GetKeyValuePair");
        GamePairData.Init();
        stage.WaitForResponses();
        Assert.True(GamePairData.pHasFailed);
        stage.Services.Responses["GetKeyValuePair"] = static _ => AccountStage.EMPTY_PAIRS;
        GamePairData.OnReady += () => results.Add("ready");
        GamePairData.Init();
        Assert.False(GamePairData.pHasFailed);
        stage.WaitForResponses();
        // A forced reload of data that is already there must not raise OnReady a second time;
        // results holds a single entry.
        GamePairData.Init(forcePairDataLoad: true);
        stage.WaitForResponses();
        Assert.Equal(["ready"], results);
        // The ID that the table has for the group's name.
        Assert.All(stage.Services.Calls, static call => Assert.Equal("2", call["pairId"]));
    }

    [Fact]
    public void A_deleted_group_is_empty_at_once()
    {
        stage.Services.Responses["DelKeyValuePair"] = static _ => "<boolean>true</boolean>";
        UserState.Init();
        stage.WaitForResponses();
        Assert.True(UserState.AddTutorial("Intro", updateServer: false));
        // Returns false because the tutorial is already recorded, so nothing new is stored.
        Assert.False(UserState.AddTutorial("Intro"));
        Assert.True(UserState.ResetTutorial(""));
        // Checked before the delete request is answered: the local group must be emptied without
        // waiting for the service.
        Assert.False(UserState.TutorialComplete("Intro"));
        stage.WaitForResponses();
        Assert.Equal("GetKeyValuePair DelKeyValuePair", stage.Services.CalledMethods);
    }

    private void AddResult(PairData? group, object? userData) => results.Add(group is null ? "none" : "group");
}
