/*
 * Plays the game into a recorder and measures what is heard in each place. Record stores the sound
 * of one action under a name in the samples, from which the tests then take loudness, peaks and
 * silence. One test goes from the title through the hub and a summon to the end of a battle, the
 * other loses a battle and revives the party. Both also look into the sound channels, for the
 * position of the music or the number of channels that play a clip.
 */
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Sounds;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests;

/// <summary>How loud the game is in each of its places.</summary>
public sealed class LoudnessTests : IDisposable
{
    /// <summary>Greatest allowed difference between two places, in LUFS.</summary>
    private const float MaxDifference = 8f;

    private readonly SoundRecording sound = new();
    private readonly GameRun run;
    private readonly Dictionary<string, float[]> samples = [];

    /// <summary>
    /// The run is created here because a field initializer can't use another instance field, and
    /// the run needs the recorder.
    /// </summary>
    public LoudnessTests() => run = new GameRun(audio: sound);

    public void Dispose()
    {
        // The run goes first, since it plays into the recorder.
        run.Dispose();
        sound.Dispose();
    }

    [Fact]
    public void All_places_are_about_equally_loud_and_nothing_clips()
    {
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Record("title", () => run.Hand.Wait(15f));
        // Read at the end of the title. If it is 15 here, the music of the hub must stand between
        // 15 and 40.
        float position = PositionOf("Music");
        var player = new Newcomer(run);
        Assert.Null(player.Reach(() => player.IsHome));
        // Both scenes have the same music, which must go on without a restart.
        Assert.InRange(PositionOf("MusicChannel"), position, position + 25f);
        Record("hub", () => run.Hand.Wait(15f));

        run.Tap("Summons");
        UiCharacterSummon place = run.WaitFor<UiCharacterSummon>();
        Record("summons", () =>
        {
            run.DragSeal(place._CommonTokenWidget!, place._SummonArea!.GetScreenPosition());
            run.ViewSummonedHero();
        });

        StartBattle();
        Record("battle", () => run.Hand.Wait(15f));
        bool isOver = false;
        // Subscribed before autoplay starts, so that the end of the battle can't be missed.
        BattleManager.BattleEnded += _ => isOver = true;
        ScrabbleManager.pInstance!.SetAutoplay(true);
        Record("blows", () => run.WaitUntil(() => isOver, seconds: 300f));
        Record("victory", () => run.WaitUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible));

        Dictionary<string, float> loudnessByPlace = samples.ToDictionary(static place => place.Key, static place => Loudness.Of(place.Value));
        // The loudest and the quietest place stand for all pairs. Levels of -16, -20 and -25
        // differ by 9 and would fail.
        float difference = loudnessByPlace.Values.Max() - loudnessByPlace.Values.Min();
        Assert.True(difference < MaxDifference, string.Join(", ", loudnessByPlace.Select(static level => $"{level.Key} {level.Value:0.0}")));
        Assert.All(samples, static place => Assert.True(place.Value.Max(Math.Abs) < 1f, place.Key + " clips"));
    }

    [Fact]
    public void A_defeat_and_a_revival_play_their_sounds_once()
    {
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        StartBattle();
        run.Hand.Wait(3f);
        run.End(isWon: false);
        run.WaitUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pInteractable);
        Assert.Equal(1, CountPlayingChannels(GameManager.pInstance!._LevelSounds._DefeatSFX!.Name));
        Record("defeat", () => run.Hand.Wait(5f));
        // The five seconds before let the defeat sound fade out; after that, each sample must be
        // exactly zero.
        Record("silence", () => run.Hand.Wait(2f));
        Assert.Equal(0f, samples["silence"].Max(Math.Abs));
        run.Hand.Tap(Results._LoseUi._ReviveBtn);
        string revival = GameManager.pInstance!._LevelSounds._ReviveSFX!.Name;
        int channelCount = 0;
        Record("revival", () =>
        {
            // The condition also stores the count, so the number is that of the first moment at
            // which the clip plays. Counting after the recording could find it already over.
            run.WaitUntil(() => (channelCount = CountPlayingChannels(revival)) > 0);
            run.Hand.Wait(2f);
        });
        Assert.Equal(1, channelCount);
        Assert.True(samples["revival"].Max(Math.Abs) < 1f, "The revival clips.");
        // The clip must have ended, or its own sound would pass for the music in the next
        // recording.
        run.WaitUntil(() => CountPlayingChannels(revival) == 0);
        Record("music", () => run.Hand.Wait(2f));
        Assert.True(samples["music"].Max(Math.Abs) > 0f, "The battle goes on without its music.");
    }

    private static int CountPlayingChannels(string clip) =>
        SoundChannel.pChannelPools.Sum(pool => pool.pChannels.Count(channel => channel.pIsPlaying && channel.pClipName == clip));

    private static float PositionOf(string channel) => SoundChannel.FindChannel("Music_Pool", channel)!.pAudioSource.Position;

    private void StartBattle()
    {
        DifficultyLevel difficulty = FirstLand._DifficultyLevels[0];
        HubStage.Hub.SetState(
            HubState.BATTLE, new SelectedLevelInfo { _Land = FirstLand, _Difficulty = difficulty, _Level = difficulty._Levels[1] }, MakeParty());
        // The battle is not ready when SetState returns; callers may rely on a guard that fights.
        run.WaitUntil(static () => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting);
    }

    private void Record(string name, Action action)
    {
        // The result is dropped: this discards what was heard before the action. Using a name
        // again replaces its earlier samples.
        sound.Take();
        action();
        samples[name] = sound.Take();
    }
}
