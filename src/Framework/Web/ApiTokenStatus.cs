using System.Xml.Serialization;

namespace Veltrix.Web;

/// <summary>Status of a login token, as the server reports it; sent as a number.</summary>
public enum ApiTokenStatus
{
    [XmlEnum("1")]
    TokenValid = 1,

    [XmlEnum("2")]
    TokenExpired = 2,

    [XmlEnum("3")]
    TokenNotFound = 3,

    [XmlEnum("4")]
    UserLoggedInFromAnotherLocation = 4,

    [XmlEnum("5")]
    ApiKeyInvalid = 5,
}
