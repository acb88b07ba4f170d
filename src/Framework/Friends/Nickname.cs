using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>The name that a user has given to another user.</summary>
[XmlRoot(nameof(Nickname))]
public class Nickname
{
    [XmlElement("ID")]
    public Guid UserID { get; set; }

    [XmlElement("N")]
    public string? Name { get; set; }
}

public enum NicknameSetResult
{
    [XmlEnum("1")]
    Success = 1,

    [XmlEnum("2")]
    Failure = 2,

    [XmlEnum("3")]
    Invalid = 3,
}
