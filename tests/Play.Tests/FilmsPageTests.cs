/*
 * Plays a film, a cutscene scene and a missing film from the workbench's Films page and checks
 * time, sound, camera and the report shown afterwards. Each test starts with Open, which returns a
 * run with the page ready for use, and normally finishes a playback with AssertEnds, which checks
 * that the workbench is visible again and the film screen is gone.
 */
using Brindlemoor.Workbench;
using Veltrix.Cutscenes;

namespace Play.Tests;

/// <summary>Cutscenes on the workbench's page: what they show, and that the page returns however they end.</summary>
public sealed class FilmsPageTests
{
    /// <summary>
    /// This property and the two below search again on each access, so they don't hold on to an
    /// object from an earlier playback.
    /// </summary>
    private static FilmsPage Page => Finder.OfType<FilmsPage>()!;

    private static CutsceneManager Manager => Finder.OfType<CutsceneManager>()!;

    private static FilmPlayer Player => Finder.OfType<FilmPlayer>()!;

    [Fact]
    public void A_film_can_be_paused_moved_forward_and_skipped()
    {
        using GameRun run = Open();
        run.Tap("Film");
        run.WaitUntil(static () => Player.IsPlaying);
        run.Hand.Wait(2f);
        run.SaveScreenshot("film", 0f);
        Assert.InRange(Manager.pElapsedTime, 1.9f, 2.2f);
        Assert.True(Player.SoundSource!.IsPlaying);
        run.Tap("Pause");
        float pausedTime = Manager.pElapsedTime;
        run.Hand.Wait(1f);
        // The times are compared exactly, as a paused film must not advance at all, and its sound
        // must stop with it.
        Assert.Equal(pausedTime, Manager.pElapsedTime);
        Assert.False(Player.SoundSource!.IsPlaying);
        run.Tap("Bar");
        // The jump has to work while the film is paused, and lands near 4.5 seconds.
        Assert.InRange(Manager.pElapsedTime, 4.3f, 4.7f);
        run.SaveScreenshot("film paused", 0f);
        run.Tap("Pause");
        run.Hand.Wait(1f);
        // One second of play after the jump to about 4.5 gives about 5.5, which shows that the
        // sound has moved along with the picture.
        Assert.InRange(Player.SoundSource!.Position, 5.3f, 5.8f);
        Assert.False(Finder.OfType<WorkbenchScreen>()!.pVisible);
        run.Tap("Skip");
        AssertEnds(run, "That was it. Once more?");

        // This time nobody skips, so the film has to reach its end by itself and give the same
        // report.
        run.Tap("Film");
        run.WaitUntil(static () => Player.IsPlaying);
        AssertEnds(run, "That was it. Once more?");
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_scene_uses_its_own_camera_and_ends_on_time()
    {
        using GameRun run = Open();
        Camera pageCamera = Camera.Main!;

        // A cutscene cancelled while it is loading must not start later.
        CutsceneManager manager = Manager;
        manager.Play(Page._SceneURL, static () => Assert.Fail("The cancelled cutscene has ended as if it had been played."));
        // Deactivating the owner cancels the load. It is activated again at once, so that a late
        // start would be possible and would show up in the two seconds that follow.
        manager.Owner.IsActive = false;
        manager.Owner.IsActive = true;
        run.Hand.Wait(2f);
        Assert.Same(pageCamera, Camera.Main);

        run.Tap("Scene");
        run.WaitUntil(static () => Manager.pIsCutSceneActive);
        Assert.NotSame(pageCamera, Camera.Main);
        for (int second = 1; second < 8; second += 2)
        {
            run.WaitUntil(() => Manager.pElapsedTime >= second, $"{second}");
            run.SaveScreenshot($"scene {second}", 0f);
        }
        // The time is read only while the cutscene is active, so the variable keeps the last value
        // before the end. It must be about 8 seconds.
        float lastTime = 0f;
        run.WaitUntil(
            () =>
            {
                lastTime = Manager.pIsCutSceneActive ? Manager.pElapsedTime : lastTime;
                return !Manager.pIsCutSceneActive;
            });
        Assert.InRange(lastTime, 7.9f, 8.05f);
        Assert.Same(pageCamera, Camera.Main);
        AssertEnds(run, "That was it. Once more?");
        run.Tap("Scene");
        run.WaitUntil(static () => Manager.pElapsedTime > 1f);
        run.Tap("Skip");
        AssertEnds(run, "That was it. Once more?");
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_missing_film_ends_at_once()
    {
        using GameRun run = Open();
        run.Tap("Missing");
        AssertEnds(run, "There is no such film, and the game goes on.");
        // Assert.Single also demands that the failure is logged exactly once.
        Assert.Contains("The film can't be played: HTTP/1.1 404", Assert.Single(run.Errors), StringComparison.Ordinal);
    }

    /// <summary>
    /// The page setting must be made before the workbench loads. The caller disposes of the
    /// returned run.
    /// </summary>
    private static GameRun Open()
    {
        var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Films");
        run.Game.Scenes.Load("Workbench");
        run.WaitUntil(static () => Finder.OfType<FilmsPage>() != null && Page._BtnFilm.pInteractable);
        return run;
    }

    private static void AssertEnds(GameRun run, string report)
    {
        run.WaitUntil(() => Page._Report.pText == report, report);
        run.Hand.Wait(0.1f);
        Assert.True(Finder.OfType<WorkbenchScreen>()!.pVisible);
        Assert.Null(Finder.ByName("FilmScreen"));
    }
}
