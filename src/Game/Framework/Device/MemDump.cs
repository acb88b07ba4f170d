/*
 * Builds a memory report of the loaded textures and audio clips and writes it with the heap size
 * and the list of loaded bundles. WriteToFile first collects both asset lists, largest first, and
 * then writes the totals and one section per list from them. A file error isn't caught here and
 * reaches the caller.
 */
using System.Globalization;
using System.IO;

namespace Veltrix.Device;

/// <summary>Writes what memory the loaded assets hold to a text file in the user's folder.</summary>
public static class MemDump
{
    private const string RULE = "---------------------------------------------------------------";
    private const string SECTION_RULE = "======================================================";
    private const string SECTION_END = "------------------------------------------------------";
    private const string BUNDLES_END = "--------------------------------------------------------------------------------------------";

    /// <summary>One asset of the report.</summary>
    private readonly record struct Entry(string Name, string Info, long Size);

    public static string WriteToFile(string identifier)
    {
        string name = $"MemDump_{ResourceManager.pCurrentLevel}{identifier}.txt";
        // Splitting and joining drops the characters that a file name can't have. The slashes and
        // the colon are listed because the platform's own set may lack them. Level "Hub" with
        // identifier "_1:2" gives MemDump_Hub_12.txt.
        string path = Path.Combine(Runtime.Current.UserFolder.Root, string.Concat(name.Split([.. Path.GetInvalidFileNameChars(), '/', '\\', ':'])));
        List<Entry> textures = Enlist<Texture>(t => new Entry(t.Name, $"{t.Width}x{t.Height}", MobileUtilities.GetTextureMemoryInt(t)));
        // An estimate for uncompressed 16-bit samples: a Length of 2 at 44100 with 2 channels
        // gives 2 * 44100 * 2 * 2 = 352800 bytes.
        List<Entry> clips = Enlist<AudioClip>(c => new Entry(c.Name, "", (long)(c.Length * c.SampleRate * c.Channels * sizeof(short))));
        using (var report = new StreamWriter(path))
        {
            report.WriteLine("Platform : " + Platform.GetPlatformType());
            report.WriteLine("Time : " + Runtime.Current.Time.UtcNow.LocalDateTime.ToString("G", Utilities.pEnglish));
            report.WriteLine();
            report.WriteLine(RULE);
            report.WriteLine("Total Memory of all Textures : " + GetFormattedSize(Sum(textures)));
            report.WriteLine("Total Memory of all AudioClip : " + GetFormattedSize(Sum(clips)));
            report.WriteLine(RULE);
            report.WriteLine("Used Heap Size : " + GetFormattedSize(MobileUtilities.GetGCMemory()));
            report.WriteLine(RULE);
            // Covers just the two asset kinds listed here; the heap size above isn't part of it.
            report.WriteLine("Total Memory of all Assets in Memory : " + GetFormattedSize(Sum(textures) + Sum(clips)));
            Dump(report, "Textures", textures);
            Dump(report, "AudioClip", clips);
            DumpResources(report);
        }
        EngineLog.Info("Memory usage dumped to : " + path);
        return path;
    }

    public static string GetFormattedSize(double inSize)
    {
        string[] units = [" Bytes", " KB", " MB"];
        int unit = 0;
        // Stops at the last unit, so large sizes stay in MB: 1023 gives "1023.00 Bytes", 1536
        // gives "1.50 KB" and 3 GB gives "3072.00 MB".
        while (inSize >= 1024 && unit < units.Length - 1)
        {
            inSize /= 1024;
            unit++;
        }
        return inSize.ToString("0.00", CultureInfo.InvariantCulture) + units[unit];
    }

    private static List<Entry> Enlist<T>(Func<T, Entry> describe) where T : EngineObject
    {
        List<Entry> entries = [];
        foreach (T asset in Runtime.Current.Assets.Loaded<T>())
        {
            entries.Add(describe(asset));
        }
        // Comparing b with a puts the largest asset first.
        entries.Sort((a, b) => b.Size.CompareTo(a.Size));
        return entries;
    }

    private static long Sum(List<Entry> entries)
    {
        long sum = 0;
        entries.ForEach(entry => sum += entry.Size);
        return sum;
    }

    private static void Dump(TextWriter report, string tag, List<Entry> entries)
    {
        report.WriteLine();
        report.WriteLine();
        report.WriteLine(SECTION_RULE);
        report.WriteLine(SECTION_RULE);
        report.WriteLine($"Total {tag} : {entries.Count}");
        // The widths only pad. A longer text such as "1024x1024" is printed whole and shifts the
        // rest of its row.
        entries.ForEach(entry => report.WriteLine($"{entry.Name,-35}({entry.Info,5}) : {MobileUtilities.FormatBytes(entry.Size),10}"));
        report.WriteLine(SECTION_END);
        report.WriteLine("Total Memory : " + MobileUtilities.FormatBytes(Sum(entries)));
    }

    private static void DumpResources(TextWriter report)
    {
        List<string> resources = ResourceManager.GetResourcesList();
        report.WriteLine("--------------------------Bundles Loaded By ResourceManager-------------------------------");
        report.WriteLine("Total Bundles : " + resources.Count);
        resources.ForEach(report.WriteLine);
        report.WriteLine(BUNDLES_END);
    }
}
