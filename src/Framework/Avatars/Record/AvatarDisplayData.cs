using System.Linq;
using System.Xml.Serialization;
using Veltrix.Achievement;

namespace Veltrix.Avatars;

/// <summary>The public data of a user: figure, account and points.</summary>
[XmlRoot(nameof(AvatarDisplayData))]
public class AvatarDisplayData
{
    public AvatarData? AvatarData;

    [XmlElement("UserInfo", Namespace = XmlNamespaces.SERVICE)]
    public UserInfo? UserInfo;

    /// <summary>The user's own rank.</summary>
    public UserAchievementInfo? AchievementInfo;

    [XmlElement("Achievements")]
    public UserAchievementInfo[]? Achievements;

    [XmlElement("RewardMultipliers")]
    public RewardMultiplier[]? RewardMultipliers;

    public int RankID;

    public string? GetDisplayName() => AvatarData?.DisplayName;

    /// <summary>Returns the current multiplier for points of a type, or null. An expired one is removed.</summary>
    public RewardMultiplier? GetRewardMultiplier(int inMultiplierType)
    {
        RewardMultiplier? found = Array.Find(RewardMultipliers ?? [], multiplier => multiplier.PointTypeID == inMultiplierType);
        if (found is null || (int)(found.MultiplierEffectTime - ServerTime.pCurrentTime).TotalSeconds >= 1)
        {
            return found;
        }
        RewardMultipliers = [.. RewardMultipliers!.Where(multiplier => multiplier != found)];
        return null;
    }
}

[XmlRoot("ARM")]
public class RewardMultiplier
{
    [XmlElement("PT")]
    public int PointTypeID;

    [XmlElement("MF")]
    public int MultiplierFactor;

    /// <summary>Time when the multiplier ends.</summary>
    [XmlElement("MET")]
    public DateTime MultiplierEffectTime;
}

/// <summary>Requests a new display name, which is bought as an item.</summary>
[XmlRoot("sdnr")]
public class SetDisplayNameRequest
{
    [XmlElement("dn")]
    public string? DisplayName;

    [XmlElement("iid")]
    public int ItemID;

    [XmlElement("sid")]
    public int StoreID;
}
