using System.IO;
using System.Linq;
using System.Reflection;

namespace Support;

/// <summary>All files in the content folder: the built-in content, and each bundle together with the bundles that it needs.</summary>
public static class AllContent
{
    public static string Folder { get; } = Path.Combine(SourceTree.Root, "content");

    /// <summary>Folder of the content that is built into the program.</summary>
    public static string BuiltIn { get; } = Path.Combine(Folder, "builtin");

    /// <summary>Assemblies whose types the content uses. Test projects that use the content must reference the game.</summary>
    public static Assembly[] GameTypes => [Assembly.Load("Framework"), Assembly.Load("Game")];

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
        var plan = new BundleDependencies(sources, game.Assets.BuiltIn.Source, GameTypes);
        Dictionary<string, AssetSet> sets = sources.ToDictionary(s => s.Key, s => new AssetSet(s.Value, game.Assets));
        foreach ((string name, AssetSet set) in sets)
        {
            set.Dependencies.AddRange(plan.GetDependencies(name).Where(sets.ContainsKey).Select(needed => sets[needed]));
            foreach (ContentItem item in set.LoadAll())
            {
                yield return item;
            }
        }
    }
}
