using System.Globalization;
using Backend.Content;
using Backend.Friends;
using Backend.Services;
using Backend.State;
using Veltrix.Profile;

namespace Backend.Accounts;

/// <summary>Tells who users are, and keeps what they answer to the profile's questions.</summary>
internal sealed class ProfileModule : IServiceModule
{
    private ProfileQuestionData questions = new();

    public void AddTo(ServiceRoutes routes)
    {
        Friendships.Prepare(routes.State);
        Ledger.Prepare(routes.State);
        Points.Prepare(routes.State);
        AvatarModule.Prepare(routes.State);
        routes.State.Upgrade("profiles", $"CREATE TABLE profileAnswer (user TEXT NOT NULL, question INTEGER NOT NULL, answer INTEGER NOT NULL, PRIMARY KEY (user, question)) WITHOUT ROWID");
        questions = ServerTable.Read<ProfileQuestionData>(routes.Options, "ProfileQuestions");

        routes.Add(new WebMethod(ServiceFamily.Authentication, "GetUserInfoByApiToken", static call => WebAnswer.Xml(UserRecords.Of(call.State, call.User!.Value, call.Clock.GetUtcNow()))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "GetFriendCode", static call =>
            WebAnswer.Xml(call.State.Value<string>($"SELECT friendCode FROM child WHERE id = {call.GetOwnUser("userId").ToString()}") ?? "")) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetUserProfile", static call => WebAnswer.Xml(ProfileOf(call, call.User!.Value))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetUserProfileByUserID", static call =>
        {
            Guid user = call.GetUser("userId");
            return user == call.User || AccountAccess.IsKnown(call.State, user) ? WebAnswer.Xml(ProfileOf(call, user)) : new WebAnswer();
        }) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetQuestions", call => WebAnswer.Xml(ChooseQuestions(call.GetFlag("activeOnly")))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Profile, "GetUserAnswers", static call => WebAnswer.Xml(AnswersOf(call.State, call.User!.Value))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Profile, "SetUserProfileAnswers", SetAnswers) { Demands = Proof.Token });
    }

    private static UserProfileData ProfileOf(WebCall call, Guid user)
    {
        // What somebody has in the wallet is the family's own business.
        (int Coins, int Gems)? wallet = AccountAccess.AreOneFamily(call.State, call.User!.Value, user) ? Ledger.Balance(call.State, user) : null;
        return new UserProfileData
        {
            ID = user.ToString(),
            AvatarInfo = AvatarModule.DisplayOf(call, user),
            AnswerData = AnswersOf(call.State, user),
            GameCurrency = wallet?.Coins,
            CashCurrency = wallet?.Gems,
            BuddyCount = Friendships.FriendsOf(call.State, user).Count,
        };
    }

    private static UserAnswerData AnswersOf(StateStore state, Guid user) => new()
    {
        UserID = user.ToString(),
        Answers = [.. state.Query(
            $"SELECT question, answer FROM profileAnswer WHERE user = {user.ToString()}",
            static row => new ProfileUserAnswer(row.GetInt32(0), row.GetInt32(1)))],
    };

    private ProfileQuestionData ChooseQuestions(bool isActiveOnly) => new()
    {
        Lists = [.. (questions.Lists ?? []).Select(list => new ProfileQuestionList
        {
            ID = list.ID,
            Name = list.Name,
            ImageURL = list.ImageURL,
            Questions = [.. (list.Questions ?? []).Where(question => !isActiveOnly || question.IsActive == "true")],
        })],
    };

    private WebAnswer SetAnswers(WebCall call)
    {
        ProfileAnswer[] known = [.. (questions.Lists ?? []).SelectMany(static list => list.Questions ?? []).SelectMany(static question => question.Answers ?? [])];
        foreach (string text in call.Get("profileAnswerIDs").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!int.TryParse(text, CultureInfo.InvariantCulture, out int id) || Array.Find(known, answer => answer.ID == id) is not { } answer)
            {
                throw new BadCallException("an answer that no question has");
            }
            call.State.Execute($"INSERT OR REPLACE INTO profileAnswer VALUES ({call.User!.Value.ToString()}, {answer.QuestionID}, {answer.ID})");
        }
        return WebAnswer.Xml(true);
    }
}
