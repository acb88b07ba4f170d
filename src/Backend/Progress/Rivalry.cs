using System.Xml.Serialization;

namespace Backend.Progress;

/// <summary>The table of games in which the invented players compete with the users.</summary>
public sealed class Rivalries
{
    [XmlElement("Rivalry")]
    public List<Rivalry> Rows = [];
}

/// <summary>The range in which the invented players' final scores in a game lie, and the rewards for the best players.</summary>
public sealed class Rivalry
{
    [XmlAttribute]
    public int GameID;

    [XmlAttribute]
    public string Key = "";

    [XmlAttribute]
    public int Lowest;

    [XmlAttribute]
    public int Highest;

    /// <summary>The start of the first turn, in UTC. A turn is one run of a repeating contest; the next one follows at once.</summary>
    [XmlAttribute]
    public DateTime Since;

    /// <summary>The length of a turn in hours; 0 for a contest without turns.</summary>
    [XmlAttribute]
    public int Hours;

    /// <summary>The minutes at the start of a turn in which nobody plays.</summary>
    [XmlAttribute]
    public int Pause;

    /// <summary>The IDs of the tasks that are completed for the players in the first place, the second and so on.</summary>
    [XmlAttribute]
    public int[] PlaceTasks = [];

    /// <summary>Identifies the scores that count in this contest.</summary>
    internal ScoreKind Kind => new(GameID, IsMultiplayer: false, Difficulty: 0, Level: 1, Key);

    internal DateTime Begin => Since.ToUniversalTime();

    internal int GetTurn(DateTime time) => (int)Math.Floor((time - Begin).TotalHours / Hours);

    internal (DateTime From, DateTime To) GetTimeRange(int turn) =>
        (Begin.AddHours((double)turn * Hours).AddMinutes(Pause), Begin.AddHours((turn + 1.0) * Hours));
}
