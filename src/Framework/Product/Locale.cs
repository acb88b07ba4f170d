using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>A language of the product, and the device languages for which it is used.</summary>
public class Locale
{
    public string ID = "en-US";

    [XmlElement]
    public string[]? Variant;
}
