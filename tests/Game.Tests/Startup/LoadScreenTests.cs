/*
 * Checks two halves of loading: which picture LoadScreenData picks next, and what UILoading shows
 * while tasks run. CreateStageWithLoadScreens serves the list below and waits until it is read;
 * AddLoadScreen builds the screen by hand, without a template. The turn of the pictures is kept in
 * the game's store under the user's ID, which lets the tests set it beforehand. Tests of the
 * screen alone use a plain LaunchStage.
 */
using Veltrix.Ui;

namespace Game.Tests.Startup;

public sealed class LoadScreenTests
{
    /// <summary>
    /// Without a scene the turn is A, B, C: the Partner picture does not suit this player. The
    /// places still count it, so A is 0, B is 1 and C is 3. Child is for ages 6 to 9 and is not
    /// shown here either.
    /// </summary>
    private const string LoadScreens = """
        <LoadScreenData>
          <LoadScreen><Name>A</Name></LoadScreen>
          <LoadScreen><Name>B</Name><Tag>Battle</Tag></LoadScreen>
          <LoadScreen><Name>Partner</Name><Partner>Guild</Partner></LoadScreen>
          <LoadScreen><Name>C</Name><Tag>Battle</Tag><Area X="10" Y="20" Width="30" Height="40">http://page.test/</Area></LoadScreen>
          <PriorityLoadScreen Frequency="2" EnterScene="Gameplay">
            <LoadScreen><Name>Child</Name><Age min="6" max="9"/></LoadScreen>
            <LoadScreen><Name>Boss</Name></LoadScreen>
          </PriorityLoadScreen>
        </LoadScreenData>
        """;

    /// <summary>
    /// The stored text pairs a tag with the place last shown. "Any;1;" means that B was last, so C
    /// follows. A place outside the list, such as 9 or -7, or a text with a part missing starts
    /// again at A.
    /// </summary>
    [Theory]
    [InlineData("", "A B C A")]
    [InlineData("Any;1;Battle;0;", "C A B C")]
    [InlineData("Any;9;", "A B C A")]
    [InlineData("Any;1;Battle", "A B C A")]
    [InlineData("Any;-7;", "A B C A")]
    public void Load_screens_continue_in_turn_after_a_restart(string stored, string expected)
    {
        using LaunchStage stage = CreateStageWithLoadScreens();
        string key = "LoadScreen3.0_" + UserInfo.pInstance!.UserID;
        stage.Game.Store.SetText(key, stored);
        Assert.Equal(expected, string.Join(' ', Enumerable.Range(0, 4).Select(_ => LoadScreenData.GetLoadScreen(false)!.Name)));
        // After four pictures the store holds the place of the last one: 0 if that was A,
        // otherwise 3 for C.
        Assert.StartsWith(expected.EndsWith('A') ? "Any;0;" : "Any;3;", stage.Game.Store.GetText(key));
    }

    [Fact]
    public void A_scene_has_its_own_picture_every_third_time()
    {
        using LaunchStage stage = CreateStageWithLoadScreens();
        // Makes Gameplay the scene being entered, which the priority entry asks for.
        ResourceManager.LoadLevel("Gameplay");
        // A frequency of 2 lets two ordinary pictures pass before Boss. The ordinary turn is not
        // disturbed: C follows B after the interruption.
        Assert.Equal("A B Boss C A", string.Join(' ', Enumerable.Range(0, 5).Select(_ => LoadScreenData.GetLoadScreen(true)!.Name)));
        Assert.Equal(["B", "C"], new[] { LoadScreenData.GetLoadScreenWithTag("Battle")!.Name, LoadScreenData.GetLoadScreenWithTag("Battle")!.Name });
    }

    [Fact]
    public void Pictures_of_a_scene_that_do_not_suit_the_player_are_passed_over()
    {
        // TakeNext moves on even if the picture does not suit. At age 30 the turn of Child gives
        // null, which leaves the choice to the caller, and the next call gives Boss again.
        var entry = new PriorityLoadScreen { LoadScreens = [new() { Name = "Boss" }, new() { Name = "Child", Age = new() { min = 6, max = 9 } }] };
        Assert.Equal(["Boss", null, "Boss"], Enumerable.Range(0, 3).Select(_ => entry.TakeNext(30, Gender.Male, "")?.Name));
    }

    [Fact]
    public void A_tap_on_a_marked_part_of_the_picture_opens_its_page()
    {
        using LaunchStage stage = CreateStageWithLoadScreens();
        // Place 1 was last, so the screen shows C, the picture with the marked area.
        stage.Game.Store.SetText("LoadScreen3.0_" + UserInfo.pInstance!.UserID, "Any;1;");
        stage.AddScreen<UICursorManager>("Cursors");
        AddLoadScreen(stage);
        stage.Wait(0.5f);
        // Taps count from the bottom of the canvas, the area from the top. It covers 20 to 60 from
        // the top, so a tap at 30 misses, while one at 970 is 30 from the top and hits.
        stage.Hand.Tap(new Vector2(20f, 30f));
        Assert.Empty(stage.OpenedPages);
        stage.Hand.Tap(new Vector2(20f, 970f));
        Assert.Equal(["http://page.test/"], stage.OpenedPages);
    }

    [Fact]
    public void The_load_screen_shows_the_progress_and_changing_hints()
    {
        using var stage = new LaunchStage();
        UILoading screen = AddLoadScreen(stage);
        // The first entry is for another type of load, and its text must not appear. The second
        // keeps the default type, and its empty scene name fits here.
        LoadingTextData.pInstance._TextDataByLoadType =
        [
            new() { _Type = LoadingTextType.PREFETCH, _DataBySceneName = [new() { _Data = [new("wrong")] }] },
            new() { _DelayBwLoadTextsInSecs = 3f, _DataBySceneName = [new() { _SceneName = "", _Data = [new("one"), new("two")] }] },
        ];
        UIWidget label = screen.FindWidget("TxtLoading")!;
        screen.AddTask("LevelLoad");
        screen.AddTask("CommonLevel");
        string first = label.pText;
        screen.UpdateTask(new("LevelLoad", 0.01f));
        screen.UpdateTask(new("CommonLevel", 0.5f));
        stage.Wait(2f);
        // The bar shows the mean of both tasks: (0.01 + 0.5) / 2 = 0.255. Two seconds are less
        // than the delay of three, so the hint is still the first.
        Assert.Equal(0.255f, screen._ProgressBar!.pProgress, 4);
        Assert.Equal(first, label.pText);
        stage.Wait(10f);
        // Sorted because either hint may come first.
        Assert.Equal(["one", "two"], new[] { first, label.pText }.Order());
        screen.AddTask("LevelLoad");
        Assert.NotEqual("", label.pText);
        // Choosing hints must not use up the shared data, or later loads would run out of them.
        Assert.Equal(2, LoadingTextData.pInstance._TextDataByLoadType[1]._DataBySceneName[0]._Data.Count);
    }

    [Fact]
    public void A_second_load_on_the_same_screen_continues_the_progress_bar_unless_it_is_full()
    {
        using var stage = new LaunchStage();
        UILoading screen = AddLoadScreen(stage);
        LoadUpTo(1f);
        Assert.Equal(1f, screen._ProgressBar!.pProgress);
        // The bar was full, so this load starts from zero. The next one finds it at 0.5 and fills
        // half of the rest: 0.5 + 0.5 * 0.5 = 0.75.
        LoadUpTo(0.5f);
        Assert.Equal(0.5f, screen._ProgressBar.pProgress);
        LoadUpTo(0.5f);
        Assert.Equal(0.75f, screen._ProgressBar.pProgress);

        void LoadUpTo(float progress)
        {
            screen.AddTask("LevelLoad");
            screen.UpdateTask(new("LevelLoad", progress));
            stage.Wait(0.1f);
        }
    }

    [Fact]
    public void The_first_load_screen_welcomes_and_the_others_take_turns()
    {
        using var stage = new LaunchStage();
        var shown = new List<string>();
        for (int i = 0; i < 5; i++)
        {
            // Each round builds a new screen and destroys it, so the turn has to outlast the
            // screen object.
            UILoading screen = AddLoadScreen(stage);
            stage.Wait(0.2f);
            shown.Add(screen._LoadScreenBackground!.pSprite!.Name);
            Destroy(screen.Owner);
        }
        Assert.Equal("Welcome", shown[0]);
        // The order of the three is left open, but the fifth screen has to repeat the second: the
        // same round begins again.
        Assert.Equal(["1", "2", "3"], shown[1..4].Order());
        Assert.Equal(shown[1], shown[4]);
    }

    /// <summary>
    /// The order matters: the file is served before it is requested, the configuration comes before
    /// any load, and the user is known before Init, which takes the gender from there. The caller
    /// disposes the stage.
    /// </summary>
    private static LaunchStage CreateStageWithLoadScreens()
    {
        var stage = new LaunchStage();
        stage.Serve("/data/LoadScreenData.xml", LoadScreens);
        stage.Configure();
        UserInfo.Init(new UserInfo { UserID = "player" });
        LoadScreenData.Init("RS_DATA/LoadScreenData.xml", getGenderFromUserInfo: true);
        stage.WaitUntil(() => LoadScreenData.pIsReady);
        return stage;
    }

    /// <summary>
    /// Everything is attached in the callback, before the screen becomes active. The label's name
    /// matters, since a test finds it by "TxtLoading".
    /// </summary>
    private static UILoading AddLoadScreen(LaunchStage stage) => stage.AddScreen<UILoading>("Loading", screen =>
    {
        screen._Screens = [.. new[] { "1", "2", "3" }.Select(MakeSprite)];
        screen._WelcomeSprite = MakeSprite("Welcome");
        screen._LoadScreenBackground = Add<UIWidget>("Background");
        screen._LoadScreenBackground._Background = screen._LoadScreenBackground.Owner.Add<ImageElement>();
        screen._ProgressBar = Add<UIProgressBar>("Bar");
        screen._ProgressBar._FillImage = SceneObject.NewElement("Fill", screen._ProgressBar.Transform).Add<ImageElement>();
        UIWidget label = Add<UIWidget>("TxtLoading");
        label._Text = label.Owner.Add<TextElement>();

        T Add<T>(string name) where T : UIWidget => SceneObject.NewElement(name, screen.Transform).Add<T>();
    });

    private static Sprite MakeSprite(string name) => new(new Texture(1, 1), new Rect(0f, 0f, 1f, 1f)) { Name = name };
}
