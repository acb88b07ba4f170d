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

/// <summary>The rewards of an achievement, and how often it pays them: only once unless Daily or Hours is set.</summary>
public sealed class AchievementRules
{
    [XmlAttribute]
    public int ID;

    /// <summary>Whether it pays once on each <see cref="GameDay"/>.</summary>
    [XmlAttribute]
    public bool Daily;

    /// <summary>
    /// The length of a period in hours, counted from <see cref="Since"/>; it pays once in each. For recurring events; 0 if there are
    /// no periods.
    /// </summary>
    [XmlAttribute]
    public int Hours;

    /// <summary>The start of the first period, in UTC.</summary>
    [XmlAttribute]
    public DateTime Since;

    [XmlElement("AR")]
    public List<AchievementReward> Rewards = [];

    /// <summary>Returns the number of the day or period at a time.</summary>
    public long GetPeriod(DateTimeOffset time) =>
        Daily ? GameDay.GetNumber(time)
        : Hours > 0 ? (long)Math.Floor((time.DateTime - Since.ToUniversalTime()).TotalHours / Hours)
        : 0;
}

/// <summary>The table of rewards for scores in games.</summary>
public sealed class Payouts
{
    [XmlElement("Payout")]
    public List<Payout> Rows = [];
}

/// <summary>The rewards for a minimum score in a game.</summary>
public sealed class Payout
{
    /// <summary>The name of the game.</summary>
    [XmlAttribute]
    public string Module = "";

    [XmlAttribute]
    public int Points;

    [XmlElement("AR")]
    public List<AchievementReward> Rewards = [];
}
