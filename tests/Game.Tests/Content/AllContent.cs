using System.IO;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Game.Tests.Content;

/// <summary>Everything under content/: what ships with the program, and each bundle beside those that it needs.</summary>
internal static class AllContent
{
    public static string Folder { get; } = Path.GetFullPath(Path.Combine(ThisFile(), "../../../../content"));

    /// <summary>What ships with the program itself.</summary>
    public static string BuiltIn { get; } = Path.Combine(Folder, "builtin");

    /// <summary>The code whose types the content names.</summary>
    public static Assembly[] GameTypes { get; } = [typeof(Veltrix.Util.Utilities).Assembly, typeof(Brindlemoor.GameData).Assembly];

    public static IEnumerable<ContentItem> Load(Runtime game)
    {
        foreach (ContentItem item in game.Assets.BuiltIn.LoadAll())
        {
            yield return item;
        }
        string bundles = Path.Combine(Folder, "bundles");
        Dictionary<string, AssetSource> sources = (Directory.Exists(bundles) ? Directory.GetDirectories(bundles) : [])
            .SelectMany(Directory.GetDirectories)
            .ToDictionary(path => Path.GetRelativePath(bundles, path).Replace('\\', '/').ToLowerInvariant(), AssetSource (path) => new FolderSource(path));
        var plan = new BundlePlan(sources, game.Assets.BuiltIn.Source, GameTypes);
        Dictionary<string, AssetSet> sets = sources.ToDictionary(s => s.Key, s => new AssetSet(s.Value, game.Assets));
        foreach ((string name, AssetSet set) in sets)
        {
            set.Dependencies.AddRange(plan.NeedsOf(name).Where(sets.ContainsKey).Select(needed => sets[needed]));
            foreach (ContentItem item in set.LoadAll())
            {
                yield return item;
            }
        }
    }

    /// <summary>The program may lie anywhere; its sources lie beside the content.</summary>
    private static string ThisFile([CallerFilePath] string path = "") => path;
}
