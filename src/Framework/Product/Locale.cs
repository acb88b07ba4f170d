using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>A language that the product has, and the device languages that are served by it.</summary>
public class Locale
{
    public string ID = "en-US";

    [XmlElement]
    public string[]? Variant;
}
