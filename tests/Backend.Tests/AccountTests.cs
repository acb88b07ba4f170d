/*
 * Tests the account side of the backend through the requests that a game client sends: guests,
 * registration, passwords, tokens, key-value pairs, messages and names. Tests that need a backend
 * start their own Device, log in to get a parent with its children, and pass the API token of one
 * of them with each further call. Parent and child have separate tokens and separate data, so it
 * matters which one a call uses. Restart and Clock show what outlasts the process and what depends
 * on time. The name tests call NameRules directly.
 */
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
    /// <summary>
    /// The terms are passed only with the second login. The login after the restart omits them
    /// again and must still succeed with the same parent and child, so the consent has to be
    /// stored.
    /// </summary>
    [Fact]
    public async Task A_guest_accepts_the_terms_once_and_keeps_all_data()
    {
        await using Device device = await Device.Start();
        Assert.Equal(MembershipUserStatus.UserPolicyNotAccepted, device.LoginGuest().Status);
        ParentLoginInfo first = device.LoginGuest(Device.Agreement);
        UserLoginInfo child = Assert.Single(first.ChildList);
        Assert.NotEqual(first.UserID, child.UserID);
        device.SetPair(child.ApiToken, 1, "sceneName", "Hub");

        // The device encrypts its own stored secrets with these keys, so they must survive a restart.
        (string, string) keys = (device.Backend.Options.ApiKey, device.Backend.Options.Secret);
        await device.Restart();
        Assert.Equal(keys, (device.Backend.Options.ApiKey, device.Backend.Options.Secret));
        Assert.Equal("sceneName=Hub", device.GetPairs(child.ApiToken, 1));
        ParentLoginInfo loginAfterRestart = device.LoginGuest();
        Assert.Equal((first.UserID, child.UserID), (loginAfterRestart.UserID, loginAfterRestart.ChildList[0].UserID));
        UserProfileData profile = device.Request<UserProfileData>(ServiceFamily.Profile, "GetUserProfile", loginAfterRestart.ChildList[0].ApiToken);
        // The child has earned and spent nothing yet, so 3000 and 100 are the balances that a new
        // child starts with.
        Assert.Equal((child.UserID, 3000, 100), (profile.AvatarInfo!.UserInfo!.UserID, profile.GameCurrency, profile.CashCurrency));
        Assert.Equal([1, 3, 8], profile.AvatarInfo.Achievements!.Select(static points => points.PointTypeID!.Value));
        // Guests are told apart by the name of the device, so another name must lead to another
        // child.
        Assert.NotEqual(child.UserID, device.LoginGuest(Device.Agreement, "another device").ChildList[0].UserID);
    }

    /// <summary>
    /// Registration turns the guest's own child into the child of the new account instead of
    /// copying it. The user ID, the pairs of child and parent, and the balance must therefore be
    /// found again under the new login.
    /// </summary>
    [Fact]
    public async Task A_guest_who_registers_keeps_everything()
    {
        await using Device device = await Device.Start();
        ParentLoginInfo guest = device.LoginGuest(Device.Agreement);
        string user = guest.ChildList[0].UserID;
        device.SetPair(guest.ChildList[0].ApiToken, 2, "playerProgress", "far");
        // This pair belongs to the parent, unlike the one above, so that both kinds of owner are
        // covered.
        device.SetPair(guest.ApiToken, 9, "AdEventCount1", "3");

        Assert.Equal(MembershipUserStatus.Success, device.Register("Ada@example.org", "secret", "Fox", Device.Name));
        // Changes that the game had not sent before the registration still arrive.
        device.SetPair(guest.ChildList[0].ApiToken, 2, "late", "1");
        foreach (string name in new[] { "fox", "ada@example.org" })
        {
            ParentLoginInfo parent = device.LoginParent(name, "secret");
            Assert.Equal((user, "Fox"), (parent.ChildList[0].UserID, parent.ChildList[0].UserName));
            // The late pair was written with the guest's old token after the registration, so that
            // token must still lead to the same child.
            Assert.Equal("playerProgress=far late=1", device.GetPairs(parent.ChildList[0].ApiToken, 2));
            Assert.Equal("AdEventCount1=3", device.GetPairs(parent.ApiToken, 9));
            Assert.Equal((3000, 100), Ledger.GetBalance(device.Backend.State, Guid.Parse(user)));
        }
        // The former guest now belongs to the account, so the same device gets a fresh guest with
        // another ID and no pairs.
        ParentLoginInfo next = device.LoginGuest(Device.Agreement);
        Assert.NotEqual(user, next.ChildList[0].UserID);
        Assert.Equal("", device.GetPairs(next.ChildList[0].ApiToken, 2));

        // The next guest of the device joins an existing parent account; repeated requests don't create a second child.
        device.SetPair(next.ChildList[0].ApiToken, 2, "playerProgress", "near");
        string token = device.LoginParent("fox", "secret").ApiToken;
        // The second 1000 repeats the first request exactly, while 1001 sends the same child as a
        // new request. All three must return the ID of the guest's child.
        foreach (long ticks in (long[])[1000, 1000, 1001])
        {
            var child = new ChildRegistrationData
            {
                ChildName = "Owl",
                IsGuest = true,
                GuestUserName = Device.Name,
                BirthDate = new DateTime(2012, 2, 29),
                Gender = "Girl",
            };
            NetRequest response = device.RegisterChild(token, ticks, child);
            Assert.Equal(next.ChildList[0].UserID, device.Decrypt<RegistrationResult>(response).UserID);
        }
        ParentLoginInfo parentOfBoth = device.LoginParent("owl", "secret");
        // A login as owl lists Owl first, although Fox joined the account earlier. The lines below
        // rely on that when they take ChildList[0].
        Assert.Equal(["Owl", "Fox"], parentOfBoth.ChildList.Select(static child => child.UserName));
        Assert.Equal("playerProgress=near", device.GetPairs(parentOfBoth.ChildList[0].ApiToken, 2));
        UserInfo owl = device.Request<UserInfo>(ServiceFamily.Authentication, "GetUserInfoByApiToken", parentOfBoth.ChildList[0].ApiToken);
        // Someone born on 29 February 2012 is 13 for one year from the end of February 2025, so
        // this value depends on the date that the backend reckons with. The gender "Girl" comes
        // back as Female.
        Assert.Equal(("Owl", parentOfBoth.UserID, 13, Gender.Female), (owl.Username, owl.ParentUserID, owl.Age, owl.GenderID));
    }

    [Theory]
    [InlineData("ada@example.org", "secret", "Owl", MembershipUserStatus.DuplicateEmail)]
    [InlineData("bob@example.org", "secret", "FOX", MembershipUserStatus.DuplicateUserName)]
    [InlineData("bob@example.org", "secret", "ada@example.org", MembershipUserStatus.DuplicateUserName)]
    [InlineData("bob@example.org", "short", "Owl", MembershipUserStatus.PasswordLengthMismatch)]
    [InlineData("bob", "secret", "Owl", MembershipUserStatus.InvalidEmail)]
    [InlineData("bob@example.org", "secret", "Old Owl", MembershipUserStatus.InvalidChildUserName)]
    [InlineData("bob@example.org", "secret", "Owl", MembershipUserStatus.Success)]
    public async Task Only_free_and_valid_names_can_be_registered(string email, string password, string child, MembershipUserStatus expected)
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        ParentLoginInfo guest = device.LoginGuest(Device.Agreement);
        Assert.Equal(expected, device.Register(email, password, child, Device.Name));
        // After a success the guest's child belongs to the account, so the device's next guest
        // login gives a different ID. After a refusal the guest must be untouched and keep the
        // same ID.
        Assert.Equal(expected != MembershipUserStatus.Success, device.LoginGuest(Device.Agreement).ChildList[0].UserID == guest.ChildList[0].UserID);
    }

    /// <summary>
    /// The lock belongs to the account and not to the name typed: five failures as "fox" also block
    /// the login by email, even with the right password.
    /// </summary>
    [Fact]
    public async Task Too_many_wrong_passwords_lock_an_account_for_some_minutes()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        Assert.Equal(MembershipUserStatus.UserNameDoesNotExists, device.LoginParent("owl", "secret").Status);
        for (int i = 0; i < 5; i++)
        {
            ParentLoginInfo refused = device.LoginParent("fox", "guess" + i);
            // A refused login must reveal neither a token nor the children.
            Assert.Equal((MembershipUserStatus.InvalidPassword, "", 0), (refused.Status, refused.ApiToken, refused.ChildList?.Length ?? 0));
        }
        Assert.Equal(MembershipUserStatus.LoginAttemptsTooMany, device.LoginParent("ada@example.org", "secret").Status);
        await device.Restart();
        // The lock has to be stored, since it must hold after the restart. This call also takes a
        // different login method, which has to respect the lock as well.
        Assert.Contains("false", device.Call(
            ServiceFamily.AuthenticationV3, "AuthenticateUser", "", ("username", device.Encrypt("fox")), ("password", device.Encrypt("secret"))).Text);
        // Six minutes are enough for the lock to end, and the right password then works without
        // any further step.
        device.Clock.Now += TimeSpan.FromMinutes(6);
        Assert.Equal(MembershipUserStatus.Success, device.LoginParent("fox", "secret").Status);
    }

    /// <summary>
    /// Requesting a new password must not disable the old one, or anybody who knows a name and an
    /// email could shut a player out. Both work until the first login with the new one, which makes
    /// it the only password and deletes the letter.
    /// </summary>
    [Fact]
    public async Task A_new_password_replaces_the_forgotten_one_when_first_used()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        // The email is Ada's but no account has the name owl, so the pair does not match and no
        // password is issued.
        Assert.Contains("EmailDoesNotMatchWithRegisteredEmail", Recover("owl"));
        Assert.Contains("Success", Recover("Fox"));
        string letter = File.ReadAllText(Path.Combine(device.UserFolder, "New password.txt"));
        // The password is the first word on a line of the letter that is indented by four spaces.
        // Multiline lets ^ match at each line instead of only at the start of the text.
        string password = Regex.Match(letter, "^ {4}(\\w+)", RegexOptions.Multiline).Groups[1].Value;
        Assert.Equal(MembershipUserStatus.Success, device.LoginParent("fox", "secret").Status);
        ParentLoginInfo parent = device.LoginParent("fox", password);
        Assert.Equal(MembershipUserStatus.Success, parent.Status);
        Assert.False(File.Exists(Path.Combine(device.UserFolder, "New password.txt")));
        Assert.Equal(MembershipUserStatus.InvalidPassword, device.LoginParent("fox", "secret").Status);

        // The game repeats a call if it got no response.
        Assert.Contains("Success", Change(parent, password, "my own"));
        // The old password is no longer valid at this point, but the new one is already in force,
        // so the repeated call must report success again.
        Assert.Contains("Success", Change(parent, password, "my own"));
        // With a wrong current password and a different new one, the call is no repetition and
        // must fail. The login below shows that "my own" still applies.
        Assert.Contains("InvalidPassword", Change(parent, "guess", "other one"));
        Assert.Equal(MembershipUserStatus.Success, device.LoginParent("fox", "my own").Status);

        string Recover(string name) =>
            device.Call(ServiceFamily.AuthenticationV3, "RecoverPassword", "", ("email", "ada@example.org"), ("username", name)).Text!;
        string Change(ParentLoginInfo parent, string oldPassword, string newPassword)
        {
            var change = new UpdateParentRequest
            {
                UserName = "fox",
                CurrentPassword = oldPassword,
                NewPassword = newPassword,
                UserId = parent.ChildList[0].UserID,
            };
            return device.Call(ServiceFamily.Membership, "UpdateParent", parent.ApiToken, ("parentData", Utilities.SerializeToXml(change))).Text!;
        }
    }

    /// <summary>
    /// Bob's tokens are used against Ada's child in each way that the calls offer. The stored data
    /// is compared before and after, because a refusal in the response alone would not prove that
    /// nothing was written.
    /// </summary>
    [Fact]
    public async Task A_player_cannot_change_the_data_of_another()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        device.Register("bob@example.org", "secret", "Owl");
        ParentLoginInfo ada = device.LoginParent("fox", "secret");
        ParentLoginInfo bob = device.LoginParent("owl", "secret");
        (string fox, string owl) = (ada.ChildList[0].UserID, bob.ChildList[0].UserID);
        device.SetPair(ada.ChildList[0].ApiToken, 2, "secret", "1");
        device.SetPair(ada.ChildList[0].ApiToken, 3, "party", "1-2");
        string dataBefore = ReadAllData();

        string token = bob.ChildList[0].ApiToken;
        string pairs = "<Pairs><Pair><PairKey>party</PairKey><PairValue>stolen</PairValue></Pair></Pairs>";
        Assert.Equal(
            400, device.Call(ServiceFamily.Content, "SetKeyValuePairByUserID", token, ("userId", fox), ("pairId", "3"), ("contentXML", pairs)).StatusCode);
        string keys = "<ArrayOfString><string>party</string></ArrayOfString>";
        Assert.Equal(
            400, device.Call(ServiceFamily.Content, "DelKeyValuePairByKeys", token, ("userId", fox), ("pairId", "3"), ("pairKeys", keys)).StatusCode);
        // Group 2 is closed to other players, while group 3 can be read by them, as the next line
        // shows, but not changed.
        Assert.Equal(400, device.Call(ServiceFamily.Content, "GetKeyValuePairByUserID", token, ("userId", fox), ("pairId", "2")).StatusCode);
        Assert.Contains("1-2", device.Call(ServiceFamily.Content, "GetKeyValuePairByUserID", token, ("userId", fox), ("pairId", "3")).Text);
        // A parent may log in only its own children, and the next line shows that a child's token
        // does not serve as a parent's token.
        Assert.Equal(400, LoginChild(bob.ApiToken, fox).StatusCode);
        Assert.Equal(400, LoginChild(token, bob.UserID).StatusCode);
        Assert.Contains("PROFILE_NOT_OWNED_BY_THIS_OWNER", device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", token, ("userID", fox)).Text);
        // The token is Ada's own and valid here, but the signature covers other text than the
        // parameters. This gives 401, whereas a valid call for foreign data gives 400.
        NetRequest forgedCall = device.Send(
            ServiceFamily.Content, "SetKeyValuePair", ada.ChildList[0].ApiToken, 5, [("pairId", "3"), ("contentXML", pairs)], signedText: "forged");
        Assert.Equal(401, forgedCall.StatusCode);
        UserProfileData publicProfile = device.Request<UserProfileData>(ServiceFamily.Profile, "GetUserProfileByUserID", token, ("userId", fox));
        UserInfo publicInfo = publicProfile.AvatarInfo!.UserInfo!;
        // Another player sees the name, but the parent's ID is empty, and age and balances are
        // null.
        Assert.Equal(
            ("Fox", "", null, null, null),
            (publicInfo.Username, publicInfo.ParentUserID, publicInfo.Age, publicProfile.GameCurrency, publicProfile.CashCurrency));
        // This has to come before the permitted write at the end of the test, which changes the
        // pairs.
        Assert.Equal(dataBefore, ReadAllData());

        // User IDs are accepted in upper case too, so the refusals above are not due to the way an
        // ID is written.
        Assert.Equal(200, LoginChild(bob.ApiToken, owl.ToUpperInvariant()).StatusCode);
        // The parent has its own group of pairs, which its children may write to.
        Assert.Contains(
            "true", device.Call(ServiceFamily.Content, "SetKeyValuePairByUserID", token, ("userId", bob.UserID), ("pairId", "3"), ("contentXML", pairs)).Text);

        // This needs Send instead of Call because the token goes under the parameter name
        // parentApiToken. The child's ID is sent encrypted.
        NetRequest LoginChild(string parentToken, string child)
        {
            string secret = device.Encrypt(child);
            return device.Send(ServiceFamily.Authentication, "LoginChild", parentToken, 77, [("childUserID", secret), ("locale", "en-US")], "parentApiToken");
        }

        // Gives one line for each pair and each child. The isDeleted column is included so that a
        // deletion that only marks a child would show as well.
        string ReadAllData() => string.Join('\n', device.Backend.State.Query(
            $"SELECT user || pairGroup || key || value FROM pair UNION ALL SELECT id || parent || name || isDeleted FROM child",
            static row => row.GetString(0)));
    }

    /// <summary>
    /// Keys are case-sensitive, so b and B are two pairs. Setting b again replaces its value but
    /// keeps its place, which is why the result starts with b=3 although that was written last.
    /// </summary>
    [Fact]
    public async Task Pairs_are_merged_by_key_and_deleted_only_on_request()
    {
        await using Device device = await Device.Start();
        string token = device.LoginGuest(Device.Agreement).ChildList[0].ApiToken;
        Assert.Equal("", device.GetPairs(token, 1));
        device.SetPair(token, 1, "b", "1");
        device.SetPair(token, 1, "a", "2");
        // The quote, the SQL text, the line break, the tab and the angle bracket must all come
        // back unchanged, through both the database and the XML.
        device.SetPair(token, 1, "B", "'); DROP TABLE pair; --\r\n\t<");
        device.SetPair(token, 1, "b", "3");
        // An empty list of pairs must not be taken as a request to clear the group.
        device.Call(ServiceFamily.Content, "SetKeyValuePair", token, ("pairId", "1"), ("contentXML", "<Pairs />"));
        Assert.Equal("b=3 a=2 B='); DROP TABLE pair; --\r\n\t<", device.GetPairs(token, 1));
        // Deleting B must leave b alone, so deletion has to respect case just as writing does.
        device.Call(ServiceFamily.Content, "DelKeyValuePairByKey", token, ("pairId", "1"), ("pairKey", "B"));
        Assert.Equal("b=3 a=2", device.GetPairs(token, 1));
        device.Call(ServiceFamily.Content, "DelKeyValuePair", token, ("pairId", "1"));
        Assert.Equal("", device.GetPairs(token, 1));
    }

    /// <summary>
    /// A second login does not end the first session by itself. The first token stays valid until
    /// the second one is used for a call, here by GetPairs, and only then counts as replaced.
    /// </summary>
    [Fact]
    public async Task The_status_of_a_token_tells_why_it_is_invalid()
    {
        await using Device device = await Device.Start();
        string first = device.LoginGuest(Device.Agreement).ChildList[0].ApiToken;
        device.GetPairs(first, 1);
        string second = device.LoginGuest().ChildList[0].ApiToken;
        Assert.Equal(ApiTokenStatus.TokenValid, StatusOf(first));
        device.GetPairs(second, 1);
        Assert.Equal((ApiTokenStatus.UserLoggedInFromAnotherLocation, ApiTokenStatus.TokenValid), (StatusOf(first), StatusOf(second)));
        device.Call(ServiceFamily.Content, "SetUserLogoff", second);
        // A token that was logged off is still known and counts as expired, whereas "x" was never
        // issued and is not found.
        Assert.Equal((ApiTokenStatus.TokenExpired, ApiTokenStatus.TokenNotFound), (StatusOf(second), StatusOf("x")));

        ApiTokenStatus StatusOf(string token) => device.Request<ApiTokenStatus>(ServiceFamily.Authentication, WebService.IS_VALID_API_TOKEN, token);
    }

    /// <summary>
    /// The child is the only one of its account, so its deletion leaves an empty child list, and
    /// the name fox no longer leads to a login.
    /// </summary>
    [Fact]
    public async Task A_deleted_child_is_removed_with_all_its_data()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        ParentLoginInfo parent = device.LoginParent("fox", "secret");
        string child = parent.ChildList[0].UserID;
        device.SetPair(parent.ChildList[0].ApiToken, 3, "party", "1");
        // Each entry of the list joins ID and name with a comma.
        Assert.Equal([$"{child},Fox"], device.Request<ChildListInfo>(ServiceFamily.Membership, "GetChildList", parent.ApiToken).ChildInfo);
        Assert.Contains("SUCCESS", device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", parent.ApiToken, ("userID", child)).Text);
        // A repeated deletion gets an answer of its own instead of a failure.
        Assert.Contains("ALREADY_DELETED", device.Call(ServiceFamily.RegistrationV3, "DeleteProfile", parent.ApiToken, ("userID", child)).Text);
        NetRequest emptyResponse = device.Call(ServiceFamily.Membership, "GetChildList", parent.ApiToken);
        // Without children the response is still a success, but its text is empty rather than an
        // XML document with an empty list.
        Assert.Equal((200, ""), (emptyResponse.StatusCode, emptyResponse.Text));
        // Counts cannot be negative, so a sum of 0 means that all three tables are empty.
        Assert.Equal(
            0, device.Backend.State.QueryValue<long>($"SELECT (SELECT count(*) FROM pair) + (SELECT count(*) FROM wallet) + (SELECT count(*) FROM inventory)"));
        Assert.Equal("UserNameDoesNotExists", device.LoginParent("fox", "secret").Status.ToString());
    }

    /// <summary>
    /// The sender must neither find the message in its own queue nor be able to delete it by its
    /// ID, while the recipient can do both.
    /// </summary>
    [Fact]
    public async Task Messages_and_answers_belong_to_their_user()
    {
        await using Device device = await Device.Start();
        UserLoginInfo sender = device.LoginGuest(Device.Agreement).ChildList[0];
        UserLoginInfo recipient = device.LoginGuest(Device.Agreement, "two").ChildList[0];
        // The signature covers the values in the order toUser, messageID, data, which is not the
        // order of the parameters: the recipient's ID is followed by "1" and "x".
        NetRequest message = device.Send(
            ServiceFamily.Messaging,
            "SendMessage",
            sender.ApiToken,
            1,
            [("data", "x"), ("messageID", "1"), ("toUser", recipient.UserID)],
            signedText: recipient.UserID + "1x");
        Assert.Contains("true", message.Text);
        Assert.Contains("<UserMessageQueueID>1</UserMessageQueueID>", Queue(recipient));
        Assert.DoesNotContain("MessageID", Queue(sender));
        Assert.Contains("false", Delete(sender));
        // The message must still be there after the sender's attempt, so the "false" above was a
        // real refusal.
        Assert.Contains("Hello", Queue(recipient));
        Assert.Contains("true", Delete(recipient));
        Assert.DoesNotContain("Hello", Queue(recipient));

        device.Call(ServiceFamily.Profile, "SetUserProfileAnswers", sender.ApiToken, ("profileAnswerIDs", "227"));
        device.Call(ServiceFamily.Profile, "SetUserProfileAnswers", sender.ApiToken, ("profileAnswerIDs", "228"));
        // The second call replaces answer 227 with 228 instead of adding to it, so exactly one
        // answer is left.
        Assert.Equal(228, Assert.Single(device.Request<UserAnswerData>(ServiceFamily.Profile, "GetUserAnswers", sender.ApiToken).Answers!).AnswerID);

        string Queue(UserLoginInfo user) =>
            device.Call(ServiceFamily.Messaging, "GetUserMessageQueue", user.ApiToken, ("showOldMessages", "False"), ("showDeletedMessages", "False")).Text!;
        string Delete(UserLoginInfo user) =>
            device.Call(ServiceFamily.Messaging, "SaveMessage", user.ApiToken, ("userMessageQueueID", "1"), ("isNew", "False"), ("isDeleted", "True")).Text!;
    }

    /// <summary>There is only one letter, even if the player logs in often or deletes it.</summary>
    [Fact]
    public async Task The_welcome_letter_arrives_once_on_a_later_day()
    {
        await using Device device = await Device.Start(static content => content.Add(
            "server/WelcomeLetter.xml",
            "<MessageInfo xmlns=\"urn:quillhaven:service\"><MessageTypeID>3</MessageTypeID><MemberMessage>Hello</MemberMessage></MessageInfo>"));
        // 12:00 in Pacific time, by which the days are counted.
        device.Clock.Now = new DateTimeOffset(2026, 6, 10, 19, 0, 0, TimeSpan.Zero);
        // The clock moves on with each call. At 12:00 and at 23:00 it is still the day of the
        // first login, so there is no letter. Two hours later it is 01:00 of the next day, and the
        // letter arrives.
        Assert.Empty(Letters(hours: 0));
        Assert.Empty(Letters(hours: 11));
        MessageInfo letter = Assert.Single(Letters(hours: 2));
        Assert.Equal((3, "Hello"), (letter.MessageTypeID, letter.MemberMessage));
        // A day later the queue holds the same letter with the same ID, not a second one.
        Assert.Equal(letter.UserMessageQueueID, Assert.Single(Letters(hours: 24)).UserMessageQueueID);
        device.Call(
            ServiceFamily.Messaging,
            "SaveMessage",
            device.LoginGuest().ChildList[0].ApiToken,
            ("userMessageQueueID", $"{letter.UserMessageQueueID}"),
            ("isNew", "False"),
            ("isDeleted", "True"));
        Assert.Empty(Letters(hours: 24));
        // This player first logged in while the clock was ahead; the letter must not wait for that future date.
        Assert.Empty(Letters(hours: 240, "other"));
        // The clock goes ten days forward for the first login and ten days back for this one. A
        // first login that lies in the future must count as an earlier day, so the letter is due
        // at once.
        Assert.Single(Letters(hours: -240, "other"));

        // Moves the clock by the given hours, logs the guest in and reads its queue. The shifts
        // add up, so the calls depend on their order. An empty queue can arrive as null, which
        // becomes an empty array.
        MessageInfo[] Letters(int hours, string name = Device.Name)
        {
            device.Clock.Now += TimeSpan.FromHours(hours);
            string token = device.LoginGuest(Device.Agreement, name).ChildList[0].ApiToken;
            ArrayOfMessageInfo queue = device.Request<ArrayOfMessageInfo>(
                ServiceFamily.Messaging, "GetUserMessageQueue", token, ("showOldMessages", "False"), ("showDeletedMessages", "False"));
            return queue.MessageInfo ?? [];
        }
    }

    /// <summary>
    /// An entry in Parts is blocked anywhere in a name, even with dots, underscores or accents
    /// among its letters. An entry in Words must be a whole word, so Grass and Bass1 pass, but
    /// digits around the word do not hide it. In "4$$", the 4 is read as a and each $ as s. Markup
    /// is blocked without any list.
    /// </summary>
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
    public void Blocked_words_are_found_in_disguised_names(string name, NameValidationResult expected) =>
        Assert.Equal(expected, new NameRules { Parts = ["fuck"], Words = ["ass"] }.Check(name));

    /// <summary>
    /// Uses the word lists of the real content, unlike the theory above, so a change to those lists
    /// can make this test fail.
    /// </summary>
    [Fact]
    public void Words_that_the_board_refuses_are_not_allowed_as_names()
    {
        NameRules rules = NameRules.Read(new BackendOptions { ContentFolder = AllContent.Folder });
        Assert.All(["Gipsy", "Little Wetback", "J1gaboo", "Sir Crap"], name => Assert.Equal(NameValidationResult.Blocked, rules.Check(name)));

        // Names of people, pets and the game's own characters must stay allowed.
        string players = File.ReadAllText(Path.Combine(AllContent.Folder, "server", "Players.xml"));
        string characters = File.ReadAllText(Path.Combine(AllContent.BuiltIn, "gamedata", "CharacterStats.asset.xml"));
        // Collects names from three notations: UDN elements, _Name attributes and _Name properties
        // in JSON. Group 1 ends at the next quote or angle bracket.
        string[] allowedNames =
            [.. Regex.Matches(players + characters, "(?:<UDN>|_Name=\"|\"_Name\":\")([^<\"]+)").Select(static found => found.Groups[1].Value)];
        // Guards against a pattern that finds nothing, with which the check below would pass
        // without testing a single name from the files.
        Assert.Contains("Hazel Inkwell", allowedNames);
        // IsBlocked is used instead of Check because only the word lists matter here, not the
        // other rules, such as the length of a name.
        Assert.All(["Fanny", "Lynch", "Cumming", "Nance", "Woofy", "Whitey", "Scunthorpe", "Guest", .. allowedNames], name =>
            Assert.False(rules.IsBlocked(name)));
    }

    /// <summary>
    /// A player links a second account by giving its login data while logged in to the first. An
    /// account that is linked already cannot be linked to a third one.
    /// </summary>
    [Fact]
    public async Task Two_accounts_of_a_player_can_be_linked()
    {
        await using Device device = await Device.Start();
        device.Register("ada@example.org", "secret", "Fox");
        device.Register("ada@example.com", "secret", "Owl");
        device.Register("bob@example.org", "secret", "Elk");
        string fox = device.LoginParent("fox", "secret").ChildList[0].ApiToken;
        Assert.Equal(MembershipUserStatus.InvalidPassword, Link(fox, "owl", "wrong").LoginStatus);
        // The tuple is evaluated from left to right, so the link exists before the login that
        // reports it. UsersLastName carries the email of the linked account.
        Assert.Equal(
            ("ada@example.com", true), (Link(fox, "owl", "secret").UsersLastName, device.LoginParent("fox", "secret").LinkedExternalUserData!.IsAccountLinked));
        // Owl's password is right, but the account was linked to Fox's above, so Elk's attempt is
        // refused.
        Assert.Equal(MembershipUserStatus.ExistingVlxUser, Link(device.LoginParent("elk", "secret").ChildList[0].ApiToken, "owl", "secret").LoginStatus);

        // The login data goes out encrypted, and the response has to be decrypted before it can be
        // read.
        LinkedExternalUserInfo Link(string token, string name, string password) => device.Decrypt<LinkedExternalUserInfo>(device.Call(
            ServiceFamily.AuthenticationV3,
            "LoginLinkedExternalUser",
            token,
            ("externalLoginData", device.Encrypt(new ExternalLoginRequest { UserName = name, Password = password }))));
    }
}
