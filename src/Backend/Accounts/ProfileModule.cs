/*
 * Registers the web methods for user information, friend codes, profiles and the profile's
 * questions. GetProfile gathers a profile from the tables of several other classes and adds the
 * answers stored here. The questions come from a server table that AddTo reads once; GetQuestions
 * filters them, and SetAnswers uses them to check the submitted ids. Only the chosen answer ids
 * are stored, with the question each one belongs to.
 */
using System.Globalization;
using Backend.Content;
using Backend.Friends;
using Backend.Services;
using Backend.State;
using Veltrix.Profile;

namespace Backend.Accounts;

/// <summary>Returns user profiles, and stores the answers to the profile's questions.</summary>
internal sealed class ProfileModule : IServiceModule
{
    /// <summary>
    /// Empty until AddTo has read the table. Without questions, SetAnswers would refuse every id.
    /// </summary>
    private ProfileQuestionData questions = new();

    public void AddTo(ServiceRoutes routes)
    {
        // These tables belong to other classes, but profiles read friends, balances and avatars
        // from them, so they must exist before the first request.
        Friendships.CreateTables(routes.State);
        Ledger.CreateTables(routes.State);
        Points.CreateTables(routes.State);
        AvatarModule.CreateTables(routes.State);
        routes.State.Upgrade(
            "profiles",
            $"""
            CREATE TABLE profileAnswer (
                user TEXT NOT NULL, question INTEGER NOT NULL, answer INTEGER NOT NULL,
                PRIMARY KEY (user, question)) WITHOUT ROWID
            """);
        questions = ServerTable.Read<ProfileQuestionData>(routes.Options, "ProfileQuestions");

        routes.Add(new WebMethod(ServiceFamily.Authentication, "GetUserInfoByApiToken", AuthenticationKind.Token, static call =>
            ServiceResponse.Xml(UserRecords.GetFullInfo(call.State, call.User!.Value, call.Clock.GetUtcNow()))));
        // The code is looked up among the children only, so a parent's id finds no row and gets
        // empty text.
        routes.Add(new WebMethod(ServiceFamily.Content, "GetFriendCode", AuthenticationKind.Token, static call =>
            ServiceResponse.Xml(call.State.QueryValue<string>($"SELECT friendCode FROM child WHERE id = {call.GetOwnUser("userId").ToString()}") ?? "")));
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetUserProfile", AuthenticationKind.Token, static call =>
            ServiceResponse.Xml(GetProfile(call, call.User!.Value))));
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetUserProfileByUserID", AuthenticationKind.Token, static call =>
        {
            Guid user = call.GetUser("userId");
            // The caller's own profile needs no lookup. Any other id must be known, or the
            // response has no body.
            return user == call.User || AccountAccess.IsKnown(call.State, user) ? ServiceResponse.Xml(GetProfile(call, user)) : new ServiceResponse();
        }));
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetQuestions", AuthenticationKind.Token, call =>
            ServiceResponse.Xml(GetQuestions(call.GetFlag("activeOnly")))));
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetUserAnswers", AuthenticationKind.Token, static call =>
            ServiceResponse.Xml(GetAnswers(call.State, call.User!.Value))));
        routes.Add(new WebMethod(ServiceFamily.Profile, "SetUserProfileAnswers", AuthenticationKind.Token, SetAnswers));
    }

    private static UserProfileData GetProfile(WebCall call, Guid user)
    {
        // Only the family may see a player's money.
        (int Coins, int Gems)? wallet = AccountAccess.AreOneFamily(call.State, call.User!.Value, user) ? Ledger.GetBalance(call.State, user) : null;
        // Outside the family, wallet is null, so both currencies are null as well and not 0. The
        // other values are filled in for every viewer.
        return new UserProfileData
        {
            ID = user.ToString(),
            AvatarInfo = AvatarModule.GetDisplayData(call, user),
            AnswerData = GetAnswers(call.State, user),
            GameCurrency = wallet?.Coins,
            CashCurrency = wallet?.Gems,
            BuddyCount = Friendships.GetFriendIds(call.State, user).Count,
        };
    }

    /// <summary>
    /// The table's key allows one answer per question, so no question appears twice. The query sets
    /// no order.
    /// </summary>
    private static UserAnswerData GetAnswers(StateStore state, Guid user) => new()
    {
        UserID = user.ToString(),
        Answers = [.. state.Query(
            $"SELECT question, answer FROM profileAnswer WHERE user = {user.ToString()}",
            static row => new ProfileUserAnswer(row.GetInt32(0), row.GetInt32(1)))],
    };

    /// <summary>
    /// Builds new lists, because the loaded ones are shared by all calls and must not lose
    /// questions to a filter. IsActive is text: only exactly "true" counts as active, not "True" or
    /// a missing value. A list keeps its place even if no question in it is left.
    /// </summary>
    private ProfileQuestionData GetQuestions(bool isActiveOnly) => new()
    {
        Lists = [.. (questions.Lists ?? []).Select(list => new ProfileQuestionList
        {
            ID = list.ID,
            Name = list.Name,
            ImageURL = list.ImageURL,
            Questions = [.. (list.Questions ?? []).Where(question => !isActiveOnly || question.IsActive == "true")],
        })],
    };

    private ServiceResponse SetAnswers(WebCall call)
    {
        // Flattens lists, questions and answers into one array, so that an answer can be found by
        // its id alone. Inactive questions are included.
        ProfileAnswer[] allAnswers =
            [.. (questions.Lists ?? []).SelectMany(static list => list.Questions ?? []).SelectMany(static question => question.Answers ?? [])];
        // Empty entries are skipped: "12,,15" gives 12 and 15, and an empty text stores nothing
        // and still returns true.
        foreach (string text in call.Get("profileAnswerIDs").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            // Text that is no number and a number that no answer has are refused alike.
            if (!int.TryParse(text, CultureInfo.InvariantCulture, out int id) || Array.Find(allAnswers, answer => answer.ID == id) is not { } answer)
            {
                throw new BadRequestException("no question has this answer");
            }
            // The question's id comes from the loaded table, not from the request. A later answer
            // to a question replaces the earlier one: if 12 and 13 both belong to question 4,
            // "12,13" leaves only 13.
            call.State.Execute($"INSERT OR REPLACE INTO profileAnswer VALUES ({call.User!.Value.ToString()}, {answer.QuestionID}, {answer.ID})");
        }
        return ServiceResponse.Xml(true);
    }
}
