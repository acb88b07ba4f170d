namespace Desktop;

/// <summary>A connection to the system's sound, used only by the sound device's thread. After disposing, it can be connected again.</summary>
internal interface ISoundOutput : IDisposable
{
    /// <summary>Tries to connect to the system's sound.</summary>
    void Connect();

    /// <summary>Plays the mixer's next samples, or waits a moment if the buffer is full. Returns false without a connection.</summary>
    bool TryPlayNext(VoiceMixer mixer);
}
