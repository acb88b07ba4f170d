using System.IO;
using System.Text.RegularExpressions;
using System.Threading.Tasks;
using Backend.Accounts;
using Backend.Services;
using Backend.State;
using Support;
using Veltrix.Accounts;
using Veltrix.Message;
using Veltrix.Profile;
using Veltrix.Util;
using Veltrix.Web;

namespace Backend.Tests;

public sealed class AccountTests
{
    [Fact]
    public async Task A_guest_agrees_once_and_finds_everything_again()
    {
        await using Device device = await Device.Start();
        Assert.Equal(MembershipUserStatus.UserPolicyNotAccepted, device.LoginGuest().Status);
        ParentLoginInfo first = device.LoginGuest(Device.Agreement);
        UserLoginInfo child = Assert.Single(first.ChildList);
        Assert.NotEqual(first.UserID, child.UserID);
        device.SetPair(child.ApiToken, 1, "sceneName", "Hub");

        // The device's own secrets are enciphered with these keys.
        (string, string) keys = (device.Backend.Options.ApiKey, device.Backend.Options.Secret);
        await device.Restart();
        Assert.Equal(keys, (device.Backend.Options.ApiKey, device.Backend.Options.Secret));
        Assert.Equal("sceneName=Hub", device.Pairs(child.ApiToken, 1));
        ParentLoginInfo again = device.LoginGuest();
        Assert.Equal((first.UserID, child.UserID), (again.UserID, again.ChildList[0].UserID));
        UserProfileData profile = device.Ask<UserProfileData>(ServiceFamily.Profile, "GetUserProfile", again.ChildList[0].ApiToken);
        Assert.Equal((child.UserID, 3000, 100), (profile.AvatarInfo!.UserInfo!.UserID, profile.GameCurrency, profile.CashCurrency));
        Assert.Equal([1, 3, 8], profile.AvatarInfo.Achievements!.Select(static points => points.PointTypeID!.Value));
        Assert.NotEqual(child.UserID, device.LoginGuest(Device.Agreement, "another device").ChildList[0].UserID);
    }

    [Fact]
    public async Task A_guest_who_registers_keeps_everything()
    {
        await using Device device = await Device.Start();
        ParentLoginInfo guest = device.LoginGuest(Device.Agreement);
        string user = guest.ChildList[0].UserID;
        device.SetPair(guest.ChildList[0].ApiToken, 2, "playerProgress", "far");
        device.SetPair(guest.ApiToken, 9, "AdEventCount1", "3");

        Assert.Equal(MembershipUserStatus.Success, device.Register("Ada@example.org", "secret", "Fox", Device.Name));
        // What the game had not sent yet still arrives.
        device.SetPair(guest.ChildList[0].ApiToken, 2, "late", "1");
        foreach (string name in new[] { "fox", "ada@example.org" })
        {
            ParentLoginInfo parent = device.LoginParent(name, "secret");
            Assert.Equal((user, "Fox"), (parent.ChildList[0].UserID, parent.ChildList[0].UserName));
            Assert.Equal("playerProgress=far late=1", device.Pairs(parent.ChildList[0].ApiToken, 2));
            Assert.Equal("AdEventCount1=3", device.Pairs(parent.ApiToken, 9));
            Assert.Equal((3000, 100), Ledger.Balance(device.Backend.State, Guid.Parse(user)));
        }
        ParentLoginInfo next = device.LoginGuest(Device.Agreement);
        Assert.NotEqual(user, next.ChildList[0].UserID);
        Assert.Equal("", device.Pairs(next.ChildList[0].ApiToken, 2));

        // The next guest of the device goes to a parent that is there already, however often that is asked for.
        device.SetPair(next.ChildList[0].ApiToken, 2, "playerProgress", "near");
        string token = device.LoginParent("fox", "secret").ApiToken;
        foreach (long ticks in (long[])[1000, 1000, 1001])
        {
            NetRequest answer = device.RegisterChild(token, ticks, new ChildRegistrationData { ChildName = "Owl", IsGuest = true, GuestUserName = Device.Name, BirthDate = new DateTime(2012, 2, 29), Gender = "Girl" });
            Assert.Equal(next.ChildList[0].UserID, device.Decipher<RegistrationResult>(answer).UserID);
        }
        ParentLoginInfo both = device.LoginParent("owl", "secret");
        Assert.Equal(["Owl", "Fox"], both.ChildList.Select(static child => child.UserName));
        Assert.Equal("playerProgress=near", device.Pairs(both.ChildList[0].ApiToken, 2));
        UserInfo owl = device.Ask<UserInfo>(ServiceFamily.Authentication, "GetUserInfoByApiToken", both.ChildList[0].ApiToken);
        Assert.Equal(("Owl", both.UserID, 13, Gender.Female), (owl.Username, owl.ParentUserID, owl.Age, owl.GenderID));
    }

    [Theory]
    [InlineData("ada@example.org", "secret", "Owl", MembershipUserStatus.DuplicateEmail)]
    [InlineData("bob@example.org", "secret", "FOX", MembershipUserStatus.DuplicateUserName)]
    [InlineData("bob@example.org", "secret", "ada@example.org", MembershipUserStatus.DuplicateUserName)]
    [InlineData("bob@example.org", "short", "Owl", MembershipUserStatus.PasswordLengthMismatch)]
    [InlineData("bob", "secret", "Owl", MembershipUserStatus.InvalidEmail)]
    [InlineData("bob@example.org", "secret", "Old Owl", MembershipUserStatus.InvalidChildUserName)]
    [InlineData("bob@example.org", "secret", "Owl", MembershipUserStatus.Success)]
    public async Task Registers_only_what_is_free_and_sound(string email, string password, string child, MembershipUserStatus expected)
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        ParentLoginInfo guest = device.LoginGuest(Device.Agreement);
        Assert.Equal(expected, device.Register(email, password, child, Device.Name));
        Assert.Equal(expected != MembershipUserStatus.Success, device.LoginGuest(Device.Agreement).ChildList[0].UserID == guest.ChildList[0].UserID);
    }

    [Fact]
    public async Task Wrong_passwords_close_an_account_for_a_while()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        Assert.Equal(MembershipUserStatus.UserNameDoesNotExists, device.LoginParent("owl", "secret").Status);
        for (int i = 0; i < 5; i++)
        {
            ParentLoginInfo refused = device.LoginParent("fox", "guess" + i);
            Assert.Equal((MembershipUserStatus.InvalidPassword, "", 0), (refused.Status, refused.ApiToken, refused.ChildList?.Length ?? 0));
        }
        Assert.Equal(MembershipUserStatus.LoginAttemptsTooMany, device.LoginParent("ada@example.org", "secret").Status);
        await device.Restart();
        Assert.Contains("false", device.Call(ServiceFamily.AuthenticationV3, "AuthenticateUser", "", ("username", device.Encipher("fox")), ("password", device.Encipher("secret"))).Text);
        device.Clock.Now += TimeSpan.FromMinutes(6);
        Assert.Equal(MembershipUserStatus.Success, device.LoginParent("fox", "secret").Status);
    }

    [Fact]
    public async Task A_forgotten_password_is_replaced_by_the_letter_s_when_that_is_used()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        Assert.Contains("EmailDoesNotMatchWithRegisteredEmail", Recover("owl"));
        Assert.Contains("Success", Recover("Fox"));
        string letter = File.ReadAllText(Path.Combine(device.UserFolder, "New password.txt"));
        string password = Regex.Match(letter, "^ {4}(\\w+)", RegexOptions.Multiline).Groups[1].Value;
        Assert.Equal(MembershipUserStatus.Success, device.LoginParent("fox", "secret").Status);
        ParentLoginInfo parent = device.LoginParent("fox", password);
        Assert.Equal(MembershipUserStatus.Success, parent.Status);
        Assert.False(File.Exists(Path.Combine(device.UserFolder, "New password.txt")));
        Assert.Equal(MembershipUserStatus.InvalidPassword, device.LoginParent("fox", "secret").Status);

        // The game sends a call again when it has heard no answer.
        Assert.Contains("Success", Change(parent, password, "my own"));
        Assert.Contains("Success", Change(parent, password, "my own"));
        Assert.Contains("InvalidPassword", Change(parent, "guess", "other one"));
        Assert.Equal(MembershipUserStatus.Success, device.LoginParent("fox", "my own").Status);

        string Recover(string name) => device.Call(ServiceFamily.AuthenticationV3, "RecoverPassword", "", ("email", "ada@example.org"), ("username", name)).Text!;
        string Change(ParentLoginInfo parent, string old, string wanted) => device.Call(
            ServiceFamily.Membership,
            "UpdateParent",
            parent.ApiToken,
            ("parentData", Utilities.SerializeToXml(new UpdateParentRequest { UserName = "fox", CurrentPassword = old, NewPassword = wanted, UserId = parent.ChildList[0].UserID }))).Text!;
    }

    [Fact]
    public async Task Nobody_acts_for_a_stranger()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        device.Register("bob@example.org", "secret", "Owl");
        ParentLoginInfo ada = device.LoginParent("fox", "secret");
        ParentLoginInfo bob = device.LoginParent("owl", "secret");
        (string fox, string owl) = (ada.ChildList[0].UserID, bob.ChildList[0].UserID);
        device.SetPair(ada.ChildList[0].ApiToken, 2, "secret", "1");
        device.SetPair(ada.ChildList[0].ApiToken, 3, "party", "1-2");
        string before = Everything();

        string token = bob.ChildList[0].ApiToken;
        string pairs = "<Pairs><Pair><PairKey>party</PairKey><PairValue>stolen</PairValue></Pair></Pairs>";
        Assert.Equal(400, device.Call(ServiceFamily.Content, "SetKeyValuePairByUserID", token, ("userId", fox), ("pairId", "3"), ("contentXML", pairs)).StatusCode);
        Assert.Equal(400, device.Call(ServiceFamily.Content, "DelKeyValuePairByKeys", token, ("userId", fox), ("pairId", "3"), ("pairKeys", "<ArrayOfString><string>party</string></ArrayOfString>")).StatusCode);
        Assert.Equal(400, device.Call(ServiceFamily.Content, "GetKeyValuePairByUserID", token, ("userId", fox), ("pairId", "2")).StatusCode);
        Assert.Contains("1-2", device.Call(ServiceFamily.Content, "GetKeyValuePairByUserID", token, ("userId", fox), ("pairId", "3")).Text);
        Assert.Equal(400, LoginChild(bob.ApiToken, fox).StatusCode);
        Assert.Equal(400, LoginChild(token, bob.UserID).StatusCode);
        Assert.Contains("PROFILE_NOT_OWNED_BY_THIS_OWNER", device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", token, ("userID", fox)).Text);
        Assert.Equal(401, device.Send(ServiceFamily.Content, "SetKeyValuePair", ada.ChildList[0].ApiToken, 5, [("pairId", "3"), ("contentXML", pairs)], signed: "forged").StatusCode);
        UserProfileData seen = device.Ask<UserProfileData>(ServiceFamily.Profile, "GetUserProfileByUserID", token, ("userId", fox));
        Assert.Equal(("Fox", "", null, null, null), (seen.AvatarInfo!.UserInfo!.Username, seen.AvatarInfo.UserInfo.ParentUserID, seen.AvatarInfo.UserInfo.Age, seen.GameCurrency, seen.CashCurrency));
        Assert.Equal(before, Everything());

        Assert.Equal(200, LoginChild(bob.ApiToken, owl.ToUpperInvariant()).StatusCode);
        // The parent has a group of its own, to which its children may write.
        Assert.Contains("true", device.Call(ServiceFamily.Content, "SetKeyValuePairByUserID", token, ("userId", bob.UserID), ("pairId", "3"), ("contentXML", pairs)).Text);

        NetRequest LoginChild(string parentToken, string child)
        {
            string secret = device.Encipher(child);
            return device.Send(ServiceFamily.Authentication, "LoginChild", parentToken, 77, [("childUserID", secret), ("locale", "en-US")], "parentApiToken");
        }

        string Everything() => string.Join('\n', device.Backend.State.Query($"SELECT user || pairGroup || key || value FROM pair UNION ALL SELECT id || parent || name || isDeleted FROM child", static row => row.GetString(0)));
    }

    [Fact]
    public async Task Pairs_are_merged_by_key_and_go_only_when_told_to()
    {
        await using Device device = await Device.Start();
        string token = device.LoginGuest(Device.Agreement).ChildList[0].ApiToken;
        Assert.Equal("", device.Pairs(token, 1));
        device.SetPair(token, 1, "b", "1");
        device.SetPair(token, 1, "a", "2");
        device.SetPair(token, 1, "B", "'); DROP TABLE pair; --\r\n\t<");
        device.SetPair(token, 1, "b", "3");
        device.Call(ServiceFamily.Content, "SetKeyValuePair", token, ("pairId", "1"), ("contentXML", "<Pairs />"));
        Assert.Equal("b=3 a=2 B='); DROP TABLE pair; --\r\n\t<", device.Pairs(token, 1));
        device.Call(ServiceFamily.Content, "DelKeyValuePairByKey", token, ("pairId", "1"), ("pairKey", "B"));
        Assert.Equal("b=3 a=2", device.Pairs(token, 1));
        device.Call(ServiceFamily.Content, "DelKeyValuePair", token, ("pairId", "1"));
        Assert.Equal("", device.Pairs(token, 1));
    }

    [Fact]
    public async Task A_token_tells_what_became_of_it()
    {
        await using Device device = await Device.Start();
        string first = device.LoginGuest(Device.Agreement).ChildList[0].ApiToken;
        device.Pairs(first, 1);
        string second = device.LoginGuest().ChildList[0].ApiToken;
        Assert.Equal(ApiTokenStatus.TokenValid, StatusOf(first));
        device.Pairs(second, 1);
        Assert.Equal((ApiTokenStatus.UserLoggedInFromAnotherLocation, ApiTokenStatus.TokenValid), (StatusOf(first), StatusOf(second)));
        device.Call(ServiceFamily.Content, "SetUserLogoff", second);
        Assert.Equal((ApiTokenStatus.TokenExpired, ApiTokenStatus.TokenNotFound), (StatusOf(second), StatusOf("x")));

        ApiTokenStatus StatusOf(string token) => device.Ask<ApiTokenStatus>(ServiceFamily.Authentication, WebService.IS_VALID_API_TOKEN, token);
    }

    [Fact]
    public async Task A_deleted_child_leaves_nothing_and_its_parent_an_empty_list()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        ParentLoginInfo parent = device.LoginParent("fox", "secret");
        string child = parent.ChildList[0].UserID;
        device.SetPair(parent.ChildList[0].ApiToken, 3, "party", "1");
        Assert.Equal([$"{child},Fox"], device.Ask<ChildListInfo>(ServiceFamily.Membership, "GetChildList", parent.ApiToken).ChildInfo);
        Assert.Contains("SUCCESS", device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", parent.ApiToken, ("userID", child)).Text);
        Assert.Contains("ALREADY_DELETED", device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", parent.ApiToken, ("userID", child)).Text);
        NetRequest none = device.Call(ServiceFamily.Membership, "GetChildList", parent.ApiToken);
        Assert.Equal((200, ""), (none.StatusCode, none.Text));
        Assert.Equal(0, device.Backend.State.Value<long>($"SELECT (SELECT count(*) FROM pair) + (SELECT count(*) FROM wallet) + (SELECT count(*) FROM inventory)"));
        Assert.Equal("UserNameDoesNotExists", device.LoginParent("fox", "secret").Status.ToString());
    }

    [Fact]
    public async Task Messages_and_answers_belong_to_their_user()
    {
        await using Device device = await Device.Start();
        UserLoginInfo one = device.LoginGuest(Device.Agreement).ChildList[0];
        UserLoginInfo two = device.LoginGuest(Device.Agreement, "two").ChildList[0];
        Assert.Contains("true", device.Send(ServiceFamily.Messaging, "SendMessage", one.ApiToken, 1, [("data", "x"), ("messageID", "1"), ("toUser", two.UserID)], signed: two.UserID + "1x").Text);
        Assert.Contains("<UserMessageQueueID>1</UserMessageQueueID>", Queue(two));
        Assert.DoesNotContain("MessageID", Queue(one));
        Assert.Contains("false", Delete(one));
        Assert.Contains("Hello", Queue(two));
        Assert.Contains("true", Delete(two));
        Assert.DoesNotContain("Hello", Queue(two));

        device.Call(ServiceFamily.Profile, "SetUserProfileAnswers", one.ApiToken, ("profileAnswerIDs", "227"));
        device.Call(ServiceFamily.Profile, "SetUserProfileAnswers", one.ApiToken, ("profileAnswerIDs", "228"));
        Assert.Equal(228, Assert.Single(device.Ask<UserAnswerData>(ServiceFamily.Profile, "GetUserAnswers", one.ApiToken).Answers!).AnswerID);

        string Queue(UserLoginInfo user) => device.Call(ServiceFamily.Messaging, "GetUserMessageQueue", user.ApiToken, ("showOldMessages", "False"), ("showDeletedMessages", "False")).Text!;
        string Delete(UserLoginInfo user) => device.Call(ServiceFamily.Messaging, "SaveMessage", user.ApiToken, ("userMessageQueueID", "1"), ("isNew", "False"), ("isDeleted", "True")).Text!;
    }

    /// <summary>However often the player signs in, and whatever became of the letter.</summary>
    [Fact]
    public async Task Who_comes_back_on_another_day_finds_one_letter()
    {
        await using Device device = await Device.Start(static content => content.Add("server/WelcomeLetter.xml", "<MessageInfo xmlns=\"urn:quillhaven:service\"><MessageTypeID>3</MessageTypeID><MemberMessage>Hello</MemberMessage></MessageInfo>"));
        // Midday of the Pacific calendar.
        device.Clock.Now = new DateTimeOffset(2026, 6, 10, 19, 0, 0, TimeSpan.Zero);
        Assert.Empty(Letters(hours: 0));
        Assert.Empty(Letters(hours: 11));
        MessageInfo letter = Assert.Single(Letters(hours: 2));
        Assert.Equal((3, "Hello"), (letter.MessageTypeID, letter.MemberMessage));
        Assert.Equal(letter.UserMessageQueueID, Assert.Single(Letters(hours: 24)).UserMessageQueueID);
        device.Call(ServiceFamily.Messaging, "SaveMessage", device.LoginGuest().ChildList[0].ApiToken, ("userMessageQueueID", $"{letter.UserMessageQueueID}"), ("isNew", "False"), ("isDeleted", "True"));
        Assert.Empty(Letters(hours: 24));
        // Who came while the clock was ahead doesn't wait until then.
        Assert.Empty(Letters(hours: 240, "other"));
        Assert.Single(Letters(hours: -240, "other"));

        MessageInfo[] Letters(int hours, string name = Device.Name)
        {
            device.Clock.Now += TimeSpan.FromHours(hours);
            string token = device.LoginGuest(Device.Agreement, name).ChildList[0].ApiToken;
            return device.Ask<ArrayOfMessageInfo>(ServiceFamily.Messaging, "GetUserMessageQueue", token, ("showOldMessages", "False"), ("showDeletedMessages", "False")).MessageInfo ?? [];
        }
    }

    [Theory]
    [InlineData("Zippy Dash", NameValidationResult.Ok)]
    [InlineData("Übermütiger Bär", NameValidationResult.Ok)]
    [InlineData("Grass Hopper", NameValidationResult.Ok)]
    [InlineData("रानी मीरा", NameValidationResult.Ok)]
    [InlineData("Ginger O’Paw", NameValidationResult.Ok)]
    [InlineData("Bus Sally a s", NameValidationResult.Ok)]
    [InlineData("x", NameValidationResult.InvalidLength)]
    [InlineData("F.ú.c_k face", NameValidationResult.Blocked)]
    [InlineData("Mr 4$$", NameValidationResult.Blocked)]
    [InlineData("Ass1", NameValidationResult.Blocked)]
    [InlineData("10Ass77 Tom", NameValidationResult.Blocked)]
    [InlineData("Tom 5 Ass1", NameValidationResult.Blocked)]
    [InlineData("Bass1", NameValidationResult.Ok)]
    [InlineData("<b>bold</b>", NameValidationResult.Blocked)]
    public void Names_are_checked_through_their_disguise(string name, NameValidationResult expected) =>
        Assert.Equal(expected, new NameRules { Parts = ["fuck"], Words = ["ass"] }.Check(name));

    [Fact]
    public void Words_that_the_board_refuses_are_no_names()
    {
        NameRules rules = NameRules.Read(new BackendOptions { ContentFolder = AllContent.Folder });
        Assert.All(["Gipsy", "Little Wetback", "J1gaboo", "Sir Crap"], name => Assert.Equal(NameValidationResult.Blocked, rules.Check(name)));

        // People, pets and the game's own characters are called so.
        string players = File.ReadAllText(Path.Combine(AllContent.Folder, "server", "Players.xml"));
        string characters = File.ReadAllText(Path.Combine(AllContent.BuiltIn, "gamedata", "CharacterStats.asset.xml"));
        string[] given = [.. Regex.Matches(players + characters, "(?:<UDN>|_Name=\"|\"_Name\":\")([^<\"]+)").Select(static found => found.Groups[1].Value)];
        Assert.Contains("Hazel Inkwell", given);
        Assert.All(["Fanny", "Lynch", "Cumming", "Nance", "Woofy", "Whitey", "Scunthorpe", "Guest", .. given], name => Assert.False(rules.IsBlocked(name)));
    }

    [Fact]
    public async Task Two_accounts_of_a_player_can_be_tied_together()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        device.Register("ada@example.com", "secret", "Owl");
        device.Register("bob@example.org", "secret", "Elk");
        string fox = device.LoginParent("fox", "secret").ChildList[0].ApiToken;
        Assert.Equal(MembershipUserStatus.InvalidPassword, Link(fox, "owl", "wrong").LoginStatus);
        Assert.Equal(("ada@example.com", true), (Link(fox, "owl", "secret").UsersLastName, device.LoginParent("fox", "secret").LinkedExternalUserData!.IsAccountLinked));
        Assert.Equal(MembershipUserStatus.ExistingVlxUser, Link(device.LoginParent("elk", "secret").ChildList[0].ApiToken, "owl", "secret").LoginStatus);

        LinkedExternalUserInfo Link(string token, string name, string password) => device.Decipher<LinkedExternalUserInfo>(device.Call(
            ServiceFamily.AuthenticationV3, "LoginLinkedExternalUser", token, ("externalLoginData", device.Encipher(new ExternalLoginRequest { UserName = name, Password = password }))));
    }
}
