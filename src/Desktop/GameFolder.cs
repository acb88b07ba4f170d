using System.Diagnostics;
using System.IO;
using System.Threading;

namespace Desktop;

/// <summary>
/// The user's folder, held by one game at a time: two would overwrite each other's progress. Another start asks the first
/// game to show itself, by a file that the first one looks for.
/// </summary>
internal sealed class GameFolder : IDisposable
{
    /// <summary>How Windows, Linux and macOS say that another program holds a file.</summary>
    private static readonly int[] HeldElsewhere = [unchecked((int)0x80070020), 11, 35];

    private static readonly TimeSpan BetweenLooks = TimeSpan.FromSeconds(0.25);

    private static readonly TimeSpan BetweenCalls = TimeSpan.FromSeconds(1);

    private readonly FileStream held;
    private readonly string call;
    private long lastLook;

    private GameFolder(FileStream held, string call)
    {
        this.held = held;
        this.call = call;
    }

    /// <summary>Takes the folder for this game; none when another game has it.</summary>
    public static GameFolder? Take(string folder)
    {
        try
        {
            PrivateFiles.MakeFolder(folder);
            FileStream held = PrivateFiles.OpenAlone(Path.Combine(folder, "game.lock"));
            string call = CallIn(folder);
            File.Delete(call);
            return new GameFolder(held, call);
        }
        catch (IOException failure) when (Array.IndexOf(HeldElsewhere, failure.HResult) >= 0)
        {
            return null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw new StartProblemException(
                $"The game can't write to its folder {folder}: {failure.Message}",
                "Make room on the disk, or allow your user to write there. Another folder can be named with --user.",
                failure);
        }
    }

    /// <summary>
    /// Takes the folder of a game that is just closing, as soon as it is free; none when the other game answers and so goes on,
    /// or when it does neither within a time.
    /// </summary>
    public static GameFolder? TakeFromClosing(string folder, TimeSpan patience)
    {
        GameFolder? free = null;
        for (long start = Stopwatch.GetTimestamp(); free is null && Stopwatch.GetElapsedTime(start) < patience && !CallHolder(folder, BetweenCalls);)
        {
            free = Take(folder);
        }
        return free;
    }

    /// <summary>Asks the game that has the folder to come forward; tells whether it does within a time.</summary>
    public static bool CallHolder(string folder, TimeSpan patience)
    {
        string call = CallIn(folder);
        PrivateFiles.Touch(call);
        for (long start = Stopwatch.GetTimestamp(); File.Exists(call); Thread.Sleep(20))
        {
            if (Stopwatch.GetElapsedTime(start) > patience)
            {
                File.Delete(call);
                return false;
            }
        }
        return true;
    }

    /// <summary>Whether another start has called since the last look.</summary>
    public bool WasCalled()
    {
        if (Stopwatch.GetElapsedTime(lastLook) < BetweenLooks)
        {
            return false;
        }
        lastLook = Stopwatch.GetTimestamp();
        bool wasCalled = File.Exists(call);
        if (wasCalled)
        {
            File.Delete(call);
        }
        return wasCalled;
    }

    public void Dispose() => held.Dispose();

    private static string CallIn(string folder) => Path.Combine(folder, "come-forward");
}
