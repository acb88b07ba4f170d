/*
 * Starts the game repeatedly on one user folder, spoils what the earlier run left there, and
 * checks that a newcomer still gets to the hub. The spoiled data are the saved scene, the server's
 * records, the cached bundles and the settings file. Each run is disposed before the next one
 * starts or the files are changed, as the folder is what carries the state from run to run. Two
 * further tests cover the music setting at the title and a settings file that can't be written for
 * a while.
 */
using System.IO;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Veltrix.Sounds;

namespace Play.Tests;

/// <summary>Saved data may be outdated or damaged; the player must get into the game all the same.</summary>
public sealed class SavedStateTests
{
    [Theory]
    [InlineData("Clearing of old")]
    [InlineData("Login")]
    public void An_unusable_saved_scene_leads_to_the_hub(string scene)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-scene-");
        // The first run stores the unusable scene at its end; the second one starts with it and
        // has to arrive at the hub all the same.
        for (int i = 0; i < 2; i++)
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Assert.Null(new Newcomer(run).Start());
            Assert.Equal("Hub", UserState.GetSavedScene());
            // Null means that there is no answer yet. The wait thus ends on a failure too, which
            // the assertion then reports at once.
            bool? isSaved = null;
            UserState.SaveScene(scene);
            PairData.SaveAll(saved => isSaved = saved);
            run.WaitUntil(() => isSaved is not null);
            Assert.True(isSaved);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Damages single characters in the server's database in ways that SQLite doesn't notice. Records that the game can't do without
    /// are restored from a copy.
    /// </summary>
    [Theory]
    [InlineData(
        """
        INSERT OR REPLACE INTO avatar SELECT id, '<AvatarData><DisplayName>Ada</DisplayNome></AvatarData>' FROM child;
        UPDATE pair SET stamp = replace(stamp, 'T', 'D');
        UPDATE child SET birthDate = '2O10-05-06';
        UPDATE inventoryAttribute SET stamp = stamp | 0x3000000000000000;
        UPDATE child SET id = 'x' || substr(id, 2) WHERE parent LIKE '00000000%'
        """)]
    [InlineData("PRAGMA foreign_keys = OFF; UPDATE parent SET id = 'x' || substr(id, 2) WHERE id NOT LIKE '00000000%'")]
    public void The_same_player_reaches_the_hub_with_damaged_records(string damage)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-records-");
        List<string> players = [];
        // The first run creates the player, the second damages the records after reaching the hub,
        // and the third has to start with the damage.
        for (int i = 0; i < 3; i++)
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Assert.Null(new Newcomer(run).Start());
            players.Add(UserInfo.pInstance!.UserID);
            if (i == 1)
            {
                // Wraps the plain text because Execute takes a formattable string. The text is a
                // format without arguments, so it must not contain braces.
                run.Backend.State.Execute(FormattableStringFactory.Create(damage));
            }
        }
        // Reaching the hub as a new player isn't enough: all three runs must have had the same
        // user ID.
        Assert.Single(players.Distinct());
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Music_that_was_switched_off_stays_off_at_the_title()
    {
        using var run = new GameRun();
        // Stored under the parent's ID before the first scene is loaded, so that the title already
        // starts with the setting. Sounds other than music must stay audible.
        run.Game.Store.SetInt("TOPM_" + UserInfo.pParentUserID, 0);
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.All(SoundChannel.FindPool("Music_Pool")!.pChannels, channel => Assert.True(channel.pAudioSource.IsMuted));
        Assert.All(SoundChannel.FindPool("SFX_Pool")!.pChannels, channel => Assert.False(channel.pAudioSource.IsMuted));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_hub_is_reached_with_damaged_downloads(bool isCacheWritable)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-damaged-");
        // Fills the cache, so that there are bundles to damage.
        PlayToHub();
        FileInfo[] bundles = folder.CreateSubdirectory("cache").GetFiles("*", SearchOption.AllDirectories);
        Assert.NotEmpty(bundles);
        foreach (FileInfo bundle in bundles)
        {
            using FileStream file = bundle.OpenWrite();
            // Cuts the bundle to half its length: the file is still found under its name, but its
            // content is incomplete.
            file.SetLength(bundle.Length / 2);
        }
        if (!isCacheWritable)
        {
            // With a file in place of the cache folder, no download can be saved.
            Directory.Delete(bundles[0].DirectoryName!, recursive: true);
            File.WriteAllText(bundles[0].DirectoryName!, "");
        }
        PlayToHub();
        folder.Delete(recursive: true);

        void PlayToHub()
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Assert.Null(new Newcomer(run).Start());
        }
    }

    [Theory]
    [InlineData("{\0 what?", int.MinValue)]
    [InlineData("-1", int.MaxValue)]
    public void The_hub_is_reached_with_damaged_settings(string text, int number)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-settings-");
        // The block disposes the run before the settings are read, so that the game no longer
        // works on the file that is edited here.
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
        }
        string file = Path.Combine(folder.FullName, "settings.json");
        JsonNode settings = JsonNode.Parse(File.ReadAllText(file))!;
        // Keeps the keys and the kinds of the values, so the file is still well-formed JSON and
        // the damage shows up when single settings are used.
        DamageValues("Text", text);
        DamageValues("Whole", number);
        // The checksum doesn't fit the changed values any more.
        settings.AsObject().Remove("Sum");
        File.WriteAllText(file, settings.ToJsonString());
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
        }
        folder.Delete(recursive: true);

        void DamageValues<T>(string kind, T value)
        {
            JsonObject values = settings[kind]!.AsObject();
            // The keys are copied first, because a JsonObject can't be changed while it is being
            // enumerated.
            foreach (string key in values.Select(static pair => pair.Key).ToArray())
            {
                values[key] = JsonValue.Create(value);
            }
        }
    }

    [Fact]
    public void Unsaved_progress_shows_a_notice_and_is_saved_later()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-full-");
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            // Blocks every write, as a full disk does.
            DirectoryInfo obstacle = folder.CreateSubdirectory("settings.json.new");
            // The write fails as a folder has the name of the new file. The value remains in
            // memory, and the player is told.
            run.Game.Store.SetInt("won", 1);
            run.WaitUntil(static () => Finder.ByName("PfUIGenericDB") != null);
            run.SaveScreenshot("not saved");
            run.Tap("OK");
            obstacle.Delete();
            // With the obstacle gone, this change leads to another write, which must take the
            // earlier value along and bring up no further notice.
            run.Game.Store.SetInt("lost", 1);
            Assert.Null(Finder.ByName("PfUIGenericDB"));
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            // Read by a new run from the same folder, so the value must have got into the file
            // after all.
            Assert.Equal(1, run.Game.Store.GetInt("won"));
        }
        folder.Delete(recursive: true);
    }
}
