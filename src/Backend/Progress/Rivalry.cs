using System.Xml.Serialization;

namespace Backend.Progress;

/// <summary>The table of games in which the invented players compete, too.</summary>
public sealed class Rivalries
{
    [XmlElement("Rivalry")]
    public List<Rivalry> Rows = [];
}

/// <summary>Between what scores the invented players end, and how the best are rewarded.</summary>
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

    /// <summary>The beginning of the first turn, in UTC. Turns follow each other without end.</summary>
    [XmlAttribute]
    public DateTime Since;

    /// <summary>The length of a turn; 0 for a contest without turns.</summary>
    [XmlAttribute]
    public int Hours;

    /// <summary>The minutes at the beginning of a turn in which nobody plays.</summary>
    [XmlAttribute]
    public int Pause;

    /// <summary>The tasks that are done for those who end first, second and so on.</summary>
    [XmlAttribute]
    public int[] PlaceTasks = [];

    /// <summary>The scores that count.</summary>
    internal ScoreKind Kind => new(GameID, IsMultiplayer: false, Difficulty: 0, Level: 1, Key);

    internal DateTime Begin => Since.ToUniversalTime();

    internal int TurnAt(DateTime time) => (int)Math.Floor((time - Begin).TotalHours / Hours);

    internal (DateTime From, DateTime To) TimeOf(int turn) => (Begin.AddHours((double)turn * Hours).AddMinutes(Pause), Begin.AddHours((turn + 1.0) * Hours));
}
