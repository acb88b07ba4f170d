/*
 * Exercises friend codes, approvals, the friends limit, failed requests and stored cooldowns
 * through BuddyManagerBrm against a running backend. xUnit creates the class anew for each test,
 * so the stage and the results list start fresh. Actions report to OnResult, which turns each
 * answer into a line of text in results, and RunAndExpect plays frames until a new line arrives
 * and compares it. LogInAs and Reload rebuild the game's static managers by Reset, Init and a wait
 * for pIsReady; friends may be read only after that.
 */
using System.Threading;
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;

namespace Play.Tests;

/// <summary>The game's rules for friendships, with the real backend.</summary>
public sealed class FriendshipTests : IDisposable
{
    private readonly HubStage stage = new();
    private readonly List<string> results = [];

    /// <summary>
    /// Looked up on each use, because LogInAs and Reload reset the manager in the middle of a test
    /// and a kept reference could be out of date.
    /// </summary>
    private static BuddyManagerBrm Manager => BuddyManagerBrm.pInstance!;

    /// <summary>
    /// Names, statuses and their order all go into this text, so comparing it before and after an
    /// action reveals any of these changes.
    /// </summary>
    private static string Friends => string.Join(", ", BuddyList.pList.Select(static buddy => $"{buddy.DisplayName} {buddy.Status}"));

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Two_players_of_one_device_become_friends_by_a_code()
    {
        Assert.Equal("Barnaby Quill PendingApprovalFromSelf, Hazel Inkwell Approved", Friends);
        // Token and ID must be read while the first player is logged in, since LogInAs changes
        // both. The code stays empty until its callback has run.
        string firstToken = WebService.pUserToken, userId = UserInfo.pInstance!.UserID, code = "";
        UserInfo.GetBuddyCode(found => code = found);
        stage.Run.WaitUntil(() => code.Length > 0);

        string secondToken = "";
        // This only fetches a token; the first player stays logged in until LogInAs. An answer of
        // another type, or one without children, leaves the token as it was.
        LoginService.LoginGuest(
            "Play.Tests",
            "another device",
            "en-US",
            (_, _, _, answer, _) => secondToken = (answer as ParentLoginInfo)?.ChildList?[0].ApiToken ?? secondToken,
            new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true },
            null);
        stage.Run.WaitUntil(() => secondToken.Length > 0);
        LogInAs(secondToken);
        string otherId = UserInfo.pInstance!.UserID;
        // The code is entered in lower case, so this succeeds only if capitals don't matter.
        RunAndExpect(() => Manager.ValidateAndAddFriendByCode(code.ToLowerInvariant(), OnResult), "AddBuddyByFriendCode Success");
        stage.Run.WaitUntil(() => BuddyList.pInstance!.GetBuddy(userId)?.DisplayName == "Guest");
        Assert.Equal(BuddyStatus.PendingApprovalFromOther, BuddyList.pInstance!.GetBuddyStatus(userId));

        LogInAs(firstToken);
        Assert.Equal(BuddyStatus.PendingApprovalFromSelf, BuddyList.pInstance!.GetBuddyStatus(otherId));
        // Hazel is approved, while Barnaby and the new player are only pending: 1 shows that
        // requests don't count as friends. The approval below makes it 2.
        Assert.Equal(1, Manager.GetCurrentFriendsCount());
        // The other player's friend list can't be loaded, so only the server decides.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetBuddyListByUser", Status: 403));
        RunAndExpect(() => Manager.ValidateAndApproveFriend(otherId, null, OnResult, addFromFriendCode: false), "ApproveBuddy True");
        Assert.Equal((2, BuddyStatus.Approved), (Manager.GetCurrentFriendsCount(), BuddyList.pInstance!.GetBuddyStatus(otherId)));
        // Logging in again reads the friendship from the other side, so the approval must have
        // reached the server.
        LogInAs(secondToken);
        Assert.Equal(BuddyStatus.Approved, BuddyList.pInstance!.GetBuddyStatus(userId));
    }

    [Fact]
    public void The_number_of_friends_is_limited()
    {
        // The server must use the same limit.
        Assert.Equal((15, 15), (GameData.pInstance!._FriendsListInitialCap, Manager.GetCapLimit()));
        // With 1 friend of 15 the player's own list has room, so this refusal concerns the list of
        // the code's owner.
        RunAndExpect(() => Manager.ValidateAndAddFriendByCode("WORDSWORTHY", OnResult), "AddBuddyByFriendCode FriendBuddyListFull");
        // The player already has one friend, so a limit of 1 fills the list without adding
        // anybody.
        GameData.pInstance._FriendsListInitialCap = 1;
        string before = Friends;
        int calls = 0;
        // Counts only requests whose path contains "Buddy". Interlocked keeps the number right if
        // requests arrive on several threads.
        stage.Run.Backend.Faults.RequestReceived += path => Interlocked.Add(ref calls, path.Contains("Buddy", StringComparison.Ordinal) ? 1 : 0);
        // No frame is played between these three calls and the check, so each refusal must call
        // back before its method returns. The check skips the first result, which came from the
        // code above.
        Manager.ValidateAndAddFriendByCode("MOSS", OnResult);
        Manager.ValidateAndAddFriend("somebody", "Somebody", OnResult);
        Manager.ValidateAndApproveFriend(BuddyList.pList[0].UserID, null, OnResult, addFromFriendCode: false);
        Assert.Equal(["AddBuddyByFriendCode BuddyListFull", "AddBuddy BuddyListFull", "ApproveBuddy BuddyListFull"], results[1..]);
        // Gives a request that should not have been sent the time to reach the counter.
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal((before, 0), (Friends, calls));
        // Without a rank the initial limit applies, which is 1 since the change above; rank 4
        // allows 4.
        Assert.Equal((1, 4), (BuddyManagerBrm.GetCapLimit(null), BuddyManagerBrm.GetCapLimit(new UserRankData { CurrentRank = new UserRank { RankID = 4 } })));
    }

    /// <summary>The callback is called whatever happens to the request.</summary>
    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.Garbage)]
    public void A_failed_request_calls_back_and_changes_nothing(FaultKind kind)
    {
        string before = Friends;
        stage.Run.Backend.Faults.Add(new Fault(kind, "Buddy"));
        // OnResult writes "none" for a result that is neither a BuddyActionResult nor a bool, such
        // as null. The fault was added once and has to hold for the removal below as well.
        RunAndExpect(() => Manager.ValidateAndAddFriendByCode("MOSS", OnResult), "AddBuddyByFriendCode none");
        RunAndExpect(() => BuddyList.pInstance!.RemoveBuddy(BuddyList.pList[0].UserID, OnResult), "RemoveBuddy none");
        Assert.Equal(before, Friends);
    }

    [Fact]
    public void Cooldowns_of_friends_are_stored_until_they_end()
    {
        string hazel = BuddyList.pList.Single(static buddy => buddy.pIsFriend).UserID;
        PairData pairData = PlayerPairData.pPairData!;
        DateTime cooldownEnd = ServerTime.pCurrentTime.AddHours(1);
        // The old format is one list for all friends. Of its four entries only Hazel's may
        // survive: the second has ended, the third is empty and the fourth has no user.
        pairData.SetValue(DataManager.PLAYERLASTPLAYED, $$"""
            [
              {"_BuddyUserId":"{{hazel}}","_CoolDownTime":"{{cooldownEnd:MM/dd/yyyy HH:mm:ss}}"},
              {"_BuddyUserId":"x","_CoolDownTime":"01/02/2020 03:04:05"},
              {},
              {"_BuddyUserId":null,"_CoolDownTime":"{{cooldownEnd:s}}"}
            ]
            """);
        Reload();
        // The stored text has whole seconds only, so up to a second is lost.
        Assert.Equal(cooldownEnd, Manager.GetBuddyCooldownForUserId(hazel)!._CoolDownTime, TimeSpan.FromSeconds(1));
        Assert.Null(Manager.GetBuddyCooldownForUserId("x"));
        // From now on the cooldown is stored in the new format, in the game and on the server.
        Assert.False(pairData.KeyExists(DataManager.PLAYERLASTPLAYED));
        // The old key is gone by now, so this second start can find the cooldown only in the new
        // format.
        Reload();
        Assert.NotNull(Manager.GetBuddyCooldownForUserId(hazel));

        // Two hours go past the cooldown's end, which was set one hour ahead.
        stage.Run.SkipTime(TimeSpan.FromHours(2));
        Reload();
        Assert.Null(Manager.GetBuddyCooldownForUserId(hazel));
        // In the new format the key is the friend's user ID.
        Assert.False(pairData.KeyExists(hazel));
        stage.Run.Hand.Wait(1f);
        Assert.Equal(
            0,
            stage.Run.Backend.State.QueryValue<long>(
                $"SELECT count(*) FROM pair WHERE user = {UserInfo.pInstance!.UserID} AND key IN ({hazel}, {DataManager.PLAYERLASTPLAYED})"));
    }

    /// <summary>
    /// Starts the friends' manager again for the same player. The second played first lets changes
    /// made just before be sent while the manager is still in place.
    /// </summary>
    private void Reload()
    {
        stage.Run.Hand.Wait(1f);
        BuddyManagerBrm.Reset();
        BuddyManagerBrm.Init();
        stage.Run.WaitUntil(static () => BuddyManagerBrm.pIsReady);
    }

    /// <summary>Logs in as another player.</summary>
    private void LogInAs(string token)
    {
        // The token comes first, because the requests that Init makes are meant for the new
        // player.
        WebService.SetToken(token);
        UserInfo.Reset();
        UserInfo.Init();
        BuddyManagerBrm.Reset();
        BuddyManagerBrm.Init();
        stage.Run.WaitUntil(static () => UserInfo.pIsReady && BuddyManagerBrm.pIsReady);
    }

    private void RunAndExpect(Action action, string outcome)
    {
        // Counted before the action, since a refusal can call back while the action is still
        // running; counting afterwards would miss it and wait in vain.
        int before = results.Count;
        action();
        stage.Run.WaitUntil(() => results.Count > before, outcome);
        Assert.Equal(outcome, results[^1]);
    }

    /// <summary>
    /// A BuddyActionResult with Success becomes "AddBuddyByFriendCode Success", and a plain true
    /// becomes "ApproveBuddy True".
    /// </summary>
    private void OnResult(string type, object? result) =>
        results.Add($"{type} {result switch { BuddyActionResult added => added.Result, bool => result, _ => "none" }}");
}
