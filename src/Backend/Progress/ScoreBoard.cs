using System.Security.Cryptography;
using System.Xml.Serialization;
using Backend.Accounts;
using Backend.State;
using Veltrix.HighScore;

namespace Backend.Progress;

/// <summary>The table of games in which the invented players compete, too.</summary>
public sealed class Rivalries
{
    [XmlElement("Rivalry")]
    public List<Rivalry> Rows = [];
}

/// <summary>Between what scores the invented players end.</summary>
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
}

/// <summary>Which of a game's values is meant.</summary>
internal readonly record struct ScoreKind(int Game, bool IsMultiplayer, int Difficulty, int Level, string Key);

/// <summary>What players have reached in games.</summary>
internal sealed class ScoreBoard
{
    private readonly StateStore state;
    private readonly List<Rivalry> rivalries;
    private readonly IReadOnlyList<Guid> rivals;

    public ScoreBoard(StateStore state, List<Rivalry> rivalries, IReadOnlyList<Guid> rivals)
    {
        this.state = state;
        this.rivalries = rivalries;
        this.rivals = rivals;
        state.Upgrade(
            "scores",
            $"""
            CREATE TABLE score (
                user TEXT NOT NULL, game INTEGER NOT NULL, isMultiplayer INTEGER NOT NULL, difficulty INTEGER NOT NULL, level INTEGER NOT NULL,
                key TEXT NOT NULL, value INTEGER NOT NULL, win INTEGER NOT NULL, loss INTEGER NOT NULL, played INTEGER NOT NULL)
            """,
            $"CREATE INDEX scoreOfGame ON score (game, key, played)");
    }

    public void Add(Guid user, ScoreKind kind, int value, bool win, bool loss, DateTimeOffset now) => state.Execute(
        $"INSERT INTO score VALUES ({user.ToString()}, {kind.Game}, {kind.IsMultiplayer}, {kind.Difficulty}, {kind.Level}, {kind.Key}, {value}, {win}, {loss}, {now.ToUnixTimeSeconds()})");

    /// <summary>The best score of each player, the best first.</summary>
    public GameData[] Best(ScoreKind kind, DateTime from, DateTime to, bool isAscending)
    {
        int sign = isAscending ? -1 : 1;
        // The other columns come from the row that has the best value.
        List<GameData> rows = state.Query(
            $"""
            SELECT user, max(value * {sign}) * {sign}, played, sum(win), sum(loss) FROM score
            WHERE game = {kind.Game} AND isMultiplayer = {kind.IsMultiplayer} AND difficulty = {kind.Difficulty} AND level = {kind.Level} AND key = {kind.Key}
                AND played BETWEEN {Seconds(from)} AND {Seconds(to)}
            GROUP BY user
            """,
            static row => new GameData
            {
                UserID = Guid.Parse(row.GetString(0)),
                Value = row.GetInt32(1),
                DatePlayed = Time(row.GetInt64(2)),
                Win = row.GetInt32(3),
                Loss = row.GetInt32(4),
            });
        return Rank([.. rows], sign);
    }

    /// <summary>Lets the invented players in. Their scores grow while the time of a contest passes.</summary>
    public GameData[] WithRivals(GameData[] rows, ScoreKind kind, DateTime from, DateTime to, DateTime now, bool isAscending)
    {
        if (rivalries.Find(row => row.GameID == kind.Game && row.Key == kind.Key) is not { } rivalry || now < from || to <= from)
        {
            return rows;
        }
        double passed = Math.Min((now - from) / (to - from), 1);
        IEnumerable<GameData> others = rivals.Select(rival => new GameData
        {
            UserID = rival,
            Value = (int)(passed * (rivalry.Lowest + ((rivalry.Highest - rivalry.Lowest) * Math.Pow(Strength(rival, from), 3)))),
            DatePlayed = now < to ? now : to,
        });
        return Rank([.. rows, .. others.Where(static row => row.Value > 0)], isAscending ? -1 : 1);
    }

    /// <summary>The scores of one player, the best first. They have no places.</summary>
    public GameData[] Of(Guid user, ScoreKind kind, DateTime from, DateTime to, bool isAscending, int count) => [.. state.Query(
        $"""
        SELECT value, played, win, loss FROM score
        WHERE user = {user.ToString()} AND game = {kind.Game} AND isMultiplayer = {kind.IsMultiplayer} AND difficulty = {kind.Difficulty} AND level = {kind.Level}
            AND key = {kind.Key} AND played BETWEEN {Seconds(from)} AND {Seconds(to)}
        ORDER BY value * {(isAscending ? 1 : -1)}, played LIMIT {count}
        """,
        row => new GameData { UserID = user, Value = row.GetInt32(0), DatePlayed = Time(row.GetInt64(1)), Win = row.GetInt32(2), Loss = row.GetInt32(3) })];

    /// <summary>Names the players of some rows.</summary>
    public GameData[] Name(IEnumerable<GameData> rows) => [.. rows.Select(row =>
    {
        row.UserName = AccountAccess.NameOf(state, row.UserID);
        return row;
    })];

    private static GameData[] Rank(GameData[] rows, int sign)
    {
        GameData[] ranked = [.. rows.OrderByDescending(row => row.Value * sign).ThenBy(static row => row.DatePlayed)];
        foreach ((int index, GameData row) in ranked.Index())
        {
            row.RankID = index + 1;
        }
        return ranked;
    }

    /// <summary>How good a rival is in a contest, from 0 to 1: the same whenever it is asked.</summary>
    private static double Strength(Guid rival, DateTime contest) =>
        BitConverter.ToUInt32(SHA256.HashData([.. rival.ToByteArray(), .. BitConverter.GetBytes(contest.Ticks)])) / (double)uint.MaxValue;

    private static long Seconds(DateTime time) => new DateTimeOffset(time, TimeSpan.Zero).ToUnixTimeSeconds();

    private static DateTime Time(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).DateTime;
}
