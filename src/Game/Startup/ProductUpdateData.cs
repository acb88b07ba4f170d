using System.Xml.Serialization;

namespace Brindlemoor.GameFlow;

/// <summary>The addresses of the game's pages in the stores.</summary>
[XmlRoot("ProductUpgradeURL")]
public class ProductUpdateData
{
    public string? IOSUpdateURL;
    public string? AmazonUpdateURL;
    public string? GoogleUpdateURL;
    public string? WSAUpdateURL;
}
