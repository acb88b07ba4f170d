using Engine;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.State;

/// <summary>
/// Explains why the state can't be opened or written: because of damage, which the backend repairs, or because of something that only
/// the player can change.
/// </summary>
internal static class StateProblem
{
    /// <summary>The error codes for a full disk: of Linux and macOS, then two of Windows.</summary>
    private static readonly int[] DiskFullErrors = [28, unchecked((int)0x80070070), unchecked((int)0x80070027)];

    /// <summary>The error code of Linux and macOS for a read-only disk.</summary>
    private const int ReadOnlyDiskError = 30;

    /// <summary>The free space in bytes that SQLite needs for the files beside its own. With less it only reports a general error.</summary>
    private const long MinFreeBytes = 256 * 1024;

    /// <summary>Whether the contents of the file are damaged, not the access to it.</summary>
    public static bool IsDamage(SqliteException failure) => failure.SqliteErrorCode switch
    {
        raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB or raw.SQLITE_ERROR => true,
        // A damaged header can make the file look read-only.
        raw.SQLITE_READONLY => failure.SqliteExtendedErrorCode == raw.SQLITE_READONLY,
        // A part of the disk can't be read any more.
        raw.SQLITE_IOERR => failure.SqliteExtendedErrorCode is raw.SQLITE_IOERR_READ or raw.SQLITE_IOERR_SHORT_READ,
        _ => false,
    };

    /// <summary>Returns a message for the player, or null if the failure is a bug in the program.</summary>
    public static StartProblemException? Explain(Exception failure, string folder)
    {
        (string Message, string Cure)? explanation = failure switch
        {
            SqliteException { SqliteErrorCode: raw.SQLITE_FULL } => NoSpace(),
            IOException full when DiskFullErrors.Contains(full.HResult) => NoSpace(),
            SqliteException { SqliteErrorCode: raw.SQLITE_IOERR } when IsDiskFull(folder) => NoSpace(),
            SqliteException { SqliteErrorCode: raw.SQLITE_BUSY or raw.SQLITE_LOCKED } =>
                ($"Another program is using your saved progress in {folder}.", "Close that program, then start the game again."),
            SqliteException { SqliteErrorCode: raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN or raw.SQLITE_PERM }
                or UnauthorizedAccessException
                or IOException { HResult: ReadOnlyDiskError } => (
                    $"The game can't save your progress: it may not write in {folder}.",
                    "Allow writing in this folder, or start the game with --user and another folder."),
            SqliteException or IOException => (
                $"Your saved progress in {folder} can't be read or written: {failure.Message}",
                "Check the folder and its disk, or start the game with --user and another folder."),
            _ => null,
        };
        return explanation is { } found ? new StartProblemException(found.Message, found.Cure, failure) : null;

        (string, string) NoSpace() => ($"The game can't save your progress: the disk of {folder} is full.", "Free some space, then start the game again.");
    }

    private static bool IsDiskFull(string folder)
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace < MinFreeBytes;
        }
        catch (Exception unknown) when (unknown is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return false;
        }
    }
}
