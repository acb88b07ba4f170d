/*
 * Checks how the static UserInfo holds the record of the signed-in user, requests it again after a
 * failure and drops answers that belong to an earlier user. Each test opens an AccountStage, puts
 * canned answers into its Services and starts requests with Init or GetBuddyCode. Answers count as
 * delivered only after WaitForResponses, so what is called before it runs while a request is still
 * pending.
 */
using System.Globalization;

namespace Framework.Tests.Users;

public sealed class UserInfoTests
{
    private const string RECORD = """<UserInfo xmlns="urn:quillhaven:service"><UserID>u1</UserID><Age>30</Age></UserInfo>""";

    /// <summary>
    /// Three days before and three days after the birthday count, four days before don't. A
    /// birthday on February 29 falls on February 28 in 2026: March 4 is four days after that, but
    /// would be three after March 1. The last two rows need the birthday of the next or the
    /// previous year.
    /// </summary>
    [Theory]
    [InlineData("2010-03-12", "2026-03-09", true)]
    [InlineData("2010-03-12", "2026-03-08", false)]
    [InlineData("2010-03-12", "2026-03-15", true)]
    [InlineData("2012-02-29", "2026-02-28", true)]
    [InlineData("2012-02-29", "2026-03-04", false)]
    [InlineData("2010-01-01", "2026-12-30", true)]
    [InlineData("2010-12-31", "2026-01-02", true)]
    public void A_birthday_is_celebrated_for_a_week(string birth, string today, bool isBirthdayWeek)
    {
        using var stage = new AccountStage(DateTime.Parse(today, CultureInfo.InvariantCulture));
        Assert.False(UserInfo.IsBirthdayWeek());
        UserInfo.Init(new UserInfo { BirthDate = DateTime.Parse(birth, CultureInfo.InvariantCulture) });
        Assert.Equal(isBirthdayWeek, UserInfo.IsBirthdayWeek());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<html>")]
    public void A_record_that_failed_to_load_is_requested_again(string? response)
    {
        using var stage = new AccountStage();
        if (response is not null)
        {
            // For null no answer is registered at all, so the request itself fails instead of
            // returning unreadable text.
            stage.Services.Responses["GetUserInfoByApiToken"] = _ => response;
        }
        UserInfo.Init();
        stage.WaitForResponses();
        Assert.True(UserInfo.pHasFailed);
        stage.Services.Responses["GetUserInfoByApiToken"] = static _ => RECORD;
        UserInfo.Init();
        // The second call comes while the request is pending and must not send another: one failed
        // and one repeated request make the two calls counted below.
        UserInfo.Init();
        stage.WaitForResponses();
        Assert.Equal(("u1", "child", false), (UserInfo.pInstance?.UserID, UserInfo.pUserToken, UserInfo.pHasFailed));
        Assert.Equal(2, stage.Services.Calls.Count);
    }

    [Fact]
    public void The_record_of_a_signed_out_user_is_ignored()
    {
        using var stage = new AccountStage();
        // The answer carries the token of its request as user ID, which shows whose answer was
        // kept.
        stage.Services.Responses["GetUserInfoByApiToken"] = static call => RECORD.Replace("u1", call["apiToken"], StringComparison.Ordinal);
        UserInfo.Init();
        UserInfo.Reset();
        WebService.SetToken("next");
        UserInfo.Init();
        stage.WaitForResponses();
        Assert.Equal("next", UserInfo.pInstance?.UserID);
    }

    [Fact]
    public void A_friend_code_is_fetched_once_even_when_that_failed()
    {
        List<string> codes = [];
        using var stage = new AccountStage();
        UserInfo.Init(new UserInfo { UserID = "u1" });
        UserInfo.GetBuddyCode(codes.Add);
        stage.WaitForResponses();
        // No new request is sent here: the remembered error is reported. Only ForceGetBuddyCode
        // asks again and gets the answer registered in between.
        UserInfo.GetBuddyCode(codes.Add);
        stage.Services.Responses["GetFriendCode"] = static call => $"<string>{call["userId"]}-77</string>";
        UserInfo.ForceGetBuddyCode(codes.Add);
        stage.WaitForResponses();
        Assert.Equal(["?ERROR?", "?ERROR?", "u1-77"], codes);
    }

    /// <summary>Several responses contain the user's record, and one may arrive while the friend code is being requested.</summary>
    [Fact]
    public void A_friend_code_is_reported_only_for_the_user_who_requested_it()
    {
        List<string> codes = [];
        using var stage = new AccountStage();
        stage.Services.Responses["GetFriendCode"] = static call => $"<string>{call["userId"]}-77</string>";
        UserInfo.Init(new UserInfo { UserID = "u1" });
        UserInfo.GetBuddyCode(codes.Add);
        UserInfo.Init(new UserInfo { UserID = "u1" });
        stage.WaitForResponses();
        UserInfo.ForceGetBuddyCode(codes.Add);
        // Signing out while the forced request is pending must drop its answer, so the list keeps
        // its single code.
        UserInfo.Reset();
        stage.WaitForResponses();
        Assert.Equal(["u1-77"], codes);
        Assert.Equal("", UserInfo.pBuddyCode);
    }
}
