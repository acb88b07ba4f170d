/*
 * Holds the data that passes between the high score web service and the screen: GameDataSummary is
 * the result type of the score queries, and its GameData rows feed the list in which HighScoreRow
 * shows them.
 */
using System.Xml.Serialization;

namespace Veltrix.HighScore;

/// <summary>A row of a high score list.</summary>
public class GameData
{
    /// <summary>The position in the list.</summary>
    public int? RankID;

    public string? UserName;

    /// <summary>The score.</summary>
    public int Value;

    public DateTime? DatePlayed;
    public int Win;
    public int Loss;
    public Guid UserID;
    public int? ProductID;
    public int? PlatformID;

    [XmlElement("FBIDS")]
    public ulong? FacebookID;
}

/// <summary>A high score list of one game.</summary>
public class GameDataSummary
{
    /// <summary>
    /// XmlElement on an array writes the rows as repeated GameDataList elements directly in the
    /// summary, without an enclosing element for the array.
    /// </summary>
    [XmlElement("GameDataList")]
    public GameData[] GameDataList = [];

    public int? UserPosition;
    public int GameID;
    public bool IsMultiplayer;
    public int Difficulty;
    public int GameLevel;

    /// <summary>Name of the game's value that is listed.</summary>
    public string? Key;
}

public class GetGameDataRequest
{
    public int? ProductGroupID;
    public Guid? UserID;
    public int? GameID;
    public int? GameLevelID;
    public int? DifficultlyID;
    public bool? IsMultiplayer;
    public bool? TopScoresOnly;
    public bool? AllProductGroups;
    public bool? AllUsers;

    /// <summary>
    /// The attribute fixes the XML name, so the field can be renamed without changing the XML.
    /// </summary>
    [XmlElement("KEY")]
    public string? Key;

    [XmlElement("CNT")]
    public int? Count;

    [XmlElement("SC")]
    public int? Score;

    [XmlElement("AO")]
    public bool? AscendingOrder;

    [XmlElement("FBIDS")]
    public List<long> FacebookUserIDs = [];
}

public class GetGameDataResponse
{
    [XmlElement("GameDataSummaryList")]
    public List<GameDataSummary> GameDataSummaryList = [];
}
