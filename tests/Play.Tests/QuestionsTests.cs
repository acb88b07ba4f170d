/*
 * Plays lessons on the Questions page of the Workbench scene and checks the page's report, the
 * stored results and how often a lesson calls back. Open loads the page and taps a lesson; Choices
 * and Report then read the page's current state, so they need the page to exist. The first two
 * tests act as a player would, while the last two call Init on a lesson directly to test a failed
 * and a repeated load.
 */
using Brindlemoor.Workbench;
using Veltrix.Content;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Quiz rounds, from the content server's files to the results that are stored on the server.</summary>
public sealed class QuestionsTests : IDisposable
{
    /// <summary>
    /// The test framework creates an instance of the class for each test case, so no case sees the
    /// results stored by another.
    /// </summary>
    private readonly GameRun run = new();

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("Names", "animals.names", 5)]
    [InlineData("Groups", "animals.groups", 9)]
    [InlineData("Homes", "animals.homes", 5)]
    [InlineData("Spelling", "words.spelling", 6)]
    public void A_round_is_played_and_reported(string lesson, string skill, int answerCount)
    {
        Open(lesson);
        run.WaitUntil(() => Choices().Any());
        run.SaveScreenshot("questions " + lesson);
        // Taps one choice after another until the right ones are found.
        for (int tap = 0; tap < 100 && Choices().Any(); tap++)
        {
            // The choices are looked up again for each tap, so one that is no longer interactive
            // is passed over and the next takes its place. The limit of 100 taps ends the loop if
            // some choice stays interactive.
            run.Hand.Tap(Choices().First());
            run.Hand.Wait(0.1f);
        }
        run.SaveScreenshot("questions end " + lesson);
        run.WaitUntil(() => CountResults(skill, 1) == answerCount);
        // Wrong taps count as answers too: with 5 right and 2 wrong ones the text is "5 of 7
        // answers were right."
        Assert.Equal($"{answerCount} of {answerCount + CountResults(skill, 0)} answers were right.", Report);
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_lesson_without_questions_shows_its_values()
    {
        Open("Race");
        run.WaitUntil(() => Finder.OfType<QuestionsPage>()!._Question.pText.Length > 0);
        run.SaveScreenshot("questions Race");
        Assert.Equal("rounds: 3\nspeed: 1.5\nplace: the old mill\njudge: Owl\nracers: Fox, Frog", Finder.OfType<QuestionsPage>()!._Question.pText);
    }

    [Fact]
    public void A_lesson_that_fails_to_load_has_no_questions()
    {
        Open("Names");
        run.WaitUntil(() => Choices().Any());
        ContentManager lesson = Finder.OfType<QuestionsPage>()!._Lessons[0];
        lesson._ContentInfo._File = "Nowhere.xml";
        int calls = 0;
        // Loads the lesson a second time, now from a file that does not exist. The callback must
        // still come, or whoever waits for the lesson would wait forever.
        lesson.Init(() => calls++);
        run.WaitUntil(() => calls > 0);
        Assert.Null(lesson.pContentBase);
        Assert.Null(lesson.GetQuestion("170x170", "Host"));
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_lesson_requested_again_while_it_loads_calls_back_once()
    {
        LaunchSettings.Set(LaunchSettings.Page, "Questions");
        run.Game.Scenes.Load("Workbench");
        // The page itself is still loading the lesson's pictures at this moment.
        run.WaitUntil(static () => Finder.OfType<QuestionsPage>() != null && Report.Contains("fetched", StringComparison.Ordinal));
        ContentManager lesson = Finder.OfType<QuestionsPage>()!._Lessons[1];
        List<ContentBase?> loadedLessons = [];
        lesson.Init(() => loadedLessons.Add(lesson.pContentBase));
        lesson.Init(() => loadedLessons.Add(lesson.pContentBase));
        run.WaitUntil(() => lesson.pCM != null);
        // The lesson has started to take shape but has not called back yet, so the third Init
        // below still falls into the same load.
        Assert.Empty(loadedLessons);
        lesson.Init(() => loadedLessons.Add(lesson.pContentBase));
        run.WaitUntil(() => loadedLessons.Count > 0);
        // Leaves time for surplus callbacks, which would add entries to the list and make
        // Assert.Single fail.
        run.Hand.Wait(1f);
        Assert.Equal(3, Assert.IsType<MCManyToMany>(Assert.Single(loadedLessons)).pGroupList.Length);
    }

    /// <summary>
    /// The sum over no rows is null in SQL. COALESCE makes it 0, so the tests can ask before the
    /// first result has arrived.
    /// </summary>
    private long CountResults(string skill, int status) =>
        run.Backend.State.QueryValue<long>($"SELECT COALESCE(SUM(questions), 0) FROM lessonResult WHERE skill = {skill} AND status = {status}");

    private static string Report => Finder.OfType<QuestionsPage>()!._Report.pText;

    private static IEnumerable<UIWidget> Choices() =>
        Finder.OfType<QuestionsPage>()!._Answers.pChildWidgets.Where(widget => widget.pState == WidgetState.INTERACTIVE);

    private void Open(string lesson)
    {
        LaunchSettings.Set(LaunchSettings.Page, "Questions");
        run.Game.Scenes.Load("Workbench");
        // The page shows choices before a lesson is tapped, so this wait also works for a lesson
        // that has none itself.
        run.WaitUntil(() => Finder.OfType<QuestionsPage>() != null && Choices().Any());
        run.Tap(lesson);
    }
}
