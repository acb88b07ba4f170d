/*
 * Plays rounds through ContentInterface by recording successes, failures and exposures between
 * BeginRound and EndRound, then checks the mastery result and the request that FakeServices
 * received. The target percentage and the mastered flag are static in ContentLessonData, so the
 * constructor sets the target for each test. Requests are answered only while the process runs, so
 * tests that look at them call WaitForResponses first.
 */
using Veltrix.Content;

namespace Framework.Tests.Content;

/// <summary>Tests when a lesson is mastered, and what a round reports to the services.</summary>
public sealed class RoundTests : IDisposable
{
    private static readonly ContentRK ReadingSkill = new(1, "reading", 5, 3);

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ContentManager).Assembly);
    private readonly FakeServices services = new();
    private readonly ContentInterface lesson = new();

    public RoundTests()
    {
        services.Responses["SetLessonStatus"] = static _ => "<boolean>true</boolean>";
        ContentLessonData.pTargetMasteryPercentage = 70;
    }

    public void Dispose()
    {
        process.Dispose();
        services.Dispose();
    }

    /// <summary>
    /// The target of 70 percent is inclusive: 7 of 10 is enough, 2 of 3 is about 67 percent and is
    /// not. A round without results is not mastered.
    /// </summary>
    [Theory]
    [InlineData(7, 3, true)]
    [InlineData(2, 1, false)]
    [InlineData(0, 0, false)]
    public void Enough_right_answers_master_a_lesson(int right, int wrong, bool isMastered)
    {
        // Recorded before the round begins, so it must not count; otherwise 3 of 4 would master
        // the second case.
        lesson.SetResultSuccess(ReadingSkill);
        lesson.BeginRound();
        Repeat(right, () => lesson.SetResultSuccess(ReadingSkill));
        // Passing false does not finish the round: the failures that follow still lower the
        // result.
        Assert.False(lesson.EndRound(false));
        Repeat(wrong, () => lesson.SetResultFailure(ReadingSkill));
        // A failure without a skill is ignored. Counted, it would turn 7 of 10 into 7 of 11, below
        // the target.
        lesson.SetResultFailure(null);
        Assert.Equal(isMastered, lesson.EndRound(true));
        Assert.Equal((isMastered, isMastered), (lesson.GetLessonCompleted(), ContentLessonData.pCurMastered));
    }

    [Fact]
    public void Each_skill_is_reported_once()
    {
        lesson.BeginRound();
        lesson.SetResultSuccess(ReadingSkill);
        lesson.SetResultSuccess(new ContentRK(2, "reading", 5, 3));
        lesson.SetResultSuccess(new ContentRK(1, "reading", 5, 4));
        lesson.SetResultFailure(ReadingSkill);
        lesson.EndRound(true);
        FakeServices.WaitForResponses(process);
        LessonData sent = Utilities.DeserializeFromXml<LessonData>(Assert.Single(services.Calls)["contentXML"])!;
        // Results are grouped by status, level and sublevel, not by content ID: items 1 and 2 at
        // sublevel 3 merge into one entry with 2 questions. The failure, status 0, stays a
        // separate entry.
        Assert.Equal(
            [(0, 5, 3, 1), (1, 5, 3, 2), (1, 5, 4, 1)],
            sent.Lesson.Select(result => (result.Status, result.Level, result.SubLevelId, result.NumQuestions)));
    }

    [Fact]
    public void A_lesson_that_was_only_shown_is_mastered_and_not_reported()
    {
        lesson.BeginRound();
        lesson.SetResultFailure(ReadingSkill);
        // The exposure prevails over the failure recorded just before it for the same skill.
        lesson.SetResultExposed(ReadingSkill);
        Assert.True(lesson.EndRound(true));
        FakeServices.WaitForResponses(process);
        Assert.Empty(services.Calls);
    }

    private static void Repeat(int count, Action action)
    {
        for (int i = 0; i < count; i++)
        {
            action();
        }
    }
}
