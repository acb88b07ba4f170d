using System.IO;
using System.Linq;
using System.Xml;

namespace Engine;

/// <summary>
/// Says which bundles there are: their hashes, sizes and direct dependencies. A bundle's name is its area and its own name
/// ("data/shop"); one made for a language has a further ending ("data/shop.fr-fr"). Names ignore case.
/// </summary>
public sealed class BundleManifest : EngineObject
{
    /// <summary>The name that the manifest bears inside its bundle.</summary>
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
        WithVariant = bundles.Keys.Where(n => n.Contains('.', StringComparison.Ordinal)).ToArray();
    }

    public IReadOnlyCollection<BundleEntry> Bundles => bundles.Values;

    /// <summary>The names of all bundles that were made for a language, in the manifest's order.</summary>
    public IReadOnlyList<string> WithVariant { get; }

    /// <summary>The hash of a bundle; the unknown hash when the manifest does not list it.</summary>
    public ContentHash HashOf(string name) => bundles.TryGetValue(name, out BundleEntry? entry) ? entry.Hash : default;

    /// <summary>The bundles that a bundle's own files refer to, without language endings.</summary>
    public IReadOnlyList<string> DependenciesOf(string name) => bundles.TryGetValue(name, out BundleEntry? entry) ? entry.Dependencies : [];

    /// <summary>Packs the manifest into the bundle in which it is published.</summary>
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
            bundle.ChildNodes.OfType<XmlElement>().Select(static needed => needed.InnerText).ToArray())));
    }
}

/// <summary>One bundle of a manifest.</summary>
public sealed record BundleEntry(string Name, ContentHash Hash, long Size, IReadOnlyList<string> Dependencies);
