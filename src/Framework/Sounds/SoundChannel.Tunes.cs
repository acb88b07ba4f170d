namespace Veltrix.Sounds;

public partial class SoundChannel
{
    /// <summary>The tune that was broken off last, and how far it had come.</summary>
    private static (string Clip, float Position) mLeftTune = ("", 0f);

    /// <summary>Goes on with the clip where another scene broke it off.</summary>
    public bool _ContinuesTune;

    private void LeaveTune()
    {
        if (_ContinuesTune && pAudioSource.IsPlaying)
        {
            mLeftTune = (pClip!.Name, pAudioSource.Position);
        }
    }

    private void ContinueTune()
    {
        if (_ContinuesTune && pClip!.Name == mLeftTune.Clip)
        {
            pAudioSource.Position = mLeftTune.Position;
        }
    }
}
