using System.Linq;
using Veltrix.Content;

namespace Brindlemoor.Workbench;

/// <summary>One thing to find out in a lesson: what is shown, what can be chosen, and how often a choice is right.</summary>
internal sealed record QuestionStep(Question_Old Shown, string Text, List<Answer_Old> Choices, Predicate<Answer_Old> IsRight, int RightChoices = 1)
{
    /// <summary>Takes all questions of a lesson whatever its kind.</summary>
    public static IEnumerable<QuestionStep> TakeAll(ContentManager lesson)
    {
        List<Question_Old> questions = [];
        while (lesson.GetQuestion(lesson._ImageSize[0], lesson._ActorName[0]) is { } question)
        {
            questions.Add(question);
        }
        return lesson._ContentType switch
        {
            ContentBase.ContentTypes.MCOneToOne => questions.Select(question => Match(question, questions)),
            ContentBase.ContentTypes.Seq => questions.SelectMany(question => Complete(question, questions)),
            _ => questions.Select(static question => new QuestionStep(question, question._Text ?? "", question._Answers, static answer => answer._IsCorrect, question._Answers.Count(static answer => answer._IsCorrect))),
        };
    }

    /// <summary>The partners of all questions are there to choose from.</summary>
    private static QuestionStep Match(Question_Old question, List<Question_Old> all)
    {
        List<Answer_Old> partners = [.. all.SelectMany(static other => other._Answers)];
        partners.Shuffle();
        return new QuestionStep(question, question._Text ?? "", partners, answer => answer._ID == question._ID);
    }

    /// <summary>Fills the gaps of a row one after another, out of what is missing anywhere.</summary>
    private static IEnumerable<QuestionStep> Complete(Question_Old question, List<Question_Old> all)
    {
        List<SequenceAnswer> row = [.. question._Answers.Cast<SequenceAnswer>()];
        List<Answer_Old> missing = [.. all.SelectMany(static other => other._Answers).Where(IsGap).DistinctBy(static answer => answer._Text)];
        for (int i = 0; i < row.Count; i++)
        {
            int gap = i;
            if (IsGap(row[gap]))
            {
                string text = string.Join(' ', row.Select((slot, place) => place < gap || !IsGap(slot) ? slot._Text : slot._DisplayType == SequenceAnswer.DisplayType.HINT ? $"({slot._Text})" : "_"));
                yield return new QuestionStep(question, text, missing, answer => answer._Text == row[gap]._Text);
            }
        }
    }

    private static bool IsGap(Answer_Old slot) => slot is SequenceAnswer { _DisplayType: not SequenceAnswer.DisplayType.DISPLAY };
}
