using System.IO;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Veltrix.Sounds;

namespace Play.Tests;

/// <summary>What was kept can be old or damaged; the player gets into the game all the same.</summary>
public sealed class SavedStateTests
{
    [Theory]
    [InlineData("Clearing of old")]
    [InlineData("Login")]
    public void Leads_into_the_forest_from_a_scene_that_is_none_to_return_to(string scene)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-scene-");
        for (int i = 0; i < 2; i++)
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Assert.Null(new Newcomer(run).Start());
            Assert.Equal("Hub", UserState.GetSavedScene());
            bool? isSaved = null;
            UserState.SaveScene(scene);
            PairData.SaveAll(saved => isSaved = saved);
            run.PlayUntil(() => isSaved is not null, "the answer");
            Assert.True(isSaved);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Single characters of the services' state, whose damage SQLite doesn't notice. What can't be done without comes back from a copy.</summary>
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
    public void Leads_the_same_player_into_the_forest_with_damaged_records(string damage)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-records-");
        List<string> players = [];
        for (int i = 0; i < 3; i++)
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Assert.Null(new Newcomer(run).Start());
            players.Add(UserInfo.pInstance!.UserID);
            if (i == 1)
            {
                run.Backend.State.Execute(FormattableStringFactory.Create(damage));
            }
        }
        Assert.Single(players.Distinct());
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Who_switched_the_music_off_hears_none_at_the_title()
    {
        using var run = new GameRun();
        run.Game.Store.SetInt("TOPM_" + UserInfo.pParentUserID, 0);
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.All(SoundChannel.FindPool("Music_Pool")!.pChannels, channel => Assert.True(channel.pAudioSource.IsMuted));
        Assert.All(SoundChannel.FindPool("SFX_Pool")!.pChannels, channel => Assert.False(channel.pAudioSource.IsMuted));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Leads_into_the_forest_with_damaged_downloads(bool canBeMended)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-damaged-");
        Start();
        FileInfo[] bundles = folder.CreateSubdirectory("cache").GetFiles("*", SearchOption.AllDirectories);
        Assert.NotEmpty(bundles);
        foreach (FileInfo bundle in bundles)
        {
            using FileStream file = bundle.OpenWrite();
            file.SetLength(bundle.Length / 2);
        }
        if (!canBeMended)
        {
            // Nothing can be kept where a file takes the folder's place.
            Directory.Delete(bundles[0].DirectoryName!, recursive: true);
            File.WriteAllText(bundles[0].DirectoryName!, "");
        }
        Start();
        folder.Delete(recursive: true);

        void Start()
        {
            using var run = new GameRun(userFolder: folder.FullName);
            Assert.Null(new Newcomer(run).Start());
        }
    }

    [Theory]
    [InlineData("{\0 what?", int.MinValue)]
    [InlineData("-1", int.MaxValue)]
    public void Leads_into_the_forest_whatever_the_settings_hold(string text, int number)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-settings-");
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
        }
        string file = Path.Combine(folder.FullName, "settings.json");
        JsonNode settings = JsonNode.Parse(File.ReadAllText(file))!;
        Spoil("Text", text);
        Spoil("Whole", number);
        // It no longer fits.
        settings.AsObject().Remove("Sum");
        File.WriteAllText(file, settings.ToJsonString());
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
        }
        folder.Delete(recursive: true);

        void Spoil<T>(string kind, T value)
        {
            JsonObject values = settings[kind]!.AsObject();
            foreach (string key in values.Select(static pair => pair.Key).ToArray())
            {
                values[key] = JsonValue.Create(value);
            }
        }
    }

    [Fact]
    public void Tells_when_progress_cannot_be_saved_and_saves_it_later()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-full-");
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            // In the way of every write, as a full disk is.
            DirectoryInfo obstacle = folder.CreateSubdirectory("settings.json.new");
            run.Game.Store.SetInt("won", 1);
            run.PlayUntil(static () => Finder.ByName("PfUIGenericDB") != null, "the notice");
            run.Show("not saved");
            run.Tap("OK");
            obstacle.Delete();
            run.Game.Store.SetInt("lost", 1);
            Assert.Null(Finder.ByName("PfUIGenericDB"));
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Equal(1, run.Game.Store.GetInt("won"));
        }
        folder.Delete(recursive: true);
    }
}
