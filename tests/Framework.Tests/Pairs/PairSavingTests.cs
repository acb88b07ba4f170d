using Framework.Tests.Login;

namespace Framework.Tests.Pairs;

public sealed class PairSavingTests : IDisposable
{
    private readonly AccountStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void An_answer_confirms_only_what_its_call_carried()
    {
        PairData group = stage.Load();
        group.SetValue("a", "1");
        group.SetValueAndSave("b", "2");
        stage.Settle();
        PairData.Save(1);
        stage.Settle();
        PairData.Save(1);
        stage.Settle();
        Assert.Equal(["b=2", "a=1 b=2"], stage.Sent);
    }

    [Theory]
    [InlineData("<boolean>false</boolean>")]
    [InlineData("")]
    [InlineData("<html>")]
    public void What_was_not_taken_goes_out_after_the_next_success(string refusal)
    {
        List<bool> outcomes = [];
        PairData group = stage.Load();
        group.OnSave += outcomes.Add;
        stage.Services.Answers["SetKeyValuePair"] = _ => refusal;
        group.SetValueAndSave("a", "1");
        stage.Settle();
        Assert.True(group._IsDirty);
        stage.Services.Answers["SetKeyValuePair"] = static _ => "<boolean>true</boolean>";
        group.SetValueAndSave("b", "2");
        stage.Settle();
        stage.Settle();
        Assert.Equal(["a=1", "b=2", "a=1"], stage.Sent);
        Assert.Equal([false, true, true], outcomes);
        Assert.False(group._IsDirty);
    }

    /// <summary>Calls can overtake each other, and the older value would win.</summary>
    [Fact]
    public void A_value_waits_for_the_older_one_under_way()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        group.SetValueAndSave("a", "3");
        stage.Settle();
        stage.Settle();
        Assert.Equal(["a=1", "a=3"], stage.Sent);
        Assert.False(group._IsDirty);
    }

    [Fact]
    public void A_save_of_everything_tells_once_how_it_ended()
    {
        List<bool> outcomes = [];
        PairData group = stage.Load();
        PairData.SaveAll(outcomes.Add);
        Assert.Equal([true], outcomes);
        group.SetValue("a", "1");
        PairData.SaveAll(outcomes.Add);
        Assert.Single(outcomes);
        stage.Settle();
        stage.Services.Answers["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        group.SetValue("a", "2");
        PairData.SaveAll(outcomes.Add);
        stage.Settle();
        Assert.Equal([true, true, false], outcomes);
    }

    [Fact]
    public void A_closing_game_sends_the_last_values_without_waiting()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        group.SetValue("b", "3");
        PairData.SaveLast();
        stage.Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
        Assert.Equal(["a=1", "a=2 b=3"], stage.Sent.Order());
    }

    /// <summary>What still waits after the sign-out must not go to the next user's account.</summary>
    [Fact]
    public void Nothing_of_a_user_is_sent_after_the_sign_out()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        PairData.Reset();
        WebService.SetToken("next");
        stage.Settle();
        stage.Settle();
        Assert.Equal(["a=1"], stage.Sent);
    }

    [Fact]
    public void One_odd_character_does_not_keep_a_group_from_being_saved()
    {
        PairData group = stage.Load();
        group.SetValue("a", "x\u0001y\ud83d");
        group.SetValue("b", "\ud83e\udd8a");
        PairData.Save(1);
        stage.Settle();
        Assert.Equal(["a=x\ufffdy\ufffd b=\ud83e\udd8a"], stage.Sent);
    }

    [Fact]
    public void A_removed_value_is_not_waited_for()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        group.RemoveByKey("a");
        stage.Settle();
        stage.Settle();
        Assert.Equal(["a=1"], stage.Sent);
    }

    [Fact]
    public void What_failed_outlives_a_kill_until_the_server_has_something_newer()
    {
        LoginStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        PairData group = stage.Load();
        stage.Services.Answers["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        group.SetValueAndSave("a", "1");
        stage.Settle();
        PairData.Reset();
        group = stage.Load();
        Assert.Equal("1", group.GetValue("a"));

        stage.Services.Answers["SetKeyValuePair"] = static _ => "<boolean>true</boolean>";
        group.SetValueAndSave("a", "2");
        stage.Settle();
        stage.Settle();
        PairData.Reset();
        Assert.Equal(PairData.VALUE_NOT_DEFINED, stage.Load().GetValue("a"));
    }

    /// <summary>Of the values sent without an answer the server may have any; another one is from another device, and newer.</summary>
    [Theory]
    [InlineData("0", "2")]
    [InlineData("1", "2")]
    [InlineData("2", "2")]
    [InlineData("9", "9")]
    [InlineData("0", "2", true)]
    public void What_was_kept_gives_way_to_what_came_from_elsewhere(string onServer, string expected, bool isRemovedBefore = false)
    {
        LoginStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        Serve("0");
        PairData group = stage.Load();
        stage.Services.Answers["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        if (isRemovedBefore)
        {
            group.RemoveByKey("a");
        }
        foreach (string value in (string[])["1", "2"])
        {
            group.SetValueAndSave("a", value);
            group.SetValueAndSave("new", value);
            stage.Settle();
        }
        // The second time the note is that of a game that had taken the values up.
        for (int i = 0; i < 2; i++)
        {
            PairData.Reset();
            Serve(onServer);
            group = stage.Load();
            Assert.Equal((expected, "2"), (group.GetValue("a"), group.GetValue("new")));
        }

        void Serve(string value) => stage.Services.Answers["GetKeyValuePair"] = _ => $"<Pairs><Pair><PairKey>a</PairKey><PairValue>{value}</PairValue></Pair></Pairs>";
    }

    [Fact]
    public void What_is_under_way_when_the_game_closes_is_kept()
    {
        LoginStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        stage.Load().SetValue("a", "1");
        PairData.SaveLast();
        PairData.Reset();
        Assert.Equal("1", stage.Load().GetValue("a"));
    }

    /// <summary>The connection fails again, or somebody else's answer is late: both say nothing about what was kept.</summary>
    [Fact]
    public void What_was_kept_waits_until_its_group_is_there()
    {
        LoginStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        PairData group = stage.Load();
        stage.Services.Answers["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        group.SetValueAndSave("a", "1");
        stage.Settle();
        SignOut();
        SignOut();

        PairData.Load(1, null);
        PairData.Reset();
        stage.Settle();
        Assert.Equal("1", stage.Load().GetValue("a"));

        static void SignOut()
        {
            PairData.KeepUnsent();
            PairData.Reset();
        }
    }
}
