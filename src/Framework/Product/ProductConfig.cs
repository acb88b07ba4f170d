namespace Veltrix.Product;

public partial class ProductConfig
{
    private const string DEFAULT_LOCALE = "en-US";

    private static readonly LocaleString _NoNetworkText = new("Could not connect to internet. Please check your connection and try again.");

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

    /// <summary>D, Q or S for the inner environments, empty for the live one.</summary>
    public static string pServerType { get; set; } = "NA";

    public static List<string> pNonBundledLevels { get; private set; } = ["Startup", "Transition"];

    public static bool pSocialApp => false;

    /// <summary>Fetches the configuration, once; gives it when it is there.</summary>
    public static ProductConfig? Init()
    {
        if (mInstance is not null)
        {
            return mInstance;
        }
        ProductSettings? settings = ProductSettings.pInstance;
        if (settings == null)
        {
            VlxDebug.LogError("ERROR: The built-in product settings are missing", 0);
            return null;
        }
        pNonBundledLevels = settings._NonBundledLevels;
        ProductDetails? details = settings.GetProductDetails();
        if (details is null)
        {
            VlxDebug.LogError($"ERROR: Product settings missing for {ProductSettings.GetPlatform()} platform");
            return null;
        }
        pProductGroupID = settings._ProductGroupID;
        pProductID = details._ProductID;
        pProductName = details._ProductName;
        pProductVersion = details._ProductVersion;
        pSecret = LaunchSettings.Expand(details._Secret);
        pApiKey = LaunchSettings.Expand(details._ApiKey);
        string url = GetAppXMLName();
        if (url.Length == 0)
        {
            VlxDebug.LogError("Product Data XML file not found in path. Check settings in ProductSettings!");
            return null;
        }
        WWWAsync.Load(url, ResourceType.XML, OnConfigurationLoaded);
        return null;
    }

    public static void RetryInit() => Init();

    public static void Destroy() => mInstance = null;

    /// <summary>The address of the configuration file; a developer's choice of environment on this device comes first.</summary>
    public static string GetAppXMLName()
    {
        ProductSettings? settings = ProductSettings.pInstance;
        if (settings == null)
        {
            return "";
        }
        string path = settings.pMainXMLPath;
        string chosen = Runtime.Current.Store.GetText("BuildServerType", "");
        if (Enum.TryParse(chosen, ignoreCase: true, out Environment environment)
            && environment <= Environment.LIVE
            && settings.GetEnvironmentDetails(environment) is { } details)
        {
            path = LaunchSettings.Expand(details._MainXMLPath);
        }
        return path.Length == 0 ? "" : $"{path}{Platform.GetCurrentPlatformFolder()}/{pProductVersion}/{settings._ProductName}.xml";
    }

    public static void OnGetToken(string inToken)
    {
        if (inToken.Length > 0)
        {
            pToken = inToken;
        }
        mTokenReady = true;
        WebService.SetToken(pToken);
    }

    /// <summary>The block for this class of devices; once found it stays.</summary>
    public static PlatformSettings? GetPlatformSettings()
    {
        mPlatformSettings ??= mInstance?.PlatformSettings is { Length: > 0 } blocks
            ? Array.Find(blocks, block => Device.Platform.PlatformCanBeUsed(block.Platform, Device.Platform.GetPlatformName()))
            : null;
        return mPlatformSettings;
    }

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
        string url = mInstance?.ContentServerURL ?? "";
        pServerType = url.Contains("dev.", StringComparison.Ordinal) ? "D"
            : url.Contains("qa.", StringComparison.Ordinal) ? "Q"
            : url.Contains("staging.", StringComparison.Ordinal) ? "S"
            : "";
    }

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
        return Array.Find(locales, locale => locale.ID.Length > 0 && locale.Variant is { } variants && (locale.ID == inLangID || Array.IndexOf(variants, inLangID) >= 0))?.ID;
    }

    private static void OnConfigurationLoaded(WWWAsyncEvent inAsyncEvent, IWWWAsync inFileReader)
    {
        if (inAsyncEvent == WWWAsyncEvent.COMPLETE)
        {
            string? text = TripleDES.DecryptASCII(inFileReader.pData, ProductSettings.pInstance!.pMainXMLEncryptionKey);
            if (Utilities.DeserializeFromXml<ProductConfig>(text, isSecret: true) is { } configuration)
            {
                Install(configuration);
                return;
            }
        }
        if (inAsyncEvent.IsFinal())
        {
            // An unreadable file is as good as none: the player can try again.
            Utilities.ShowServerError(_NoNetworkText, RetryInit, destroyOnClick: true);
        }
    }

    private static void Install(ProductConfig configuration)
    {
        mInstance = configuration;
        DeviceStore store = Runtime.Current.Store;
        if (!string.IsNullOrEmpty(configuration.Token))
        {
            pToken = configuration.Token;
        }
        else if (store.Has("TOKEN"))
        {
            pToken = store.GetText("TOKEN", "");
            store.Remove("TOKEN");
        }
        configuration.PrepareURLs("file://" + Runtime.Current.Assets.BuiltInFolder);
        WebService.Init();
        SetServerType();
    }
}
