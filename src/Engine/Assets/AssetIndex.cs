using System.Linq;

namespace Engine;

/// <summary>What a source holds, by name. Sprites are found by their own names, whatever their sheet.</summary>
internal sealed class AssetIndex
{
    private readonly Dictionary<string, AssetEntry[]> byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, float> densities = new(StringComparer.OrdinalIgnoreCase);

    public AssetIndex(AssetSource source, Func<string, ContentDocument> read)
    {
        foreach (string path in source.Paths)
        {
            AssetKind kind = AssetKinds.Of(path, out string name);
            if (kind == AssetKind.Sheet)
            {
                foreach ((string spriteName, SheetSprite sprite) in SheetSprite.Read(read(path)))
                {
                    Add(new AssetEntry(AssetKind.Sprite, spriteName, path) { InSheet = sprite });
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

    /// <summary>How many pixels of a sheet's picture a canvas unit takes; 0 for a picture without a sheet, which is shown in any size.</summary>
    public float DensityOf(string picture) => densities.GetValueOrDefault(picture);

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

    /// <summary>The entry that can be had as a type; where several can, templates go first and plain texts last.</summary>
    public AssetEntry? Find(string name, Type type)
    {
        AssetEntry? best = null;
        foreach (AssetEntry entry in byName.GetValueOrDefault(name) ?? [])
        {
            if (entry.Kind.Gives(type) && (best is null || Rank(entry.Kind, type) < Rank(best.Kind, type)))
            {
                best = entry;
            }
        }
        return best;
    }

    /// <summary>A sprite of a sheet goes before a picture of the same name where a sprite is wanted.</summary>
    private static int Rank(AssetKind kind, Type type) => type == typeof(Sprite) && kind == AssetKind.Sprite ? 0 : (int)kind;

    private void Add(AssetEntry entry)
    {
        AssetEntry[] sharing = byName.GetValueOrDefault(entry.Name) ?? [];
        if (sharing.FirstOrDefault(other => other.Kind == entry.Kind) is { } other)
        {
            throw new ContentException(entry.Path, entry.InSheet?.Node.Line ?? 0, $"There is a {entry.Kind} \"{entry.Name}\" in {other.Path} already; give one of them another name.");
        }
        byName[entry.Name] = [.. sharing, entry];
    }
}
