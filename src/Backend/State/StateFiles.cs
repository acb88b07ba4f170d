using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;
using Microsoft.Data.Sqlite;

namespace Backend.State;

/// <summary>
/// The file with the state, and the folder "backups" beside it with the last copies. A damaged file is renamed, with the date in its
/// name, and replaced by the newest intact copy.
/// </summary>
internal sealed class StateFiles(string path, TimeProvider clock)
{
    private const int MaxCopies = 5;

    private readonly string folder = Path.GetDirectoryName(path)!;
    private readonly string copyFolder = Path.Combine(Path.GetDirectoryName(path)!, "backups");
    private readonly string unfinishedCopy = Path.Combine(Path.GetDirectoryName(path)!, "backups", "unfinished");

    private enum Condition
    {
        Missing,
        Empty,
        Damaged,
        Sound,
    }

    /// <summary>What was lost at this start, or null.</summary>
    public StateLoss? Loss { get; private set; }

    public static SqliteConnection Connect(string file)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = 3 }.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>Opens the state. A damaged file is replaced first.</summary>
    public SqliteConnection Open()
    {
        PrivateFiles.CreateFolder(folder);
        Condition condition = Examine(path, tryWriting: true);
        if (condition != Condition.Sound)
        {
            Recover(condition);
        }
        PrivateFiles.Touch(path);
        return Connect(path);
    }

    /// <summary>Copies the state to a temporary file, which <see cref="FinishCopy"/> checks.</summary>
    public void Copy(SqliteConnection state)
    {
        PrivateFiles.CreateFolder(copyFolder);
        File.Delete(unfinishedCopy);
        PrivateFiles.Touch(unfinishedCopy);
        using SqliteConnection copy = Connect(unfinishedCopy);
        state.BackupDatabase(copy);
        // The fingerprint that detects damage contains the schema version, which would be a different one in the copy.
        ExecuteScalar(copy, string.Create(CultureInfo.InvariantCulture, $"PRAGMA schema_version = {ExecuteScalar(state, "PRAGMA schema_version")}"));
        // Makes the copy a single file, without a journal beside it.
        ExecuteScalar(copy, "PRAGMA journal_mode = DELETE");
    }

    /// <summary>Puts the new copy beside the others. The oldest one is only deleted if the new one is intact.</summary>
    public void FinishCopy()
    {
        if (Examine(unfinishedCopy) != Condition.Sound)
        {
            throw new InvalidDataException($"{path} is damaged: the older copies of it are kept, and the next start goes back to the newest.");
        }
        File.SetLastWriteTimeUtc(unfinishedCopy, clock.GetUtcNow().UtcDateTime);
        // Copies have numbers instead of dates, because a clock that was ahead for a while would make an old copy the newest.
        int last = FindCopies().Select(GetNumber).FirstOrDefault();
        File.Move(unfinishedCopy, Path.Combine(copyFolder, string.Create(CultureInfo.InvariantCulture, $"{last + 1:D8}.db")));
        foreach (string old in FindCopies().Skip(MaxCopies))
        {
            File.Delete(old);
        }
    }

    private static Condition Examine(string file, bool tryWriting = false)
    {
        if (!File.Exists(file))
        {
            return Condition.Missing;
        }
        if (tryWriting)
        {
            // Throws if the file is write-protected, which SQLite would report as damage.
            PrivateFiles.Touch(file);
        }
        try
        {
            using SqliteConnection connection = Connect(file);
            long fingerprint = GetSchemaFingerprint(connection);
            long storedFingerprint = (long)ExecuteScalar(connection, "PRAGMA user_version")!;
            // If the first start was interrupted, there is no fingerprint yet.
            bool isAltered = storedFingerprint != 0 && storedFingerprint >> 16 == fingerprint >> 16 && storedFingerprint != fingerprint;
            // A child whose parent is missing can't log in: the ID of one of them is damaged.
            if (isAltered
                || ExecuteScalar(connection, "PRAGMA integrity_check") is not "ok"
                || ExecuteScalar(connection, "SELECT count(*) FROM pragma_foreign_key_check WHERE \"table\" = 'child'") is not 0L)
            {
                return Condition.Damaged;
            }
            if (tryWriting)
            {
                // Written even if the value is the same, so that a file that can't be written is noticed at the start.
                ExecuteScalar(connection, string.Create(CultureInfo.InvariantCulture, $"PRAGMA user_version = {fingerprint}"));
            }
            return ExecuteScalar(connection, "SELECT count(*) FROM sqlite_master") is 0L ? Condition.Empty : Condition.Sound;
        }
        catch (SqliteException failure) when (StateProblem.IsDamage(failure))
        {
            return Condition.Damaged;
        }
    }

    /// <summary>
    /// Returns a fingerprint of the tables' definitions, whose damage SQLite doesn't detect: the number of changes and a hash of the
    /// definitions. A different hash with the same number of changes means damage.
    /// </summary>
    private static long GetSchemaFingerprint(SqliteConnection connection)
    {
        string definitions = ExecuteScalar(connection, "SELECT group_concat(sql) FROM sqlite_master") as string ?? "";
        long changes = (long)ExecuteScalar(connection, "PRAGMA schema_version")! & short.MaxValue;
        return (changes << 16) | BinaryPrimitives.ReadUInt16BigEndian(SHA256.HashData(Encoding.UTF8.GetBytes(definitions)));
    }

    private static object? ExecuteScalar(SqliteConnection connection, string sql)
    {
        using SqliteCommand command = connection.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar();
    }

    private static int GetNumber(string copy) =>
        int.TryParse(Path.GetFileNameWithoutExtension(copy), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    private static DateTimeOffset GetTime(string copy) => new(File.GetLastWriteTimeUtc(copy));

    /// <summary>Returns the copies, newest first.</summary>
    private IEnumerable<string> FindCopies() =>
        Directory.Exists(copyFolder) ? Directory.GetFiles(copyFolder, "*.db").Where(static c => GetNumber(c) > 0).OrderByDescending(GetNumber) : [];

    private void Recover(Condition condition)
    {
        string? copy = FindCopies().FirstOrDefault(static c => Examine(c) == Condition.Sound);
        if (copy is null && condition != Condition.Damaged)
        {
            // This is the first start, or an earlier one was interrupted before anything was stored.
            return;
        }
        string? damagedFile = MoveDamagedFile();
        if (copy is not null)
        {
            PrivateFiles.Write(path, File.ReadAllBytes(copy));
        }
        Loss = new StateLoss(damagedFile, copy is null ? null : GetTime(copy));
    }

    /// <summary>Renames the damaged file and its journal, which would spoil the new file. Returns the new path, or null if there was no file.</summary>
    private string? MoveDamagedFile()
    {
        string stem = Path.Combine(
            folder, string.Create(CultureInfo.InvariantCulture, $"{Path.GetFileNameWithoutExtension(path)}-damaged-{clock.GetUtcNow():yyyy-MM-dd}"));
        string damagedFile = stem + ".db";
        for (int i = 2; File.Exists(damagedFile) || File.Exists(damagedFile + "-wal"); i++)
        {
            damagedFile = string.Create(CultureInfo.InvariantCulture, $"{stem}-{i}.db");
        }
        bool hadFile = File.Exists(path);
        if (hadFile)
        {
            File.Move(path, damagedFile);
        }
        if (File.Exists(path + "-wal"))
        {
            File.Move(path + "-wal", damagedFile + "-wal");
        }
        File.Delete(path + "-shm");
        return hadFile ? damagedFile : null;
    }
}
