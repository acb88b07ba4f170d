/*
 * Checks StateStore directly, without a backend: how values enter statements, what a failed
 * transaction leaves behind, and how Upgrade brings a named part's tables up to date across
 * openings of the same file.
 */
using System.IO;
using Backend.State;

namespace Backend.Tests;

public sealed class StateStoreTests
{
    [Fact]
    public void Values_are_escaped_and_failed_transactions_are_rolled_back()
    {
        using var store = new StateStore("", TimeProvider.System);
        store.Upgrade("notes", $"CREATE TABLE note (text TEXT)");
        string hostile = "'); DROP TABLE note; --";
        store.Execute($"INSERT INTO note VALUES ({hostile})");
        Assert.Equal(hostile, store.QueryValue<string>($"SELECT text FROM note WHERE text = {hostile}"));

        Assert.Throws<InvalidDataException>(() => store.InTransaction(() =>
        {
            store.Execute($"DELETE FROM note");
            throw new InvalidDataException();
        }));
        Assert.Equal(1, store.QueryValue<long>($"SELECT count(*) FROM note"));
        // In SQL, a comparison with NULL is never true, so no row matches and QueryValue returns
        // null.
        Assert.Null(store.QueryValue<string>($"SELECT text FROM note WHERE text = {null}"));
    }

    [Fact]
    public void Runs_only_the_upgrade_steps_that_are_missing()
    {
        using var content = new TestContent();
        string path = Path.Combine(content.UserFolder, "state.db");
        using (var store = new StateStore(path, TimeProvider.System))
        {
            store.Upgrade("notes", $"CREATE TABLE note (text TEXT)");
        }
        using (var store = new StateStore(path, TimeProvider.System))
        {
            // The first step ran in the earlier store and would fail if repeated, as the table
            // exists; only the new column is added.
            store.Upgrade("notes", $"CREATE TABLE note (text TEXT)", $"ALTER TABLE note ADD COLUMN day INTEGER");
            store.Execute($"INSERT INTO note (text, day) VALUES ('a', 1)");
            // Fewer steps than the file has already seen mean that it is newer than the caller,
            // which is refused.
            Assert.Throws<StartProblemException>(() => store.Upgrade("notes", $"CREATE TABLE note (text TEXT)"));
        }
        if (!OperatingSystem.IsWindows())
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(path));
        }
    }
}
