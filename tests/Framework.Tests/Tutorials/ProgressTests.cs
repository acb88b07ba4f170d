/*
 * Plays a three-step TutorialManager on an AccountStage and compares the key-value pairs that
 * reach the services, collected in stage.Sent. Make builds the lesson, Settle lets pending
 * requests finish, and the lesson isn't ready before that. One test starts from a kept step, the
 * other counts showings up to a maximum.
 */
using Veltrix.Tutorials;

namespace Framework.Tests.Tutorials;

/// <summary>What is kept of a lesson at the services.</summary>
public sealed class ProgressTests : IDisposable
{
    private readonly AccountStage stage = new();

    public ProgressTests() => PairDataConfig.pInstance._PairDataIDs = [new() { _ID = 1, _Keys = ["Global"] }, new() { _ID = 4, _Keys = ["Tutorial"] }];

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("2", false, "C")]
    [InlineData("7", false, "A")]
    [InlineData("-1", false, "A")]
    [InlineData("2", true, "A")]
    public void A_lesson_goes_on_from_the_kept_step_unless_it_has_begun(string kept, bool isPlayedAtOnce, string expected)
    {
        // The kept value is a step index from zero, so 2 means C. The values 7 and -1 lie outside
        // the three steps and lead back to A.
        stage.Services.Answers["GetKeyValuePair"] = _ => $"<Pairs><Pair><PairKey>Feeding</PairKey><PairValue>{kept}</PairValue></Pair></Pairs>";
        TutorialManager lesson = Make();
        if (isPlayedAtOnce)
        {
            lesson.PlayTutorial();
        }
        Assert.False(lesson.pIsReady);
        stage.Settle();
        Assert.True(lesson.pIsReady && lesson.Get<ObjectStatus>()!.pIsReady);
        Assert.Equal(expected, lesson.GetStepName());
        lesson.PlayTutorial();
        lesson.StartNextTutorial();
        stage.Settle();
        // From A the lesson moves on to B, which has index 1 and _SaveProgress, so 1 is sent.
        // After C there is no step left to keep.
        Assert.Equal(expected == "A" ? ["Feeding=1"] : [], stage.Sent);
    }

    [Fact]
    public void A_lesson_that_was_shown_often_enough_counts_as_done()
    {
        UserState.Init();
        stage.Settle();
        List<bool> done = [];
        for (int i = 0; i < 3; i++)
        {
            TutorialManager lesson = Make();
            lesson._MaxTimesToBeShown = 3;
            lesson._RecordIdxName = "Times";
            stage.Settle();
            lesson.PlayTutorial();
            lesson.OnGenericInfoBoxExit();
            stage.Settle();
            Assert.True(lesson == null);
            done.Add(UserState.TutorialComplete("Feeding"));
        }
        // The sent pairs are sorted before they are compared, so their order isn't tested; that
        // the third showing completes the lesson is seen here.
        Assert.Equal([false, false, true], done);
        Assert.Equal(["Feeding=1", "Times=1", "Times=2", "Times=3"], stage.Sent.Order());
        // A completed lesson is destroyed as soon as Make activates it, which == reports as null.
        Assert.True(Make() == null);
    }

    private static TutorialManager Make()
    {
        // The owner stays inactive until the fields are set, so the manager doesn't start with
        // half of them.
        var owner = new SceneObject("Lesson") { IsActive = false };
        owner.Add<ObjectStatus>();
        TutorialManager lesson = owner.Add<TutorialManager>();
        lesson._TutorialDBRes = "";
        lesson._TutIndexKeyName = "Feeding";
        lesson._TutSteps = [new TutorialStep { _Name = "A" }, new TutorialStep { _Name = "B", _SaveProgress = true }, new TutorialStep { _Name = "C" }];
        owner.IsActive = true;
        return lesson;
    }
}
