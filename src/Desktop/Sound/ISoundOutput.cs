namespace Desktop;

/// <summary>A connection to the system's sound. Only the thread of the sound device uses it. Disposing closes it until it is connected again.</summary>
internal interface ISoundOutput : IDisposable
{
    /// <summary>Connects to the system's sound, if possible now.</summary>
    void Connect();

    /// <summary>
    /// Plays the mixer's next samples as soon as there is room for them. May return before that, so that the game can close. Returns
    /// false without a connection.
    /// </summary>
    bool TryPlayNext(VoiceMixer mixer);
}
