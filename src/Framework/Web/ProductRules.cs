using System.Xml.Serialization;

namespace Veltrix.Web;

/// <summary>The server's rules: which URLs are called over HTTPS, and which responses must have a valid signature.</summary>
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

/// <summary>Selects URLs that contain a text: all of them, or only those that also contain one of the listed methods.</summary>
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
