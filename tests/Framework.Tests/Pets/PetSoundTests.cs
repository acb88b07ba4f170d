/*
 * Checks that a clip's sound follows the clip, by sampling the audio source at fixed moments.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class PetSoundTests
{
    [Fact]
    public void A_clips_sound_restarts_with_each_repetition_and_ends_with_the_clip()
    {
        using var stage = new FoxStage();
        AudioSource source = stage.Fox.Owner.Add<AudioSource>();
        var purr = new AudioClip { Name = "Purr", Length = 0.4f };
        stage.Fox._SoundMapper = [new SFXMap { _AnimName = "GlassDownPetHead", _ClipRes = purr }];
        stage.InitFox();
        stage.Fox.DoBrushPetting("PettingHead");
        foreach (bool isHeard in new[] { true, false, true, false, true })
        {
            // Samples fall at 0.1, 0.6, 1.1, 1.6 and 2.1 seconds. The sound lasts 0.4, so it is
            // heard just after each full second and silent at the half.
            stage.Wait(0.1f);
            Assert.Equal((isHeard, purr), (source.IsPlaying, source.Clip));
            stage.Wait(0.4f);
        }
        stage.Fox.pAnimToPlay = "Sleep";
        stage.Wait(0.1f);
        Assert.False(source.IsPlaying);
    }
}
