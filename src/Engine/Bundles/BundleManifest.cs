using System.IO;
using System.Linq;
using System.Xml;

namespace Engine;

/// <summary>
/// The list of all bundles with their hashes, sizes and direct dependencies. A bundle's name consists of its area and its own name
/// ("data/shop"); a bundle for one language has an additional ending ("data/shop.fr-fr"). Names ignore case.
/// </summary>
public sealed class BundleManifest : EngineObject
{
    /// <summary>The manifest's name in its own bundle.</summary>
    public const string AssetName = "BundleManifest";

    internal const string FileName = AssetName + ".manifest";

    private readonly Dictionary<string, BundleEntry> bundles = new(StringComparer.OrdinalIgnoreCase);

    public BundleManifest(IEnumerable<BundleEntry> entries)
    {
        Name = AssetName;
        foreach (BundleEntry entry in entries)
        {
            bundles[entry.Name] = entry;
        }
        LocalizedBundles = bundles.Keys.Where(n => n.Contains('.', StringComparison.Ordinal)).ToArray();
    }

    public IReadOnlyCollection<BundleEntry> Bundles => bundles.Values;

    /// <summary>The names of all bundles that were made for a language, in the manifest's order.</summary>
    public IReadOnlyList<string> LocalizedBundles { get; }

    /// <summary>Returns the hash of a bundle, or the unknown hash if the manifest doesn't contain the bundle.</summary>
    public ContentHash GetHash(string name) => bundles.TryGetValue(name, out BundleEntry? entry) ? entry.Hash : default;

    /// <summary>Returns the bundles whose assets a bundle's files use, without the endings for a language.</summary>
    public IReadOnlyList<string> GetDependencies(string name) => bundles.TryGetValue(name, out BundleEntry? entry) ? entry.Dependencies : [];

    /// <summary>Packs the manifest into the bundle in which the game downloads it.</summary>
    public byte[] Pack()
    {
        using var xml = new MemoryStream();
        using (var writer = XmlWriter.Create(xml, new XmlWriterSettings { Indent = true, NewLineChars = "\n" }))
        {
            writer.WriteStartElement("Manifest");
            foreach (BundleEntry entry in bundles.Values)
            {
                writer.WriteStartElement("Bundle");
                writer.WriteAttributeString("Name", entry.Name);
                writer.WriteAttributeString("Hash", entry.Hash.ToString());
                writer.WriteAttributeString("Size", XmlConvert.ToString(entry.Size));
                foreach (string dependency in entry.Dependencies)
                {
                    writer.WriteElementString("Needs", dependency);
                }
                writer.WriteEndElement();
            }
            writer.WriteEndElement();
        }
        return BundleArchive.Pack(AssetName, [], [(FileName, xml.ToArray())]);
    }

    internal static BundleManifest Read(byte[] file)
    {
        var document = new XmlDocument { XmlResolver = null };
        using (var reader = XmlReader.Create(new MemoryStream(file), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit }))
        {
            document.Load(reader);
        }
        return new BundleManifest(document.DocumentElement!.ChildNodes.OfType<XmlElement>().Select(static bundle => new BundleEntry(
            bundle.GetAttribute("Name"),
            ContentHash.Parse(bundle.GetAttribute("Hash")),
            XmlConvert.ToInt64(bundle.GetAttribute("Size")),
            bundle.ChildNodes.OfType<XmlElement>().Select(static dependency => dependency.InnerText).ToArray())));
    }
}

/// <summary>One bundle of a manifest.</summary>
public sealed record BundleEntry(string Name, ContentHash Hash, long Size, IReadOnlyList<string> Dependencies);
