using System.IO;

namespace Engine.Tests.Audio;

/// <summary>Makes sounds for tests.</summary>
internal static class Sounds
{
    public const int Rate = 8000;

    /// <summary>Makes a mono clip; the function returns each sample for its index.</summary>
    public static AudioClip Make(float seconds, Func<int, float> sample) =>
        AudioClip.Read("made", Wav([.. Enumerable.Range(0, (int)(seconds * Rate)).SelectMany(i => BitConverter.GetBytes((short)(sample(i) * 32767f)))], 1, 16));

    /// <summary>A WAV file with a chunk of odd length before its samples, as some programs write it.</summary>
    public static byte[] Wav(byte[] data, short channels, short bits, short format = 1)
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(46 + data.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write(format);
        writer.Write(channels);
        writer.Write(Rate);
        writer.Write(Rate * channels * bits / 8);
        writer.Write((short)(channels * bits / 8));
        writer.Write(bits);
        writer.Write("note"u8);
        writer.Write(1);
        writer.Write((short)0);
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        return file.ToArray();
    }

    /// <summary>Returns the file of a sound that ships with the game.</summary>
    public static byte[] Shipped(string name) => File.ReadAllBytes(Path.Combine(AllContent.BuiltIn, "sounds", name + ".ogg"));
}
