using System.Threading;

namespace Desktop;

/// <summary>The machine's sound device. A separate thread supplies it with sound, independently of the frames.</summary>
internal sealed class SoundDevice : IDisposable
{
    public const int SampleRate = 44100;

    /// <summary>How long the device may take to close.</summary>
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);

    private readonly ISoundOutput output;
    private readonly Thread feedThread;
    private volatile bool isClosing;

    private SoundDevice(ISoundOutput output)
    {
        this.output = output;
        feedThread = new Thread(Feed) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        feedThread.Start();
    }

    public VoiceMixer Mixer { get; } = new(SampleRate);

    /// <summary>Opens the device; returns null if the machine has none and can't get one during the game.</summary>
    public static SoundDevice? Open()
    {
        PulseOutput? server = PulseOutput.Create();
        ISoundOutput? output = server is { IsConnected: true } ? server : LibraryOutput.Open() ?? (ISoundOutput?)server;
        return output is null ? null : new SoundDevice(output);
    }

    /// <summary>Closes the device. The game only waits for it briefly, because a sound system that hangs would keep it open.</summary>
    public void Dispose()
    {
        isClosing = true;
        feedThread.Join(CloseTimeout);
    }

    private void Feed()
    {
        while (!isClosing)
        {
            output.PlayNext(Mixer);
        }
        // A last block fades out, so that the game doesn't close with a click.
        Mixer.IsPaused = true;
        output.PlayNext(Mixer);
        output.Dispose();
    }
}
