using System.IO;

namespace Engine.Tests.Animation;

/// <summary>Tests film files, whole and damaged, and the events of the film player.</summary>
public sealed class FilmTests : IDisposable
{
    private static readonly string path = Path.Combine(SourceTree.Root, "content/files/movies/ForestToShore.avi");

    private readonly Runtime game = new(new RuntimeOptions());
    private readonly FilmPlayer player = new SceneObject("Player").Add<FilmPlayer>();
    private readonly List<string> told = [];

    public FilmTests()
    {
        player.Prepared += () => told.Add("prepared");
        player.Ended += () => told.Add("ended");
        player.Failed += told.Add;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_damaged_file_gives_what_is_left_of_it()
    {
        byte[] file = File.ReadAllBytes(path);
        var whole = Film.Read("Whole", file);
        Assert.Equal((108, 12f), (whole.FrameCount, whole.Rate));
        Assert.Equal(whole.Length, whole.Sound!.Length, 0.1f);
        Assert.InRange(Film.Read("Half", file[..(file.Length / 2)]).FrameCount, 40, 70);

        var random = new Random(3);
        for (int i = 0; i < 300; i++)
        {
            byte[] damaged = file[..random.Next(file.Length / 20)];
            for (int hit = 0; hit < 4 && damaged.Length > 0; hit++)
            {
                damaged[random.Next(Math.Min(damaged.Length, 1000))] = (byte)random.Next(256);
            }
            Assert.True(Record.Exception(() => Film.Read("Damaged", damaged)) is null or InvalidDataException);
        }
    }

    [Fact]
    public void A_player_tells_when_a_film_is_ready_and_over()
    {
        player.Address = path;
        player.Prepare();
        Assert.Equal(0, player.FrameCount);
        Wait(0.2f);
        Assert.Equal(["prepared"], told);
        player.Play();
        Wait(1f);
        Assert.Equal(12, player.Frame, 1f);
        player.Frame = 100;
        Wait(0.2f);
        Assert.Equal(["prepared"], told);
        Wait(1f);
        Assert.Equal(["prepared", "ended"], told);

        player.Prepare();
        Wait(0.2f);
        player.Frame = player.FrameCount;
        Wait(0.1f);
        Assert.Equal(["prepared", "ended", "prepared", "ended"], told);
    }

    [Fact]
    public void A_film_that_is_missing_or_none_fails()
    {
        player.Prepare();
        Wait(0.1f);
        player.Address = path + "x";
        player.Prepare();
        Wait(0.1f);
        player.Address = Path.Combine(SourceTree.Root, "README.md");
        player.Prepare();
        Wait(0.1f);
        Assert.Equal(3, told.Count);
        Assert.Equal("there is no film to play", told[0]);
        Assert.Contains("is no AVI file", told[2], StringComparison.Ordinal);
    }

    private void Wait(float seconds)
    {
        for (float passed = 0f; passed < seconds; passed += 1f / 60f)
        {
            game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            game.Step(1f / 60f);
        }
    }
}
