/*
 * Loads the settings asset of the selected product on first use and finds entries in it by
 * platform, product ID or environment. The paths and keys of the main configuration follow
 * GetEnvironment, so their values can change once a configuration is loaded and its server type
 * set. Lookups return the first matching entry, or null if there is none.
 */
namespace Veltrix.Product;

/// <summary>The built-in settings of the product, with one entry per store platform and server environment.</summary>
public class ProductSettings : DesignAsset
{
    public int _ProductGroupID = 14;
    public int _SubscriptionID = -3;
    public string _ProductName = "";
    public string _LastP4CLFileName = "LastP4Changelist";
    public string _Resource = "";
    public string _AssetVersionFileName = "";
    public List<ProductDetails> _ProductDetails = [];
    public List<EnvironmentDetails> _EnvironmentDetails = [];
    public List<string> _NonBundledLevels = [];
    public List<string> _PreloadBundles = [];
    public List<KeyDataPair> _CustomKeys = [];

    private static ProductSettings? mInstance;

    public static ProductSettings? pInstance
    {
        get
        {
            // A failed load leaves the field null, so the next access tries again.
            if (mInstance == null)
            {
                Reload();
            }
            return mInstance;
        }
    }

    /// <summary>
    /// Evaluated at each access. With no configuration loaded, the LIVE entry is used; if the
    /// environment has no entry, Expand receives null.
    /// </summary>
    public string pMainXMLPath => LaunchSettings.Expand(GetEnvironmentDetails()?._MainXMLPath);

    public string pMainXMLEncryptionKey => LaunchSettings.Expand(GetEnvironmentDetails()?._MainXMLEncryptionKey);

    public static void Reload()
    {
        ProjectConfig? project = ProjectConfig.pInstance;
        // The asset name ends in the selected product's name, so "Game" loads
        // "ProductSettings_Game". Without a project configuration, the old instance is dropped and
        // nothing replaces it.
        mInstance = project == null ? null : Runtime.Current.Assets.LoadBuiltIn<ProductSettings>("ProductSettings_" + project.pSelectedProductName);
    }

    public static ProductPlatform GetPlatform() => ProductPlatform.ANDROID_GOOGLE;

    /// <summary>
    /// A constant, unlike GetEnvironment, which follows the loaded configuration.
    /// </summary>
    public static Environment GetBuildEnvironment() => Environment.LIVE;

    /// <summary>Returns the environment of the loaded configuration; LIVE if none is loaded.</summary>
    public static Environment GetEnvironment() => ProductConfig.pInstance is null ? Environment.LIVE : ProductConfig.pServerType switch
    {
        "D" => Environment.DEV,
        "Q" => Environment.QA,
        "S" => Environment.STAGING,
        "" => Environment.LIVE,
        _ => Environment.UNKNOWN,
    };

    /// <summary>
    /// GetPlatform is constant, so this finds the ANDROID_GOOGLE entry.
    /// </summary>
    public ProductDetails? GetProductDetails() => GetProductDetails(GetPlatform());

    public ProductDetails? GetProductDetails(ProductPlatform platform) => _ProductDetails.Find(details => details._Platform == platform);

    public ProductDetails? GetProductDetails(int productID) => _ProductDetails.Find(details => details._ProductID == productID);

    public EnvironmentDetails? GetEnvironmentDetails() => GetEnvironmentDetails(GetEnvironment());

    public EnvironmentDetails? GetEnvironmentDetails(Environment environment) => _EnvironmentDetails.Find(details => details._Environment == environment);

    /// <summary>
    /// Keys are compared exactly, including case. Null means that the key is absent.
    /// </summary>
    public string? GetCustomKeyValue(string inKey) => _CustomKeys.Find(pair => pair._Key == inKey)?._Value;

    /// <summary>Returns the source control number of this build in brackets, for the version text.</summary>
    public string GetChangelistNumber()
    {
        // Trim removes a line break at the end of the text, so "123" and a newline give "(123)". A
        // missing asset gives an empty string.
        TextAsset? text = Runtime.Current.Assets.LoadBuiltIn<TextAsset>(_LastP4CLFileName);
        return text == null ? "" : "(" + text.Text.Trim() + ")";
    }
}
