namespace Veltrix.Pet;

// What is heard of it: each motion has its sound, which begins anew with each repetition, so steps fall with the feet.
public partial class SanctuaryPet
{
    private PlayedClip? mHeardClip;
    private int mHeardRound;

    /// <summary>Lets the sound of a clip begin that the pet has chosen itself.</summary>
    private void Hear(PlayedClip clip)
    {
        (mHeardClip, mHeardRound) = (clip, RoundOf(clip));
        if (_SoundMapper.Length > 0)
        {
            PlayAnimSFX(clip.Name, false);
        }
    }

    /// <summary>Hears what is repeated, and what its mind has it play.</summary>
    private void HearMotions()
    {
        if (_SoundMapper.Length == 0)
        {
            return;
        }
        PlayedClip? clip = pIsLedByMind || mPrevAnimState == AnimationMode.Flight ? FindPlainestClip() : mHeardClip;
        if (clip is not null && (clip != mHeardClip || (clip.IsPlaying && RoundOf(clip) != mHeardRound)))
        {
            Hear(clip);
        }
    }

    /// <summary>The clip of which most is seen.</summary>
    private PlayedClip? FindPlainestClip()
    {
        ClipPlayer? clips = animation;
        PlayedClip? plainest = null;
        for (int i = 0; clips != null && i < clips.States.Count; i++)
        {
            PlayedClip clip = clips.States[i];
            if (clip is { IsPlaying: true, IsAdditive: false } && clip.Weight > (plainest?.Weight ?? 0f))
            {
                plainest = clip;
            }
        }
        return plainest;
    }

    private static int RoundOf(PlayedClip clip) => clip.Wrap == ClipWrap.Loop && clip.Length > 0f ? (int)(clip.Time / clip.Length) : 0;
}
