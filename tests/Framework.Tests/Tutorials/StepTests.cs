using Framework.Tests.Ui;
using Veltrix.Sounds;
using Veltrix.Tutorials;
using Veltrix.Ui;

namespace Framework.Tests.Tutorials;

public sealed class StepTests : IDisposable
{
    private readonly UiStage stage = new();
    private readonly List<string?> begun = [];
    private readonly WatchingScreen shop;
    private readonly UIWidget buy;
    private readonly UIWidget sell;
    private readonly UIWidget look;

    public StepTests()
    {
        UIWidget panel = null!;
        shop = stage.AddScreen<WatchingScreen>("Shop", screen =>
        {
            panel = stage.AddWidget<UIWidget>("Panel", new Rect(0f, 0f, 100f, 100f), screen.Transform);
            stage.AddWidget<UIWidget>("Buy", new Rect(0f, 0f, 50f, 50f), panel.Transform);
            stage.AddWidget<UIWidget>("Sell", new Rect(200f, 0f, 50f, 50f), screen.Transform);
            stage.AddWidget<UIWidget>("Look", new Rect(300f, 0f, 50f, 50f), screen.Transform);
        });
        (buy, sell, look) = (shop.FindWidget("Buy")!, shop.FindWidget("Sell")!, shop.FindWidget("Look")!);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Screens_obey_a_step_as_long_as_it_runs()
    {
        TutorialManager lesson = Start(
            new TutorialStep
            {
                _Name = "Sell",
                _Interfaces =
                [
                    new TutorialInterface { _Interface = "Nowhere", _Action = TutorialActions.DISABLE },
                    new TutorialInterface { _Interface = "Shop/WatchingScreen", _Action = TutorialActions.DISABLE_ALL_ITEMS, _Items = [Item("Sell", TutorialActions.ENABLE), Item("Sell", TutorialActions.BLINK_ON), Item("Panel/None", TutorialActions.ENABLE)] },
                    new TutorialInterface { _Interface = "Shop/NoSuchType", _MenuInterface = true, _Items = [Item("2", TutorialActions.INVISIBLE), Item("Sell", TutorialActions.INVISIBLE)] },
                ],
                _StepEndInterfaces = [new TutorialInterface { _Interface = "Shop", _Action = TutorialActions.ENABLE_ALL_ITEMS, _Items = [Item("Panel/Buy", TutorialActions.DISABLE)] }],
                _StepDetails = new TutorialStepDetails { _StepType = TutorialStepTypes.STEP_TYPE_UI_CLICK, _WaitForClickableUi = [new ClickableUiProperties { _WaitForClickableUi = "Shop", _WaitForClickableUiItem = "Sell" }] },
            },
            new TutorialStep { _Name = "Look", _Interfaces = [new TutorialInterface { _Interface = "Shop", _Items = [Item("Look", TutorialActions.BLINK_ON)] }] });
        look.pState = WidgetState.INTERACTIVE;
        stage.Game.Step(0.1f);
        Assert.Equal((WidgetState.DISABLED, WidgetState.INTERACTIVE), (look.pState, sell.pState));
        Assert.Equal((false, true), (look.pVisible, sell.pVisible));
        Assert.True(Blinks(sell));

        Click(look);
        Assert.Equal("Sell", lesson.GetStepName());
        Click(sell);
        Assert.Equal(["Sell", "Look"], begun);
        Assert.Equal((WidgetState.INTERACTIVE, WidgetState.DISABLED), (look.pState, buy.pState));
        Assert.False(Blinks(sell));
        Assert.Equal(1f, sell.Get<GroupAlpha>()!.Alpha);
        Assert.True(Blinks(look));

        // Clicks of a step that is over lead nowhere.
        Click(sell);
        Assert.Equal("Look", lesson.GetStepName());
        EngineObject.Destroy(lesson.Owner);
        stage.Game.Step(0.1f);
        Assert.False(Blinks(look));
        Assert.Equal(1f, look.Get<GroupAlpha>()!.Alpha);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lesson_that_is_taken_away_leaves_no_dead_buttons(bool hasSpoken)
    {
        TutorialManager lesson = Start(new TutorialStep { _DisableBoardButtons = true, _WaitForUserEvent = true, _Interfaces = [new TutorialInterface { _Interface = "Shop", _Action = TutorialActions.DISABLE_ALL_ITEMS }] });
        Assert.Equal(WidgetState.DISABLED, sell.pState);
        if (hasSpoken)
        {
            lesson.OnSnEvent(new SoundEvent { mType = SoundEventType.END });
        }
        EngineObject.Destroy(lesson.Owner);
        stage.Game.Step(0.1f);
        Assert.Equal(WidgetState.INTERACTIVE, sell.pState);
    }

    /// <summary>Hidden widgets are seen when they no longer blink; a screen may be hidden for other reasons.</summary>
    [Fact]
    public void A_hidden_screen_does_not_appear_when_it_is_not_to_blink()
    {
        shop.pVisible = sell.pVisible = false;
        Start(new TutorialStep { _Interfaces = [new TutorialInterface { _Interface = "Shop", _Action = TutorialActions.BLINK_OFF, _Items = [Item("Sell", TutorialActions.BLINK_OFF)] }] });
        Assert.Equal((false, true), (shop.pVisible, sell.pVisible));
    }

    [Fact]
    public void An_object_that_a_step_has_switched_off_is_found_at_its_end()
    {
        SceneObject[] trees = [new SceneObject("Oak"), new SceneObject("Elm"), new SceneObject { Tag = "Tree" }];
        TutorialManager lesson = Start(
            new TutorialStep
            {
                _GameObjectControls = [new TutorialGameObject { _GameObjectNames = "Oak, Nothing,Elm", _GameObjectTags = "Tree", _Action = TutorialGameObjectActions.DISABLE }],
                _StepEndGameObjectControls = [new TutorialGameObject { _GameObjectNames = "Oak,Elm", _Action = TutorialGameObjectActions.ENABLE }],
            },
            new TutorialStep());
        Assert.Equal([false, false, false], trees.Select(static tree => tree.IsActive));
        lesson.StartNextTutorial();
        Assert.Equal([true, true, false], trees.Select(static tree => tree.IsActive));
    }

    [Theory]
    [InlineData(TutorialStepTypes.STEP_TYPE_TIMED_STEP)]
    [InlineData(TutorialStepTypes.STEP_TYPE_PROXIMITY_CHECK)]
    [InlineData(TutorialStepTypes.STEP_TYPE_ASYNC)]
    [InlineData(TutorialStepTypes.STEP_TYPE_CUSTOM)]
    [InlineData((TutorialStepTypes)9)]
    public void A_step_ends_when_what_it_waits_for_has_happened(TutorialStepTypes type)
    {
        var near = new SceneObject("Near") { Transform = { Position = new Vector3(5f, 0f, 0f) } };
        _ = new SceneObject("Far") { Transform = { Position = new Vector3(1f, 0f, 0f) } };
        var judge = new Judge();
        TutorialManager lesson = Start(
            new TutorialStep
            {
                _Name = "Waiting",
                _StepDetails = new TutorialStepDetails { _StepType = type, _StepTimeSeconds = 3f, _ProximityItem1 = "Near", _ProximityItem2 = "Far", _ProximityDistance = 2f, _AsyncMessageString = "Ready", _CustomHandler = judge },
            },
            new TutorialStep { _Name = "Next" });
        lesson._IdleRepeatInterval = 2f;
        lesson.StartTutorialStep();
        lesson.TutorialManagerAsyncMessage("ready");
        Wait(2.9f);
        Assert.Equal("Waiting", lesson.GetStepName());
        near.Transform.Position = new Vector3(3f, 0f, 0f);
        judge.Completed = 5f;
        lesson.TutorialManagerAsyncMessage("Ready");
        Wait(0.2f);
        // An unknown kind waits for nothing but somebody who leads on.
        Assert.Equal(Enum.IsDefined(type) ? "Next" : "Waiting", lesson.GetStepName());
    }

    private static TutorialItem Item(string name, TutorialActions action) => new() { _Button = name, _Action = action };

    private TutorialManager Start(params TutorialStep[] steps)
    {
        var owner = new SceneObject("Lesson") { IsActive = false };
        TutorialManager lesson = owner.Add<TutorialManager>();
        lesson._TutorialDBRes = "";
        lesson._TutSteps = steps;
        lesson._StepStartedEvent += (_, name) => begun.Add(name);
        owner.IsActive = true;
        lesson.PlayTutorial();
        return lesson;
    }

    private void Click(UIWidget widget) => shop.pEventReceiver.TriggerOnClick(widget, new PointerEvent());

    /// <summary>Whether a widget is seen and unseen within a second.</summary>
    private bool Blinks(UIWidget widget)
    {
        HashSet<float> seen = [];
        for (int i = 0; i < 11; i++)
        {
            stage.Game.Step(0.1f);
            seen.Add(widget.TryGet(out GroupAlpha? group) ? group.Alpha : 1f);
        }
        return seen.Count == 2;
    }

    private void Wait(float seconds)
    {
        for (float passed = 0f; passed < seconds - 0.01f; passed += 0.1f)
        {
            stage.Game.Step(0.1f);
        }
    }

    private sealed class Judge : CustomStepHandlerInterface
    {
        public float Completed { get; set; } = 3f;

        public override TutorialStepProgress GetTutorialStepProgress() => new(Completed, 5f);
    }
}
