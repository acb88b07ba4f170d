using System.Threading;
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;

namespace Play.Tests;

/// <summary>The game's rules for friends, with the services that ship.</summary>
public sealed class FriendshipTests : IDisposable
{
    private readonly HubStage stage = new();
    private readonly List<string> heard = [];

    private static BuddyManagerBrm Manager => BuddyManagerBrm.pInstance!;

    private static string Friends => string.Join(", ", BuddyList.pList.Select(static buddy => $"{buddy.DisplayName} {buddy.Status}"));

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Two_players_of_one_device_become_friends_by_a_code()
    {
        Assert.Equal("Barnaby Quill PendingApprovalFromSelf, Hazel Inkwell Approved", Friends);
        string first = WebService.pUserToken, user = UserInfo.pInstance!.UserID, code = "";
        UserInfo.GetBuddyCode(found => code = found);
        stage.Run.PlayUntil(() => code.Length > 0, "the code");

        string second = "";
        LoginService.LoginGuest("Play.Tests", "another device", "en-US", (_, _, _, answer, _) => second = (answer as ParentLoginInfo)?.ChildList?[0].ApiToken ?? second, new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true }, null);
        stage.Run.PlayUntil(() => second.Length > 0, "the other player");
        Become(second);
        string other = UserInfo.pInstance!.UserID;
        Do(() => Manager.ValidateAndAddFriendByCode(code.ToLowerInvariant(), Hear), "AddBuddyByFriendCode Success");
        stage.Run.PlayUntil(() => BuddyList.pInstance!.GetBuddy(user)?.DisplayName == "Guest", "the name");
        Assert.Equal(BuddyStatus.PendingApprovalFromOther, BuddyList.pInstance!.GetBuddyStatus(user));

        Become(first);
        Assert.Equal(BuddyStatus.PendingApprovalFromSelf, BuddyList.pInstance!.GetBuddyStatus(other));
        Assert.Equal(1, Manager.GetCurrentFriendsCount());
        // The list of the other can't be read; then the services decide alone.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetBuddyListByUser", Status: 403));
        Do(() => Manager.ValidateAndApproveFriend(other, null, Hear, addFromFriendCode: false), "ApproveBuddy True");
        Assert.Equal((2, BuddyStatus.Approved), (Manager.GetCurrentFriendsCount(), BuddyList.pInstance!.GetBuddyStatus(other)));
        Become(second);
        Assert.Equal(BuddyStatus.Approved, BuddyList.pInstance!.GetBuddyStatus(user));
    }

    [Fact]
    public void There_are_only_so_many_friends()
    {
        // The services reckon with the same number.
        Assert.Equal((15, 15), (GameData.pInstance!._FriendsListInitialCap, Manager.GetCapLimit()));
        Do(() => Manager.ValidateAndAddFriendByCode("WORDSWORTHY", Hear), "AddBuddyByFriendCode FriendBuddyListFull");
        GameData.pInstance._FriendsListInitialCap = 1;
        string before = Friends;
        int calls = 0;
        stage.Run.Backend.Faults.Asked += path => Interlocked.Add(ref calls, path.Contains("Buddy", StringComparison.Ordinal) ? 1 : 0);
        Manager.ValidateAndAddFriendByCode("MOSS", Hear);
        Manager.ValidateAndAddFriend("somebody", "Somebody", Hear);
        Manager.ValidateAndApproveFriend(BuddyList.pList[0].UserID, null, Hear, addFromFriendCode: false);
        Assert.Equal(["AddBuddyByFriendCode BuddyListFull", "AddBuddy BuddyListFull", "ApproveBuddy BuddyListFull"], heard[1..]);
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal((before, 0), (Friends, calls));
        Assert.Equal((1, 4), (BuddyManagerBrm.GetCapLimit(null), BuddyManagerBrm.GetCapLimit(new UserRankData { CurrentRank = new UserRank { RankID = 4 } })));
    }

    /// <summary>Whatever becomes of a call, whoever waits for it is told.</summary>
    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.Garbage)]
    public void A_call_that_fails_is_told_and_changes_nothing(FaultKind kind)
    {
        string before = Friends;
        stage.Run.Backend.Faults.Add(new Fault(kind, "Buddy"));
        Do(() => Manager.ValidateAndAddFriendByCode("MOSS", Hear), "AddBuddyByFriendCode none");
        Do(() => BuddyList.pInstance!.RemoveBuddy(BuddyList.pList[0].UserID, Hear), "RemoveBuddy none");
        Assert.Equal(before, Friends);
    }

    [Fact]
    public void Friends_characters_rest_and_what_is_over_is_forgotten()
    {
        string hazel = BuddyList.pList.Single(static buddy => buddy.pIsFriend).UserID;
        PairData shared = PlayerPairData.pPairData!;
        DateTime soon = ServerTime.pCurrentTime.AddHours(1);
        shared.SetValue(DataManager.PLAYERLASTPLAYED, $$"""[{"_BuddyUserId":"{{hazel}}","_CoolDownTime":"{{soon:MM/dd/yyyy HH:mm:ss}}"},{"_BuddyUserId":"x","_CoolDownTime":"01/02/2020 03:04:05"},{},{"_BuddyUserId":null,"_CoolDownTime":"{{soon:s}}"}]""");
        Reload();
        Assert.Equal(soon, Manager.GetBuddyCooldownForUserId(hazel)!._CoolDownTime, TimeSpan.FromSeconds(1));
        Assert.Null(Manager.GetBuddyCooldownForUserId("x"));
        // From now on the new form holds it, here and at the services.
        Assert.False(shared.KeyExists(DataManager.PLAYERLASTPLAYED));
        Reload();
        Assert.NotNull(Manager.GetBuddyCooldownForUserId(hazel));

        stage.Run.Skip(TimeSpan.FromHours(2));
        Reload();
        Assert.Null(Manager.GetBuddyCooldownForUserId(hazel));
        Assert.False(shared.KeyExists(hazel));
        stage.Run.Hand.Wait(1f);
        Assert.Equal(0, stage.Run.Backend.State.Value<long>($"SELECT count(*) FROM pair WHERE user = {UserInfo.pInstance!.UserID} AND key IN ({hazel}, {DataManager.PLAYERLASTPLAYED})"));
    }

    private void Reload()
    {
        stage.Run.Hand.Wait(1f);
        BuddyManagerBrm.Reset();
        BuddyManagerBrm.Init();
        stage.Run.PlayUntil(static () => BuddyManagerBrm.pIsReady, "the friends");
    }

    /// <summary>Plays as somebody else.</summary>
    private void Become(string token)
    {
        WebService.SetToken(token);
        UserInfo.Reset();
        UserInfo.Init();
        BuddyManagerBrm.Reset();
        BuddyManagerBrm.Init();
        stage.Run.PlayUntil(static () => UserInfo.pIsReady && BuddyManagerBrm.pIsReady, "the player");
    }

    private void Do(Action act, string outcome)
    {
        int before = heard.Count;
        act();
        stage.Run.PlayUntil(() => heard.Count > before, outcome);
        Assert.Equal(outcome, heard[^1]);
    }

    private void Hear(string type, object? result) => heard.Add($"{type} {result switch { BuddyActionResult added => added.Result, bool => result, _ => "none" }}");
}
