using System.Xml.Serialization;
using Veltrix.Achievement;

namespace Veltrix.Avatars;

/// <summary>What others may see of a user's figure, account and points.</summary>
public class AvatarDisplayData
{
    public AvatarData? AvatarData;

    [XmlElement("UserInfo", Namespace = XmlNamespaces.SERVICE)]
    public UserInfo? UserInfo;

    [XmlElement("Achievements")]
    public UserAchievementInfo[]? Achievements;
}
