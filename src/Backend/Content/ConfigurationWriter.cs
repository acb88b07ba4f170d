/*
 * Builds the product configuration as encrypted XML bytes. Write fills the fixed fields from the
 * options, sets one more field for each configured service family by reflection, then serializes
 * and encrypts the whole. The absolute addresses derive from the one base address passed in, so a
 * host that listens elsewhere only has to pass another one.
 */
using System.Text;
using Backend.Services;
using Veltrix.Localization;
using Veltrix.Product;
using Veltrix.Util;
using Veltrix.Web;

namespace Backend.Content;

/// <summary>Writes the product configuration, the first file that the game loads. It contains the addresses of all services and content folders.</summary>
internal static class ConfigurationWriter
{
    private const string DeviceClass = "Desktop";

    /// <summary>The languages for which there are texts, each with the device languages that use it.</summary>
    private static readonly Locale[] Languages =
    [
        new() { ID = "en-US", Variant = ["en-US", "en-GB", "en"] },
        new() { ID = "de-DE", Variant = ["de-DE", "de-AT", "de-CH", "de"] },
    ];

    public static byte[] Write(Uri address, BackendOptions options)
    {
        // A language in the options that has no entry in Languages is left out without an error.
        // With an empty console code the password stays null instead of being the hash of an empty
        // text.
        var configuration = new ProductConfig
        {
            Manifests = [options.Product],
            RootURL = GetAreaUrls("root"),
            DataURL = GetAreaUrls("data"),
            SceneURL = GetAreaUrls("scene"),
            SoundURL = GetAreaUrls("sound"),
            MoviesURL = GetAreaUrls("movies"),
            ContentDataURL = GetAreaUrls("contentdata"),
            LocalRootURL = ["./root"],
            LocalDataURL = ["./data"],
            LocalSceneURL = ["./scene"],
            LocalSoundURL = ["./sound"],
            LocalMoviesURL = ["./movies"],
            LocalContentDataURL = ["./contentdata"],
            ConsolePassword = options.ConsoleCode.Length > 0 ? Utilities.GetMd5Hash(options.ConsoleCode) : null,
            ProductRuleFailedText = new LocaleString("The game's server can't be reached. Please try again."),
            PlatformSettings = [new PlatformSettings { Name = DeviceClass, Bundles = DeviceClass, DownloadTextureSize = 2048 }],
            Locale = Array.FindAll(Languages, language => options.Languages.Contains(language.ID)),
        };
        foreach (ServiceFamily family in ServiceFamily.Configured)
        {
            // Setting must be the exact name of a public field of ProductConfig. GetField returns
            // null for a property or a misspelled name, and the call then fails here.
            typeof(ProductConfig).GetField(family.Setting)!.SetValue(configuration, new Uri(address, family.Path).ToString());
        }
        string text = Encoding.UTF8.GetString(XmlRecords.Write(configuration));
        return Encoding.UTF8.GetBytes(TripleDES.EncryptASCII(text, options.FileKey)!);

        // ContentServer skips the segment after "content" when it looks up a name, so "Mid" need
        // not match DeviceClass.
        string[] GetAreaUrls(string area) => [new Uri(address, $"content/Mid/{area}").ToString()];
    }
}
