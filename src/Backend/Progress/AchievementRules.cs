using System.Xml.Serialization;
using Backend.Services;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>The table of achievements that are reported as reached, not step by step.</summary>
public sealed class Achievements
{
    [XmlElement("Achievement")]
    public List<AchievementRules> Rules = [];
}

/// <summary>What an achievement pays, and how often: once for all unless it says otherwise.</summary>
public sealed class AchievementRules
{
    [XmlAttribute]
    public int ID;

    /// <summary>Pays on each <see cref="GameDay"/>.</summary>
    [XmlAttribute]
    public bool Daily;

    /// <summary>Pays once in each stretch of so many hours, counted from <see cref="Since"/>; for events that come back.</summary>
    [XmlAttribute]
    public int Hours;

    /// <summary>In UTC.</summary>
    [XmlAttribute]
    public DateTime Since;

    [XmlElement("AR")]
    public List<AchievementReward> Rewards = [];

    /// <summary>The number of the day or stretch for which it pays at a time.</summary>
    public long PeriodAt(DateTimeOffset time) =>
        Daily ? GameDay.Of(time)
        : Hours > 0 ? (long)Math.Floor((time.DateTime - Since.ToUniversalTime()).TotalHours / Hours)
        : 0;
}

/// <summary>The table of what games pay for their score.</summary>
public sealed class Payouts
{
    [XmlElement("Payout")]
    public List<Payout> Rows = [];
}

/// <summary>What a game pays from a score on.</summary>
public sealed class Payout
{
    /// <summary>The game.</summary>
    [XmlAttribute]
    public string Module = "";

    [XmlAttribute]
    public int Points;

    [XmlElement("AR")]
    public List<AchievementReward> Rewards = [];
}
