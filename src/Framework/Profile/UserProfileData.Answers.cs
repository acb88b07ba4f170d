using System.Linq;

namespace Veltrix.Profile;

// What the user has answered, with the pictures of the answers, and the user's groups.
public partial class UserProfileData
{
    internal const int MOOD_QUESTION = 34;

    private const int DEFAULT_MOOD = 288;

    public ProfileUserAnswer? FindQuestionAnswer(int qid) => Array.Find(AnswerData?.Answers ?? [], answer => answer is not null && answer.QuestionID == qid);

    /// <summary>Notes an answer and sends it, unless it was given before.</summary>
    public void SetQuestionAnswer(ProfileUserAnswer sel, ServiceEventHandler callback, object? userData)
    {
        ProfileUserAnswer? given = FindQuestionAnswer(sel.QuestionID);
        if (given is not null && given.AnswerID == sel.AnswerID)
        {
            return;
        }
        if (given is not null)
        {
            given.AnswerID = sel.AnswerID;
        }
        else
        {
            AnswerData ??= new UserAnswerData();
            AnswerData.Answers = [.. AnswerData.Answers ?? [], new ProfileUserAnswer(sel)];
        }
        ProfileService.SetUserProfileAnswers([sel.AnswerID], callback, userData);
    }

    public string GetGenderURL(SceneObject? avatar) => FindOwnPicture(ProfileQuestionData.GENDER_QUESTIONS) ?? DefaultOf(avatar, static properties => properties._DefaultGenderURL);

    public string GetCountryURL(SceneObject? avatar) => FindOwnPicture(ProfileQuestionData.COUNTRY_QUESTIONS) ?? DefaultCountry(avatar);

    public string GetMoodURL() => FindPicture(MOOD_QUESTION, GetMoodAnswerID()) ?? "";

    public int GetMoodAnswerID() => FindQuestionAnswer(MOOD_QUESTION)?.AnswerID ?? DEFAULT_MOOD;

    /// <summary>-1 when the user has not told.</summary>
    public int GetCountryAnswerID() => FindQuestionAnswer(ProfileQuestionData.COUNTRY_QUESTIONS)?.AnswerID ?? -1;

    public bool HasGroup() => Groups is { Length: > 0 };

    public bool InGroup(string id) => Array.Exists(Groups ?? [], group => group.GroupID == id);

    public string GetGroupID(int index) => Groups?.ElementAtOrDefault(index)?.GroupID ?? "";

    /// <summary>Leaves a group here; the server isn't told.</summary>
    public void RemoveGroup(string id)
    {
        int index = Array.FindIndex(Groups ?? [], group => group.GroupID == id);
        if (index >= 0)
        {
            Groups = [.. Groups![..index], .. Groups[(index + 1)..]];
        }
    }

    internal static string? FindPicture(int question, int answer) => UserProfile.GetAnswer(ProfileQuestionData.LIST_ID_STATUS, question, answer)?.ImageURL;

    internal static string DefaultCountry(SceneObject? avatar) => DefaultOf(avatar, static properties => properties._DefaultCountryURL);

    private static string DefaultOf(SceneObject? avatar, Func<AvatarProperties, string> picture) =>
        avatar != null && avatar.TryGet(out AvatarProperties? properties) ? picture(properties) : "";

    private string? FindOwnPicture(int question) => FindQuestionAnswer(question) is { } answer ? FindPicture(question, answer.AnswerID) : null;
}
