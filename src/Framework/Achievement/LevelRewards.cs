using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>Requests the rewards for a level that was played.</summary>
[XmlRoot("ARRES")]
public class ApplyRewardsRequest
{
    /// <summary>ID of the land that the level belongs to.</summary>
    [XmlElement("GID")]
    public int GameID { get; set; }

    /// <summary>Number of the level, starting at 1.</summary>
    [XmlElement("LID")]
    public int LevelID { get; set; }

    /// <summary>Difficulty of the level; 1 is the easiest.</summary>
    [XmlElement("LDID")]
    public int LevelDifficultyID { get; set; }

    [XmlElement("LRT")]
    public LevelRewardType LevelRewardType { get; set; }

    [XmlElement("RPEMS")]
    public RaisedPetEntityMap[]? RaisedPetEntityMaps { get; set; }

    [XmlElement("AGN")]
    public Gender AvatarGender { get; set; }

    [XmlElement("LOC")]
    public string? Locale { get; set; }
}

/// <summary>How the level ended.</summary>
[Flags]
[XmlRoot("GLRT")]
public enum LevelRewardType
{
    /// <summary>The level was won, but not for the first time.</summary>
    [XmlEnum("1")]
    LevelCompletion = 1,

    [XmlEnum("2")]
    LevelFailure = 2,

    [XmlEnum("3")]
    ExtraChest = 3,

    /// <summary>The level was won for the first time.</summary>
    [XmlEnum("4")]
    FirstTime = 4,
}

/// <summary>Maps the ID of a raised pet to another entity's ID.</summary>
[XmlRoot("RPEM")]
public class RaisedPetEntityMap
{
    [XmlElement("RPID")]
    public int RaisedPetID;

    [XmlElement("EID")]
    public Guid? EntityID;
}

[XmlRoot("ARR")]
public class ApplyRewardsResponse
{
    [XmlElement("ST")]
    public Status Status { get; set; }

    [XmlElement("UID")]
    public Guid UserID { get; set; }

    [XmlElement("ARS")]
    public AchievementReward[] AchievementRewards { get; set; } = [];

    [XmlElement("CIR")]
    public CommonInventoryResponse? CommonInventoryResponse { get; set; }
}

/// <summary>Result codes of reward requests.</summary>
[XmlRoot("ST")]
public enum Status
{
    [XmlEnum("1")]
    Success = 1,

    [XmlEnum("2")]
    Failure = 2,

    [XmlEnum("3")]
    ItemNotFound = 3,

    [XmlEnum("4")]
    PoolItemsNotFound = 4,

    [XmlEnum("5")]
    InvalidItemMap = 5,

    [XmlEnum("6")]
    ItemNotFiltered = 6,

    [XmlEnum("7")]
    InvalidInput = 7,

    [XmlEnum("8")]
    InvalidGameMetaData = 8,

    [XmlEnum("9")]
    InvalidItemRarity = 9,

    [XmlEnum("10")]
    ItemStatsPersistFailed = 10,

    [XmlEnum("11")]
    InvalidItemPayout = 11,

    [XmlEnum("12")]
    InvalidStatsMap = 12,

    [XmlEnum("13")]
    InvalidPossibleStatsMap = 13,

    [XmlEnum("14")]
    ItemStatsNotExist = 14,
}
