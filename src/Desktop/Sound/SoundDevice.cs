using System.Diagnostics;
using System.Threading;

namespace Desktop;

/// <summary>The machine's sound device. A separate thread supplies it with sound, independently of the frames.</summary>
internal sealed class SoundDevice : IDisposable
{
    public const int SampleRate = 44100;

    /// <summary>How long the device may take to close.</summary>
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);

    /// <summary>How long the device stays open after the sound has faded out, so that its end is played, too.</summary>
    private static readonly TimeSpan SilenceBeforeClosing = TimeSpan.FromSeconds(0.2);

    /// <summary>How often it is checked whether a paused game continues.</summary>
    private static readonly TimeSpan PauseCheckInterval = TimeSpan.FromSeconds(0.05);

    private static readonly TimeSpan RetryInterval = TimeSpan.FromSeconds(1);

    private readonly Func<ISoundOutput?> openOutput;
    private readonly float[] unheardBlock = new float[1024];
    private readonly Thread feedThread;
    private volatile bool isClosing;

    /// <summary>Opens the device in the background, because a sound system that hangs would keep the game from starting.</summary>
    internal SoundDevice(Func<ISoundOutput?> openOutput)
    {
        this.openOutput = openOutput;
        feedThread = new Thread(Feed) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        feedThread.Start();
    }

    public VoiceMixer Mixer { get; } = new(SampleRate);

    public static SoundDevice Open() => new(OpenOutput);

    /// <summary>Closes the device. The game only waits for it briefly, because a sound system that hangs would keep it open.</summary>
    public void Dispose()
    {
        Mixer.IsPaused = true;
        isClosing = true;
        feedThread.Join(CloseTimeout);
    }

    /// <summary>Returns null if the machine has no device and can't get one during the game.</summary>
    private static ISoundOutput? OpenOutput()
    {
        PulseOutput? server = PulseOutput.Create();
        return server is { IsConnected: true } ? server : LibraryOutput.Open() ?? (ISoundOutput?)server;
    }

    private void Feed()
    {
        ISoundOutput? output = null;
        var opening = new Thread(() => output = openOutput()) { Name = "Sound opening", IsBackground = true };
        opening.Start();
        while (!opening.Join(0))
        {
            PlayUnheard();
        }
        if (output is null)
        {
            return;
        }
        long lastSound = 0;
        long lastAttempt = 0;
        while (true)
        {
            long now = Stopwatch.GetTimestamp();
            lastSound = Mixer.IsSilenced ? lastSound : now;
            if (Stopwatch.GetElapsedTime(lastSound, now) > SilenceBeforeClosing)
            {
                // An open device uses power even if it plays silence, and keeps some computers from going to sleep.
                output.Dispose();
                if (isClosing)
                {
                    return;
                }
                Thread.Sleep(PauseCheckInterval);
            }
            else if (!output.TryPlayNext(Mixer))
            {
                if (Stopwatch.GetElapsedTime(lastAttempt) > RetryInterval)
                {
                    output.Connect();
                    lastAttempt = Stopwatch.GetTimestamp();
                }
                else
                {
                    PlayUnheard();
                }
            }
        }
    }

    /// <summary>Lets the sounds continue without a device. Otherwise all of them would begin at once when it is back.</summary>
    private void PlayUnheard()
    {
        Mixer.Mix(unheardBlock);
        Thread.Sleep(TimeSpan.FromSeconds(unheardBlock.Length / 2 / (double)SampleRate));
    }
}
