/*
 * Produces an XML list in which each asset has one version and size per language. Write turns
 * loose files and bundles into Items through CreateItem, groups them by their name without
 * language, and writes one element per group. Reading the manifest packs the bundles if that has
 * not happened yet.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Xml;

namespace Backend.Content;

/// <summary>Writes the list of all files and bundles, with a version and a size for every language.</summary>
internal static class VersionListWriter
{
    private sealed record Item(string Name, string Language, int Version, long Size);

    public static byte[] Write(ContentIndex index)
    {
        // The query is deferred: files are read and hashed one after another while the grouping
        // below runs, and only the small Items are kept.
        IEnumerable<Item> files = index.Files.Select(static file =>
        {
            byte[] bytes = File.ReadAllBytes(file.Value);
            return CreateItem(file.Key, GetVersion(MD5.HashData(bytes)), bytes.Length);
        });
        IEnumerable<Item> bundles =
            index.Manifest.Bundles.Select(static bundle => CreateItem(bundle.Name, GetVersion(Convert.FromHexString(bundle.Hash.ToString())), bundle.Size));

        using var xml = new MemoryStream();
        using (var writer = XmlWriter.Create(xml, new XmlWriterSettings { Indent = true, NewLineChars = "\n" }))
        {
            writer.WriteStartElement("AVL");
            // Names that differ only in letter case share a group, which takes the spelling of its
            // first item. The entry without a language sorts first.
            foreach (IGrouping<string, Item> asset in files.Concat(bundles).GroupBy(static i => i.Name, StringComparer.OrdinalIgnoreCase))
            {
                writer.WriteStartElement("A");
                writer.WriteAttributeString("N", asset.Key);
                foreach (Item item in asset.OrderBy(static i => i.Language, StringComparer.OrdinalIgnoreCase))
                {
                    writer.WriteStartElement("V");
                    writer.WriteAttributeString("L", item.Language);
                    // GetVersion clears the top bit, so versions are never negative: a digest
                    // starting with FF FF FF FF gives 2147483647.
                    writer.WriteAttributeString("N", XmlConvert.ToString(item.Version));
                    writer.WriteAttributeString("S", XmlConvert.ToString(item.Size));
                    writer.WriteEndElement();
                }
                writer.WriteEndElement();
            }
            writer.WriteEndElement();
        }
        // The writer has to be disposed before this, because it may still hold buffered text.
        return xml.ToArray();
    }

    /// <summary>Returns a part of the file's hash as its version. Versions are only compared for equality.</summary>
    private static int GetVersion(ReadOnlySpan<byte> digest) => BinaryPrimitives.ReadInt32BigEndian(digest) & int.MaxValue;

    /// <summary>
    /// For example, "data/words.fr-FR.xml" splits into "data/words.xml" and "fr-FR"; the slash is
    /// at 4, so the name becomes "RS_DATA/words.xml". First throws for an unknown folder, but the
    /// index builds its keys from the same list of areas.
    /// </summary>
    private static Item CreateItem(string path, int version, long size)
    {
        (string name, string language) = LanguageSuffix.Split(path);
        int slash = name.IndexOf('/', StringComparison.Ordinal);
        string macro = ContentArea.All.First(a => a.Folder == name[..slash]).Macro;
        return new Item(macro + name[slash..], language, version, size);
    }
}
