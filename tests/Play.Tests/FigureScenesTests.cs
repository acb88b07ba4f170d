/*
 * Drives a simulated game through the Sanctuary and AvatarRoom scenes and back to the workbench,
 * hub or login, checking what becomes of the player's figure. Each test builds its own run or
 * stage and disposes of it at the end, so nothing carries over on purpose. Arrivals mostly go
 * through WaitForFigure, which waits for the scene and then asserts that the avatar data is ready
 * and the figure is active near height zero. The figure is reached through the static
 * AvAvatar.pObject, which should be inactive in the hub and in battle, and null at the workbench
 * and after signing out.
 */
using Backend.Faults;
using Brindlemoor.GameFlow;
using Brindlemoor.Sanctuary;
using Brindlemoor.Workbench;

namespace Play.Tests;

/// <summary>Entering and leaving the scenes of the player's figure, and what can fail on the way.</summary>
public sealed class FigureScenesTests
{
    [Fact]
    public void Signposts_lead_through_the_scenes_and_back_to_the_workbench()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Avatars");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Finder.OfType<AvatarsPage>() != null);
        run.Hand.Wait(0.5f);
        run.Tap("Sanctuary");
        WaitForFigure(run, "Sanctuary");
        Signpost sign = Finder.OfType<Signpost>()!;
        sign.ProcessMouseUp();
        run.Hand.Wait(0.5f);
        Assert.False(ResourceManager.pLevelLoading, "The figure must walk to the signpost first.");
        // Loading may begin only when the walk is over. At that moment the figure must still be
        // active and the loading screen must already exist.
        run.WaitUntil(static () => ResourceManager.pLevelLoading);
        Assert.True(AvAvatar.pObject!.IsActive);
        Assert.NotNull(Finder.OfType<AvatarLoadingUI>());
        WaitForFigure(run, "AvatarRoom");

        PortraitWall wall = Finder.OfType<PortraitWall>()!;
        run.WaitUntil(() => wall._Portraits.TrueForAll(static portrait => portrait.Owner.IsActive));
        run.Tap("ToGallery");
        PortraitGallery gallery = Finder.OfType<PortraitGallery>()!;
        // The gallery is complete when it has one child widget per player on the wall and each has
        // its texture. The count is compared first because TrueForAll is also true for an empty
        // list.
        run.WaitUntil(() =>
            gallery._Portraits.pChildWidgets.Count == wall.pPlayers.Count
                && gallery._Portraits.pChildWidgets.TrueForAll(static portrait => portrait.pTexture != null));
        Assert.InRange(wall.pPlayers.Count, 20, 40);
        run.Tap("Close");
        run.Tap("ToValley");
        WaitForFigure(run, "Sanctuary");
        run.Tap("Back");
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        Assert.True(AvAvatar.pObject == null);
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void The_figure_visits_its_scenes_from_the_hub_and_is_removed_after_signing_out()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(player.Reach(() => player.IsHome));
        // The second round starts with whatever the first one left behind, so a figure that can be
        // used only once would fail here. Reach returns null on success and otherwise a text that
        // names the problem.
        for (int visit = 0; visit < 2; visit++)
        {
            ResourceManager.LoadLevel("Sanctuary");
            WaitForFigure(run, "Sanctuary");
            FigureSceneSwitcher.GoTo("AvatarRoom");
            WaitForFigure(run, "AvatarRoom");
            FigureSceneSwitcher.GoBack();
            Assert.Null(player.Reach(() => player.IsHome));
            Assert.False(AvAvatar.pObject!.IsActive);
        }
        // Signing out happens inside a figure scene while a splash effect is running, so both the
        // figure and the effect have to be removed.
        ResourceManager.LoadLevel("Sanctuary");
        WaitForFigure(run, "Sanctuary");
        SceneObject figure = AvAvatar.pObject!;
        run.Hand.Wait(0.5f);
        run.Tap("Splash");
        Assert.NotNull(AvatarSplashEffect.pInstance);
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        // The local variable still holds its reference, so this is true only because the object's
        // own equality operator treats a destroyed object as null. Assert.Null would look at the
        // reference and fail.
        Assert.True(figure == null && AvAvatar.pObject == null && AvatarSplashEffect.pInstance == null);
        Assert.False(AvatarData.pInitialized);
        Assert.Null(AvatarData.pInstanceInfo.mInstance);
        Assert.DoesNotContain(ResourceManager.GetResourcesList(), static line => line.Contains("avatar", StringComparison.OrdinalIgnoreCase));

        // The next player must have a figure, too.
        Assert.Null(player.Reach(() => player.IsHome));
        ResourceManager.LoadLevel("AvatarRoom");
        WaitForFigure(run, "AvatarRoom");
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    /// <summary>The speech bubble's parent is destroyed before the rest of the scene.</summary>
    [Fact]
    public void Tapping_a_character_while_the_scene_closes_causes_no_error()
    {
        using var run = new GameRun();
        run.EnterFigureScene("Sanctuary");
        run.WaitUntil(static () => Finder.ByName("PfStranger") != null);
        run.Hand.Wait(1f);
        Finder.ByName("PfStranger")!.Get<Veltrix.Scenery.ObjectClickable>()!.ProcessMouseUp();
        // Nothing is waited for between the click and the key, so the scene starts closing while
        // the reaction to the click is fresh.
        run.Hand.HeldKeys.Add(KeyCode.Escape);
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_battle_works_after_a_visit_to_the_valley()
    {
        using var run = new Battles.BattleRun();
        for (int visit = 0; visit < 2; visit++)
        {
            ResourceManager.LoadLevel("Sanctuary");
            run.WaitUntil(() => run.IsSceneReady("Sanctuary") && AvAvatar.pObject!.IsActive);
            FigureSceneSwitcher.GoBack();
            // A ready scene is not enough here: the hub must also have reached its main state
            // before a battle is entered.
            run.WaitUntil(() => run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN);
            run.Enter();
            Assert.False(AvAvatar.pObject!.IsActive);
            run.Leave();
        }
    }

    [Theory]
    [InlineData(FaultKind.Error, "/GetAvatar")]
    [InlineData(FaultKind.NoAnswer, "/GetAvatar")]
    [InlineData(FaultKind.Garbage, "/GetAvatar")]
    [InlineData(FaultKind.Error, "/data/avatar")]
    [InlineData(FaultKind.NoAnswer, "GetSuggestedFriendList")]
    public void A_scene_opens_whatever_request_fails(FaultKind kind, string path)
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        const string NewRecord = "<AvatarData><DisplayName>Rover</DisplayName><Gender>1</Gender></AvatarData>";
        // The record is changed before the fault is added and the scene is loaded, so "Rover" can
        // only come from the server's copy.
        run.Backend.State.Execute($"UPDATE avatar SET record = {NewRecord} WHERE user = {UserInfo.pInstance!.UserID}");
        run.Backend.Faults.Add(new Fault(kind, path));
        ResourceManager.LoadLevel("AvatarRoom");
        WaitForFigure(run, "AvatarRoom");
        Assert.Null(Newcomer.FindMessageButton());
        // If the load failed, saving must not replace the stored record with an empty or default
        // one, so "Rover" must still be in the database.
        AvatarData.Save();
        run.Hand.Wait(1f);
        Assert.Contains("Rover", run.Backend.State.QueryValue<string>($"SELECT record FROM avatar WHERE user = {UserInfo.pInstance!.UserID}"));

        // Without the fault, the next scene must show the stored record: DisplayName "Rover", and
        // Gender 1, which is read as Gender.Male.
        run.Backend.Faults.Clear();
        FigureSceneSwitcher.GoTo("Sanctuary");
        WaitForFigure(run, "Sanctuary");
        Assert.Equal(("Rover", Gender.Male), (AvatarData.pInstance!.DisplayName, AvatarData.pInstance.GenderType));
    }

    /// <summary>Waits until a scene can be used and the dressed figure stands on its ground.</summary>
    private static void WaitForFigure(GameRun run, string scene)
    {
        run.WaitUntil(() => run.IsSceneReady(scene), scene, 240f);
        run.Hand.Wait(0.5f);
        // The bounds exclude a figure that has fallen through the ground or hangs in the air. The
        // message gives its position.
        Assert.True(
            AvatarData.pIsReady && AvAvatar.pObject!.IsActive && AvAvatar.GetPosition().Y is > -1f and < 2f,
            $"{scene}: the figure is at {AvAvatar.GetPosition()}");
    }
}
