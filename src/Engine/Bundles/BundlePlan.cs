using System.IO;
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// Finds out which bundles each bundle needs, by reading what its files refer to. Bundles for a language stand behind the
/// name without the language.
/// </summary>
public sealed class BundlePlan
{
    private readonly ContentTypes types = new();
    private readonly AssetIndex builtIn;
    private readonly SortedDictionary<string, (AssetSource Files, AssetIndex Index)> bundles = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, string[]> needs = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Plans bundles, given by name, beside the built-in content; their files name components of the assemblies.</summary>
    public BundlePlan(IReadOnlyDictionary<string, AssetSource> bundles, AssetSource builtIn, IEnumerable<Assembly> assemblies)
    {
        foreach (Assembly assembly in assemblies)
        {
            types.Add(assembly);
        }
        this.builtIn = IndexOf(builtIn);
        foreach ((string name, AssetSource files) in bundles)
        {
            this.bundles.Add(name, (files, IndexOf(files)));
        }
        foreach (string name in this.bundles.Keys)
        {
            needs.Add(name, FindNeeds(name));
        }
        foreach (string name in this.bundles.Keys)
        {
            RefuseCircles(name, []);
        }
    }

    /// <summary>The name without the ending for a language.</summary>
    public static string WithoutLanguage(string name) => name.Split('.')[0];

    /// <summary>The bundles that must be loaded before a bundle, without language.</summary>
    public IReadOnlyList<string> NeedsOf(string name) => needs[name];

    private string[] FindNeeds(string name)
    {
        var found = new SortedSet<string>(StringComparer.OrdinalIgnoreCase);
        (AssetSource files, AssetIndex own) = bundles[name];
        var scanner = new ReferenceScanner(types, (asset, type) =>
        {
            if (own.Find(asset, type) is null && builtIn.Find(asset, type) is null
                && bundles.FirstOrDefault(other => other.Value.Index.Find(asset, type) is not null).Key is { } holder)
            {
                found.Add(WithoutLanguage(holder));
            }
        });
        foreach (string path in files.Paths)
        {
            if (AssetKinds.Of(path, out _) is AssetKind.Template or AssetKind.Scene or AssetKind.Design)
            {
                scanner.Scan(Read(files, path).Root);
            }
        }
        found.Remove(WithoutLanguage(name));
        return [.. found];
    }

    /// <summary>A bundle is loaded after those that it needs, which no order allows when they need it, too.</summary>
    private void RefuseCircles(string name, List<string> way)
    {
        if (way.Contains(name, StringComparer.OrdinalIgnoreCase))
        {
            throw new InvalidDataException($"Bundles need each other: {string.Join(" needs ", way)} needs {name}. Move what they share into a bundle of its own.");
        }
        way.Add(name);
        foreach (string needed in needs.GetValueOrDefault(name) ?? [])
        {
            RefuseCircles(needed, way);
        }
        way.RemoveAt(way.Count - 1);
    }

    private static AssetIndex IndexOf(AssetSource files) => new(files, path => Read(files, path));

    private static ContentDocument Read(AssetSource files, string path) => ContentDocument.Read(files.Name + "/" + path, files.Read(path));
}
