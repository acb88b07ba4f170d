using System.IO;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Plays through the sound server of a Linux desktop, PulseAudio or PipeWire. It can connect again if the server restarts, or starts
/// after the game, which the window library can't.
/// </summary>
internal sealed unsafe partial class PulseOutput : ISoundOutput
{
    private const string Library = "libpulse-simple.so.0";
    private const int PlaybackDirection = 1;
    private const int FloatFormat = 5;
    private const uint ServerDefault = uint.MaxValue;

    private const int BlockFrames = 512;
    private const int FrameSize = 2 * sizeof(float);

    /// <summary>Frames that the server keeps in advance: enough for a pause of the game's threads, too few to hear a delay.</summary>
    private const int BufferFrames = 6 * BlockFrames;

    private readonly float[] block = new float[BlockFrames * 2];
    private nint connection;

    private PulseOutput() => Connect();

    public bool IsConnected => connection != 0;

    /// <summary>Whether a server may be running. Otherwise an attempt to connect could start one.</summary>
    private static bool MayHaveServer =>
        Environment.GetEnvironmentVariable("PULSE_SERVER") is not null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run", "pulse/native"));

    /// <summary>Connects to the server, now or as soon as it runs; returns null if the system has no such server.</summary>
    public static PulseOutput? Create() => OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out _) ? new PulseOutput() : null;

    public void Connect()
    {
        if (MayHaveServer)
        {
            var format = new SampleFormat { Kind = FloatFormat, Rate = SoundDevice.SampleRate, Channels = 2 };
            var buffer = new BufferSizes
            {
                Max = ServerDefault, Target = BufferFrames * FrameSize, Start = ServerDefault, Request = ServerDefault, Fragment = ServerDefault,
            };
            connection = pa_simple_new(null, "Quillhaven", PlaybackDirection, null, "Game", format, 0, buffer, out _);
        }
    }

    public bool TryPlayNext(VoiceMixer mixer)
    {
        if (!IsConnected)
        {
            return false;
        }
        mixer.Mix(block);
        fixed (float* samples = block)
        {
            if (pa_simple_write(connection, samples, BlockFrames * FrameSize, out _) < 0)
            {
                Dispose();
            }
        }
        return IsConnected;
    }

    public void Dispose()
    {
        if (IsConnected)
        {
            _ = pa_simple_drain(connection, out _);
            pa_simple_free(connection);
            connection = 0;
        }
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint pa_simple_new(
        string? server, string name, int direction, string? device, string streamName, in SampleFormat format, nint channelMap, in BufferSizes buffer, out int error);

    [LibraryImport(Library)]
    private static partial int pa_simple_write(nint connection, float* samples, nuint size, out int error);

    [LibraryImport(Library)]
    private static partial int pa_simple_drain(nint connection, out int error);

    [LibraryImport(Library)]
    private static partial void pa_simple_free(nint connection);

    private struct SampleFormat
    {
        public int Kind;
        public uint Rate;
        public byte Channels;
    }

    /// <summary>The sizes of the server's buffer, in bytes.</summary>
    private struct BufferSizes
    {
        public uint Max;
        public uint Target;
        public uint Start;
        public uint Request;
        public uint Fragment;
    }
}
