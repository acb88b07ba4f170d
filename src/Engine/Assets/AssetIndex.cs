using System.Linq;

namespace Engine;

/// <summary>The assets of a source by name. Sprites are found by their own names, not by those of their sheets.</summary>
internal sealed class AssetIndex
{
    private readonly Dictionary<string, AssetEntry[]> byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, float> densities = new(StringComparer.OrdinalIgnoreCase);

    public AssetIndex(AssetSource source, Func<string, ContentDocument> read)
    {
        foreach (string path in source.Paths)
        {
            AssetKind kind = AssetKinds.FromPath(path, out string name);
            if (kind == AssetKind.Sheet)
            {
                foreach ((string spriteName, SheetSprite sprite) in SheetSprite.Read(read(path)))
                {
                    Add(new AssetEntry(AssetKind.Sprite, spriteName, path) { SheetSprite = sprite });
                    densities[sprite.Texture] = sprite.Density;
                }
            }
            else if (kind != AssetKind.None)
            {
                Add(new AssetEntry(kind, name, path));
            }
        }
    }

    public IEnumerable<AssetEntry> Entries => byName.Values.SelectMany(static entries => entries);

    /// <summary>Returns the pixels per canvas unit in a sheet's picture; 0 for a picture without a sheet, which can be shown in any size.</summary>
    public float GetDensity(string picture) => densities.GetValueOrDefault(picture);

    public AssetEntry? Find(string name, AssetKind kind)
    {
        foreach (AssetEntry entry in byName.GetValueOrDefault(name) ?? [])
        {
            if (entry.Kind == kind)
            {
                return entry;
            }
        }
        return null;
    }

    /// <summary>Finds the asset with a name that can be loaded as a type. If there are several, templates come first and plain texts last.</summary>
    public AssetEntry? Find(string name, Type type)
    {
        AssetEntry? best = null;
        foreach (AssetEntry entry in byName.GetValueOrDefault(name) ?? [])
        {
            if (entry.Kind.CanLoadAs(type) && (best is null || GetRank(entry.Kind, type) < GetRank(best.Kind, type)))
            {
                best = entry;
            }
        }
        return best;
    }

    /// <summary>Returns the priority of a kind, the lowest first. For a sprite, one from a sheet comes before a picture of the same name.</summary>
    private static int GetRank(AssetKind kind, Type type) => type == typeof(Sprite) && kind == AssetKind.Sprite ? 0 : (int)kind;

    private void Add(AssetEntry entry)
    {
        AssetEntry[] entriesWithName = byName.GetValueOrDefault(entry.Name) ?? [];
        if (entriesWithName.FirstOrDefault(existingEntry => existingEntry.Kind == entry.Kind) is { } existingEntry)
        {
            throw new ContentException(
                entry.Path,
                entry.SheetSprite?.Node.Line ?? 0,
                $"There is a {entry.Kind} \"{entry.Name}\" in {existingEntry.Path} already; give one of them another name.");
        }
        byName[entry.Name] = [.. entriesWithName, entry];
    }
}
