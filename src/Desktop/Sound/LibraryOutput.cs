using System.IO;
using System.Threading;
using Raylib_cs;

namespace Desktop;

/// <summary>Plays through the window library, which knows the sound systems of all platforms.</summary>
internal sealed unsafe class LibraryOutput : ISoundOutput
{
    private const int BlockFrames = 1024;

    /// <summary>The factor by which the library reduces the volume of a sound that is panned to the centre.</summary>
    private const float CenterVolume = 0.6875f;

    private readonly float[] block = new float[BlockFrames * 2];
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
            Raylib.SetAudioStreamBufferSizeDefault(BlockFrames);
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
            Raylib.UpdateAudioStream(stream, samples, BlockFrames);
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
}
