namespace Veltrix.Web;

/// <summary>
/// XML namespaces of the records that are exchanged with the server. None may be empty: the record of a linked account has two
/// elements named "Username", which differ only by namespace.
/// </summary>
public static class XmlNamespaces
{
    /// <summary>User records and most lists.</summary>
    public const string SERVICE = "urn:quillhaven:service";

    /// <summary>The account service's lists.</summary>
    public const string ACCOUNTS = "urn:quillhaven:accounts";

    /// <summary>Used by services that have no namespace of their own.</summary>
    public const string PLACEHOLDER = "http://tempuri.org/";
}
