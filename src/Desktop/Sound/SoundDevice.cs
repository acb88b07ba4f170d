using System.Globalization;
using System.IO;
using System.Threading;
using Raylib_cs;

namespace Desktop;

/// <summary>The machine's sound device. A separate thread supplies it with sound, independently of the frames.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int SampleRate = 44100;
    private const int MinBlockFrames = 1024;

    /// <summary>The factor by which the library reduces the volume of a sound that is panned to the centre.</summary>
    private const float CenterVolume = 0.6875f;

    /// <summary>How long the device may take to close.</summary>
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// A device that fetches more than a block at once plays holes. PulseAudio fetches up to the latency in this variable, which some
    /// players set against crackling.
    /// </summary>
    private static readonly int BlockFrames =
        int.TryParse(Environment.GetEnvironmentVariable("PULSE_LATENCY_MSEC"), CultureInfo.InvariantCulture, out int latency)
            ? Math.Clamp(latency * SampleRate / 1000, MinBlockFrames, SampleRate / 4)
            : MinBlockFrames;

    private readonly AudioStream stream;
    private readonly Thread feedThread;
    private volatile bool isClosing;

    private SoundDevice()
    {
        Raylib.SetAudioStreamBufferSizeDefault(BlockFrames);
        stream = Raylib.LoadAudioStream(SampleRate, 32, 2);
        Raylib.SetAudioStreamVolume(stream, 1f / CenterVolume);
        Raylib.PlayAudioStream(stream);
        feedThread = new Thread(Feed) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        feedThread.Start();
    }

    public VoiceMixer Mixer { get; } = new(SampleRate);

    /// <summary>Opens the device; returns null if the machine has none.</summary>
    public static SoundDevice? Open()
    {
        if (!MayHaveDevice())
        {
            return null;
        }
        Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new SoundDevice() : null;
    }

    /// <summary>Closes the device. This never ends if the system's sound server has stopped during the game, so the game only waits for it briefly.</summary>
    public void Dispose()
    {
        isClosing = true;
        var closer = new Thread(Close) { Name = "End of sound", IsBackground = true };
        closer.Start();
        closer.Join(CloseTimeout);
    }

    /// <summary>
    /// Whether there may be a sound device. On Linux this is checked first, because the sound system writes a page of messages if
    /// there is none.
    /// </summary>
    private static bool MayHaveDevice() =>
        !OperatingSystem.IsLinux()
        || Directory.Exists("/dev/snd")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") is not null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run", "pulse/native"));

    private void Close()
    {
        feedThread.Join();
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }

    private void Feed()
    {
        float[] block = new float[BlockFrames * 2];
        fixed (float* samples = block)
        {
            while (!isClosing)
            {
                if (Raylib.IsAudioStreamProcessed(stream))
                {
                    Mixer.Mix(block);
                    Raylib.UpdateAudioStream(stream, samples, BlockFrames);
                }
                else
                {
                    Thread.Sleep(4);
                }
            }
        }
    }
}
