/*
 * Reads a real AVI film, whole and damaged, and follows a `FilmPlayer` through preparing, playing,
 * jumping, failing and being destroyed. The constructor writes the player's events into one list,
 * so tests can compare both their kind and their order. Preparing and decoding go on as pending
 * work, and `Wait` lets that work finish before each frame so that results do not depend on the
 * speed of the machine.
 */
using System.IO;

namespace Engine.Tests.Animation;

/// <summary>Tests film files, whole and damaged, and the events of the film player.</summary>
public sealed class FilmTests : IDisposable
{
    private static readonly string path = Path.Combine(SourceTree.Root, "content/files/movies/ForestToShore.avi");

    private readonly Runtime game = new(new RuntimeOptions());
    private readonly FilmPlayer player = new SceneObject("Player").Add<FilmPlayer>();
    private readonly List<string> events = [];

    public FilmTests()
    {
        player.Prepared += () => events.Add("prepared");
        player.Ended += () => events.Add("ended");
        // The failure handler adds the message itself, so failures appear in the list as their
        // text.
        player.Failed += events.Add;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_damaged_file_is_read_as_far_as_possible()
    {
        byte[] file = File.ReadAllBytes(path);
        var whole = Film.Read("Whole", file);
        // 108 pictures at 12 per second make 9 s, and the sound may differ from that by 0.1 s.
        Assert.Equal((108, 12f), (whole.FrameCount, whole.FrameRate));
        Assert.Equal(whole.Length, whole.Sound!.Length, 0.1f);
        Assert.InRange(Film.Read("Half", file[..(file.Length / 2)]).FrameCount, 40, 70);

        // The fixed seed repeats the same damage in each run.
        var random = new Random(3);
        for (int i = 0; i < 300; i++)
        {
            // A range of an array is a copy, so the damage does not carry over to the next round.
            // The length may be 0, which is why the loop below checks it.
            byte[] damaged = file[..random.Next(file.Length / 20)];
            for (int hit = 0; hit < 4 && damaged.Length > 0; hit++)
            {
                damaged[random.Next(Math.Min(damaged.Length, 1000))] = (byte)random.Next(256);
            }
            Assert.True(Record.Exception(() => Film.Read("Damaged", damaged)) is null or InvalidDataException);
        }
    }

    [Fact]
    public void A_player_reports_when_a_film_is_ready_and_when_it_ends()
    {
        player.Address = path;
        player.Prepare();
        // `Prepare` returns before the film is read, so no frames are known yet.
        Assert.Equal(0, player.FrameCount);
        Wait(0.2f);
        Assert.Equal(["prepared"], events);
        player.Play();
        Wait(1f);
        Assert.Equal(12, player.Frame, 1f);
        // Eight frames remain, about 0.67 s at 12 per second: too long for the first wait, but
        // over within the second.
        player.Frame = 100;
        Wait(0.2f);
        Assert.Equal(["prepared"], events);
        Wait(1f);
        Assert.Equal(["prepared", "ended"], events);

        player.Prepare();
        Wait(0.2f);
        // The frame count is one past the last index, so this jump ends the film.
        player.Frame = player.FrameCount;
        Wait(0.1f);
        Assert.Equal(["prepared", "ended", "prepared", "ended"], events);
    }

    [Fact]
    public void A_slow_machine_shows_late_pictures_also_after_a_jump_back()
    {
        var decoder = new FilmDecoder(Film.Read("Film", File.ReadAllBytes(path)));
        // The first call finds nothing ready and the second gets the picture. After the jump back,
        // frames 13 and 16 must still yield a picture, even though it arrives late.
        Assert.Equal([false, true], TakePictures(50, 50));
        Assert.Equal([false, true, true], TakePictures(10, 13, 16));

        // The picture of each frame is ready when the next one is due.
        bool[] TakePictures(params int[] frames) => [.. frames.Select(frame =>
        {
            game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            return decoder.TakePicture(frame) is not null;
        })];
    }

    [Fact]
    public void A_missing_or_invalid_film_is_reported()
    {
        player.Prepare();
        Wait(0.1f);
        player.Address = path + "x";
        player.Prepare();
        Wait(0.1f);
        player.Address = Path.Combine(SourceTree.Root, "README.md");
        player.Prepare();
        Wait(0.1f);
        // Three failures are expected and no "prepared": no address, a missing file and a file of
        // another format.
        Assert.Equal(3, events.Count);
        Assert.Equal("there is no film to play", events[0]);
        Assert.Contains("is no AVI file", events[2], StringComparison.Ordinal);
    }

    [Fact]
    public void A_film_leaves_the_screen_with_its_player_even_if_that_was_disabled_before()
    {
        player.Address = path;
        player.Prepare();
        Wait(0.2f);
        Assert.True(Finder.ByName("FilmScreen") != null);
        // The order matters: the screen must go even though the player is already disabled when
        // its owner is destroyed.
        player.Enabled = false;
        EngineObject.Destroy(player.Owner);
        Wait(0.1f);
        Assert.True(Finder.ByName("FilmScreen") == null);
    }

    /// <summary>
    /// Seconds are counted in steps of a sixtieth, not by the clock. Waiting for pending work first
    /// makes its results available to the step that follows.
    /// </summary>
    private void Wait(float seconds)
    {
        for (float passed = 0f; passed < seconds; passed += 1f / 60f)
        {
            game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            game.Step(1f / 60f);
        }
    }
}
