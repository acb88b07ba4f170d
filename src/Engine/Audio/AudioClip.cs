namespace Engine;

/// <summary>A sound as it is stored (WAV or Ogg Vorbis); it is decoded when it is played.</summary>
public sealed partial class AudioClip : EngineObject
{
    /// <summary>The length in seconds.</summary>
    public float Length { get; init; }

    public int Channels { get; init; } = 1;

    public int SampleRate { get; init; } = 44100;
}
