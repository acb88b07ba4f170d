using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>A player whom the server suggests as a friend.</summary>
public class SuggestFriendListResult
{
    [XmlElement("PD")]
    public Pair[] pairs = [];
    [XmlElement("TP")]
    public int totalPoints;
    [XmlElement("UID")]
    public Guid userId;
    [XmlElement("DP")]
    public DateTime? datePlayed;
    [XmlElement("UDN")]
    public string userDisplayName = "";
}
