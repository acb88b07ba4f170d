using System.IO;
using System.Linq;
using System.Reflection;

namespace Support;

/// <summary>Everything under content/: what ships with the program, and each bundle beside those that it needs.</summary>
public static class AllContent
{
    public static string Folder { get; } = Path.Combine(SourceTree.Root, "content");

    /// <summary>What ships with the program itself.</summary>
    public static string BuiltIn { get; } = Path.Combine(Folder, "builtin");

    /// <summary>The code whose types the content names. Whoever uses the content refers to the game.</summary>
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
}
