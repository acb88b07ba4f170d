using System.IO;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Threading;
using Raylib_cs;

namespace Desktop;

/// <summary>Plays through the window library, which knows the sound systems of all platforms.</summary>
internal sealed unsafe class LibraryOutput : ISoundOutput
{
    private const int MinBlockFrames = 1024;

    /// <summary>The factor by which the library reduces the volume of a sound that is panned to the centre.</summary>
    private const float CenterVolume = 0.6875f;

    /// <summary>How long a new device may take to request its first frames.</summary>
    private static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(0.2);

    /// <summary>How many frames the device requests at once, or 0 before its first request.</summary>
    private static volatile int requestedFrames;

    private float[] block = [];
    private AudioStream stream;

    private LibraryOutput() => Connect();

    /// <summary>Opens the default device; returns null if the machine has none.</summary>
    public static LibraryOutput? Open()
    {
        // On Linux this is checked first, because the sound system writes a page of messages if there is no device.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd"))
        {
            return null;
        }
        var output = new LibraryOutput();
        return Raylib.IsAudioDeviceReady() ? output : null;
    }

    public void Connect()
    {
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
        {
            int blockFrames = FindBlockFrames();
            block = new float[blockFrames * 2];
            Raylib.SetAudioStreamBufferSizeDefault(blockFrames);
            stream = Raylib.LoadAudioStream(SoundDevice.SampleRate, 32, 2);
            Raylib.SetAudioStreamVolume(stream, 1f / CenterVolume);
            Raylib.PlayAudioStream(stream);
        }
    }

    public bool TryPlayNext(VoiceMixer mixer)
    {
        if (!Raylib.IsAudioDeviceReady())
        {
            return false;
        }
        if (!Raylib.IsAudioStreamProcessed(stream))
        {
            Thread.Sleep(4);
            return true;
        }
        mixer.Mix(block);
        fixed (float* samples = block)
        {
            Raylib.UpdateAudioStream(stream, samples, block.Length / 2);
        }
        return true;
    }

    public void Dispose()
    {
        if (Raylib.IsAudioDeviceReady())
        {
            Raylib.UnloadAudioStream(stream);
            Raylib.CloseAudioDevice();
        }
    }

    /// <summary>
    /// Returns how many frames to send at once: at least as many as the device requests, otherwise the library adds silence to each
    /// block. A device with 192 kHz requests about 2000.
    /// </summary>
    private static int FindBlockFrames()
    {
        requestedFrames = 0;
        Raylib.AttachAudioMixedProcessor(&NoteRequest);
        SpinWait.SpinUntil(static () => requestedFrames > 0, RequestTimeout);
        Raylib.DetachAudioMixedProcessor(&NoteRequest);
        return Math.Max(MinBlockFrames, requestedFrames);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void NoteRequest(void* samples, uint frames) => requestedFrames = (int)frames;
}
