using System.Xml.Serialization;

namespace Veltrix.Web;

/// <summary>Which addresses are called encrypted, and whose answers must bear a valid signature.</summary>
[XmlRoot("getProductRulesResponse")]
public class GetProductRulesResponse
{
    [XmlElement("globalKey")]
    public string? GlobalSecretKey;

    [XmlElement("productRules")]
    public ProductRules? Rules;
}

[XmlRoot("productRules")]
public class ProductRules
{
    [XmlElement("sslRules")]
    public List<Rule>? SslRules;

    [XmlElement("responseHashValidationRules")]
    public List<Rule>? ResponseHashValidationRules;
}

/// <summary>Selects addresses: all that contain a text, or those of them that name one of the methods.</summary>
[XmlRoot("rule")]
public class Rule
{
    [XmlAttribute("urlContains")]
    public string? UrlContains;

    [XmlAttribute("enableAll")]
    public bool EnableAll;

    [XmlElement("enable")]
    public string[]? Enable;

    public bool AppliesTo(string url) =>
        !string.IsNullOrEmpty(UrlContains)
        && url.Contains(UrlContains, StringComparison.OrdinalIgnoreCase)
        && (EnableAll || Array.Find(Enable ?? [], part => url.Contains(part, StringComparison.OrdinalIgnoreCase)) is { Length: > 0 });
}
