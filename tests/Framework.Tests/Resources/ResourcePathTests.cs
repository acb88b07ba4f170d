/*
 * Checks three pieces of text matching used for resources: normalizing bundle paths, choosing the
 * file version for a language, and deciding whether a rule covers an address. The tests call plain
 * methods on values they build themselves and need no running process.
 */
namespace Framework.Tests.Resources;

public sealed class ResourcePathTests
{
    /// <summary>
    /// A leading data or shareddata folder becomes RS_DATA, but the same word further inside stays.
    /// A bundle folder loses its extension and is put in lower case, while the asset name after it
    /// keeps its case.
    /// </summary>
    [Theory]
    [InlineData("RS_DATA/PfUiTutMsgDB.plaza3d/PfUiTutMsgDB", "RS_DATA/pfuitutmsgdb/PfUiTutMsgDB")]
    [InlineData("data/PfUiTutMsgDB.plaza3d/PfUiTutMsgDB", "RS_DATA/pfuitutmsgdb/PfUiTutMsgDB")]
    [InlineData("RS_SHARED/PetCat.orbpak/PfPetCatMagic", "RS_SHARED/petcat/PfPetCatMagic")]
    [InlineData("RS_DATA/ProductVersion.xml", "RS_DATA/ProductVersion.xml")]
    [InlineData("shareddata/x", "RS_DATA/x")]
    [InlineData("RS_DATA/data/x", "RS_DATA/data/x")]
    public void Paths_are_normalized(string path, string expected) => Assert.Equal(expected, ResourceManager.FormatBundleURL(path));

    [Fact]
    public void A_file_has_the_version_of_the_closest_language()
    {
        var version = new AssetVersion
        {
            AssetName = "RS_DATA/Texts.xml",
            Variants = [new() { Version = 12 }, new() { Locale = "fr-FR", Version = 3 }],
        };
        // The locale matches regardless of case, and the file name takes the variant's spelling,
        // fr-FR. Locales without a variant get the entry that has no locale, version 12.
        Assert.Equal("RS_DATA/Texts.fr-FR.xml", version.GetAssetNameForLocale("FR-fr"));
        Assert.Equal(3, version.GetVersion("fr-FR"));
        Assert.Equal("RS_DATA/Texts.xml", version.GetAssetNameForLocale("en-US"));
        Assert.Equal(12, version.GetVersion("de-DE"));
    }

    /// <summary>
    /// The address must contain the text, in whatever case, even when EnableAll is set. After that
    /// either EnableAll or a listed method name is enough, so "get" allows Get and "set" does not.
    /// </summary>
    [Theory]
    [InlineData(false, null, "http://x/Content.asmx/Get", false)]
    [InlineData(true, null, "http://x/Content.asmx/Get", true)]
    [InlineData(false, "get", "http://x/CONTENT.asmx/Get", true)]
    [InlineData(false, "set", "http://x/Content.asmx/Get", false)]
    [InlineData(true, null, "http://x/Other.asmx/Get", false)]
    public void A_rule_applies_to_matching_addresses(bool enableAll, string? method, string url, bool expected)
    {
        var rule = new Rule { UrlContains = "content", EnableAll = enableAll, Enable = method is null ? null : [method] };
        Assert.Equal(expected, rule.AppliesTo(url));
    }
}
