/*
 * Checks when PairData sends changed pairs to the SetKeyValuePair service, in which form, and
 * which changes outlive a reset. A test loads a group from the stage, changes values and lets the
 * prepared answers arrive with WaitForResponses; a request that is sent in reaction to an answer
 * needs a second wait. The stage records the requests in Sent, one string per request, with its
 * pairs written as key=value and separated by spaces. A Reset followed by a new Load stands for a
 * restart or another sign-in.
 */
using Framework.Tests.Login;

namespace Framework.Tests.Pairs;

public sealed class PairSavingTests : IDisposable
{
    private readonly AccountStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// SetValue only marks a as changed, so the first request has b alone and its success must not
    /// confirm a. The first Save then sends the group with b included again; the second finds
    /// nothing left to send.
    /// </summary>
    [Fact]
    public void A_response_confirms_only_the_values_that_were_sent()
    {
        PairData group = stage.Load();
        group.SetValue("a", "1");
        group.SetValueAndSave("b", "2");
        stage.WaitForResponses();
        PairData.Save(1);
        stage.WaitForResponses();
        PairData.Save(1);
        stage.WaitForResponses();
        Assert.Equal(["b=2", "a=1 b=2"], stage.Sent);
    }

    [Theory]
    [InlineData("<boolean>false</boolean>")]
    [InlineData("")]
    [InlineData("<html>")]
    public void Refused_values_are_sent_again_after_the_next_success(string refusal)
    {
        List<bool> outcomes = [];
        PairData group = stage.Load();
        group.OnSave += outcomes.Add;
        stage.Services.Responses["SetKeyValuePair"] = _ => refusal;
        group.SetValueAndSave("a", "1");
        stage.WaitForResponses();
        Assert.True(group._IsDirty);
        stage.Services.Responses["SetKeyValuePair"] = static _ => "<boolean>true</boolean>";
        group.SetValueAndSave("b", "2");
        // The first wait delivers the success for b, which sets off the repeat of a; the second
        // delivers the answer to that repeat. OnSave reports one outcome per answer, hence false,
        // true, true.
        stage.WaitForResponses();
        stage.WaitForResponses();
        Assert.Equal(["a=1", "b=2", "a=1"], stage.Sent);
        Assert.Equal([false, true, true], outcomes);
        Assert.False(group._IsDirty);
    }

    /// <summary>Calls can overtake each other, and then the older value would be the one that is stored.</summary>
    [Fact]
    public void A_value_is_sent_only_after_the_response_to_its_older_value()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        group.SetValueAndSave("a", "3");
        group.SetValueAndSave("b", "4");
        stage.WaitForResponses();
        stage.WaitForResponses();
        // While a=1 is unanswered, 3 replaces the waiting 2, which is therefore never sent. Key b
        // has no open request and need not wait; its place in the list is not fixed, so it is
        // checked separately.
        Assert.Equal(["a=1", "a=3"], stage.Sent.Where(static values => values != "b=4"));
        Assert.Contains("b=4", stage.Sent);
        Assert.False(group._IsDirty);
    }

    [Fact]
    public void SaveAll_reports_its_result_once()
    {
        List<bool> outcomes = [];
        PairData group = stage.Load();
        PairData.SaveAll(outcomes.Add);
        Assert.Equal([true], outcomes);
        group.SetValue("a", "1");
        PairData.SaveAll(outcomes.Add);
        // Without changes the callback above ran within the call. Now a value is on its way, so
        // the second callback has to wait for the answer.
        Assert.Single(outcomes);
        stage.WaitForResponses();
        stage.Services.Responses["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        group.SetValue("a", "2");
        PairData.SaveAll(outcomes.Add);
        stage.WaitForResponses();
        Assert.Equal([true, true, false], outcomes);
    }

    [Fact]
    public void A_closing_game_sends_the_last_values_without_waiting()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        group.SetValue("b", "3");
        PairData.SaveOnExit();
        // The exit sends a=2 and b=3 in one request although a=1 is still unanswered. The two
        // requests can be recorded in either order, so the list is sorted before it is compared.
        stage.Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
        Assert.Equal(["a=1", "a=2 b=3"], stage.Sent.Order());
    }

    /// <summary>Changes that are still waiting at the log-out must not go to the next user's account.</summary>
    [Fact]
    public void Nothing_of_a_user_is_sent_after_the_sign_out()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        // The value 2 still waits behind the open request for 1. If the reset kept it, the answer
        // to 1 would set it off under the next token.
        PairData.Reset();
        WebService.SetToken("next");
        stage.WaitForResponses();
        stage.WaitForResponses();
        Assert.Equal(["a=1"], stage.Sent);
    }

    /// <summary>
    /// XML 1.0 allows neither U+0001 nor half a surrogate pair, so both become U+FFFD. The value of
    /// b is a complete pair and must pass unchanged.
    /// </summary>
    [Fact]
    public void Invalid_characters_are_replaced_when_saving()
    {
        PairData group = stage.Load();
        group.SetValue("a", "x\u0001y\ud83d");
        group.SetValue("b", "\ud83e\udd8a");
        PairData.Save(1);
        stage.WaitForResponses();
        Assert.Equal(["a=x\ufffdy\ufffd b=\ud83e\udd8a"], stage.Sent);
    }

    [Fact]
    public void A_removed_value_is_no_longer_sent()
    {
        PairData group = stage.Load();
        group.SetValueAndSave("a", "1");
        group.SetValueAndSave("a", "2");
        group.RemoveByKey("a");
        stage.WaitForResponses();
        stage.WaitForResponses();
        Assert.Equal(["a=1"], stage.Sent);
    }

    [Fact]
    public void Unsent_values_survive_a_restart_until_newer_ones_are_saved()
    {
        LoginManagerStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        PairData group = stage.Load();
        stage.Services.Responses["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        group.SetValueAndSave("a", "1");
        stage.WaitForResponses();
        PairData.Reset();
        group = stage.Load();
        Assert.Equal("1", group.GetValue("a"));

        stage.Services.Responses["SetKeyValuePair"] = static _ => "<boolean>true</boolean>";
        group.SetValueAndSave("a", "2");
        stage.WaitForResponses();
        stage.WaitForResponses();
        PairData.Reset();
        // The loaded data has no a of its own here, so a value could only come from the stored
        // changes, which the successful save must have removed.
        Assert.Equal(PairData.VALUE_NOT_DEFINED, stage.Load().GetValue("a"));
    }

    /// <summary>The server may have any of the values that were sent without a response. Any other value comes from another device and is newer.</summary>
    [Theory]
    [InlineData("0", "2")]
    [InlineData("1", "2")]
    [InlineData("2", "2")]
    [InlineData("9", "9")]
    [InlineData("0", "2", true)]
    public void Stored_values_are_dropped_if_another_device_saved_newer_ones(string serverValue, string expected, bool isRemovedBefore = false)
    {
        LoginManagerStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        // The group starts from 0, then 1 and 2 are sent without success. A server value of 0, 1
        // or 2 is thus part of the group's own history and the stored 2 wins; 9 is not, so it
        // replaces the stored value.
        SetServerValue("0");
        PairData group = stage.Load();
        stage.Services.Responses["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        if (isRemovedBefore)
        {
            // Removing the key first must not make the group forget that the server had 0.
            group.RemoveByKey("a");
        }
        foreach (string value in (string[])["1", "2"])
        {
            group.SetValueAndSave("a", value);
            group.SetValueAndSave("new", value);
            stage.WaitForResponses();
        }
        // In the second round, the stored changes were written by a game that had already applied them.
        for (int i = 0; i < 2; i++)
        {
            PairData.Reset();
            SetServerValue(serverValue);
            group = stage.Load();
            Assert.Equal((expected, "2"), (group.GetValue("a"), group.GetValue("new")));
        }

        void SetServerValue(string value) =>
            stage.Services.Responses["GetKeyValuePair"] = _ => $"<Pairs><Pair><PairKey>a</PairKey><PairValue>{value}</PairValue></Pair></Pairs>";
    }

    [Fact]
    public void Values_being_sent_when_the_game_closes_are_kept()
    {
        LoginManagerStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        stage.Load().SetValue("a", "1");
        // The reset follows before an answer is taken in, so the outcome of this request is
        // unknown and the value has to be kept.
        PairData.SaveOnExit();
        PairData.Reset();
        Assert.Equal("1", stage.Load().GetValue("a"));
    }

    /// <summary>The stored changes stay if the connection fails again, or if a late response belongs to another user.</summary>
    [Fact]
    public void Stored_values_are_kept_until_their_group_is_loaded()
    {
        LoginManagerStage.SetSecret("installation");
        LoginManager.pChildID = "robin";
        PairData group = stage.Load();
        stage.Services.Responses["SetKeyValuePair"] = static _ => "<boolean>false</boolean>";
        group.SetValueAndSave("a", "1");
        stage.WaitForResponses();
        LogOut();
        // The second log-out finds no loaded group. Storing must then leave the earlier changes
        // alone instead of replacing them with nothing.
        LogOut();

        PairData.Load(1, null);
        // The reset comes before the answer to this load, so the answer arrives late and must not
        // use up the stored changes.
        PairData.Reset();
        stage.WaitForResponses();
        Assert.Equal("1", stage.Load().GetValue("a"));

        static void LogOut()
        {
            PairData.StoreUnsent();
            PairData.Reset();
        }
    }
}
