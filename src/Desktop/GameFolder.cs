using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace Desktop;

/// <summary>
/// The user's folder, locked by one game at a time, because two would overwrite each other's progress. When the game is started
/// again, a file in the folder asks the first game to show its window.
/// </summary>
internal sealed partial class GameFolder : IDisposable
{
    /// <summary>The error codes of Windows, Linux and macOS for a file that another program has locked.</summary>
    private static readonly int[] FileLockedErrors = [unchecked((int)0x80070020), 11, 35];

    private const int AnyProcess = -1;

    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(0.25);

    private static readonly TimeSpan RequestInterval = TimeSpan.FromSeconds(1);

    private readonly FileStream lockFile;
    private readonly string requestFile;
    private long lastCheck;

    private GameFolder(FileStream lockFile, string requestFile)
    {
        this.lockFile = lockFile;
        this.requestFile = requestFile;
    }

    /// <summary>Locks the folder for this game; returns null if another game has locked it.</summary>
    public static GameFolder? TryLock(string folder)
    {
        try
        {
            PrivateFiles.CreateFolder(folder);
            FileStream lockFile = PrivateFiles.OpenExclusively(Path.Combine(folder, "game.lock"));
            string requestFile = GetRequestPath(folder);
            File.Delete(requestFile);
            return new GameFolder(lockFile, requestFile);
        }
        catch (IOException failure) when (Array.IndexOf(FileLockedErrors, failure.HResult) >= 0)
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
    /// Waits for a game that is just closing, and locks the folder as soon as it is free. Returns null if the other game responds,
    /// and so stays open, or if neither happens in time.
    /// </summary>
    public static GameFolder? LockWhenFree(string folder, TimeSpan timeout)
    {
        GameFolder? lockedFolder = null;
        long start = Stopwatch.GetTimestamp();
        while (lockedFolder is null && Stopwatch.GetElapsedTime(start) < timeout && !RequestWindow(folder, RequestInterval))
        {
            // The request above was also the pause since the last attempt.
            lockedFolder = TryLock(folder);
        }
        return lockedFolder;
    }

    /// <summary>Asks the game that has locked the folder to show its window. Returns whether it responds in time.</summary>
    public static bool RequestWindow(string folder, TimeSpan timeout)
    {
        if (OperatingSystem.IsWindows())
        {
            // Only the program that the player has just started may bring a window to the front, or allow others to do it.
            _ = AllowSetForegroundWindow(AnyProcess);
        }
        string requestFile = GetRequestPath(folder);
        PrivateFiles.Touch(requestFile);
        for (long start = Stopwatch.GetTimestamp(); File.Exists(requestFile); Thread.Sleep(20))
        {
            if (Stopwatch.GetElapsedTime(start) > timeout)
            {
                TryRemove(requestFile);
                return false;
            }
        }
        return true;
    }

    /// <summary>Returns whether another start has asked for this game's window, and removes the request.</summary>
    public bool TakeWindowRequest()
    {
        if (Stopwatch.GetElapsedTime(lastCheck) < CheckInterval)
        {
            return false;
        }
        lastCheck = Stopwatch.GetTimestamp();
        return File.Exists(requestFile) && TryRemove(requestFile);
    }

    public void Dispose() => lockFile.Dispose();

    /// <summary>
    /// Deletes the request and returns whether that was possible. On Windows it fails while another program, such as a virus scanner,
    /// has the file open.
    /// </summary>
    private static bool TryRemove(string requestFile)
    {
        try
        {
            File.Delete(requestFile);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static string GetRequestPath(string folder) => Path.Combine(folder, "come-forward");

    [LibraryImport("user32.dll")]
    private static partial int AllowSetForegroundWindow(int process);
}
