/*
 * Loads the encrypted product configuration and puts it, with the built-in settings, into static
 * members. Init copies the settings for the platform and then starts a load; OnConfigurationLoaded
 * decrypts and parses the data, and Apply makes the result the instance, picks the token, prepares
 * the URLs and starts WebService. Until Apply has run, Init returns null, so a caller has to ask
 * again later. After a failed load the player can retry, which runs Init from the start.
 */
namespace Veltrix.Product;

public partial class ProductConfig
{
    private static readonly LocaleString _NoNetworkText = new("Could not connect to internet. Please check your connection and try again.");

    /// <summary>Loads the configuration if it is missing. Returns null until it is loaded.</summary>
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

    /// <summary>
    /// An empty token keeps the earlier pToken, but the token still counts as ready and WebService
    /// gets the kept value.
    /// </summary>
    public static void OnGetToken(string inToken)
    {
        if (inToken.Length > 0)
        {
            pToken = inToken;
        }
        mTokenReady = true;
        WebService.SetToken(pToken);
    }

    private static void OnConfigurationLoaded(WWWAsyncEvent inAsyncEvent, IWWWAsync inFileReader)
    {
        if (inAsyncEvent == WWWAsyncEvent.COMPLETE)
        {
            string? text = TripleDES.DecryptASCII(inFileReader.pData, ProductSettings.pInstance!.pMainXMLEncryptionKey);
            // Only a parsed configuration returns early; a completed load without one goes on to
            // the check for a final event below.
            if (Utilities.DeserializeFromXml<ProductConfig>(text, isSecret: true) is { } configuration)
            {
                Apply(configuration);
                return;
            }
        }
        if (inAsyncEvent.IsFinal())
        {
            // An unreadable file is treated like a failed download: the player can retry.
            Utilities.ShowServerError(_NoNetworkText, RetryInit, destroyOnClick: true);
        }
    }

    private static void Apply(ProductConfig configuration)
    {
        mInstance = configuration;
        DeviceStore store = Runtime.Current.Store;
        // A token in the configuration wins and leaves a stored one in place. Otherwise a stored
        // token is used once, as it is removed on reading; with neither, pToken keeps its value.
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
