/*
 * Checks how sound channels are shared out from named pools and which events they send about their
 * sounds. AddChannel puts channels into a pool, the static methods of SoundChannel pick one by
 * pool, priority and force, and the Listener writes down the events it receives as text, in order.
 * Game time moves only when a test calls Game.Step or Wait, so a clip of 0.3 s ends at a
 * predictable step. Through React a test can also call back into the channel while an event is
 * being delivered.
 */
using Veltrix.Sounds;

namespace Framework.Tests.Sounds;

public sealed class SoundChannelTests : IDisposable
{
    private const string POOL = "Pool";

    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(SoundChannel).Assembly);
    /// <summary>
    /// Field initialisers run from top to bottom, so this must stay below the process: the scene
    /// object is then created in a game that has already begun.
    /// </summary>
    private readonly Listener listener = new SceneObject("Listener").Add<Listener>();

    private Runtime Game => process.Game;

    [Fact]
    public void A_pool_gives_a_free_channel_else_the_least_important_and_oldest()
    {
        SoundChannel late = AddChannel("Late");
        SoundChannel early = AddChannel("Early");
        Game.Step(0.1f);
        late.Acquire();
        Assert.Same(early, SoundChannel.AcquireChannel(POOL, 5));
        Game.Step(0.1f);
        // Acquiring again one step later renews the time of this channel, so that early is now the
        // one taken longer ago. Without the step between them both would have the same time.
        late.Acquire();
        late.pPriority = 5;
        // Both channels are in use at priority 5, and an equal priority displaces neither. A
        // request of 6 beats both and gets early, the older one.
        Assert.Null(SoundChannel.AcquireChannel(POOL, 5));
        Assert.Same(early, SoundChannel.AcquireChannel(POOL, 6));
        // Force gives a channel even to priority 0. The choice falls on late, which has 5 while
        // early has just been taken with 6.
        Assert.Same(late, SoundChannel.AcquireChannel(POOL, 0, force: true));
        Assert.Null(SoundChannel.AcquireChannel("Unknown", 9, force: true));
    }

    [Fact]
    public void A_destroyed_channel_leaves_its_pool()
    {
        // One channel for each state that could leave an entry behind in the pool: an ordinary
        // one, a persistent one and a disabled one.
        SoundChannel[] channels = [AddChannel("Playing"), AddChannel("Kept", c => c._Persistent = true), AddChannel("Off", c => c.Enabled = false)];
        SoundChannel.Play(Clip("a"), POOL);
        Array.ForEach(channels, channel => Destroy(channel.Owner));
        Game.Step(0.1f);
        // The pool itself is still found after its last channel has gone; only its list is empty.
        Assert.Empty(SoundChannel.FindPool(POOL)!.pChannels);
    }

    [Theory]
    [InlineData(3, true, true)]
    [InlineData(2, true, false)]
    [InlineData(9, false, false)]
    public void A_named_channel_in_use_goes_only_to_a_forced_request_of_higher_priority(int priority, bool force, bool isGiven)
    {
        AddChannel("Voice").Acquire();
        SoundChannel.FindChannel(POOL, "Voice")!.pPriority = 2;
        // A request by name is stricter than one to a pool, because it needs both force and a
        // higher priority. Against the 2 of the holder, a forced 3 succeeds, a forced 2 fails as
        // equal, and 9 without force fails too.
        Assert.Equal(isGiven, SoundChannel.AcquireChannel(POOL, "Voice", priority, force) != null);
    }

    [Fact]
    public void Taking_a_channel_reports_the_stop_of_its_sound()
    {
        AddChannel("Only");
        SoundChannel.Play(Clip("a"), POOL, 1, false, listener.Owner);
        // An equal priority leaves the first sound playing. Neither call for "b" names an event
        // target, so the listener hears only about "a".
        Assert.Null(SoundChannel.Play(Clip("b"), POOL, 1));
        Assert.NotNull(SoundChannel.Play(Clip("b"), POOL, 2));
        Assert.Equal(["PLAY a", "STOP a"], listener.Events);
    }

    [Fact]
    public void A_queue_reports_every_clip_and_frees_its_channel()
    {
        SoundChannel channel = AddChannel("Only");
        SoundChannel.Play([Clip("a"), Clip("b"), Clip("c")], POOL, 0, false, listener.Owner);
        Wait(1f);
        // The three clips take 0.9 s of the 1 s. The last one reports END_QUEUE in place of END,
        // so a receiver can tell the end of the queue from the end of a clip.
        Assert.Equal(["PLAY a", "END a", "PLAY b", "END b", "PLAY c", "END_QUEUE c"], listener.Events);
        Assert.False(channel.pInUse);
    }

    [Fact]
    public void A_looping_queue_restarts_and_the_next_sound_does_not_loop()
    {
        SoundChannel channel = AddChannel("Only");
        var settings = new SoundSettings { _Pool = POOL, _Loop = true, _EventTarget = listener.Owner };
        SoundChannel.Play([Clip("a"), Clip("b")], settings, null, false);
        Wait(0.9f);
        // One round lasts 0.6 s, so the second "a" ends at about 0.9 s, right at the end of the
        // wait. Only the first five events are compared, since that end may or may not be among
        // them.
        Assert.Equal(["PLAY a", "END a", "PLAY b", "END b", "PLAY a"], listener.Events.Take(5));
        listener.Events.Clear();
        SoundChannel.Play([Clip("c")], POOL, 0, true, listener.Owner);
        // Drops the events of the takeover itself, so that only what follows is compared. A loop
        // setting left over from the queue before would keep "c" from reporting its end.
        listener.Events.Clear();
        Wait(0.9f);
        Assert.Equal(["END_QUEUE c"], listener.Events);
        Assert.False(channel.pInUse);
    }

    [Theory]
    [InlineData(SoundEventType.STOP)]
    [InlineData(SoundEventType.END)]
    [InlineData(SoundEventType.TRIGGER)]
    public void The_channel_can_be_reused_inside_an_end_event(SoundEventType eventType)
    {
        SoundChannel channel = AddChannel("Only");
        // A reduction of 0.8 leaves a volume of 0.2 while the channel plays. The checks below need
        // it to hold for the sound started inside the event and to be lifted when that sound ends.
        SoundChannel.SetGlobalVolumeReduction(POOL, "Only", 0.8f);
        listener.React = soundEvent =>
        {
            if (soundEvent.mType == eventType)
            {
                // Cleared before the next sound starts, because that sound sends events of its
                // own: with END, "next" would otherwise start itself again at each end.
                listener.React = null;
                SoundChannel.Play(Clip("next"), POOL, 0, true, listener.Owner);
            }
        };
        // With steps of 0.02 s, the step from 0.30 to 0.32 passes both the trigger at 0.305 and
        // the end of the clip at 0.31. The trigger event thus reuses the channel in the very step
        // in which the old clip would end.
        var lastMoment = new SoundTriggerList([new SoundTrigger { _Name = "last", _Time = 0.305f }]);
        SoundChannel.Play(Clip("first", 0.31f), new SoundSettings { _Pool = POOL, _EventTarget = listener.Owner }, lastMoment, false);
        // STOP comes from releasing the channel; the other two events come from time passing.
        // After 0.35 s "next" is still playing, since it began at about 0.32 s and lasts 0.3 s.
        if (eventType == SoundEventType.STOP)
        {
            channel.Release();
        }
        else
        {
            Wait(0.35f);
        }
        Assert.Contains("PLAY next", listener.Events);
        Assert.Equal(0.2f, Game.Audio.Volume, 1e-4f);
        Wait(1f);
        Assert.Equal("END next", listener.Events[^1]);
        Assert.False(channel.pInUse);
        Assert.Equal(1f, Game.Audio.Volume);
    }

    [Fact]
    public void Stopping_at_the_end_of_a_clip_ends_the_queue()
    {
        SoundChannel channel = AddChannel("Only");
        listener.React = soundEvent =>
        {
            if (soundEvent.mType == SoundEventType.END)
            {
                channel.Stop();
            }
        };
        SoundChannel.Play([Clip("a"), Clip("b")], POOL, 0, false, listener.Owner);
        Wait(1f);
        // The STOP names "b" although no PLAY was reported for it: the channel already holds the
        // next clip while END of the previous one is sent.
        Assert.Equal(["PLAY a", "END a", "STOP b"], listener.Events);
    }

    [Fact]
    public void Triggers_fire_once_in_every_round_of_a_loop()
    {
        AddChannel("Only");
        var triggers = new SoundTriggerList([new SoundTrigger { _Name = "one", _Time = 0.05f }, new SoundTrigger { _Name = "two", _Time = 0.25f }]);
        SoundChannel.Play(Clip("a"), new SoundSettings { _Pool = POOL, _Loop = true, _EventTarget = listener.Owner }, triggers, false);
        Wait(0.88f);
        // The rounds begin at 0, 0.3 and 0.6 s. Waiting 0.88 s takes in the last trigger of the
        // third round at 0.85 s, but not the first of a fourth at 0.95 s. A looping single clip
        // reports neither END nor a new PLAY between rounds.
        Assert.Equal(["PLAY a", "one a", "two a", "one a", "two a", "one a", "two a"], listener.Events);
    }

    [Fact]
    public void A_sound_played_before_the_channel_starts_keeps_the_authored_settings()
    {
        SoundChannel channel = AddChannel("Only", c =>
        {
            c.pVolume = 0.4f;
            c.pLoop = true;
        });
        // No step has run since the channel was added, so this sound plays before the channel has
        // started. Its volume of 0.9 must not replace the authored 0.4, which the next sound
        // without settings gets back together with the loop.
        SoundChannel.Play(Clip("a"), new SoundSettings { _Pool = POOL, _Volume = 0.9f }, false);
        Assert.Equal(0.9f, channel.pVolume);
        Game.Step(0.1f);
        SoundChannel.Play(Clip("b"), POOL, 0, true);
        Assert.Equal((0.4f, true), (channel.pVolume, channel.pLoop));
    }

    [Fact]
    public void A_channel_played_directly_also_reports_its_end()
    {
        SoundChannel channel = AddChannel("Only");
        channel.pClip = Clip("a");
        channel.pEventTarget = listener.Owner;
        channel.Play();
        Wait(0.5f);
        Assert.Equal(["PLAY a", "END a"], listener.Events);
    }

    [Fact]
    public void Sound_settings_mute_their_pools_and_are_saved_for_the_account()
    {
        SoundChannel music = AddChannel("Music");
        SoundChannel.AddToTurnOffPools([new PoolInfo { _Name = POOL, _Group = PoolGroup.MUSIC }]);
        Assert.False(music.pAudioSource.IsMuted);
        // The pool belongs to the music group, so turning off the sound group leaves it audible.
        SoundChannel.pTurnOffSoundGroup = true;
        Assert.False(music.pAudioSource.IsMuted);
        SoundChannel.pTurnOffMusicGroup = true;
        Assert.True(music.pAudioSource.IsMuted);
        Assert.True(AddChannel("Later").pAudioSource.IsMuted);
        // The default of 1 would be returned if nothing had been stored, so a 0 proves that the
        // choice was saved.
        Assert.Equal(0, Game.Store.GetInt("TOPM_" + UserInfo.pParentUserID, 1));
        SoundChannel.pTurnOffMusicGroup = false;
        Assert.False(music.pAudioSource.IsMuted);
    }

    /// <summary>A film mutes all sounds while it plays.</summary>
    [Fact]
    public void Sounds_that_the_player_turned_off_stay_muted_after_a_film()
    {
        SoundChannel music = AddChannel("Music");
        SoundChannel voice = AddChannel("Voice", static c => c._Pool = "Voices");
        SoundChannel.AddToTurnOffPools([new PoolInfo { _Name = POOL, _Group = PoolGroup.MUSIC }, new PoolInfo { _Name = "Voices", _Group = PoolGroup.SOUND }]);
        SoundChannel.pTurnOffMusicGroup = true;
        SoundChannel.MuteAll(true);
        // A channel that joins the pool during the film must not end the mute of those already in
        // it.
        AddChannel("FilmVoice", static c => c._Pool = "Voices");
        Assert.True(voice.pAudioSource.IsMuted);
        SoundChannel.MuteAll(false);
        SoundChannel.MutePool(POOL, false);
        // Lifting the mute of all sounds, and even of the pool by name, doesn't override the
        // player's choice for music. The voice, whose group is on, is heard again.
        Assert.Equal((true, false), (music.pAudioSource.IsMuted, voice.pAudioSource.IsMuted));
        SoundChannel.pTurnOffMusicGroup = false;
        Assert.False(music.pAudioSource.IsMuted);
    }

    [Fact]
    public void A_sound_that_plays_allocates_nothing()
    {
        SoundChannel channel = AddChannel("Only");
        // The clip of 1000 s and the trigger at 999 s keep ends and triggers out of the measured
        // ticks, so that only plain playing is measured. The step below gets the start over with
        // first.
        SoundChannel.Play(
            Clip("a", 1000f),
            new SoundSettings { _Pool = POOL, _EventTarget = listener.Owner },
            new SoundTriggerList([new SoundTrigger { _Name = "late", _Time = 999f }]),
            false);
        Game.Step(0.1f);
        Assert.Equal(0, Allocations.LeastOf(_ => channel.Tick()));
    }

    public void Dispose() => process.Dispose();

    private static AudioClip Clip(string name, float length = 0.3f) => new() { Name = name, Length = length };

    private static SoundChannel AddChannel(string name, Action<SoundChannel>? configure = null)
    {
        // The object stays inactive until the pool and the settings are in place, so that the
        // channel becomes active with its final values. The configure action runs after the
        // default pool is set and can therefore choose another.
        var owner = new SceneObject(name) { IsActive = false };
        SoundChannel channel = owner.Add<SoundChannel>();
        channel._Pool = POOL;
        configure?.Invoke(channel);
        owner.IsActive = true;
        return channel;
    }

    private void Wait(float seconds)
    {
        // Stops once the sum of the steps reaches the time, so it can run up to one step over:
        // 0.35 s takes 18 steps, which is 0.36 s.
        for (float time = 0f; time < seconds; time += 0.02f)
        {
            Game.Step(0.02f);
        }
    }

    private sealed class Listener : Component
    {
        public List<string> Events { get; } = [];

        public Action<SoundEvent>? React { get; set; }

        public void OnSnEvent(SoundEvent soundEvent)
        {
            // A trigger is written with its name, as in "one a", and other events with their type,
            // as in "PLAY a". The entry is added before React runs, so events caused by the
            // reaction stand after their cause.
            Events.Add($"{soundEvent.mTrigger ?? soundEvent.mType.ToString()} {soundEvent.mClip!.Name}");
            React?.Invoke(soundEvent);
        }
    }
}
