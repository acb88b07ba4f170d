using Veltrix.Content;

namespace Framework.Tests.Content;

/// <summary>When a lesson is mastered, and what the services hear of a round.</summary>
public sealed class RoundTests : IDisposable
{
    private static readonly ContentRK Reading = new(1, "reading", 5, 3);

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ContentManager).Assembly);
    private readonly FakeServices services = new();
    private readonly ContentInterface lesson = new();

    public RoundTests()
    {
        services.Answers["SetLessonStatus"] = static _ => "<boolean>true</boolean>";
        ContentLessonData.pTargetMasteryPercentage = 70;
    }

    public void Dispose()
    {
        process.Dispose();
        services.Dispose();
    }

    [Theory]
    [InlineData(7, 3, true)]
    [InlineData(2, 1, false)]
    [InlineData(0, 0, false)]
    public void Enough_right_answers_master_a_lesson(int right, int wrong, bool isMastered)
    {
        lesson.SetResultSuccess(Reading);
        lesson.BeginRound();
        Repeat(right, () => lesson.SetResultSuccess(Reading));
        Assert.False(lesson.EndRound(false));
        Repeat(wrong, () => lesson.SetResultFailure(Reading));
        lesson.SetResultFailure(null);
        Assert.Equal(isMastered, lesson.EndRound(true));
        Assert.Equal((isMastered, isMastered), (lesson.GetLessonCompleted(), ContentLessonData.pCurMastered));
    }

    [Fact]
    public void The_services_hear_of_each_skill_once()
    {
        lesson.BeginRound();
        lesson.SetResultSuccess(Reading);
        lesson.SetResultSuccess(new ContentRK(2, "reading", 5, 3));
        lesson.SetResultSuccess(new ContentRK(1, "reading", 5, 4));
        lesson.SetResultFailure(Reading);
        lesson.EndRound(true);
        FakeServices.Settle(process);
        LessonData sent = Utilities.DeserializeFromXml<LessonData>(Assert.Single(services.Calls)["contentXML"])!;
        Assert.Equal([(0, 5, 3, 1), (1, 5, 3, 2), (1, 5, 4, 1)], sent.Lesson.Select(result => (result.Status, result.Level, result.SubLevelId, result.NumQuestions)));
    }

    [Fact]
    public void A_lesson_that_was_only_shown_is_mastered_and_not_reported()
    {
        lesson.BeginRound();
        lesson.SetResultFailure(Reading);
        lesson.SetResultExposed(Reading);
        Assert.True(lesson.EndRound(true));
        FakeServices.Settle(process);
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
