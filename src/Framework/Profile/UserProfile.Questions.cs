/*
 * Looks up questions, answers and their pictures in the loaded question data, giving null or a
 * fallback when something is missing.
 */
namespace Veltrix.Profile;

public partial class UserProfile
{
    /// <summary>
    /// Logs an error only if no lists are loaded; an unknown ID returns null silently.
    /// </summary>
    public static ProfileQuestionList? GetQuestionList(int gID)
    {
        if (pQuestionData?.Lists is { } lists)
        {
            return Array.Find(lists, list => list.ID == gID);
        }
        EngineLog.Error("List is Empty");
        return null;
    }

    public static ProfileAnswer? GetAnswer(int gid, int qid, int aid) => GetQuestionList(gid)?.GetQuestion(qid)?.GetAnswer(aid);

    /// <summary>Returns the address of a country's flag, by the ID of the answer.</summary>
    public static string GetCountryURL(SceneObject? avatar, int id) =>
        UserProfileData.FindPicture(ProfileQuestionData.COUNTRY_QUESTIONS, id) ?? UserProfileData.DefaultCountry(avatar);

    /// <summary>
    /// An unknown mood gives an empty address, whereas a country falls back to a default flag.
    /// </summary>
    public static string GetMoodURL(int id) => UserProfileData.FindPicture(UserProfileData.MOOD_QUESTION, id) ?? "";
}
