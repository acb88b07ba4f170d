/*
 * Plays the avatar room by tapping its tabs, items and palettes, while the backend's faults and
 * database are under the test's control. Enter or GoTo brings the player into the room, Choose or
 * ChooseColor changes the look, and a further GoTo leaves. The result is then read from AvatarData
 * in memory, from the figure in the scene, or from the avatar record in the database through
 * ReadSavedAvatar. GoTo and Choose return only once AvatarData is ready, so a test that wants to
 * act during loading has to use OpenTab and TapItem directly.
 */
using Backend.Faults;
using Brindlemoor.Sanctuary;
using Veltrix.Avatars;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The room in which players dress their figure, played through its buttons.</summary>
public sealed class DressingRoomTests
{
    [Fact]
    public void Chosen_clothes_are_worn_in_the_valley_and_after_the_return()
    {
        using var run = new GameRun();
        Enter(run);
        Choose(run, "Hat", 19013);
        Choose(run, "Feet", 19043);
        Color hair = ChooseColor(run, "HairColor");
        run.SaveScreenshot("dressing room");
        GoTo(run, "Sanctuary");
        AssertWorn();
        GoTo(run, "AvatarRoom");
        AssertWorn();
        // The record is searched as plain text, so the path of the hat's model is enough to show
        // that the hat was saved.
        Assert.Contains("avatarhats/HatWool", ReadSavedAvatar(run));

        // Taking off a hat removes nothing else.
        Choose(run, "Hat", 19011);
        // Leaves by the room's own button, unlike GoTo, which loads the scene directly.
        run.Tap("Back");
        run.WaitUntil(() => run.Game.Scenes.Active.Name != "AvatarRoom");
        Assert.Null(AvatarData.FindPart("Hat"));
        Assert.Equal("avatarshoes/RainBootL", AvatarData.FindPart("Feet")!.Geometries![0]);
        Assert.Empty(run.Errors);

        // Runs in both scenes, but the scale is compared only in the Sanctuary. The figure's hat
        // object and the data are checked separately, since the data alone does not show that a
        // model is attached.
        void AssertWorn()
        {
            if (run.Game.Scenes.Active.Name == "Sanctuary")
            {
                Assert.Equal(Vector3.One, AvAvatar.mTransform!.LocalScale);
            }
            Assert.NotNull(AvatarData.GetPartObject(AvAvatar.mTransform!, "Hat", 0));
            Assert.Equal(
                ("avatarhats/HatWool", hair),
                (AvatarData.FindPart("Hat")!.Geometries![0], AvatarData.GetColor(CustomAvatarState.pCustomAvatarSettings.HAIRCOLOR_INDEX)));
        }
    }

    [Fact]
    public void The_portrait_on_the_wall_is_updated_when_the_look_changes()
    {
        using var run = new GameRun();
        Enter(run);
        List<WallPortrait> portraits = Finder.OfType<PortraitWall>()!._Portraits;
        // The portraits have to be active before a sprite is remembered, or their first picture
        // would count as a change.
        run.WaitUntil(() => portraits.TrueForAll(static portrait => portrait.Owner.IsActive));
        Sprite? previousSprite = portraits[0]._Picture.Sprite;
        // Four seconds without a change must leave the same sprite object in place. This shows
        // that the later differences come from the new look and not from a regular redraw.
        run.Hand.Wait(4f);
        Assert.Same(previousSprite, portraits[0]._Picture.Sprite);
        Choose(run, "Hat", 19013);
        run.WaitUntil(() => portraits[0]._Picture.Sprite != previousSprite);
        // Lets further updates caused by the hat finish before the sprite is remembered. Otherwise
        // a late one could pass for the update by the hair colour.
        run.Hand.Wait(4f);
        previousSprite = portraits[0]._Picture.Sprite;
        ChooseColor(run, "HairColor");
        run.WaitUntil(() => portraits[0]._Picture.Sprite != previousSprite);
    }

    [Fact]
    public void An_outfit_still_loading_when_the_player_leaves_is_worn_and_can_be_taken_off()
    {
        using var run = new GameRun();
        Enter(run);
        Choose(run, "Torso", 19024);
        // Choose is avoided here because it waits until AvatarData is ready. With OpenTab and
        // TapItem the scene changes right after the tap, and the wait in GoTo then covers the rest
        // of the loading.
        OpenTab(run, "Hand");
        TapItem(run, 19101);
        GoTo(run, "Sanctuary");
        // The single item 19101 fills three parts: models for torso and legs, and a texture for
        // the hands.
        Assert.Equal(
            ("wingsuit/WingSuitTorso", "wingsuit/WingSuitLegs", "wingsuit/WingSuitGlove"),
            (GetModel("Torso"), GetModel("Legs"), AvatarData.FindPart("Hand")!.Textures![0]));
        Assert.True(AvAvatar.pObject!.Get<AvatarController>()!.IsAllowedToGlide());
        GoTo(run, "AvatarRoom");
        // Only a colour and a hat are chosen from here on, yet the torso is expected to be the
        // jacket instead of the suit, and gliding is no longer allowed.
        Color skin = ChooseColor(run, "SkinColor");
        Choose(run, "Hat", 19012);
        GoTo(run, "Sanctuary");
        Assert.Equal(("avatarjackets/JacketWool", "avatarhats/HatStraw"), (GetModel("Torso"), GetModel("Hat")));
        Assert.Equal(skin, AvatarData.GetColor(CustomAvatarState.pCustomAvatarSettings.SKINCOLOR_INDEX));
        Assert.False(AvAvatar.pObject!.Get<AvatarController>()!.IsAllowedToGlide());
        Assert.Empty(run.Errors);

        static string GetModel(string part) => AvatarData.FindPart(part)!.Geometries![0];
    }

    [Fact]
    public void Chosen_parts_are_saved_when_the_game_is_closed_in_the_room()
    {
        using var run = new GameRun();
        Enter(run);
        Choose(run, "Eyes", 19071);
        // The room is not left through GoTo or Back, so the save has to happen without a scene
        // change. The run itself goes on, which lets the test poll the database.
        run.Game.NotifyClosing();
        run.WaitUntil(() => ReadSavedAvatar(run).Contains("avatar/EyesM", StringComparison.Ordinal));
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void Parts_chosen_while_offline_are_saved_later()
    {
        using var run = new GameRun();
        Enter(run);
        // Added after entering, so that the room loads normally and only later saves fail.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, AvatarService.SET_AVATAR));
        Choose(run, "Eyes", 19071);
        GoTo(run, "Sanctuary");
        // Shows that the fault really prevented the save. Without this check the wait below could
        // pass although nothing was ever sent again.
        Assert.DoesNotContain("avatar/EyesM", ReadSavedAvatar(run), StringComparison.Ordinal);
        run.Backend.Faults.Clear();
        // Nothing is tapped after the faults are cleared, so the game has to repeat the save by
        // itself.
        run.WaitUntil(() => ReadSavedAvatar(run).Contains("avatar/EyesM", StringComparison.Ordinal));
    }

    /// <summary>
    /// In the first case saving fails and the game restarts before the faults are cleared, so the
    /// hat must be remembered without a successful save. In the second case loading the avatar
    /// fails and the same game goes on.
    /// </summary>
    [Theory]
    [InlineData(AvatarService.SET_AVATAR, true)]
    [InlineData("/" + AvatarService.GET_AVATAR, false)]
    public void Clothes_chosen_while_the_services_failed_are_worn_later(string method, bool isClosed)
    {
        using var stage = new HubStage(canRestart: true);
        stage.Run.Hand.Wait(1f);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, method));
        GoTo(stage.Run, "AvatarRoom");
        Choose(stage.Run, "Hat", 19013);
        GoTo(stage.Run, "Sanctuary");
        if (isClosed)
        {
            stage.Restart();
        }
        stage.Run.Backend.Faults.Clear();
        GoTo(stage.Run, "AvatarRoom");
        Assert.Equal("avatarhats/HatWool", AvatarData.FindPart("Hat")!.Geometries![0]);
        // Legs were not chosen here. Finding them shows that the remembered hat was added to a
        // whole avatar and did not replace it.
        Assert.NotNull(AvatarData.FindPart("Legs"));
        stage.Run.WaitUntil(() => ReadSavedAvatar(stage.Run).Contains("avatarhats/HatWool", StringComparison.Ordinal));
    }

    [Fact]
    public void Items_that_fail_to_load_after_the_player_has_left_are_not_reported()
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "GetStore"));
        Enter(run);
        GoTo(run, "Sanctuary");
        // Gives the unanswered request time to fail while the player is elsewhere. A report of it
        // would appear as a UIGenericDB.
        run.Hand.Wait(60f);
        Assert.Null(Finder.OfType<UIGenericDB>());
    }

    /// <summary>
    /// The fault is still set when the first message is answered with Yes, so a second message
    /// follows. With true it is declined, a further failure must stay silent, and opening another
    /// tab after the faults are cleared loads the items. With false the faults are cleared first
    /// and the second Yes succeeds.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Items_that_fail_to_load_are_reported_and_can_be_loaded_later(bool isRetryDeclined)
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        run.Hand.Wait(1f);
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetStore"));
        GoTo(run, "AvatarRoom");
        Answer("Yes");
        if (isRetryDeclined)
        {
            Answer("No");
            // The player knows by now, so another tab only tries again.
            OpenTab(run, "Hat");
            run.Hand.Wait(5f);
            run.SaveScreenshot("dressing room without items");
            Assert.Null(Finder.OfType<UIGenericDB>());
            run.Backend.Faults.Clear();
            Choose(run, "Feet", 19043);
            return;
        }
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Assert.True(Finder.ByName("Empty")!.Get<UIWidget>()!.pVisible);
        run.Backend.Faults.Clear();
        Answer("Yes");
        run.WaitUntil(static () => Finder.OfType<UIAvatarItemsMenu>()!.pChildWidgets.Count > 0);
        Assert.False(Finder.ByName("Empty")!.Get<UIWidget>()!.pVisible);

        void Answer(string button)
        {
            run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
            run.SaveScreenshot("dressing room, items missing", 0f);
            run.Tap(button);
        }
    }

    [Fact]
    public void A_hat_is_kept_after_signing_out_and_the_next_player_has_none()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: true);
        player.Register("Bob", keepsProgress: false);
        player.LogIn("Ada");
        GoTo(run, "AvatarRoom");
        Choose(run, "Hat", 19013);
        // Both players use the same running game, so a hat left in memory from Ada would show up
        // on Bob.
        player.LogIn("Bob");
        GoTo(run, "AvatarRoom");
        Assert.Null(AvatarData.FindPart("Hat"));
        player.LogIn("Ada");
        GoTo(run, "AvatarRoom");
        Assert.Equal("avatarhats/HatWool", AvatarData.FindPart("Hat")!.Geometries![0]);
    }

    /// <summary>
    /// Looks up the user who is logged in at the time of the call. A null result becomes an empty
    /// string, so polling with Contains goes on instead of throwing.
    /// </summary>
    private static string ReadSavedAvatar(GameRun run) =>
        run.Backend.State.QueryValue<string>($"SELECT record FROM avatar WHERE user = {UserInfo.pInstance!.UserID}") ?? "";

    private static void Enter(GameRun run)
    {
        run.EnterFigureScene("AvatarRoom");
        run.Hand.Wait(1f);
    }

    /// <summary>Chooses the sixth colour of the palette that the button opens, and returns it.</summary>
    private static Color ChooseColor(GameRun run, string button)
    {
        run.Tap(button);
        // Index 5 is the sixth entry, so the palette needs at least six colours.
        UIWidget color = Finder.OfType<UIColorPicker>()!._ColorPaletteMenu.pChildWidgets[5];
        run.Hand.Tap(color.Owner);
        return color.pColor;
    }

    /// <summary>
    /// Waits for the avatar as well as the scene, because parts may still be loading when the scene
    /// is ready.
    /// </summary>
    private static void GoTo(GameRun run, string scene)
    {
        ResourceManager.LoadLevel(scene);
        run.WaitUntil(() => run.IsSceneReady(scene) && AvatarData.pIsReady, scene);
        run.Hand.Wait(1f);
    }

    /// <summary>Puts on an item and waits until it is shown.</summary>
    private static void Choose(GameRun run, string part, int item)
    {
        OpenTab(run, part);
        TapItem(run, item);
        // The pause comes before the check because AvatarData may still be ready from before the
        // tap, and the wait would then end before the change has begun.
        run.Hand.Wait(1f);
        run.WaitUntil(static () => AvatarData.pIsReady);
    }

    /// <summary>Searches only in the menu: figures in the room have parts with the same names.</summary>
    private static void OpenTab(GameRun run, string part) => run.Hand.Tap(Finder.OfType<UIAvatarCustomization>()!._PartCategoriesMenu.FindWidget(part)!.Owner);

    private static void TapItem(GameRun run, int item)
    {
        // Item widgets are found by their number, so 19013 becomes the name "19013". They may
        // appear some time after the tab is opened, hence the wait.
        string name = $"{item}";
        run.WaitUntil(() => Finder.ByName(name) != null, name);
        run.Hand.Wait(0.2f);
        run.Tap(name);
    }
}
