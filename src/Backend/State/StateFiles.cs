using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;
using Microsoft.Data.Sqlite;

namespace Backend.State;

/// <summary>
/// The file that holds the state, and beside it the folder "backups" with its last copies. A damaged file is set aside under
/// a dated name, and the newest sound copy takes its place.
/// </summary>
internal sealed class StateFiles(string path, TimeProvider clock)
{
    private const int KeptCopies = 5;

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

    /// <summary>What was lost at this start, if anything.</summary>
    public StateLoss? Loss { get; private set; }

    public static SqliteConnection Connect(string file)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = 3 }.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>Opens the state, after mending what is damaged.</summary>
    public SqliteConnection Open()
    {
        PrivateFiles.MakeFolder(folder);
        Condition condition = Examine(path, tryWriting: true);
        if (condition != Condition.Sound)
        {
            Recover(condition);
        }
        PrivateFiles.Touch(path);
        return Connect(path);
    }

    /// <summary>Copies the state, for <see cref="KeepCopy"/> to check.</summary>
    public void Copy(SqliteConnection state)
    {
        PrivateFiles.MakeFolder(copyFolder);
        File.Delete(unfinishedCopy);
        PrivateFiles.Touch(unfinishedCopy);
        using SqliteConnection copy = Connect(unfinishedCopy);
        state.BackupDatabase(copy);
        // The copy counts its changes anew, which would let its mark look wrong.
        Ask(copy, string.Create(CultureInfo.InvariantCulture, $"PRAGMA schema_version = {Ask(state, "PRAGMA schema_version")}"));
        // The copy is one file, without a journal beside it.
        Ask(copy, "PRAGMA journal_mode = DELETE");
    }

    /// <summary>Puts the new copy beside the others. The oldest goes only when the new one has proved sound.</summary>
    public void KeepCopy()
    {
        if (Examine(unfinishedCopy) != Condition.Sound)
        {
            throw new InvalidDataException($"{path} is damaged: the older copies of it are kept, and the next start goes back to the newest.");
        }
        File.SetLastWriteTimeUtc(unfinishedCopy, clock.GetUtcNow().UtcDateTime);
        // Numbers, not dates: a clock that was ahead for a while must not make an old copy the newest.
        int last = Copies().Select(NumberOf).FirstOrDefault();
        File.Move(unfinishedCopy, Path.Combine(copyFolder, string.Create(CultureInfo.InvariantCulture, $"{last + 1:D8}.db")));
        foreach (string old in Copies().Skip(KeptCopies))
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
            // Fails when the file may not be written, which looks like damage from within.
            PrivateFiles.Touch(file);
        }
        try
        {
            using SqliteConnection connection = Connect(file);
            long mark = MarkOf(connection);
            long lastMark = (long)Ask(connection, "PRAGMA user_version")!;
            // A first start that was cut short has left no mark.
            bool isAltered = lastMark != 0 && lastMark >> 16 == mark >> 16 && lastMark != mark;
            // A child without a parent can't sign in any more: one of their names is damaged.
            if (isAltered || Ask(connection, "PRAGMA integrity_check") is not "ok" || Ask(connection, "SELECT count(*) FROM pragma_foreign_key_check WHERE \"table\" = 'child'") is not 0L)
            {
                return Condition.Damaged;
            }
            if (tryWriting)
            {
                // Written even where the value stays the same: what can't be written must show at the start.
                Ask(connection, string.Create(CultureInfo.InvariantCulture, $"PRAGMA user_version = {mark}"));
            }
            return Ask(connection, "SELECT count(*) FROM sqlite_master") is 0L ? Condition.Empty : Condition.Sound;
        }
        catch (SqliteException failure) when (StateProblem.IsDamage(failure))
        {
            return Condition.Damaged;
        }
    }

    /// <summary>
    /// A mark of the tables' definitions, whose damage SQLite doesn't notice: how often they were changed, and a digest of them.
    /// A digest that differs after no further change tells of damage.
    /// </summary>
    private static long MarkOf(SqliteConnection connection)
    {
        string definitions = Ask(connection, "SELECT group_concat(sql) FROM sqlite_master") as string ?? "";
        long changes = (long)Ask(connection, "PRAGMA schema_version")! & short.MaxValue;
        return (changes << 16) | BinaryPrimitives.ReadUInt16BigEndian(SHA256.HashData(Encoding.UTF8.GetBytes(definitions)));
    }

    private static object? Ask(SqliteConnection connection, string sql)
    {
        using SqliteCommand command = connection.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar();
    }

    private static int NumberOf(string copy) =>
        int.TryParse(Path.GetFileNameWithoutExtension(copy), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    private static DateTimeOffset TimeOf(string copy) => new(File.GetLastWriteTimeUtc(copy));

    /// <summary>The copies, newest first.</summary>
    private IEnumerable<string> Copies() =>
        Directory.Exists(copyFolder) ? Directory.GetFiles(copyFolder, "*.db").Where(static c => NumberOf(c) > 0).OrderByDescending(NumberOf) : [];

    private void Recover(Condition condition)
    {
        string? copy = Copies().FirstOrDefault(static c => Examine(c) == Condition.Sound);
        if (copy is null && condition != Condition.Damaged)
        {
            // The first start, or one that was cut short before anything was stored.
            return;
        }
        string? kept = SetAside();
        if (copy is not null)
        {
            PrivateFiles.Write(path, File.ReadAllBytes(copy));
        }
        Loss = new StateLoss(kept, copy is null ? null : TimeOf(copy));
    }

    /// <summary>Moves the damaged file away with its journal, which would spoil the file that takes its place.</summary>
    private string? SetAside()
    {
        string stem = Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{Path.GetFileNameWithoutExtension(path)}-damaged-{clock.GetUtcNow():yyyy-MM-dd}"));
        string kept = stem + ".db";
        for (int i = 2; File.Exists(kept) || File.Exists(kept + "-wal"); i++)
        {
            kept = string.Create(CultureInfo.InvariantCulture, $"{stem}-{i}.db");
        }
        bool wasThere = File.Exists(path);
        if (wasThere)
        {
            File.Move(path, kept);
        }
        if (File.Exists(path + "-wal"))
        {
            File.Move(path + "-wal", kept + "-wal");
        }
        File.Delete(path + "-shm");
        return wasThere ? kept : null;
    }
}
