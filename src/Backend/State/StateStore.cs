using System.Globalization;
using Engine;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Backend.State;

/// <summary>
/// The backend's state in an SQLite database. SQL is passed as interpolated strings whose values become parameters, so that no value
/// can change what a statement does. Several threads can share it; a lock lets in one at a time.
/// </summary>
public sealed class StateStore : IDisposable
{
    private readonly StateFiles? files;
    private readonly SqliteConnection connection;
    private readonly Lock access = new();

    /// <summary>Opens the state in a file, which is repaired if it is damaged. If the path is empty, the state is kept in memory only.</summary>
    public StateStore(string path, TimeProvider clock)
    {
        files = path.Length > 0 ? new StateFiles(path, clock) : null;
        connection = files?.Open() ?? StateFiles.Connect(":memory:");
        Execute($"PRAGMA journal_mode = WAL");
        Execute($"PRAGMA synchronous = FULL");
        Execute($"PRAGMA foreign_keys = ON");
        Execute($"CREATE TABLE IF NOT EXISTS schema (part TEXT PRIMARY KEY, version INTEGER NOT NULL)");
    }

    /// <summary>What was lost because the file was damaged or missing; null if nothing was.</summary>
    public StateLoss? Loss => files?.Loss;

    /// <summary>
    /// Creates or updates the tables of one part of the backend, by running the steps that this database has not run yet. New steps
    /// may only be added at the end.
    /// </summary>
    public void Upgrade(string part, params IReadOnlyList<FormattableString> steps) => InTransaction(() =>
    {
        int finishedSteps = (int)(QueryValue<long?>($"SELECT version FROM schema WHERE part = {part}") ?? 0);
        if (finishedSteps > steps.Count)
        {
            throw new StartProblemException(
                "Your progress was saved by a newer version of the game.", "Start that version, or start this one with --user and another folder.");
        }
        for (int i = finishedSteps; i < steps.Count; i++)
        {
            Execute(steps[i]);
        }
        // Only written after a change, because writing waits for the disk.
        if (finishedSteps < steps.Count)
        {
            Execute($"INSERT INTO schema (part, version) VALUES ({part}, {steps.Count}) ON CONFLICT (part) DO UPDATE SET version = excluded.version");
        }
    });

    /// <summary>Runs a statement and returns the number of changed rows.</summary>
    public int Execute(FormattableString sql)
    {
        lock (access)
        {
            using SqliteCommand command = Prepare(sql);
            return command.ExecuteNonQuery();
        }
    }

    /// <summary>Runs a query and converts each row to a value.</summary>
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

    /// <summary>Returns the first column of the first row, or the default value if there is no row or the column is null.</summary>
    public T? QueryValue<T>(FormattableString sql) =>
        Query(sql, static row => row.IsDBNull(0) ? default : row.GetFieldValue<T>(0)) is [var first, ..] ? first : default;

    /// <summary>Makes several changes in a transaction, which is undone if one of them throws.</summary>
    public void InTransaction(Action work) => InTransaction(() =>
    {
        work();
        return true;
    });

    /// <summary>
    /// Makes several changes in a transaction, which is undone if one of them throws or the result is false. Inside another
    /// transaction only its own changes are undone.
    /// </summary>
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
                RollBack();
                throw;
            }
            RollBack();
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
        files.FinishCopy();
    }

    public void Dispose()
    {
        lock (access)
        {
            connection.Dispose();
        }
    }

    private void RollBack()
    {
        // After some failures, such as a full disk, SQLite has already undone the whole transaction.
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
            command.Parameters.AddWithValue(name, EngineObject.IsNullOrDestroyed(value) ? DBNull.Value : value);
        }
        command.CommandText = string.Format(CultureInfo.InvariantCulture, sql.Format, names);
        return command;
    }
}
