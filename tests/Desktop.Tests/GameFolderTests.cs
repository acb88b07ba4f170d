/*
 * Tests how GameFolder lets one game at a time hold a folder, how a second start asks for the
 * first one's window or waits for the folder, and how a bad path is reported. xUnit makes a new
 * instance for each test, so each has a random folder of its own, which Dispose deletes. Tasks
 * play the second start, because its calls block until the first game, on the test's side, answers
 * or lets go.
 */
using System.IO;
using System.Threading;
using System.Threading.Tasks;

namespace Desktop.Tests;

public sealed class GameFolderTests : IDisposable
{
    private readonly string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    /// <summary>
    /// Deleting a missing folder throws, so each test has to leave the folder in place.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Only_one_game_locks_a_folder_and_a_second_start_requests_its_window()
    {
        using (GameFolder first = GameFolder.TryLock(folder)!)
        {
            Assert.Null(GameFolder.TryLock(folder));
            Assert.False(first.TakeWindowRequest());
            // With no time to wait, nobody can take the request, so it fails.
            Assert.False(GameFolder.RequestWindow(folder, TimeSpan.Zero));

            Task<bool> request = Task.Run(() => GameFolder.RequestWindow(folder, TimeSpan.FromMinutes(1)));
            while (!first.TakeWindowRequest())
            {
                Thread.Sleep(10);
            }
            Assert.True(await request);
        }
        using GameFolder? next = GameFolder.TryLock(folder);
        Assert.NotNull(next);
    }

    [Fact]
    public async Task A_new_start_waits_until_the_closing_game_frees_its_folder()
    {
        GameFolder closing = GameFolder.TryLock(folder)!;
        Assert.Null(GameFolder.LockWhenFree(folder, TimeSpan.FromSeconds(0.1)));
        Task<GameFolder?> next = Task.Run(() => GameFolder.LockWhenFree(folder, TimeSpan.FromMinutes(1)));
        while (!File.Exists(Path.Combine(folder, "come-forward")))
        {
            Thread.Sleep(10);
        }
        closing.Dispose();
        using GameFolder? taken = await next;
        Assert.NotNull(taken);
    }

    [Fact]
    public void An_unwritable_folder_is_reported_with_a_solution()
    {
        Directory.CreateDirectory(folder);
        string file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        // A folder can't be made below a regular file, whatever rights the user has.
        StartProblemException problem = Assert.Throws<StartProblemException>(() => GameFolder.TryLock(Path.Combine(file, "game")));
        Assert.Contains(file, problem.Message, StringComparison.Ordinal);
        Assert.NotEmpty(problem.Solution);
    }
}
