/*
 * Plays films and scenes with looping clips through a CutsceneManager in a running Runtime, and
 * checks when the end callback arrives and what happens to the main camera. The constructor sets
 * up the log, the film and the manager; a test then calls Play and moves game time on by whole
 * frames with Wait. Callbacks add a name to the ended list, so its content shows which cutscenes
 * ended and in what order.
 */
using System.IO;
using Veltrix.Cutscenes;
using Veltrix.Ui;

namespace Framework.Tests.Cutscenes;

public sealed class CutsceneManagerTests : IDisposable
{
    /// <summary>
    /// Field initialisers run from top to bottom, so the runtime exists before the camera's scene
    /// object is created.
    /// </summary>
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];
    private readonly Camera mainCamera = new SceneObject("Camera").Add<Camera>();
    private readonly CutsceneManager manager;
    private readonly string path = Path.Combine(SourceTree.Root, "content/files/movies/ForestToShore.avi");
    private readonly Film film;
    private readonly List<string> ended = [];

    public CutsceneManagerTests()
    {
        EngineLog.EntryWritten += log.Add;
        film = Film.Read("Film", File.ReadAllBytes(path));
        manager = new SceneObject("Cutscenes").Add<CutsceneManager>();
        Wait(0.1f);
    }

    public void Dispose()
    {
        // The event is static and would otherwise keep calling this test's list. Removal works
        // because both log.Add delegates have the same target and method.
        EngineLog.EntryWritten -= log.Add;
        game.Dispose();
    }

    [Theory]
    [InlineData(0.4f, 0f)]
    [InlineData(1f, 1f)]
    [InlineData(1.98f, 1f)]
    [InlineData(2.5f, 2f)]
    public void A_scene_ends_with_its_last_whole_second(float length, float endTime)
    {
        SceneObject scene = MakeScene(length);
        manager.Play(scene, () => ended.Add("scene"));
        Assert.Equal(endTime > 0f, manager.pIsCutSceneActive);
        Assert.Equal(endTime == 0f, mainCamera.Owner.IsActive);
        // A length of 0.4 rounds down to 0 seconds, so Play calls back before it returns. A length
        // of 1.98 ends after 1 second, checked at 0.9 and at 1.1.
        if (endTime > 0f)
        {
            Wait(endTime - 0.1f);
            Assert.Empty(ended);
            Wait(0.2f);
        }
        Assert.Equal(["scene"], ended);
        Assert.False(scene.IsActive);
        Assert.True(mainCamera.Owner.IsActive);
    }

    [Fact]
    public void Only_one_cutscene_plays_at_a_time_and_calls_its_own_callback()
    {
        manager.Play(film, () => ended.Add("first"));
        manager.Play(film, () => ended.Add("ignored"));
        manager.Play(MakeScene(3f), () => ended.Add("ignored"));
        Wait(0.5f);
        Assert.InRange(manager.pElapsedTime, 0.3f, 0.5f);
        // The argument is a percentage: 50 puts this film at 4.5 seconds, and a negative value is
        // held at the start.
        manager.SetSeek(-5f);
        Assert.Equal(0f, manager.pElapsedTime);
        manager.SetSeek(50f);
        Assert.Equal(4.5f, manager.pElapsedTime, 0.01f);
        manager.Pause();
        // Seeking past the end finishes even a paused film. If it didn't, the next Play would be
        // ignored like the two above.
        manager.SetSeek(150f);
        Wait(0.1f);
        manager.Play(MakeScene(3f), () => ended.Add("second"));
        manager.Skip();
        Wait(0.1f);
        manager.Play(film, () => ended.Add("third"));
        manager.Skip();
        Assert.Equal(["first", "second", "third"], ended);
        Assert.False(manager.pIsCutSceneActive);
        Assert.DoesNotContain(log, static entry => entry.Kind == LogKind.Error);
    }

    [Fact]
    public void A_film_of_the_device_plays_from_its_path()
    {
        manager.Play(path, () => ended.Add("film"));
        Wait(0.5f);
        Assert.InRange(manager.pElapsedTime, 0.3f, 0.5f);
    }

    [Fact]
    public void A_cutscene_that_cannot_be_played_ends_at_once()
    {
        manager._CutsceneUI = SceneObject.NewElement("Screen").Add<CutsceneUI>();
        manager._CutsceneUI._Background = SceneObject.NewElement("Background").Add<UIWidget>();
        // No frame passes between these three calls, yet each must call back, so a failed cutscene
        // may not block the next one.
        manager.Play(new SceneObject("Still"), () => ended.Add("still"));
        manager.Play("RS_DATA/nothing", () => ended.Add("no bundle"));
        manager.Play("file:///nowhere/film.avi", () => ended.Add("no file"));
        Wait(0.2f);
        Assert.Equal(["still", "no bundle", "no file"], ended);
        Assert.False(manager._CutsceneUI._Background.pVisible);
        Assert.Equal("AssetBundle does not have supported cutscene format!", log[0].Text);
        Assert.Contains(log, static entry => entry.Text == "CUTSCENE OBJECT NOT FOUND!");
        Assert.Contains(log, static entry => entry.Text.StartsWith("The film can't be played: ", StringComparison.Ordinal));
    }

    [Fact]
    public void A_scene_that_is_destroyed_while_playing_ends()
    {
        SceneObject scene = MakeScene(3f);
        manager.Play(scene, () => ended.Add("scene"));
        EngineObject.Destroy(scene);
        Wait(0.1f);
        Assert.Equal(["scene"], ended);
        Assert.True(mainCamera.Owner.IsActive);
    }

    [Fact]
    public void Disabling_the_manager_stops_the_cutscene()
    {
        manager.Play(MakeScene(3f), () => ended.Add("scene"));
        manager.Owner.IsActive = false;
        // Disabling gives the camera back at once, but unlike Skip it doesn't call the callback.
        Assert.True(mainCamera.Owner.IsActive);
        manager.Owner.IsActive = true;
        manager.Play(film, () => ended.Add("film"));
        Wait(0.2f);
        Assert.True(Finder.ByName("FilmScreen") != null);
        manager.Owner.IsActive = false;
        Wait(0.1f);
        Assert.True(Finder.ByName("FilmScreen") == null);
        Assert.False(manager.pIsCutSceneActive);
        Assert.Empty(ended);
    }

    private static SceneObject MakeScene(float length)
    {
        var scene = new SceneObject("Scene") { IsActive = false };
        // A looping clip has no end of its own, so the manager has to stop the scene by the clip's
        // length.
        scene.Add<ClipPlayer>().Add(new MotionClip { Length = length, Wrap = ClipWrap.Loop }, "Course");
        return scene;
    }

    private void Wait(float seconds)
    {
        // 0.1 seconds gives six frames; without the tolerance, rounding in the sum could add
        // another.
        for (float passed = 0f; passed < seconds - 0.001f; passed += 1f / 60f)
        {
            // Pending work is finished before each frame, so results don't depend on the speed of
            // the machine.
            game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            game.Step(1f / 60f);
        }
    }
}
