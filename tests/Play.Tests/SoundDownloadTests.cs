using Veltrix.Sounds;

namespace Play.Tests;

public sealed class SoundDownloadTests
{
    [Fact]
    public void A_sound_that_cannot_be_downloaded_stops_and_frees_its_channel()
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        SceneObject owner = new("Only") { IsActive = false };
        SoundChannel channel = owner.Add<SoundChannel>();
        channel._Pool = "Downloads";
        owner.IsActive = true;
        Listener listener = new SceneObject("Listener").Add<Listener>();
        SoundChannel.Play(new AudioClip { Name = "SndUnknown", Length = 0.005f }, channel._Pool, 0, false, listener.Owner);
        Assert.True(channel.pIsPlaying);
        run.PlayUntil(() => !channel.pInUse, "the end of the sound");
        Assert.Equal(["STOP SndUnknown"], listener.Heard);
    }

    private sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        public void OnSnEvent(SoundEvent told) => Heard.Add($"{told.mTrigger ?? told.mType.ToString()} {told.mClip!.Name}");
    }
}
