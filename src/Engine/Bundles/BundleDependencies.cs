using System.IO;
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>Determines which bundles each bundle needs, from the references in its files. Needed bundles are named without the ending for a language.</summary>
public sealed class BundleDependencies
{
    private readonly ContentTypes types = new();
    private readonly AssetIndex builtIn;
    private readonly SortedDictionary<string, (AssetSource Files, AssetIndex Index)> bundles = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, string[]> dependencies = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Analyses bundles, given by name, and the built-in content. The assemblies contain the components that their files use.</summary>
    public BundleDependencies(IReadOnlyDictionary<string, AssetSource> bundles, AssetSource builtIn, IEnumerable<Assembly> assemblies)
    {
        foreach (Assembly assembly in assemblies)
        {
            types.Add(assembly);
        }
        this.builtIn = CreateIndex(builtIn);
        foreach ((string name, AssetSource files) in bundles)
        {
            this.bundles.Add(name, (files, CreateIndex(files)));
        }
        foreach (string name in this.bundles.Keys)
        {
            dependencies.Add(name, FindDependencies(name));
        }
        foreach (string name in this.bundles.Keys)
        {
            ThrowOnCycle(name, []);
        }
    }

    /// <summary>Returns a bundle's name without the ending for a language.</summary>
    public static string RemoveLanguage(string name) => name.Split('.')[0];

    /// <summary>Returns the bundles that must be loaded before a bundle, without the endings for a language.</summary>
    public IReadOnlyList<string> GetDependencies(string name) => dependencies[name];

    private string[] FindDependencies(string name)
    {
        var found = new SortedSet<string>(StringComparer.OrdinalIgnoreCase);
        (AssetSource files, AssetIndex ownIndex) = bundles[name];
        var scanner = new ReferenceScanner(types, (asset, type) =>
        {
            if (ownIndex.Find(asset, type) is null && builtIn.Find(asset, type) is null
                && bundles.FirstOrDefault(other => other.Value.Index.Find(asset, type) is not null).Key is { } bundle)
            {
                found.Add(RemoveLanguage(bundle));
            }
        });
        foreach (string path in files.Paths)
        {
            if (AssetKinds.FromPath(path, out _) is AssetKind.Template or AssetKind.Scene or AssetKind.Design)
            {
                scanner.Scan(Read(files, path).Root);
            }
        }
        found.Remove(RemoveLanguage(name));
        return [.. found];
    }

    /// <summary>Throws if bundles need each other, because each must be loaded after those that it needs.</summary>
    private void ThrowOnCycle(string name, List<string> chain)
    {
        if (chain.Contains(name, StringComparer.OrdinalIgnoreCase))
        {
            throw new InvalidDataException(
                $"Bundles need each other: {string.Join(" needs ", chain)} needs {name}. Move what they share into a bundle of its own.");
        }
        chain.Add(name);
        foreach (string dependency in dependencies.GetValueOrDefault(name) ?? [])
        {
            ThrowOnCycle(dependency, chain);
        }
        chain.RemoveAt(chain.Count - 1);
    }

    private static AssetIndex CreateIndex(AssetSource files) => new(files, path => Read(files, path));

    private static ContentDocument Read(AssetSource files, string path) => ContentDocument.Read(files.Name + "/" + path, files.Read(path));
}
