using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Backend.State;

/// <summary>
/// The backend's state in an SQLite file. Statements are interpolated texts whose holes become parameters, so that no
/// value can change what a statement does. One caller works with it at a time.
/// </summary>
public sealed class StateStore : IDisposable
{
    private readonly SqliteConnection connection;
    private readonly Lock access = new();
    private SqliteTransaction? transaction;

    /// <summary>Opens the state in a file; without a path it lasts as long as the object.</summary>
    public StateStore(string path)
    {
        if (path.Length > 0)
        {
            Engine.PrivateFiles.MakeFolder(Path.GetDirectoryName(path)!);
            Engine.PrivateFiles.Touch(path);
        }
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path.Length > 0 ? path : ":memory:", Pooling = false }.ToString());
        connection.Open();
        Execute($"PRAGMA journal_mode = WAL");
        Execute($"PRAGMA synchronous = NORMAL");
        Execute($"PRAGMA foreign_keys = ON");
        Execute($"CREATE TABLE IF NOT EXISTS schema (part TEXT PRIMARY KEY, version INTEGER NOT NULL)");
    }

    /// <summary>
    /// Brings the tables of one part of the backend up to date: runs those of its steps that this state has not seen yet.
    /// Steps are only ever added at the end.
    /// </summary>
    public void Upgrade(string part, params IReadOnlyList<FormattableString> steps) => InTransaction(() =>
    {
        int done = (int)(Value<long?>($"SELECT version FROM schema WHERE part = {part}") ?? 0);
        if (done > steps.Count)
        {
            throw new InvalidOperationException($"The state of \"{part}\" in {connection.DataSource} was written by a newer version of the game; start that one, or move the file away to begin anew.");
        }
        for (int i = done; i < steps.Count; i++)
        {
            Execute(steps[i]);
        }
        Execute($"INSERT INTO schema (part, version) VALUES ({part}, {steps.Count}) ON CONFLICT (part) DO UPDATE SET version = excluded.version");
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
    public void InTransaction(Action work)
    {
        lock (access)
        {
            if (transaction is not null)
            {
                work();
                return;
            }
            using (transaction = connection.BeginTransaction())
            {
                try
                {
                    work();
                    transaction.Commit();
                }
                finally
                {
                    transaction = null;
                }
            }
        }
    }

    public void Dispose()
    {
        lock (access)
        {
            connection.Dispose();
        }
    }

    private SqliteCommand Prepare(FormattableString sql)
    {
        SqliteCommand command = connection.CreateCommand();
        command.Transaction = transaction;
        object[] names = new object[sql.ArgumentCount];
        for (int i = 0; i < names.Length; i++)
        {
            string name = string.Create(CultureInfo.InvariantCulture, $"@p{i}");
            names[i] = name;
            object? value = sql.GetArgument(i);
            command.Parameters.AddWithValue(name, Engine.EngineObject.IsGone(value) ? DBNull.Value : value);
        }
        command.CommandText = string.Format(CultureInfo.InvariantCulture, sql.Format, names);
        return command;
    }
}
