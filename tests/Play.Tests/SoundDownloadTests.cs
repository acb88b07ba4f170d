using Brindlemoor.Workbench;
using Veltrix.Sounds;

namespace Play.Tests;

public sealed class SoundDownloadTests
{
    [Fact]
    public void A_sound_that_cannot_be_downloaded_stops_and_frees_its_channel()
    {
        using var run = new GameRun();
        (SoundChannel channel, Listener listener) = Play(run, "SndUnknown");
        Assert.True(channel.pIsPlaying);
        run.PlayUntil(() => !channel.pInUse, "the end of the sound");
        Assert.Equal(["STOP SndUnknown"], listener.Heard);
    }

    [Fact]
    public void A_download_that_is_paused_begins_when_it_goes_on_and_after_another_pause_goes_on_where_it_was()
    {
        using var run = new GameRun();
        (SoundChannel channel, Listener listener) = Play(run, "MusLullaby");
        channel.Pause();
        run.Hand.Wait(2f);
        Assert.Equal(0f, channel.pAudioSource.Position);
        channel.Play();
        run.Hand.Wait(2f);
        channel.Pause();
        run.Hand.Wait(2f);
        channel.Play();
        run.Hand.Wait(1f);
        Assert.InRange(channel.pAudioSource.Position, 2.8f, 3.2f);
        run.PlayUntil(() => !channel.pInUse, "the end of the song");
        Assert.Equal(["PAUSE", "PLAY", "PAUSE", "PLAY", "END"], listener.Heard.Select(static heard => heard.Split(' ')[0]));
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void The_workbenchs_song_tells_its_words()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Sounds");
        run.Game.Scenes.Load("Workbench");
        SoundsPage page = run.WaitFor<SoundsPage>();
        run.PlayUntil(() => page._BtnSong.pInteractable, "the configuration");
        run.Tap("Song");
        List<string> told = [];
        run.PlayUntil(
            () =>
            {
                if (told.Count == 0 || told[^1] != page._Report.pText)
                {
                    told.Add(page._Report.pText);
                }
                return told[^1] == "That was the song.";
            },
            "the end of the song");
        Assert.Contains("Sleep, small fox, the moon is bright.", told);
        Assert.Equal("All your words will wait for you all night.", told[^2]);
        Assert.Empty(run.Errors);
    }

    /// <summary>Plays a sound that stands for one of the services'.</summary>
    private static (SoundChannel Channel, Listener Listener) Play(GameRun run, string name)
    {
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        SceneObject owner = new("Only") { IsActive = false };
        SoundChannel channel = owner.Add<SoundChannel>();
        channel._Pool = "Downloads";
        owner.IsActive = true;
        Listener listener = new SceneObject("Listener").Add<Listener>();
        SoundChannel.Play(new AudioClip { Name = name, Length = 0.005f }, channel._Pool, 0, false, listener.Owner);
        return (channel, listener);
    }

    private sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        public void OnSnEvent(SoundEvent told) => Heard.Add($"{told.mTrigger ?? told.mType.ToString()} {told.mClip!.Name}");
    }
}
