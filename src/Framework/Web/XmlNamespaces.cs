namespace Veltrix.Web;

/// <summary>
/// The namespaces in which some records travel. None may be empty: the record of a linked account tells its own name from
/// the inherited one by the namespace alone.
/// </summary>
public static class XmlNamespaces
{
    /// <summary>User records and most lists.</summary>
    public const string SERVICE = "urn:quillhaven:service";

    /// <summary>The account service's lists.</summary>
    public const string ACCOUNTS = "urn:quillhaven:accounts";

    /// <summary>What services use that were given no namespace of their own.</summary>
    public const string PLACEHOLDER = "http://tempuri.org/";
}
