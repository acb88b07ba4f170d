/*
 * Runs FUEManager in a game process with small guides and checks which sub-steps it shows, when it
 * records a step as completed and when it reports the end. Start creates the manager, and the pair
 * data passed to UserState tells it which steps the player already knows. Event callbacks write
 * names to the events list, so the list shows the order in which sub-steps appeared, with "end"
 * for the whole guide.
 */
using Veltrix.FirstUse;
using Veltrix.Ui;

namespace Framework.Tests.FirstUse;

public sealed class FUEManagerTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(FUEManager).Assembly);
    private readonly List<string> events = [];

    public void Dispose() => process.Dispose();

    [Fact]
    public void Each_step_is_shown_once_but_one_without_an_ID_every_time()
    {
        Start(
            new FUEStep { _Id = "Known", _SubStep = [CreateSubStep("known")] },
            new FUEStep
            {
                _Id = "New",
                _SubStep = [new FUESubStep(), new FUESubStep { _AutoComplete = true, _StepEvent = CreateEvent("passing") }, CreateSubStep("new")],
            },
            new FUEStep { _Id = "Empty" },
            new FUEStep { _SubStep = [CreateSubStep("always")] });
        // Nothing is shown until the player's pair data has arrived, so there is no step to
        // complete yet.
        Assert.False(FUEManager.OnStepComplete());
        process.Advance(0.1f, 3);
        Assert.Empty(events);

        // "Known" is skipped. In "New" the sub-step without content and the one that completes
        // itself are passed in turn, and "new" then waits for OnStepComplete.
        UserState.PairDataEventHandler(new PairData { pPairList = [new Pair { PairKey = "Known", PairValue = "1" }] }, null);
        process.Advance(0.1f, 3);
        Assert.Equal(["passing", "new"], events);
        Assert.False(UserState.TutorialComplete("New"));

        // A second manager must not take over: the calls below still advance the first one's
        // steps.
        new SceneObject("Another").Add<FUEManager>();
        process.Advance(0.1f);
        // Completing the last sub-step records "New", records "Empty" without showing anything,
        // and goes on to the step without an ID.
        Assert.True(FUEManager.OnStepComplete());
        Assert.Equal(["passing", "new", "always"], events);
        Assert.True(UserState.TutorialComplete("New") && UserState.TutorialComplete("Empty"));
        Assert.False(FUEManager.pIsComplete);

        Assert.True(FUEManager.OnStepComplete());
        Assert.Equal("end", events[^1]);
        Assert.True(FUEManager.pIsComplete);
        Assert.False(FUEManager.OnStepComplete());
        process.Advance(0.1f);
        Assert.Null(FUEManager.pInstance);

        // On the next start only the step without an ID is left.
        events.Clear();
        Start(new FUEStep { _Id = "New", _SubStep = [CreateSubStep("new")] }, new FUEStep { _SubStep = [CreateSubStep("always")] });
        process.Advance(0.1f, 3);
        Assert.Equal(["always"], events);
    }

    [Fact]
    public void Nothing_is_shown_when_all_steps_are_completed()
    {
        UIWidget widget = SceneObject.NewElement("Button").Add<UIWidget>();
        UserState.PairDataEventHandler(new PairData { pPairList = [new Pair { PairKey = "Known", PairValue = "1" }] }, null);
        Start(new FUEStep { _Id = "Known", _SubStep = [new FUESubStep { _WidgetActions = [new HudAction { _ItemName = "Button" }] }] });
        process.Advance(0.1f, 2);
        Assert.Equal(["end"], events);
        // The widget would be disabled if the completed step's actions were applied.
        Assert.Equal(WidgetState.INTERACTIVE, widget.pState);
    }

    [Fact]
    public void A_callback_that_completes_the_step_ends_only_its_own_sub_step()
    {
        UserState.PairDataEventHandler(new PairData { pPairList = [] }, null);
        var completingEvent = new BoundEvent();
        // This sub-step is completed twice, by its own callback and by _AutoComplete. Only one of
        // them may count, or "second" would be passed and "third" shown.
        completingEvent.Add(static () => FUEManager.OnStepComplete());
        UIWidget widget = SceneObject.NewElement("Button").Add<UIWidget>();
        FUESubStep second = CreateSubStep("second");
        // No widget is called "Missing"; the action for it must not keep "Button" from being
        // disabled.
        second._WidgetActions = [new HudAction { _ItemName = "Button" }, new HudAction { _ItemName = "Missing" }];
        Start(new FUEStep { _Id = "Step", _SubStep = [new FUESubStep { _AutoComplete = true, _StepEvent = completingEvent }, second, CreateSubStep("third")] });
        process.Advance(0.1f, 3);
        Assert.Equal(["second"], events);
        Assert.Equal(WidgetState.DISABLED, widget.pState);
    }

    [Fact]
    public void A_step_begins_at_its_first_sub_step_after_one_was_completed_elsewhere()
    {
        UserState.PairDataEventHandler(new PairData { pPairList = [] }, null);
        Start(
            new FUEStep { _Id = "First", _SubStep = [new FUESubStep(), CreateSubStep("first")] },
            new FUEStep { _Id = "Second", _SubStep = [CreateSubStep("second")] });
        process.Advance(0.1f, 2);
        UserState.AddTutorial("First");
        // "First" was waiting at its second sub-step. If that position were kept, "Second", which
        // has just one, would show nothing.
        FUEManager.pInstance!.StartStep();
        Assert.Equal(["first", "second"], events);
    }

    private void Start(params FUEStep[] steps)
    {
        FUEManager manager = new SceneObject("Guide").Add<FUEManager>();
        // The steps are assigned after Add, so the manager can't read them before a later frame.
        manager._FUESteps = steps;
        manager.pOnFUEComplete += () => events.Add("end");
    }

    /// <summary>
    /// Without _AutoComplete the sub-step stays current until OnStepComplete is called.
    /// </summary>
    private FUESubStep CreateSubStep(string name) => new() { _StepEvent = CreateEvent(name) };

    private BoundEvent CreateEvent(string name)
    {
        var boundEvent = new BoundEvent();
        boundEvent.Add(() => events.Add(name));
        return boundEvent;
    }
}
