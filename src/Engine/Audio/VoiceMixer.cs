using System.Collections.Concurrent;
using System.Threading;

namespace Engine;

/// <summary>
/// Mixes what is played to one stereo signal. The game starts and changes voices; the sound device asks for the samples, on
/// a thread of its own, so that a slow frame is not heard.
/// </summary>
public sealed class VoiceMixer(int sampleRate) : IAudioOutput
{
    private const int MostVoices = 48;

    private readonly ConcurrentQueue<MixedVoice> begun = new();
    private readonly List<MixedVoice> voices = [];
    private int voiceCount;

    /// <summary>Holds everything, as when the window is minimised.</summary>
    public bool IsPaused { get; set; }

    public IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds)
    {
        if (Volatile.Read(ref voiceCount) >= MostVoices)
        {
            return null;
        }
        Interlocked.Increment(ref voiceCount);
        var voice = new MixedVoice(clip, startSeconds, sampleRate) { Volume = volume, Pitch = pitch, Loops = loops };
        begun.Enqueue(voice);
        return voice;
    }

    /// <summary>Fills the room with what is to be heard next, left and right taking turns.</summary>
    public void Mix(Span<float> room)
    {
        room.Clear();
        if (IsPaused)
        {
            return;
        }
        while (begun.TryDequeue(out MixedVoice? voice))
        {
            voices.Add(voice);
        }
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            if (!GoesOn(voices[i], room))
            {
                voices[i].Close();
                voices.RemoveAt(i);
                Interlocked.Decrement(ref voiceCount);
            }
        }
        for (int i = 0; i < room.Length; i++)
        {
            room[i] = Math.Clamp(room[i], -1f, 1f);
        }
    }

    private static bool GoesOn(MixedVoice voice, Span<float> room)
    {
        try
        {
            return voice.AddTo(room);
        }
        catch (Exception failure)
        {
            // A damaged file; the other voices go on.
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
