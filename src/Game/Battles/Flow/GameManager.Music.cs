/*
 * Starts the level's music after its opening sound, lowers it during specials and fades it out at
 * the end. Volume changes go through SetMusicVolume, which has no effect until OnSnEvent has
 * stored a channel.
 */
using Veltrix.Sounds;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Factor for the music volume while a special is shown.</summary>
    private const float SPECIAL_VOLUME = 0.5f;

    private SoundChannel? mLevelMusicChannel;

    /// <summary>Starts the music when the opening sound has ended.</summary>
    private void OnSnEvent(SoundEvent soundEvent)
    {
        AudioClip? opening = pLevel._OpeningSFX;
        // Clips are compared by name; a level without an opening sound gets no music from here.
        if (soundEvent.mType == SoundEventType.END && soundEvent.mClip != null && opening != null && soundEvent.mClip.Name == opening.Name)
        {
            mLevelMusicChannel = BattleSound.PlayMusic(pLevel._LevelMusic, _MusicVolume);
        }
    }

    private void OnCharacterAbilityStarted(Character caster) => SetMusicVolume(_MusicVolume * SPECIAL_VOLUME);

    private void OnCharacterAbilityEnded() => SetMusicVolume(_MusicVolume);

    private void SetMusicVolume(float volume)
    {
        if (mLevelMusicChannel != null)
        {
            mLevelMusicChannel.pVolume = volume;
        }
    }

    private IEnumerator FadeoutLevelMusic(float duration)
    {
        float start = mLevelMusicChannel == null ? 0f : mLevelMusicChannel.pVolume;
        // Falls linearly: from 0.8 over 2 seconds, it is 0.4 after 1 second. A duration of 0 skips
        // the loop and its division.
        for (float timer = 0f; timer < duration && start > 0f; timer += Runtime.Current.Time.Delta)
        {
            SetMusicVolume(start * (1f - (timer / duration)));
            yield return null;
        }
        // The last step of the loop stops short of silence.
        SetMusicVolume(0f);
    }
}
