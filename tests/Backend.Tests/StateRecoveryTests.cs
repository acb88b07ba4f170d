/*
 * Checks how the backend's state survives damage: a restart replaces an unusable database with a
 * copy from the "backups" folder and describes this in State.Loss, or starts empty when no copy is
 * usable. The Shop tests share a pattern: buy once so that Sold is 1, restart so that a copy holds
 * the purchase, harm the file while the backend is disposed, then restart and compare. Two further
 * tests cover a folder that cannot hold the database and a write that exceeds the space.
 */
using System.IO;
using System.Threading.Tasks;
using Backend.State;
using Microsoft.Data.Sqlite;

namespace Backend.Tests;

public sealed class StateRecoveryTests
{
    /// <summary>
    /// Pairs a name with the harm it stands for. The offsets follow SQLite's file format: the
    /// header fills bytes 0 to 99 with the format versions at 18 and 19, the schema table starts at
    /// 100, and 2 * 4096 is the third page when pages have 4096 bytes. Cutting at 5000 leaves one
    /// whole page and part of the next.
    /// </summary>
    public static TheoryData<string, Action<string>> Damages => new()
    {
        { "first bytes", static file => Overwrite(file, 0, 16) },
        { "format number", static file => Overwrite(file, 18, 2) },
        { "list of tables", static file => Overwrite(file, 100, 200) },
        { "a later page", static file => Overwrite(file, 2 * 4096, 4096) },
        { "a character of a key", static file => Overwrite(file, File.ReadAllBytes(file).AsSpan().IndexOf("ApiKey"u8) + 10, 1) },
        { "cut off", static file => File.WriteAllBytes(file, File.ReadAllBytes(file)[..5000]) },
        { "empty", static file => File.WriteAllBytes(file, []) },
        { "gone", File.Delete },
        { "another file", static file => File.WriteAllText(file, "This is no database, but a text that somebody saved here. " + new string('.', 5000)) },
    };

    [Theory]
    [MemberData(nameof(Damages))]
    public async Task Restores_the_last_backup_and_keeps_the_damaged_file(string damageName, Action<string> damage)
    {
        await using Shop shop = await Shop.Open();
        shop.Call("Buy", ticks: 1);
        // The copy that is restored below comes from this restart, so it has to follow the
        // purchase.
        await shop.Restart();
        Assert.Null(shop.Backend.State.Loss);

        await shop.Backend.DisposeAsync();
        damage(shop.StateFile);
        // SQLite looks for a journal under this name, so a leftover one must not disturb the
        // restored copy.
        File.WriteAllText(shop.StateFile + "-wal", "a journal that belongs to the damaged file");
        // Two days separate the copy from its use: CopyMade must still say 3 February, while the
        // kept file's name carries the 5th.
        shop.Clock.Now += TimeSpan.FromDays(2);
        await shop.Restart();
        StateLoss loss = shop.Backend.State.Loss!;
        Assert.Equal(new DateTimeOffset(2026, 2, 3, 4, 5, 6, TimeSpan.Zero), loss.CopyMade);
        // A deleted file leaves nothing to keep, so this is the one case without a KeptFile.
        Assert.Equal(damageName == "gone", loss.KeptFile is null);
        Assert.True(damageName == "gone" || (File.Exists(loss.KeptFile) && loss.KeptFile.Contains("2026-02-05")), loss.KeptFile);
        Assert.Equal(1, shop.Sold);
        Assert.Contains("<long>1</long>", shop.Call("Buy", ticks: 1).Text);

        // The loss belongs to the start that restored the copy; the next start finds a sound file
        // and reports none.
        await shop.Restart();
        Assert.Null(shop.Backend.State.Loss);
    }

    [Fact]
    public async Task Skips_damaged_backups_and_starts_empty_if_all_are_damaged()
    {
        await using Shop shop = await Shop.Open();
        shop.Call("Buy", ticks: 1);
        for (int i = 0; i < 7; i++)
        {
            await shop.Restart();
        }
        await shop.Backend.DisposeAsync();
        // Sorting by name gives the copies a fixed order. The last one is damaged along with the
        // state, so the restore has to go on to another copy to find the purchase.
        string[] copies = [.. Directory.GetFiles(Path.Combine(Path.GetDirectoryName(shop.StateFile)!, "backups")).Order()];
        Assert.Equal(5, copies.Length);
        Overwrite(shop.StateFile, 0, 100);
        Overwrite(copies[^1], 0, 100);
        await shop.Restart();
        Assert.Equal(1, shop.Sold);

        await shop.Backend.DisposeAsync();
        // Lists the folder afresh, because the restart may have changed which copies exist.
        foreach (string file in Directory.GetFiles(Path.GetDirectoryName(copies[0])!).Append(shop.StateFile))
        {
            Overwrite(file, 0, 100);
        }
        await shop.Restart();
        Assert.Equal(0, shop.Sold);
        Assert.Null(shop.Backend.State.Loss!.CopyMade);
        // The clock has stood still, so this is the second damaged file of the same date; the
        // number keeps it apart from the first.
        Assert.Contains("-damaged-2026-02-03-2.db", shop.Backend.State.Loss.Text);
    }

    [Fact]
    public async Task A_state_that_is_damaged_while_running_does_not_replace_a_good_backup()
    {
        await using Shop shop = await Shop.Open();
        shop.Call("Buy", ticks: 1);
        await shop.Restart();
        shop.Backend.State.Execute($"PRAGMA writable_schema = ON");
        // Points the table at a wrong root page, which SQLite permits only after writable_schema
        // is on. The file still opens, so the damage shows only when the content is checked.
        shop.Backend.State.Execute($"UPDATE sqlite_master SET rootpage = 3 WHERE name = 'bought'");
        await shop.Restart();
        Assert.Contains(shop.Log, static line => line.Contains("No copy"));
        Assert.Equal(1, shop.Sold);
        Assert.NotNull(shop.Backend.State.Loss);
    }

    /// <summary>A new player must not see a message about damaged data, and gets backups from the first evening on.</summary>
    [Theory]
    [InlineData("PRAGMA journal_mode = WAL")]
    [InlineData("CREATE TABLE schema (part TEXT PRIMARY KEY, version INTEGER NOT NULL)")]
    public async Task A_killed_first_start_is_not_reported_as_damage(string firstStatement)
    {
        await using Shop shop = await Shop.Open();
        string folder = shop.TakeSnapshot();
        // Emptying the folder and running a single statement imitates a process that was killed
        // right after it.
        foreach (string file in Directory.GetFiles(folder))
        {
            File.Delete(file);
        }
        // Without pooling, disposing the connection really closes the file before the backend
        // opens it.
        using (var connection = new SqliteConnection($"Data Source={Path.Combine(folder, "backend.db")};Pooling=False"))
        {
            connection.Open();
            using SqliteCommand command = connection.CreateCommand();
            command.CommandText = firstStatement;
            command.ExecuteNonQuery();
        }
        await shop.RestartWith(folder);
        Assert.Null(shop.Backend.State.Loss);
        await shop.Restart();
        Assert.Empty(shop.Log);
    }

    [Fact]
    public async Task Reports_a_solution_when_the_state_cannot_be_saved()
    {
        using var content = new TestContent();
        Directory.CreateDirectory(Path.Combine(content.UserFolder, "backend.db"));
        File.WriteAllText(Path.Combine(content.UserFolder, "file"), "");
        // Three ways to fail: "backend.db" is a directory, the user folder is itself a file, and
        // its parent is a file.
        foreach (string folder in new[] { content.UserFolder, Path.Combine(content.UserFolder, "file"), Path.Combine(content.UserFolder, "file", "deeper") })
        {
            StartProblemException problem = await Assert.ThrowsAsync<StartProblemException>(
                () => BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, UserFolder = folder }));
            Assert.Contains(folder, problem.Message);
            Assert.NotEmpty(problem.Solution);
        }
    }

    [Fact]
    public void A_full_disk_rolls_back_the_transaction()
    {
        using var store = new StateStore("", TimeProvider.System);
        store.Execute($"CREATE TABLE note (text TEXT)");
        // Imitates a full disk: ten pages of 4096 bytes hold about 40 KB, too little for the
        // 100,000 characters below.
        store.Execute($"PRAGMA max_page_count = 10");
        string longText = new('x', 100_000);
        // The inner transaction fails, and its exception must also undo the short row of the outer
        // one, hence the count of 0. The insert at the end shows that the store stays usable.
        Assert.ThrowsAny<Exception>(() => store.InTransaction(() =>
        {
            store.Execute($"INSERT INTO note VALUES ('short')");
            store.InTransaction(() => { store.Execute($"INSERT INTO note VALUES ({longText})"); });
        }));
        Assert.Equal(0, store.QueryValue<long>($"SELECT count(*) FROM note"));
        store.Execute($"INSERT INTO note VALUES ('short')");
    }

    /// <summary>
    /// Keeps the file's length and changes only the given range, which must lie within the file, or
    /// AsSpan throws.
    /// </summary>
    private static void Overwrite(string file, int start, int length)
    {
        byte[] bytes = File.ReadAllBytes(file);
        bytes.AsSpan(start, length).Fill(0xA5);
        File.WriteAllBytes(file, bytes);
    }
}
