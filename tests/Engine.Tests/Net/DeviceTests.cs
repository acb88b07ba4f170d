/*
 * Checks what a Runtime keeps on the device between runs, together with the DeviceStore behind
 * settings.json, the user folder and the opening of addresses. Each test case has its own
 * temporary folder, which Dispose deletes. Start creates a Runtime on that folder, so disposing
 * one and starting another imitates a restart of the game. Tests of damage skip the Runtime and
 * open DeviceStore directly on the file, where each new instance stands for another start.
 */
using System.Globalization;
using System.IO;

namespace Engine.Tests.Net;

public sealed class DeviceTests : IDisposable
{
    private readonly string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    public void Dispose()
    {
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Keeps_values_between_runs_whatever_the_language()
    {
        CultureInfo originalCulture = CultureInfo.CurrentCulture;
        // German writes 0,1 with a comma, so a store that formatted numbers by the current culture
        // would not read 0.1 back as the same value.
        CultureInfo.CurrentCulture = new CultureInfo("de-DE");
        try
        {
            using (Runtime game = Start())
            {
                game.Store.SetInt("count", int.MinValue);
                game.Store.SetFloat("volume", 0.1f);
                game.Store.SetFloat("none", float.NaN);
                game.Store.SetText("name", "Ä\n\"x\"");
                game.Store.SetInt("volume2", 1);
                // A name holds one value of one type: the text replaces the number, and GetInt
                // below falls back to its default of 7.
                game.Store.SetText("volume2", "loud");
                game.Store.SetInt("gone", 1);
                game.Store.Remove("gone");
            }
            using (Runtime game = Start())
            {
                Assert.Equal((int.MinValue, 0.1f, "Ä\n\"x\""), (game.Store.GetInt("count"), game.Store.GetFloat("volume"), game.Store.GetText("name")));
                Assert.True(float.IsNaN(game.Store.GetFloat("none")));
                Assert.Equal((7, "loud"), (game.Store.GetInt("volume2", 7), game.Store.GetText("volume2")));
                Assert.False(game.Store.Has("gone"));
            }
        }
        finally
        {
            // The culture belongs to the thread and would otherwise leak into tests that run on it
            // later.
            CultureInfo.CurrentCulture = originalCulture;
        }
        // Unix file modes are not supported on Windows. Elsewhere, only the owner may read the
        // settings.
        if (!OperatingSystem.IsWindows())
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(folder, "settings.json")));
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(folder));
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("{ \"Whole\": { \"a\": 1")]
    [InlineData("{ \"Whole\": { \"a\": \"x\" } }")]
    [InlineData("{ \"Whole\": null }")]
    [InlineData("{ \"Text\": { \"a\": null } }")]
    public void Sets_a_broken_file_aside(string text)
    {
        // Start has not run yet, so the folder doesn't exist and the file could not be written.
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Combine(folder, "settings.json"), text);
        using Runtime game = Start();
        Assert.Equal(0, game.Store.GetInt("a"));
        game.Store.SetInt("a", 2);
        // The broken text must survive unchanged beside the new file, even after a new value has
        // been saved.
        Assert.Equal(text, File.ReadAllText(Path.Combine(folder, "settings.json.broken")));
        // The game is still running here, so this also shows that SetInt writes to the file
        // without waiting for Dispose.
        Assert.Equal(2, new DeviceStore(Path.Combine(folder, "settings.json")).GetInt("a"));
    }

    [Theory]
    [InlineData("won", "wan")]
    [InlineData("guest", "ghest")]
    [InlineData("\"Text\"", "\"Next\"")]
    public void Restores_the_copy_of_the_last_start_if_a_character_is_damaged(string written, string damaged)
    {
        string file = Path.Combine(folder, "settings.json");
        var first = new DeviceStore(file);
        first.SetInt("won", 3);
        first.SetFloat("volume", 0.1f);
        first.SetText("id", "guest \ud800 & ä");
        Assert.Null(new DeviceStore(file).LossMessage);
        // The file remains well-formed JSON after each of these changes, so parsing alone can't
        // reveal the damage.
        File.WriteAllText(file, File.ReadAllText(file).Replace(written, damaged));
        var restored = new DeviceStore(file);
        Assert.Equal((3, true), (restored.GetInt("won"), restored.GetText("id").StartsWith("guest", StringComparison.Ordinal)));
        Assert.Contains("last start", restored.LossMessage);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Restores_the_copy_of_the_last_start_if_the_file_is_damaged_or_missing(bool isDamaged)
    {
        string file = Path.Combine(folder, "settings.json");
        new DeviceStore(file).SetInt("won", 3);
        // This second start finds 3 and then saves 4. The copy belongs to the start, so 3 is what
        // comes back below.
        new DeviceStore(file).SetInt("won", 4);
        // A file that is missing and has no copy is simply new. The copy of settings.json must not
        // be taken for that of another name.
        Assert.Null(new DeviceStore(Path.Combine(folder, "another.json")).LossMessage);
        if (isDamaged)
        {
            File.WriteAllBytes(file, new byte[40]);
        }
        else
        {
            File.Delete(file);
        }
        var restored = new DeviceStore(file);
        Assert.Equal(3, restored.GetInt("won"));
        Assert.Contains("last start", restored.LossMessage);
        var next = new DeviceStore(file);
        // The loss is reported once. Restoring has repaired the file, so the next start reads 3
        // without a message.
        Assert.Equal((3, null), (next.GetInt("won"), next.LossMessage));
    }

    /// <summary>The stored ID is a guest's only key to the account, even after a single evening of play.</summary>
    [Fact]
    public void Restores_the_values_of_the_first_start()
    {
        string file = Path.Combine(folder, "settings.json");
        var first = new DeviceStore(file);
        first.SetInt("won", 3);
        first.SetText("id", "guest");
        // No second store was opened before the loss, so the first run itself must have left a
        // copy that includes its last value.
        File.Delete(file);
        Assert.Equal("guest", new DeviceStore(file).GetText("id"));
    }

    [Fact]
    public void Knows_the_machine_and_keeps_its_id()
    {
        string id;
        using (Runtime game = Start())
        {
            id = game.Device.Id;
            Assert.True(game.Device.TotalMemory > 0 && game.Device.FreeMemory > 0 && game.Device.FreeStorage > 0);
            Assert.NotEmpty(game.Device.ProcessorName);
            Assert.Throws<ArgumentException>(() => game.UserFolder.GetPath("../x"));
        }
        using (Runtime game = Start())
        {
            // The ID must outlive the clearing of all stored values.
            game.Store.Clear();
            Assert.Equal(id, game.Device.Id);
        }
    }

    [Theory]
    [InlineData("/", "/x")]
    [InlineData("/data/", "/data/x")]
    public void The_user_folder_may_end_with_a_separator(string root, string expected) =>
        Assert.Equal(Path.GetFullPath(expected), new UserFolder(Path.GetFullPath(root)).GetPath("x"));

    [Theory]
    [InlineData("https://example.org/a?b=c d", "https://example.org/a?b=c%20d")]
    [InlineData("mailto:a@example.org", "mailto:a@example.org")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("--help", null)]
    [InlineData("/bin/sh", null)]
    public void Opens_web_and_mail_addresses_only(string address, string? expectedAddress)
    {
        using Runtime game = Start();
        string? openedAddress = null;
        // Replaces the real opener, so no browser starts. For a refused address it must not be
        // called, and openedAddress stays null.
        game.Device.AddressOpener = uri => openedAddress = uri.AbsoluteUri;
        Assert.Equal(expectedAddress is not null, game.Device.Open(address));
        Assert.Equal(expectedAddress, openedAddress);
    }

    [Fact]
    public void Quick_clicks_on_a_link_open_it_once()
    {
        using Runtime game = Start();
        List<string> opened = [];
        game.Device.AddressOpener = uri => opened.Add(uri.AbsolutePath);
        for (int i = 0; i < 5; i++)
        {
            // Open returns true for the ignored clicks too. The waiting time restarts with each
            // click: the fifth comes 0.8 s after the first and is still ignored.
            Assert.True(game.Device.Open("https://example.org/rules"));
            game.Advance(0.2f);
        }
        game.Device.Open("https://example.org/data");
        // A different address opens at once. After a pause of 0.6 s without clicks, the same
        // address opens again.
        Array.ForEach([0.2f, 0.2f, 0.2f], game.Advance);
        game.Device.Open("https://example.org/data");
        Assert.Equal(["/rules", "/data", "/data"], opened);
    }

    private Runtime Start() => new(new RuntimeOptions { UserFolder = folder });
}
