using System.Collections.Concurrent;
using System.Threading;

namespace Engine;

/// <summary>
/// Mixes everything that is played into one stereo signal. The game starts and changes voices; the sound device reads the samples on
/// a thread of its own, so that a slow frame doesn't interrupt the sound.
/// </summary>
public sealed class VoiceMixer(int sampleRate) : IAudioOutput
{
    /// <summary>How long sound fades when it stops, pauses or continues: just enough to avoid a click.</summary>
    internal const float FadeSeconds = 0.008f;

    private const int MaxVoices = 48;

    private readonly float fadeStep = 1f / (FadeSeconds * sampleRate);
    private readonly ConcurrentQueue<MixedVoice> newVoices = new();
    private readonly List<MixedVoice> voices = [];
    private int voiceCount;
    private float fade = 1f;

    /// <summary>Whether all sound is paused, as while the window is minimised.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Whether the sound is paused and has faded out; for the thread that reads the samples.</summary>
    public bool IsSilenced => IsPaused && fade == 0f;

    public IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds)
    {
        if (Volatile.Read(ref voiceCount) >= MaxVoices)
        {
            return null;
        }
        Interlocked.Increment(ref voiceCount);
        var voice = new MixedVoice(clip, startSeconds, sampleRate) { Volume = volume, Pitch = pitch, Loops = loops };
        newVoices.Enqueue(voice);
        return voice;
    }

    /// <summary>Fills the buffer with the next samples, left and right interleaved.</summary>
    public void Mix(Span<float> buffer)
    {
        buffer.Clear();
        bool isSilent = IsPaused;
        if (isSilent && fade == 0f)
        {
            return;
        }
        while (newVoices.TryDequeue(out MixedVoice? voice))
        {
            voices.Add(voice);
        }
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            if (!TryMix(voices[i], buffer))
            {
                voices[i].Close();
                voices.RemoveAt(i);
                Interlocked.Decrement(ref voiceCount);
            }
        }
        for (int i = 0; i < buffer.Length; i += 2)
        {
            fade = Math.Clamp(fade + (isSilent ? -fadeStep : fadeStep), 0f, 1f);
            buffer[i] = Math.Clamp(buffer[i], -1f, 1f) * fade;
            buffer[i + 1] = Math.Clamp(buffer[i + 1], -1f, 1f) * fade;
        }
    }

    private static bool TryMix(MixedVoice voice, Span<float> buffer)
    {
        try
        {
            return voice.AddTo(buffer);
        }
        catch (Exception failure)
        {
            // The clip's file is damaged; the other voices continue.
            EngineLog.Exception(failure, voice.Clip);
            return false;
        }
    }

    public void Advance()
    {
    }

    public void Dispose()
    {
    }
}
