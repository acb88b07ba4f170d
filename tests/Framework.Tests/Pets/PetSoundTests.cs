using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class PetSoundTests
{
    [Fact]
    public void The_sound_of_a_motion_begins_anew_with_each_repetition_and_ends_with_it()
    {
        using var stage = new FoxStage();
        AudioSource source = stage.Fox.Owner.Add<AudioSource>();
        var purr = new AudioClip { Name = "Purr", Length = 0.4f };
        stage.Fox._SoundMapper = [new SFXMap { _AnimName = "GlassDownPetHead", _ClipRes = purr }];
        stage.Begin();
        stage.Fox.DoBrushPetting("PettingHead");
        foreach (bool isHeard in new[] { true, false, true, false, true })
        {
            stage.Pass(0.1f);
            Assert.Equal((isHeard, purr), (source.IsPlaying, source.Clip));
            stage.Pass(0.4f);
        }
        stage.Fox.pAnimToPlay = "Sleep";
        stage.Pass(0.1f);
        Assert.False(source.IsPlaying);
    }
}
