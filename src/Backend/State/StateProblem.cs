using Engine;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.State;

/// <summary>Tells why the state can't be opened or written: damage, which the backend mends, or something that only the player can.</summary>
internal static class StateProblem
{
    /// <summary>How the systems report a full disk: Linux and macOS, then Windows in two ways.</summary>
    private static readonly int[] DiskFull = [28, unchecked((int)0x80070070), unchecked((int)0x80070027)];

    /// <summary>How Linux and macOS report a disk that can only be read.</summary>
    private const int ReadOnlyDisk = 30;

    /// <summary>With less room than this SQLite fails to make the files beside its own, and only tells that something went wrong.</summary>
    private const long SmallestRoom = 256 * 1024;

    /// <summary>Whether the failure lies in what the file holds, not in the way to it.</summary>
    public static bool IsDamage(SqliteException failure) => failure.SqliteErrorCode switch
    {
        raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB or raw.SQLITE_ERROR => true,
        // A header that forbids writing looks like a file that does.
        raw.SQLITE_READONLY => failure.SqliteExtendedErrorCode == raw.SQLITE_READONLY,
        // A place of the disk that can't be read any more.
        raw.SQLITE_IOERR => failure.SqliteExtendedErrorCode is raw.SQLITE_IOERR_READ or raw.SQLITE_IOERR_SHORT_READ,
        _ => false,
    };

    /// <summary>Words for the player; none when the failure is a fault of the program.</summary>
    public static StartProblemException? Explain(Exception failure, string folder)
    {
        (string Message, string Cure)? words = failure switch
        {
            SqliteException { SqliteErrorCode: raw.SQLITE_FULL } => NoSpace(),
            IOException full when DiskFull.Contains(full.HResult) => NoSpace(),
            SqliteException { SqliteErrorCode: raw.SQLITE_IOERR } when IsFull(folder) => NoSpace(),
            SqliteException { SqliteErrorCode: raw.SQLITE_BUSY or raw.SQLITE_LOCKED } =>
                ($"Another program is using your saved progress in {folder}.", "Close that program, then start the game again."),
            SqliteException { SqliteErrorCode: raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN or raw.SQLITE_PERM } or UnauthorizedAccessException or IOException { HResult: ReadOnlyDisk } =>
                ($"The game can't save your progress: it may not write in {folder}.", "Allow writing in this folder, or start the game with --user and another folder."),
            SqliteException or IOException =>
                ($"Your saved progress in {folder} can't be read or written: {failure.Message}", "Check the folder and its disk, or start the game with --user and another folder."),
            _ => null,
        };
        return words is { } found ? new StartProblemException(found.Message, found.Cure, failure) : null;

        (string, string) NoSpace() => ($"The game can't save your progress: the disk of {folder} is full.", "Free some space, then start the game again.");
    }

    private static bool IsFull(string folder)
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace < SmallestRoom;
        }
        catch (Exception unknown) when (unknown is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return false;
        }
    }
}
