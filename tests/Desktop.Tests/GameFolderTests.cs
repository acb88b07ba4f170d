using System.IO;
using System.Threading;
using System.Threading.Tasks;

namespace Desktop.Tests;

public sealed class GameFolderTests : IDisposable
{
    private readonly string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_folder_belongs_to_one_game_which_hears_of_another_start()
    {
        using (GameFolder first = GameFolder.Take(folder)!)
        {
            Assert.Null(GameFolder.Take(folder));
            Assert.False(first.WasCalled());
            Assert.False(GameFolder.CallHolder(folder, TimeSpan.Zero));

            Task<bool> call = Task.Run(() => GameFolder.CallHolder(folder, TimeSpan.FromMinutes(1)));
            while (!first.WasCalled())
            {
                Thread.Sleep(10);
            }
            Assert.True(await call);
        }
        using GameFolder? next = GameFolder.Take(folder);
        Assert.NotNull(next);
    }

    [Fact]
    public async Task A_start_while_the_game_before_closes_waits_for_its_folder()
    {
        GameFolder closing = GameFolder.Take(folder)!;
        Assert.Null(GameFolder.TakeFromClosing(folder, TimeSpan.FromSeconds(0.1)));
        Task<GameFolder?> next = Task.Run(() => GameFolder.TakeFromClosing(folder, TimeSpan.FromMinutes(1)));
        while (!File.Exists(Path.Combine(folder, "come-forward")))
        {
            Thread.Sleep(10);
        }
        closing.Dispose();
        using GameFolder? taken = await next;
        Assert.NotNull(taken);
    }

    [Fact]
    public void What_cannot_be_written_is_told_with_a_cure()
    {
        Directory.CreateDirectory(folder);
        string file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        StartProblemException problem = Assert.Throws<StartProblemException>(() => GameFolder.Take(Path.Combine(file, "game")));
        Assert.Contains(file, problem.Message, StringComparison.Ordinal);
        Assert.NotEmpty(problem.Cure);
    }
}
