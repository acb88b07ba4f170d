/*
 * Collects the loaded textures, audio clips, materials and animation clips, and the meshes that
 * renderers use, and writes them as a text report. WriteToFile drives the work: it builds the
 * sorted lists first, then writes the totals, one section per list through Dump, and last the
 * bundles that ResourceManager lists. FindMeshes also supplies the figures of UiDebugInfo, so a
 * change to what it returns alters that overlay too.
 */
using System.Globalization;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;

namespace Veltrix.Device;

/// <summary>Writes how much memory the loaded assets use to a text file in the user's folder.</summary>
public static class MemDump
{
    private const string SEPARATOR = "---------------------------------------------------------------";
    private const string SECTION_SEPARATOR = "======================================================";
    private const string SECTION_END = "------------------------------------------------------";
    private const string BUNDLES_END = "--------------------------------------------------------------------------------------------";

    /// <summary>An asset in the report.</summary>
    private readonly record struct Entry(string Name, string Info, long Size);

    /// <summary>
    /// Returns the path of the report. The name depends only on the current level and the
    /// identifier, so a second dump with the same two replaces the first.
    /// </summary>
    public static string WriteToFile(string identifier)
    {
        string name = $"MemDump_{ResourceManager.pCurrentLevel}{identifier}.txt";
        // Splitting at the forbidden characters and joining the pieces drops them: "Area/1:a"
        // becomes "Area1a". Slashes and the colon are added because the platform's own set may
        // lack some of them, and a separator left in the name would point into another folder.
        string path = Path.Combine(Runtime.Current.UserFolder.Root, string.Concat(name.Split([.. Path.GetInvalidFileNameChars(), '/', '\\', ':'])));
        List<Entry> textures = Enlist<Texture>(t => new Entry(t.Name, $"{t.Width}x{t.Height} (RGBA32)", MobileUtilities.GetTextureMemoryInt(t)));
        List<Entry> clips = Enlist<AudioClip>(c => new Entry(c.Name, "", MobileUtilities.GetClipMemory(c)));
        // Meshes are found through their renderers, so a loaded mesh that no renderer uses is
        // missing from this list and from the total.
        List<Entry> meshes = Describe(FindMeshes(), DescribeMesh);
        // Materials and animations count as 0 bytes: their little data is part of the heap, whose size is reported separately.
        List<Entry> materials = Enlist<Material>(m => new Entry(m.Name, "Shader -> " + m.Shader, 0));
        List<Entry> motions = Enlist<MotionClip>(m => new Entry(m.Name, "", 0));
        long total = Sum(textures) + Sum(clips) + Sum(meshes) + Sum(materials) + Sum(motions);
        // The block closes the writer, so the file is complete before its path is logged and
        // returned.
        using (var report = new StreamWriter(path))
        {
            report.WriteLine("Platform : " + Platform.GetPlatformType());
            report.WriteLine("Time : " + Runtime.Current.Time.UtcNow.LocalDateTime.ToString("G", Utilities.pEnglish));
            report.WriteLine();
            report.WriteLine(SEPARATOR);
            report.WriteLine("Total Memory of all Textures : " + GetFormattedSize(Sum(textures)));
            report.WriteLine("Total Memory of all AudioClip : " + GetFormattedSize(Sum(clips)));
            report.WriteLine("Total Memory of all Meshes : " + GetFormattedSize(Sum(meshes)));
            report.WriteLine("Total Memory of all Materials : " + GetFormattedSize(Sum(materials)));
            report.WriteLine("Total Memory of all AnimationClips : " + GetFormattedSize(Sum(motions)));
            report.WriteLine(SEPARATOR);
            report.WriteLine("Used Heap Size : " + GetFormattedSize(MobileUtilities.GetGCMemory()));
            report.WriteLine(SEPARATOR);
            report.WriteLine("Total Memory of all Assets in Memory : " + GetFormattedSize(total));
            Dump(report, "Textures", textures);
            Dump(report, "Meshes", meshes);
            Dump(report, "AudioClip", clips);
            Dump(report, "Materials", materials);
            Dump(report, "AnimationClips", motions);
            DumpResources(report);
        }
        EngineLog.Info("Memory usage dumped to : " + path);
        return path;
    }

    /// <summary>Returns all meshes in the scenes, each once.</summary>
    internal static IEnumerable<SolidMesh> FindMeshes() =>
        Finder.AllOfType<MeshRenderer>(includeInactive: true).Select(static renderer => renderer.Mesh).OfType<SolidMesh>().Distinct();

    /// <summary>
    /// Divides by 1024 until the value is below 1024 or the unit is MB, the largest one: 1536 gives
    /// "1.50 KB", and 3 GB gives "3072.00 MB".
    /// </summary>
    public static string GetFormattedSize(double inSize)
    {
        string[] units = [" Bytes", " KB", " MB"];
        int unit = 0;
        while (inSize >= 1024 && unit < units.Length - 1)
        {
            inSize /= 1024;
            unit++;
        }
        return inSize.ToString("0.00", CultureInfo.InvariantCulture) + units[unit];
    }

    private static List<Entry> Enlist<T>(Func<T, Entry> describe) where T : EngineObject => Describe(Runtime.Current.Assets.GetLoaded<T>(), describe);

    /// <summary>
    /// Largest first. The sort is stable, so entries of equal size, such as the materials with 0
    /// bytes, keep the order in which they were found.
    /// </summary>
    private static List<Entry> Describe<T>(IEnumerable<T> assets, Func<T, Entry> describe) =>
        [.. assets.Select(describe).OrderByDescending(entry => entry.Size)];

    private static Entry DescribeMesh(SolidMesh mesh)
    {
        // An estimate from the array lengths: two Vector3 and one Vector2 make 2 * 12 + 8 = 32
        // bytes per position, and each element of Triangles adds 4. A mesh with 1000 positions and
        // 3000 elements counts as 32000 + 12000 = 44000 bytes.
        int vertexSize = (2 * Marshal.SizeOf<Vector3>()) + Marshal.SizeOf<Vector2>();
        return new Entry(
            mesh.Name,
            $"Vertices {mesh.Positions.Length}, Trianles {mesh.Triangles.Length}",
            (mesh.Positions.Length * vertexSize) + (mesh.Triangles.Length * sizeof(int)));
    }

    /// <summary>
    /// Adds up in a long, so a total above 2 GB fits; an empty list gives 0.
    /// </summary>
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
        report.WriteLine(SECTION_SEPARATOR);
        report.WriteLine(SECTION_SEPARATOR);
        report.WriteLine($"Total {tag} : {entries.Count}");
        // Pads the name to 35 columns and right-aligns the size in 10. Longer names are not cut
        // but push the rest of their line to the right.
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
