using System.Xml.Serialization;

namespace Veltrix.Resources;

/// <summary>The versions of one downloadable file, one for each language.</summary>
public class AssetVersion
{
    [XmlAttribute("N")]
    public string AssetName = "";

    [XmlElement("V")]
    public List<Variant>? Variants;

    /// <summary>Creates the record for a file that isn't in the list of versions.</summary>
    public static AssetVersion CreateDefault(string assetName) => new() { AssetName = assetName, Variants = [new Variant()] };

    /// <summary>Returns the variant for a language, or else the last one without a language.</summary>
    public Variant? GetClosestVariant(string locale)
    {
        if (string.Equals(locale, ResourceManager.DEFAULT_VARIANT, StringComparison.OrdinalIgnoreCase))
        {
            locale = "";
        }
        return Variants?.Find(variant => string.Equals(variant.Locale, locale, StringComparison.OrdinalIgnoreCase))
            ?? Variants?.FindLast(variant => variant.Locale.Length == 0);
    }

    public string GetAssetNameForLocale(string locale) => GetClosestVariant(locale) is { Locale.Length: > 0 } variant
        ? Utilities.AppendToFilename(AssetName, "." + variant.Locale)
        : AssetName;

    public int GetVersion(string locale) => GetClosestVariant(locale)?.Version ?? 0;

    public float GetFileSize(string locale) => GetClosestVariant(locale)?.FileSize ?? 0f;

    public class Variant
    {
        [XmlAttribute("L")]
        public string Locale = "";

        [XmlAttribute("N")]
        public int Version;

        [XmlAttribute("S")]
        public float FileSize;
    }
}

/// <summary>
/// The versions of all files, as the content server lists them. For bundles only the names and sizes are used, because their versions
/// are the hashes in the <see cref="BundleManifest"/>.
/// </summary>
[XmlRoot("AVL")]
public class AssetVersionList
{
    [XmlElement("A")]
    public AssetVersion[]? AssetVersions;
}
