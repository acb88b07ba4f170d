/*
 * Plays sounds that the game has to download first and checks what a listener hears of it and when
 * the channel becomes free. `Play` sets up a channel in a pool of its own and starts a short
 * placeholder clip, whose name decides which sound is fetched; `Listener` writes down the events.
 * The last test needs neither and reads the lyrics from the sounds page of the workbench.
 */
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
        // The channel counts as playing while the download is tried, and is given back only when
        // that has failed.
        run.WaitUntil(() => !channel.pInUse);
        Assert.Equal(["STOP SndUnknown"], listener.Events);
    }

    [Fact]
    public void A_sound_paused_before_it_starts_begins_on_resume_and_later_keeps_its_position()
    {
        using var run = new GameRun();
        (SoundChannel channel, Listener listener) = Play(run, "MusLullaby");
        // Comes before any frame has passed since `Play`, so the sound has not started and its
        // position must stay at zero.
        channel.Pause();
        run.Hand.Wait(2f);
        Assert.Equal(0f, channel.pAudioSource.Position);
        channel.Play();
        run.Hand.Wait(2f);
        channel.Pause();
        run.Hand.Wait(2f);
        channel.Play();
        run.Hand.Wait(1f);
        // Two seconds before the second pause and one after it make three. The two seconds of the
        // pause itself must not count.
        Assert.InRange(channel.pAudioSource.Position, 2.8f, 3.2f);
        run.WaitUntil(() => !channel.pInUse);
        Assert.Equal(["PAUSE", "PLAY", "PAUSE", "PLAY", "END"], listener.Events.Select(static entry => entry.Split(' ')[0]));
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void The_workbench_shows_the_lyrics_of_the_song()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.Page, "Sounds");
        run.Game.Scenes.Load("Workbench");
        SoundsPage page = run.WaitFor<SoundsPage>();
        run.WaitUntil(() => page._BtnSong.pInteractable);
        run.Tap("Song");
        List<string> reports = [];
        // Notes the report whenever it differs from the last one noted. The closing text therefore
        // stands at the end, and the last line of the song right before it.
        run.WaitUntil(() =>
        {
            if (reports.Count == 0 || reports[^1] != page._Report.pText)
            {
                reports.Add(page._Report.pText);
            }
            return reports[^1] == "That was the song.";
        });
        Assert.Contains("Sleep, small fox, the moon is bright.", reports);
        Assert.Equal("All your words will wait for you all night.", reports[^2]);
        Assert.Empty(run.Errors);
    }

    /// <summary>Plays a short placeholder clip, for which the game downloads the sound with this name.</summary>
    private static (SoundChannel Channel, Listener Listener) Play(GameRun run, string name)
    {
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        // The owner stays inactive until the pool is set, so the channel already has it when it
        // becomes active.
        SceneObject owner = new("Only") { IsActive = false };
        SoundChannel channel = owner.Add<SoundChannel>();
        channel._Pool = "Downloads";
        owner.IsActive = true;
        Listener listener = new SceneObject("Listener").Add<Listener>();
        // The placeholder lasts only 5 milliseconds, so a position of several seconds can come
        // only from the downloaded sound.
        SoundChannel.Play(new AudioClip { Name = name, Length = 0.005f }, channel._Pool, 0, false, listener.Owner);
        return (channel, listener);
    }

    private sealed class Listener : Component
    {
        public List<string> Events { get; } = [];

        /// <summary>
        /// Writes the trigger, or the type if there is none, followed by the name of the clip, as
        /// in "STOP SndUnknown".
        /// </summary>
        public void OnSnEvent(SoundEvent soundEvent) => Events.Add($"{soundEvent.mTrigger ?? soundEvent.mType.ToString()} {soundEvent.mClip!.Name}");
    }
}
