/*
 * Plays tutorials on a small shop screen and in the scene, and checks what their steps change and
 * what ends them. The constructor builds the widgets; Start creates a TutorialManager with the
 * given steps, records the names of started steps and plays the first. Time passes only through
 * Step on the stage's game, which Wait and Blinks call repeatedly, so these helpers also move the
 * tutorial on. Click hands a click straight to the screen's event receiver.
 */
using Framework.Tests.Ui;
using Veltrix.Sounds;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Framework.Tests.Tutorials;

public sealed class StepTests : IDisposable
{
    private readonly UiStage stage = new();
    private readonly List<string?> startedSteps = [];
    private readonly RecordingScreen shop;
    private readonly UIWidget buyButton;
    private readonly UIWidget sellButton;
    private readonly UIWidget look;

    public StepTests()
    {
        UIWidget panel = null!;
        // Buy lies inside Panel, while Panel, Sell and Look are direct children of the screen. The
        // tests depend on this order and nesting: "Panel/Buy" is a path, and "2" counts the direct
        // children from zero, which gives Look.
        shop = stage.AddScreen<RecordingScreen>("Shop", screen =>
        {
            panel = stage.AddWidget<UIWidget>("Panel", new Rect(0f, 0f, 100f, 100f), screen.Transform);
            stage.AddWidget<UIWidget>("Buy", new Rect(0f, 0f, 50f, 50f), panel.Transform);
            stage.AddWidget<UIWidget>("Sell", new Rect(200f, 0f, 50f, 50f), screen.Transform);
            stage.AddWidget<UIWidget>("Look", new Rect(300f, 0f, 50f, 50f), screen.Transform);
        });
        (buyButton, sellButton, look) = (shop.FindWidget("Buy")!, shop.FindWidget("Sell")!, shop.FindWidget("Look")!);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Follows one step from its start to its end and into the next. The first step leaves Sell as
    /// the widget to click, and its end interfaces then enable the screen except for Buy. Names
    /// that match nothing are mixed in, since they must not keep the rest from being applied.
    /// </summary>
    [Fact]
    public void A_step_changes_screens_only_while_it_runs()
    {
        // An interface's own action comes before those of its items: everything on the screen is
        // disabled first, then Sell is enabled and blinks. With _MenuInterface the item "2" hides
        // Look by its index, whereas the name "Sell" has no effect there, so Sell stays visible.
        // The unknown type after "Shop/" doesn't prevent this.
        TutorialManager tutorial = Start(
            new TutorialStep
            {
                _Name = "Sell",
                _Interfaces =
                [
                    new TutorialInterface { _Interface = "Nowhere", _Action = TutorialActions.DISABLE },
                    new TutorialInterface
                    {
                        _Interface = "Shop/RecordingScreen",
                        _Action = TutorialActions.DISABLE_ALL_ITEMS,
                        _Items = [Item("Sell", TutorialActions.ENABLE), Item("Sell", TutorialActions.BLINK_ON), Item("Panel/None", TutorialActions.ENABLE)],
                    },
                    new TutorialInterface
                    {
                        _Interface = "Shop/NoSuchType",
                        _MenuInterface = true,
                        _Items = [Item("2", TutorialActions.INVISIBLE), Item("Sell", TutorialActions.INVISIBLE)],
                    },
                ],
                _StepEndInterfaces = [new TutorialInterface
                {
                    _Interface = "Shop",
                    _Action = TutorialActions.ENABLE_ALL_ITEMS,
                    _Items = [Item("Panel/Buy", TutorialActions.DISABLE)],
                }],
                _StepDetails = new TutorialStepDetails
                {
                    _StepType = TutorialStepTypes.STEP_TYPE_UI_CLICK,
                    _WaitForClickableUi = [new ClickableUiProperties { _WaitForClickableUi = "Shop", _WaitForClickableUiItem = "Sell" }],
                },
            },
            new TutorialStep
            {
                _Name = "Look",
                _Interfaces = [new TutorialInterface { _Interface = "Shop", _Items = [Item("Look", TutorialActions.BLINK_ON)] }],
            });
        // The widget is enabled behind the tutorial's back. One frame later it is disabled again,
        // so a running step keeps enforcing its state.
        look.pState = WidgetState.INTERACTIVE;
        stage.Game.Step(0.1f);
        Assert.Equal((WidgetState.DISABLED, WidgetState.INTERACTIVE), (look.pState, sellButton.pState));
        Assert.Equal((false, true), (look.pVisible, sellButton.pVisible));
        Assert.True(Blinks(sellButton));

        // Look isn't the widget that the step waits for, so this click leaves the tutorial where
        // it is.
        Click(look);
        Assert.Equal("Sell", tutorial.GetStepName());
        Click(sellButton);
        Assert.Equal(["Sell", "Look"], startedSteps);
        Assert.Equal((WidgetState.INTERACTIVE, WidgetState.DISABLED), (look.pState, buyButton.pState));
        Assert.False(Blinks(sellButton));
        // A blink may stop in its invisible phase, so ending it has to bring the alpha back to 1.
        Assert.Equal(1f, sellButton.Get<ElementGroup>()!.Alpha);
        Assert.True(Blinks(look));

        // Clicks that belong to a finished step have no effect.
        Click(sellButton);
        Assert.Equal("Look", tutorial.GetStepName());
        // Destroying the tutorial in the middle of a step must end the blinking too, although no
        // next step does it.
        EngineObject.Destroy(tutorial.Owner);
        stage.Game.Step(0.1f);
        Assert.False(Blinks(look));
        Assert.Equal(1f, look.Get<ElementGroup>()!.Alpha);
    }

    /// <summary>
    /// The step has no end interfaces, so the buttons come back through the clean-up of the
    /// destroyed tutorial. That has to work both before and after the speech has ended.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Destroying_a_tutorial_enables_its_buttons_again(bool hasSpeechEnded)
    {
        TutorialManager tutorial = Start(new TutorialStep
        {
            _DisableBoardButtons = true,
            _WaitForUserEvent = true,
            _Interfaces = [new TutorialInterface { _Interface = "Shop", _Action = TutorialActions.DISABLE_ALL_ITEMS }],
        });
        Assert.Equal(WidgetState.DISABLED, sellButton.pState);
        if (hasSpeechEnded)
        {
            tutorial.OnSnEvent(new SoundEvent { mType = SoundEventType.END });
        }
        EngineObject.Destroy(tutorial.Owner);
        stage.Game.Step(0.1f);
        Assert.Equal(WidgetState.INTERACTIVE, sellButton.pState);
    }

    /// <summary>Hidden widgets become visible when they stop blinking. A screen stays hidden, since there may be other reasons for that.</summary>
    [Fact]
    public void Stopping_a_blink_does_not_show_a_hidden_screen()
    {
        shop.pVisible = sellButton.pVisible = false;
        Start(new TutorialStep
        {
            _Interfaces = [new TutorialInterface
            {
                _Interface = "Shop",
                _Action = TutorialActions.BLINK_OFF,
                _Items = [Item("Sell", TutorialActions.BLINK_OFF)],
            }],
        });
        Assert.Equal((false, true), (shop.pVisible, sellButton.pVisible));
    }

    [Fact]
    public void A_step_can_enable_objects_that_it_disabled()
    {
        SceneObject[] trees = [new SceneObject("Oak"), new SceneObject("Elm"), new SceneObject { Tag = "Tree" }];
        TutorialManager tutorial = Start(
            new TutorialStep
            {
                _GameObjectControls = [new TutorialGameObject
                {
                    // "Nothing" matches no object and is passed over, so Elm after it is still
                    // disabled. The third tree has no name and is found by its tag.
                    _GameObjectNames = "Oak, Nothing,Elm",
                    _GameObjectTags = "Tree",
                    _Action = TutorialGameObjectActions.DISABLE,
                }],
                _StepEndGameObjectControls = [new TutorialGameObject { _GameObjectNames = "Oak,Elm", _Action = TutorialGameObjectActions.ENABLE }],
            },
            new TutorialStep());
        Assert.Equal([false, false, false], trees.Select(static tree => tree.IsActive));
        tutorial.StartNextTutorial();
        // The end controls reach Oak and Elm although both are inactive by then. The tagged tree
        // isn't named there and stays disabled.
        Assert.Equal([true, true, false], trees.Select(static tree => tree.IsActive));
    }

    /// <summary>
    /// The same step carries the conditions of all types, and the one that belongs to its type
    /// decides. Up to 2.9 seconds none is met: the time is short of 3, the objects are 4 apart, the
    /// message has the wrong case and the handler reports 3 of 5. Then each is met.
    /// </summary>
    [Theory]
    [InlineData(TutorialStepTypes.STEP_TYPE_TIMED_STEP)]
    [InlineData(TutorialStepTypes.STEP_TYPE_PROXIMITY_CHECK)]
    [InlineData(TutorialStepTypes.STEP_TYPE_ASYNC)]
    [InlineData(TutorialStepTypes.STEP_TYPE_CUSTOM)]
    [InlineData((TutorialStepTypes)9)]
    public void A_step_ends_when_its_condition_is_met(TutorialStepTypes type)
    {
        var nearObject = new SceneObject("Near") { Transform = { Position = new Vector3(5f, 0f, 0f) } };
        _ = new SceneObject("Far") { Transform = { Position = new Vector3(1f, 0f, 0f) } };
        var stepHandler = new FakeStepHandler();
        TutorialManager tutorial = Start(
            new TutorialStep
            {
                _Name = "Waiting",
                _StepDetails = new TutorialStepDetails
                {
                    _StepType = type,
                    _StepTimeSeconds = 3f,
                    _ProximityItem1 = "Near",
                    _ProximityItem2 = "Far",
                    _ProximityDistance = 2f,
                    _AsyncMessageString = "Ready",
                    _CustomHandler = stepHandler,
                },
            },
            new TutorialStep { _Name = "Next" });
        // An idle interval of 2 seconds runs out within the first wait, so the timed case also
        // shows that this doesn't postpone the end at 3 seconds.
        tutorial._IdleRepeatInterval = 2f;
        tutorial.StartTutorialStep();
        tutorial.TutorialManagerAsyncMessage("ready");
        Wait(2.9f);
        Assert.Equal("Waiting", tutorial.GetStepName());
        // The objects are now exactly 2 apart, which equals _ProximityDistance and counts as near.
        nearObject.Transform.Position = new Vector3(3f, 0f, 0f);
        stepHandler.Completed = 5f;
        tutorial.TutorialManagerAsyncMessage("Ready");
        Wait(0.2f);
        // A step of an unknown type doesn't end by itself; other code has to continue the tutorial.
        Assert.Equal(Enum.IsDefined(type) ? "Next" : "Waiting", tutorial.GetStepName());
    }

    private static TutorialItem Item(string name, TutorialActions action) => new() { _Button = name, _Action = action };

    private TutorialManager Start(params TutorialStep[] steps)
    {
        // The manager is added to an inactive object, so that its steps and the event handler are
        // in place before it starts; otherwise the first step's name could be missed.
        var owner = new SceneObject("Lesson") { IsActive = false };
        TutorialManager tutorial = owner.Add<TutorialManager>();
        tutorial._TutorialDBRes = "";
        tutorial._TutSteps = steps;
        tutorial._StepStartedEvent += (_, name) => startedSteps.Add(name);
        owner.IsActive = true;
        tutorial.PlayTutorial();
        return tutorial;
    }

    private void Click(UIWidget widget) => shop.pEventReceiver.TriggerOnClick(widget, new PointerEvent());

    /// <summary>Whether a widget becomes both visible and invisible within a second.</summary>
    private bool Blinks(UIWidget widget)
    {
        // Collects the different alpha values of 11 frames, 1.1 seconds in total. A steady widget
        // gives one value and a blinking one gives two; a widget without an ElementGroup counts as
        // 1.
        HashSet<float> seen = [];
        for (int i = 0; i < 11; i++)
        {
            stage.Game.Step(0.1f);
            seen.Add(widget.TryGet(out ElementGroup? group) ? group.Alpha : 1f);
        }
        return seen.Count == 2;
    }

    private void Wait(float seconds)
    {
        // The margin of 0.01 absorbs the rounding of the summed tenths, so 2.9 seconds are 29
        // frames and not 30.
        for (float elapsed = 0f; elapsed < seconds - 0.01f; elapsed += 0.1f)
        {
            stage.Game.Step(0.1f);
        }
    }

    /// <summary>
    /// Reports 3 of 5 parts done, which keeps a custom step waiting until a test sets Completed to
    /// 5.
    /// </summary>
    private sealed class FakeStepHandler : CustomStepHandlerInterface
    {
        public float Completed { get; set; } = 3f;

        public override TutorialStepProgress GetTutorialStepProgress() => new(Completed, 5f);
    }
}
