namespace Veltrix.Product;

/// <summary>The product on one store platform. Key and secret refer to settings of the installation by their names in braces.</summary>
public class ProductDetails
{
    public ProductPlatform _Platform = ProductPlatform.ANDROID_AMAZON;
    public int _ProductID;
    public string _ProductName = "";
    public string _ApiKey = "{ApiKey}";
    public string _Secret = "{Secret}";
    public string _ProductVersion = "1.0.0";
}

/// <summary>A server environment: the address and the encryption key of its configuration, and the timeouts for transfers.</summary>
public class EnvironmentDetails
{
    public Environment _Environment = Environment.DEV;
    public string _MainXMLPath = "";
    public string _EditorMainXMLPath = "";
    public string _MainXMLEncryptionKey = "{FileKey}";
    public int _DownloadTimeOutInSecs = 30;
    public int _PostTimeOutInSecs = 30;
}

/// <summary>A named value for an external service.</summary>
public class KeyDataPair
{
    public string _Key = "";
    public string _Value = "";
}
