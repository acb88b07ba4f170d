/*
 * Collects the player's answers and sends them to the question service. The record is created when
 * it is first used, and a question's entry with its first answer or intervention. SetResult sends
 * the whole record but keeps it; after ResetResult the next use starts a new one.
 */
namespace Veltrix.Web;

public partial class TavrelContentManager
{
    private UserAnswer? mUserAnswer;

    /// <summary>The player's answers so far.</summary>
    public UserAnswer pUserAnswer
    {
        // The IDs are copied only at creation, so SetID and UserID stay null if this is used
        // before the questions are there.
        get => mUserAnswer ??= new UserAnswer { GameId = pSelectedGameID, SetID = mQuestionResponse?.SetID, UserID = mQuestionResponse?.UserID };
        set => mUserAnswer = value;
    }

    public void SetAnswer(string questionID, string answerID, bool rightAnswer)
    {
        UserQuestionAnswer answer = GetUserQuestionAnswer(questionID);
        // An empty ID records no choice and no attempt, but can still count as right below.
        if (answerID.Length > 0)
        {
            (answer.Answers ??= []).Add(new UserAnswerDetail { AnswerID = answerID });
            answer.Attempts++;
        }
        if (rightAnswer)
        {
            answer.NoOfRights++;
        }
    }

    /// <summary>Notes that the player got help with a question.</summary>
    public void SetIntervention(string questionID) => GetUserQuestionAnswer(questionID).InterventionUsed = true;

    public UserQuestionAnswer GetUserQuestionAnswer(string questionID)
    {
        List<UserQuestionAnswer> answers = pUserAnswer.UserQuestionAnswers ??= [];
        if (answers.Find(entry => entry.QuestionID == questionID) is { } existingAnswer)
        {
            return existingAnswer;
        }
        var answer = new UserQuestionAnswer { QuestionID = questionID };
        answers.Add(answer);
        return answer;
    }

    public void SetResult(ServiceEventHandler eventHandler, object? userData)
    {
        // The caller's handler and data travel as user data, because the request itself calls this
        // class's handler.
        ContentService.SetUserAnswers(pUserAnswer, ServiceEventHandler, new ServiceRequest { _EventDelegate = eventHandler, _UserData = userData });
        if (pUserAnswer.UserQuestionAnswers is null)
        {
            VlxDebug.LogError("Set results : Question Id is null", 10);
        }
    }

    public void ResetResult() => mUserAnswer = null;
}
