using System.Linq;
using Veltrix.Content;

namespace Brindlemoor.Workbench;

/// <summary>One question of a lesson: what is shown, the possible answers, and how many of them are right.</summary>
internal sealed record QuestionStep(Question_Old Question, string Text, List<Answer_Old> Choices, Predicate<Answer_Old> IsRight, int RightChoices = 1)
{
    /// <summary>Returns all questions of a lesson, whatever its kind.</summary>
    public static IEnumerable<QuestionStep> GetAll(ContentManager lesson)
    {
        List<Question_Old> questions = [];
        while (lesson.GetQuestion(lesson._ImageSize[0], lesson._ActorName[0]) is { } question)
        {
            questions.Add(question);
        }
        return lesson._ContentType switch
        {
            ContentBase.ContentTypes.MCOneToOne => questions.Select(question => CreateMatchStep(question, questions)),
            ContentBase.ContentTypes.Seq => questions.SelectMany(question => CreateGapSteps(question, questions)),
            _ => questions.Select(static question => new QuestionStep(
                question,
                question._Text ?? "",
                question._Answers,
                static answer => answer._IsCorrect,
                question._Answers.Count(static answer => answer._IsCorrect))),
        };
    }

    /// <summary>Returns a question whose choices are the answers of all questions.</summary>
    private static QuestionStep CreateMatchStep(Question_Old question, List<Question_Old> all)
    {
        List<Answer_Old> choices = [.. all.SelectMany(static other => other._Answers)];
        choices.Shuffle();
        return new QuestionStep(question, question._Text ?? "", choices, answer => answer._ID == question._ID);
    }

    /// <summary>Returns a question for each gap in a row. The choices are the missing parts of all rows.</summary>
    private static IEnumerable<QuestionStep> CreateGapSteps(Question_Old question, List<Question_Old> all)
    {
        List<SequenceAnswer> row = [.. question._Answers.Cast<SequenceAnswer>()];
        List<Answer_Old> missing = [.. all.SelectMany(static other => other._Answers).Where(IsGap).DistinctBy(static answer => answer._Text)];
        for (int i = 0; i < row.Count; i++)
        {
            int gap = i;
            if (IsGap(row[gap]))
            {
                string text = string.Join(' ', row.Select((slot, index) => index < gap || !IsGap(slot) ? slot._Text : DescribeGap(slot)));
                yield return new QuestionStep(question, text, missing, answer => answer._Text == row[gap]._Text);
            }
        }
    }

    private static string DescribeGap(SequenceAnswer slot) => slot._DisplayType == SequenceAnswer.DisplayType.HINT ? $"({slot._Text})" : "_";

    private static bool IsGap(Answer_Old slot) => slot is SequenceAnswer { _DisplayType: not SequenceAnswer.DisplayType.DISPLAY };
}
