using System.Globalization;
using Engine;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.State;

/// <summary>
/// The backend's state in an SQLite file. Statements are interpolated texts whose holes become parameters, so that no
/// value can change what a statement does. One caller works with it at a time.
/// </summary>
public sealed class StateStore : IDisposable
{
    private readonly StateFiles? files;
    private readonly SqliteConnection connection;
    private readonly Lock access = new();

    /// <summary>Opens the state in a file, mended if need be; without a path it lasts as long as the object.</summary>
    public StateStore(string path, TimeProvider clock)
    {
        files = path.Length > 0 ? new StateFiles(path, clock) : null;
        connection = files?.Open() ?? StateFiles.Connect(":memory:");
        Execute($"PRAGMA journal_mode = WAL");
        Execute($"PRAGMA synchronous = FULL");
        Execute($"PRAGMA foreign_keys = ON");
        Execute($"CREATE TABLE IF NOT EXISTS schema (part TEXT PRIMARY KEY, version INTEGER NOT NULL)");
    }

    /// <summary>What was found damaged when the state was opened; none when all was well.</summary>
    public StateLoss? Loss => files?.Loss;

    /// <summary>
    /// Brings the tables of one part of the backend up to date: runs those of its steps that this state has not seen yet.
    /// Steps are only ever added at the end.
    /// </summary>
    public void Upgrade(string part, params IReadOnlyList<FormattableString> steps) => InTransaction(() =>
    {
        int done = (int)(Value<long?>($"SELECT version FROM schema WHERE part = {part}") ?? 0);
        if (done > steps.Count)
        {
            throw new StartProblemException("Your progress was saved by a newer version of the game.", "Start that version, or start this one with --user and another folder.");
        }
        for (int i = done; i < steps.Count; i++)
        {
            Execute(steps[i]);
        }
        // What is up to date costs no writing, which would wait for the disk.
        if (done < steps.Count)
        {
            Execute($"INSERT INTO schema (part, version) VALUES ({part}, {steps.Count}) ON CONFLICT (part) DO UPDATE SET version = excluded.version");
        }
    });

    /// <summary>Runs a statement and tells how many rows it changed.</summary>
    public int Execute(FormattableString sql)
    {
        lock (access)
        {
            using SqliteCommand command = Prepare(sql);
            return command.ExecuteNonQuery();
        }
    }

    /// <summary>Reads rows, each made into a value.</summary>
    public List<T> Query<T>(FormattableString sql, Func<SqliteDataReader, T> read)
    {
        lock (access)
        {
            using SqliteCommand command = Prepare(sql);
            using SqliteDataReader reader = command.ExecuteReader();
            var rows = new List<T>();
            while (reader.Read())
            {
                rows.Add(read(reader));
            }
            return rows;
        }
    }

    /// <summary>The first column of the first row; the default when there is no row, or nothing in it.</summary>
    public T? Value<T>(FormattableString sql) =>
        Query(sql, static row => row.IsDBNull(0) ? default : row.GetFieldValue<T>(0)) is [var first, ..] ? first : default;

    /// <summary>Does several things as one: all of them, or none when one fails.</summary>
    public void InTransaction(Action work) => InTransaction(() =>
    {
        work();
        return true;
    });

    /// <summary>Does several things as one, and undoes them when one fails or the result is false. Within another transaction it undoes its own part only.</summary>
    public bool InTransaction(Func<bool> work)
    {
        lock (access)
        {
            Execute($"SAVEPOINT work");
            try
            {
                if (work())
                {
                    Execute($"RELEASE work");
                    return true;
                }
            }
            catch
            {
                Undo();
                throw;
            }
            Undo();
            return false;
        }
    }

    /// <summary>Makes a copy in the folder "backups" beside the file; see <see cref="StateFiles"/>.</summary>
    public void Copy()
    {
        if (files is null)
        {
            return;
        }
        lock (access)
        {
            files.Copy(connection);
        }
        files.KeepCopy();
    }

    public void Dispose()
    {
        lock (access)
        {
            connection.Dispose();
        }
    }

    private void Undo()
    {
        // After some failures, such as a full disk, the whole transaction is undone already.
        if (raw.sqlite3_get_autocommit(connection.Handle) == 0)
        {
            Execute($"ROLLBACK TO work");
            Execute($"RELEASE work");
        }
    }

    private SqliteCommand Prepare(FormattableString sql)
    {
        SqliteCommand command = connection.CreateCommand();
        object[] names = new object[sql.ArgumentCount];
        for (int i = 0; i < names.Length; i++)
        {
            string name = string.Create(CultureInfo.InvariantCulture, $"@p{i}");
            names[i] = name;
            object? value = sql.GetArgument(i);
            command.Parameters.AddWithValue(name, EngineObject.IsGone(value) ? DBNull.Value : value);
        }
        command.CommandText = string.Format(CultureInfo.InvariantCulture, sql.Format, names);
        return command;
    }
}
