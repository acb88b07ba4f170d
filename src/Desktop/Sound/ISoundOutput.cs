namespace Desktop;

/// <summary>A connection to the system's sound. Only the thread of the sound device uses it.</summary>
internal interface ISoundOutput : IDisposable
{
    /// <summary>Plays the mixer's next samples as soon as there is room for them. May return before that, so that the game can close.</summary>
    void PlayNext(VoiceMixer mixer);
}
