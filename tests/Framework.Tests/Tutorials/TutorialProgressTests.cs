/*
 * Checks which key-value pairs a TutorialManager sends and how it uses a pair that was saved
 * earlier. AddTutorial builds a tutorial with the steps A, B and C on an AccountStage; its
 * requests are answered in WaitForResponses, and what it sends is read from stage.Sent. The answer
 * must be set before the tutorial is added.
 */
using Veltrix.Tutorials;

namespace Framework.Tests.Tutorials;

/// <summary>Tests which progress of a tutorial is saved by the services.</summary>
public sealed class TutorialProgressTests : IDisposable
{
    private readonly AccountStage stage = new();

    /// <summary>
    /// The stage is a field initialiser and so exists before this body runs and assigns the keys to
    /// their pair data IDs.
    /// </summary>
    public TutorialProgressTests() => PairDataConfig.pInstance._PairDataIDs = [new() { _ID = 1, _Keys = ["Global"] }, new() { _ID = 4, _Keys = ["Tutorial"] }];

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("2", false, "C")]
    [InlineData("7", false, "A")]
    [InlineData("-1", false, "A")]
    [InlineData("2", true, "A")]
    public void A_tutorial_continues_from_the_saved_step_unless_it_has_started(string savedStep, bool isPlayedAtOnce, string expected)
    {
        stage.Services.Responses["GetKeyValuePair"] = _ => $"<Pairs><Pair><PairKey>Feeding</PairKey><PairValue>{savedStep}</PairValue></Pair></Pairs>";
        TutorialManager tutorial = AddTutorial();
        if (isPlayedAtOnce)
        {
            // Playing before the answer arrives begins at A, and the late step 2 must not move a
            // tutorial that is already running.
            tutorial.PlayTutorial();
        }
        Assert.False(tutorial.pIsReady);
        stage.WaitForResponses();
        Assert.True(tutorial.pIsReady && tutorial.Get<ObjectStatus>()!.pIsReady);
        Assert.Equal(expected, tutorial.GetStepName());
        tutorial.PlayTutorial();
        tutorial.StartNextTutorial();
        stage.WaitForResponses();
        // Starting from A, the next step is B with index 1, whose _SaveProgress sends the 1.
        // Starting from C, no step follows and nothing is sent.
        Assert.Equal(expected == "A" ? ["Feeding=1"] : [], stage.Sent);
    }

    [Fact]
    public void A_tutorial_counts_as_done_after_its_maximum_number_of_showings()
    {
        UserState.Init();
        stage.WaitForResponses();
        List<bool> completions = [];
        // Each round adds a new tutorial, so the number of showings can't live in the object; it
        // is carried on under "Times" from 1 to 3.
        for (int i = 0; i < 3; i++)
        {
            TutorialManager tutorial = AddTutorial();
            tutorial._MaxTimesToBeShown = 3;
            tutorial._RecordIdxName = "Times";
            stage.WaitForResponses();
            tutorial.PlayTutorial();
            tutorial.OnGenericInfoBoxExit();
            stage.WaitForResponses();
            // The variable still refers to the tutorial; == reports null because closing the info
            // box has destroyed it.
            Assert.True(tutorial == null);
            completions.Add(UserState.TutorialComplete("Feeding"));
        }
        Assert.Equal([false, false, true], completions);
        Assert.Equal(["Feeding=1", "Times=1", "Times=2", "Times=3"], stage.Sent.Order());
        Assert.True(AddTutorial() == null);
    }

    private static TutorialManager AddTutorial()
    {
        // Activating the owner comes last, so that the tutorial finds its key and steps when it
        // starts.
        var owner = new SceneObject("Lesson") { IsActive = false };
        owner.Add<ObjectStatus>();
        TutorialManager tutorial = owner.Add<TutorialManager>();
        tutorial._TutorialDBRes = "";
        tutorial._TutIndexKeyName = "Feeding";
        tutorial._TutSteps = [new TutorialStep { _Name = "A" }, new TutorialStep { _Name = "B", _SaveProgress = true }, new TutorialStep { _Name = "C" }];
        owner.IsActive = true;
        return tutorial;
    }
}
