namespace Veltrix.Sounds;

public partial class SoundChannel
{
    /// <summary>Name of the music that was stopped last, and its position in seconds.</summary>
    private static (string Clip, float Position) mSavedMusic = ("", 0f);

    /// <summary>Whether the music continues where it was stopped in another scene.</summary>
    public bool _ContinuesTune;

    private void SaveMusicPosition()
    {
        if (_ContinuesTune && pAudioSource.IsPlaying)
        {
            mSavedMusic = (pClip!.Name, pAudioSource.Position);
        }
    }

    private void RestoreMusicPosition()
    {
        if (_ContinuesTune && pClip!.Name == mSavedMusic.Clip)
        {
            pAudioSource.Position = mSavedMusic.Position;
        }
    }
}
