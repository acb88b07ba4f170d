namespace Framework.Tests.Pairs;

public sealed class PairLoadingTests : IDisposable
{
    private readonly AccountStage stage = new();
    private readonly List<string> heard = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void All_who_ask_for_a_group_share_one_call_and_one_object()
    {
        PairData? first = null;
        PairData.Load(1, (group, _) => first = group);
        PairData.Load(1, (group, data) => heard.Add(ReferenceEquals(group, first) + " " + data), "second", forceLoad: true);
        stage.Settle();
        PairData.Load(1, (group, data) => heard.Add(ReferenceEquals(group, first) + " " + data), "third");
        Assert.Equal(["True second", "True third"], heard);
        Assert.Equal("GetKeyValuePair", stage.Services.Methods);
    }

    /// <summary>An empty group in the place of one that can't be read would overwrite the user's progress.</summary>
    [Theory]
    [InlineData("", "group")]
    [InlineData(AccountStage.EMPTY, "group")]
    [InlineData("<Pairs><Pair><PairKey>a", "none")]
    [InlineData("<html>Out of order</html>", "none")]
    public void Only_a_readable_answer_makes_a_group(string answer, string expected)
    {
        stage.Services.Answers["GetKeyValuePair"] = _ => answer;
        PairData.Load(1, Hear);
        stage.Settle();
        Assert.Equal([expected], heard);
        PairData.Load(1, Hear);
        stage.Settle();
        Assert.Equal(expected == "none" ? 2 : 1, stage.Services.Calls.Count);
    }

    [Fact]
    public void A_late_answer_reaches_nobody_after_the_sign_out()
    {
        GamePairData.Init();
        PairData.Load(1, Hear);
        GamePairData.Reset();
        PairData.Reset();
        stage.Settle();
        Assert.Empty(heard);
        Assert.False(GamePairData.pIsReady);
    }

    [Fact]
    public void A_failed_holder_loads_again_when_it_is_started_again()
    {
        stage.Services.Answers.Remove("GetKeyValuePair");
        GamePairData.Init();
        stage.Settle();
        Assert.True(GamePairData.pHasFailed);
        stage.Services.Answers["GetKeyValuePair"] = static _ => AccountStage.EMPTY;
        GamePairData.OnReady += () => heard.Add("ready");
        GamePairData.Init();
        Assert.False(GamePairData.pHasFailed);
        stage.Settle();
        GamePairData.Init(forcePairDataLoad: true);
        stage.Settle();
        Assert.Equal(["ready"], heard);
        // The number that the table has for the name.
        Assert.All(stage.Services.Calls, static call => Assert.Equal("2", call["pairId"]));
    }

    [Fact]
    public void A_deleted_group_is_empty_at_once()
    {
        stage.Services.Answers["DelKeyValuePair"] = static _ => "<boolean>true</boolean>";
        UserState.Init();
        stage.Settle();
        Assert.True(UserState.AddTutorial("Intro", updateServer: false));
        Assert.False(UserState.AddTutorial("Intro"));
        Assert.True(UserState.ResetTutorial(""));
        Assert.False(UserState.TutorialComplete("Intro"));
        stage.Settle();
        Assert.Equal("GetKeyValuePair DelKeyValuePair", stage.Services.Methods);
    }

    private void Hear(PairData? group, object? userData) => heard.Add(group is null ? "none" : "group");
}
