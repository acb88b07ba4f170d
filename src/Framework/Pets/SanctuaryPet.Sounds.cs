namespace Veltrix.Pet;

// Sounds of the animations. A sound starts again with each repetition of its clip, so that steps match the feet.
public partial class SanctuaryPet
{
    private PlayedClip? mLastSoundClip;
    private int mLastSoundLoop;

    /// <summary>Plays the sound of a clip.</summary>
    private void PlayClipSound(PlayedClip clip)
    {
        (mLastSoundClip, mLastSoundLoop) = (clip, GetLoopNumber(clip));
        if (_SoundMapper.Length > 0)
        {
            PlayAnimSFX(clip.Name, false);
        }
    }

    /// <summary>Plays the sounds of clips that are repeated or were started by the AI.</summary>
    private void UpdateClipSounds()
    {
        if (_SoundMapper.Length == 0)
        {
            return;
        }
        PlayedClip? clip = pIsAnimatedByAI || mPrevAnimState == AnimationMode.Flight ? FindDominantClip() : mLastSoundClip;
        if (clip is not null && (clip != mLastSoundClip || (clip.IsPlaying && GetLoopNumber(clip) != mLastSoundLoop)))
        {
            PlayClipSound(clip);
        }
    }

    /// <summary>Returns the clip with the highest weight, which is the most visible one.</summary>
    private PlayedClip? FindDominantClip()
    {
        ClipPlayer? clips = animation;
        PlayedClip? dominantClip = null;
        for (int i = 0; clips != null && i < clips.States.Count; i++)
        {
            PlayedClip clip = clips.States[i];
            if (clip is { IsPlaying: true, IsAdditive: false } && clip.Weight > (dominantClip?.Weight ?? 0f))
            {
                dominantClip = clip;
            }
        }
        return dominantClip;
    }

    private static int GetLoopNumber(PlayedClip clip) => clip.Wrap == ClipWrap.Loop && clip.Length > 0f ? (int)(clip.Time / clip.Length) : 0;
}
