namespace Engine;

/// <summary>The listener: the global volume, and the sources that play.</summary>
public sealed partial class AudioMixer(IAudioOutput output) : IDisposable
{
    /// <summary>The volume over all sources, 0 to 1.</summary>
    public float Volume { get; set; } = 1f;

    internal void Advance(float seconds) => output.Advance();

    public void Dispose() => output.Dispose();
}
