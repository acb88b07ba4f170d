/*
 * Keeps the loaded configuration and the product's identity in static state, and answers questions
 * about environment, platform and locale from them. GetAppXMLName works before any configuration
 * is loaded, as it needs only the built-in settings. The other lookups read mInstance and fall
 * back to a default or null without it. SetServerType must run after loading, because
 * ProductSettings.GetEnvironment reads pServerType.
 */
namespace Veltrix.Product;

/// <summary>
/// The configuration file of one environment, and the product's identity. The public fields are the file's elements.
/// </summary>
public partial class ProductConfig
{
    private const string DEFAULT_LOCALE = "en-US";

    private static ProductConfig? mInstance;
    private static bool mTokenReady = true;
    private static PlatformSettings? mPlatformSettings;

    public static ProductConfig? pInstance => mInstance;

    public static bool pIsReady => mInstance is not null && mTokenReady;

    public static string pProductName { get; private set; } = "";

    public static string pToken { get; set; } = "";

    public static string pApiKey { get; private set; } = "";

    public static string pSecret { get; private set; } = "";

    public static int pProductID { get; private set; } = 51;

    public static int pProductGroupID { get; private set; } = 9;

    public static string pProductVersion { get; private set; } = "1.0.0";

    /// <summary>D, Q or S for the internal environments, empty for the live one; NA until it is known.</summary>
    public static string pServerType { get; set; } = "NA";

    public static List<string> pNonBundledLevels { get; private set; } = ["Startup", "Transition"];

    public static bool pSocialApp => false;

    public static void Destroy() => mInstance = null;

    /// <summary>Returns the address of the configuration file. If a developer has chosen an environment on this device, that one is used.</summary>
    public static string GetAppXMLName()
    {
        ProductSettings? settings = ProductSettings.pInstance;
        if (settings == null)
        {
            return "";
        }
        string path = settings.pMainXMLPath;
        string chosen = Runtime.Current.Store.GetText("BuildServerType", "");
        // TryParse also accepts bare numbers that match no member, so values above LIVE are
        // rejected. If the environment has no entry in the settings, the default path stays.
        if (Enum.TryParse(chosen, ignoreCase: true, out Environment environment)
            && environment <= Environment.LIVE
            && settings.GetEnvironmentDetails(environment) is { } details)
        {
            path = LaunchSettings.Expand(details._MainXMLPath);
        }
        // No separator is added after the path, so it must bring its own: "cfg/" gives "cfg/", the
        // platform folder, then "/1.0.0/Game.xml" for a product named Game.
        return path.Length == 0 ? "" : $"{path}{Platform.GetCurrentPlatformFolder()}/{pProductVersion}/{settings._ProductName}.xml";
    }

    /// <summary>Returns the settings for this class of devices; the result is cached.</summary>
    public static PlatformSettings? GetPlatformSettings()
    {
        // Only a found block is kept. A null result is looked up again on the next call, so asking
        // before the configuration is loaded does no lasting harm.
        mPlatformSettings ??= mInstance?.PlatformSettings is { Length: > 0 } blocks
            ? Array.Find(blocks, block => Device.Platform.PlatformCanBeUsed(block.Platform, Device.Platform.GetPlatformName()))
            : null;
        return mPlatformSettings;
    }

    /// <summary>
    /// Replaces the automatic choice with the block whose Bundles equals the tag. An unknown tag
    /// leaves the current choice alone.
    /// </summary>
    public static void SetPlatformSettings(string tag)
    {
        if (Array.Find(mInstance?.PlatformSettings ?? [], block => block.Bundles == tag) is { } found)
        {
            mPlatformSettings = found;
        }
    }

    public static string GetLocale(string inLangID) => FindLocale(inLangID) ?? DEFAULT_LOCALE;

    public static bool IsLocaleAvailable(string inLangID) => FindLocale(inLangID) is not null;

    public static void SetServerType()
    {
        // A missing address gives the same empty type as the live environment.
        string url = mInstance?.ContentServerURL ?? "";
        pServerType = url.Contains("dev.", StringComparison.Ordinal) ? "D"
            : url.Contains("qa.", StringComparison.Ordinal) ? "Q"
            : url.Contains("staging.", StringComparison.Ordinal) ? "S"
            : "";
    }

    /// <summary>
    /// Returns null for an unknown language, so that IsLocaleAvailable can tell it from a real
    /// match on the default. The default locale itself needs no table.
    /// </summary>
    private static string? FindLocale(string inLangID)
    {
        if (inLangID == DEFAULT_LOCALE)
        {
            return DEFAULT_LOCALE;
        }
        if (mInstance?.Locale is not { Length: > 0 } locales)
        {
            VlxDebug.LogError("LocaleMappings not found. Will default to : en-US");
            return null;
        }
        // An entry with ID "fr-FR" and variant "fr-CA" answers both with "fr-FR". Entries without
        // variants are skipped, even if their ID matches.
        return Array.Find(
            locales, locale => locale.ID.Length > 0 && locale.Variant is { } variants && (locale.ID == inLangID || Array.IndexOf(variants, inLangID) >= 0))?.ID;
    }
}
