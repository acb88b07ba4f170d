/*
 * Looks up and changes the user's answers, finds the pictures for them and handles the user's
 * groups. A picture is found by going from the question to the user's answer and from there to the
 * ImageURL of that answer. Gender and country fall back to the avatar's default picture, mood to a
 * default answer. Adding an answer or removing a group puts a new array in place of the old one,
 * so code still holding the old array doesn't see the change.
 */
using System.Linq;

namespace Veltrix.Profile;

// The user's answers, the pictures for them, and the user's groups.
public partial class UserProfileData
{
    internal const int MOOD_QUESTION = 34;

    private const int DEFAULT_MOOD = 288;

    /// <summary>
    /// A missing list counts as empty and null entries are skipped; the first match wins.
    /// </summary>
    public ProfileUserAnswer? FindQuestionAnswer(int qid) => Array.Find(AnswerData?.Answers ?? [], answer => answer is not null && answer.QuestionID == qid);

    /// <summary>Stores an answer and sends it, unless the user has already given the same one.</summary>
    public void SetQuestionAnswer(ProfileUserAnswer sel, ServiceEventHandler callback, object? userData)
    {
        ProfileUserAnswer? existingAnswer = FindQuestionAnswer(sel.QuestionID);
        if (existingAnswer is not null && existingAnswer.AnswerID == sel.AnswerID)
        {
            // The callback isn't called in this case, since nothing is sent.
            return;
        }
        if (existingAnswer is not null)
        {
            // Changing the entry in place keeps a single answer for the question.
            existingAnswer.AnswerID = sel.AnswerID;
        }
        else
        {
            AnswerData ??= new UserAnswerData();
            // Stores a copy, so that later changes to the caller's object don't reach the profile.
            AnswerData.Answers = [.. AnswerData.Answers ?? [], new ProfileUserAnswer(sel)];
        }
        // The local answer has already changed when the reply comes.
        ProfileService.SetUserProfileAnswers([sel.AnswerID], callback, userData);
    }

    /// <summary>
    /// The default is also used if the user's answer has no picture.
    /// </summary>
    public string GetGenderURL(SceneObject? avatar) =>
        FindOwnPicture(ProfileQuestionData.GENDER_QUESTIONS) ?? GetDefaultURL(avatar, static properties => properties._DefaultGenderURL);

    public string GetCountryURL(SceneObject? avatar) => FindOwnPicture(ProfileQuestionData.COUNTRY_QUESTIONS) ?? DefaultCountry(avatar);

    public string GetMoodURL() => FindPicture(MOOD_QUESTION, GetMoodAnswerID()) ?? "";

    /// <summary>
    /// Without an answer this gives 288, so GetMoodURL then looks for the picture of answer 288.
    /// </summary>
    public int GetMoodAnswerID() => FindQuestionAnswer(MOOD_QUESTION)?.AnswerID ?? DEFAULT_MOOD;

    /// <summary>Returns -1 if the user hasn't answered.</summary>
    public int GetCountryAnswerID() => FindQuestionAnswer(ProfileQuestionData.COUNTRY_QUESTIONS)?.AnswerID ?? -1;

    public bool HasGroup() => Groups is { Length: > 0 };

    public bool InGroup(string id) => Array.Exists(Groups ?? [], group => group.GroupID == id);

    /// <summary>
    /// A negative or too large index gives an empty string.
    /// </summary>
    public string GetGroupID(int index) => Groups?.ElementAtOrDefault(index)?.GroupID ?? "";

    /// <summary>Removes a group locally, without informing the server.</summary>
    public void RemoveGroup(string id)
    {
        int index = Array.FindIndex(Groups ?? [], group => group.GroupID == id);
        if (index >= 0)
        {
            // With groups A, B and C and index 1, this joins A and C.
            Groups = [.. Groups![..index], .. Groups[(index + 1)..]];
        }
    }

    internal static string? FindPicture(int question, int answer) => UserProfile.GetAnswer(ProfileQuestionData.LIST_ID_STATUS, question, answer)?.ImageURL;

    internal static string DefaultCountry(SceneObject? avatar) => GetDefaultURL(avatar, static properties => properties._DefaultCountryURL);

    private static string GetDefaultURL(SceneObject? avatar, Func<AvatarProperties, string> picture) =>
        avatar != null && avatar.TryGet(out AvatarProperties? properties) ? picture(properties) : "";

    private string? FindOwnPicture(int question) => FindQuestionAnswer(question) is { } answer ? FindPicture(question, answer.AnswerID) : null;
}
