namespace Engine;

/// <summary>One voice of the mixer. It reads its clip at its own speed, and fades when it stops or changes its volume.</summary>
internal sealed class MixedVoice(AudioClip clip, float startSeconds, int sampleRate) : IAudioVoice
{
    /// <summary>How long a change between silence and full volume takes. When music gets softer for a voice, it would otherwise seem to break off.</summary>
    private const float VolumeChangeSeconds = 0.2f;

    private const int ChunkFrames = 1024;

    // Written by the game, read by the sound device's thread.
    private volatile float volume;
    private volatile float pitch;
    private volatile bool isPaused;
    private volatile bool loops;
    private volatile bool isStopped;

    private readonly float fadeStep = 1f / (VoiceMixer.FadeSeconds * sampleRate);
    private readonly float volumeStep = 1f / (VolumeChangeSeconds * sampleRate);
    private SampleReader? reader;
    private float[] chunk = [];
    private int chunkLength;
    private int chunkPosition;
    private Vector2 previousFrame;
    private Vector2 nextFrame;
    private float fraction;
    private float currentVolume;
    private float fade;
    private int framesPastEnd;

    public AudioClip Clip { get; } = clip;

    public float Volume
    {
        set => volume = value;
    }

    public float Pitch
    {
        set => pitch = value;
    }

    public bool IsPaused
    {
        set => isPaused = value;
    }

    public bool Loops
    {
        set => loops = value;
    }

    public void Stop() => isStopped = true;

    /// <summary>Adds the voice's next samples to the buffer; returns false when the voice has ended.</summary>
    public bool AddTo(Span<float> buffer)
    {
        if (reader is null && !Open())
        {
            return false;
        }
        bool isSilent = isStopped || isPaused;
        float newVolume = volume;
        float step = Math.Max(0f, pitch) * reader!.SampleRate / sampleRate;
        for (int i = 0; i < buffer.Length; i += 2)
        {
            fade = Math.Clamp(fade + (isSilent ? -fadeStep : fadeStep), 0f, 1f);
            if (fade == 0f)
            {
                return !isStopped;
            }
            currentVolume += Math.Clamp(newVolume - currentVolume, -volumeStep, volumeStep);
            Vector2 stereoSample = Vector2.Lerp(previousFrame, nextFrame, fraction) * (currentVolume * fade);
            buffer[i] += stereoSample.X;
            buffer[i + 1] += stereoSample.Y;
            for (fraction += step; fraction >= 1f; fraction--)
            {
                previousFrame = nextFrame;
                nextFrame = ReadFrame();
            }
            if (framesPastEnd > 1)
            {
                return false;
            }
        }
        return true;
    }

    public void Close() => reader?.Dispose();

    private bool Open()
    {
        if (isStopped)
        {
            return false;
        }
        reader = Clip.OpenSamples();
        if (startSeconds > 0f)
        {
            reader.Seek(startSeconds);
        }
        chunk = new float[ChunkFrames * reader.Channels];
        // A clip that begins in its middle is faded in, to avoid a click.
        fade = startSeconds > 0f ? 0f : 1f;
        currentVolume = volume;
        previousFrame = ReadFrame();
        nextFrame = ReadFrame();
        return true;
    }

    private Vector2 ReadFrame()
    {
        if (chunkPosition >= chunkLength && !Refill())
        {
            framesPastEnd++;
            return Vector2.Zero;
        }
        int channels = reader!.Channels;
        var frame = new Vector2(chunk[chunkPosition], chunk[chunkPosition + (channels > 1 ? 1 : 0)]);
        chunkPosition += channels;
        return frame;
    }

    private bool Refill()
    {
        chunkPosition = 0;
        chunkLength = reader!.Read(chunk);
        if (chunkLength == 0 && loops)
        {
            reader.Seek(0f);
            chunkLength = reader.Read(chunk);
        }
        return chunkLength > 0;
    }
}
