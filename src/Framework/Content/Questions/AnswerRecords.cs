/*
 * Holds a game's answers as a tree of game, questions and chosen answers;
 * ContentService.SetUserAnswers serialises it by field name, so renaming a field changes the JSON
 * that is sent.
 */
namespace Veltrix.Web;

/// <summary>The player's answers in one game.</summary>
public class UserAnswer
{
    public string? GameId;
    public string? SetID;
    public string? UserID;
    public int TimeTaken;
    public List<UserQuestionAnswer>? UserQuestionAnswers;
}

public class UserQuestionAnswer
{
    public string? QuestionID;
    public int NoOfRights;
    public int Attempts;
    public bool InterventionUsed;
    public int TimeTaken;
    public List<UserAnswerDetail>? Answers;
}

public class UserAnswerDetail
{
    public string? AnswerID;
}

public class UserQuestionAnswerResponse
{
    public string? ID;
}
