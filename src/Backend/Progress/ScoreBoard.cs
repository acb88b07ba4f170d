using Backend.Accounts;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.HighScore;

namespace Backend.Progress;

/// <summary>Which of a game's values is meant.</summary>
internal readonly record struct ScoreKind(int Game, bool IsMultiplayer, int Difficulty, int Level, string Key);

/// <summary>What players have reached in games.</summary>
internal sealed class ScoreBoard
{
    private readonly StateStore state;
    private readonly IReadOnlyList<Guid> rivals;

    private ScoreBoard(StateStore state, List<Rivalry> rivalries, IReadOnlyList<Guid> rivals)
    {
        this.state = state;
        this.rivals = rivals;
        Rivalries = rivalries;
        state.Upgrade(
            "scores",
            $"""
            CREATE TABLE score (
                user TEXT NOT NULL, game INTEGER NOT NULL, isMultiplayer INTEGER NOT NULL, difficulty INTEGER NOT NULL, level INTEGER NOT NULL,
                key TEXT NOT NULL, value INTEGER NOT NULL, win INTEGER NOT NULL, loss INTEGER NOT NULL, played INTEGER NOT NULL)
            """,
            $"CREATE INDEX scoreOfGame ON score (game, key, played)");
    }

    public List<Rivalry> Rivalries { get; }

    public static ScoreBoard Open(ServiceRoutes routes) => new(
        routes.State,
        ServerTable.Read<Rivalries>(routes.Options, "Rivalries").Rows,
        [.. routes.Players.Select(static player => player.userId)]);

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
        if (Rivalries.Find(row => row.GameID == kind.Game && row.Key == kind.Key) is not { } rivalry || now < from || to <= from)
        {
            return rows;
        }
        IEnumerable<GameData> others = rivals.Select(rival =>
        {
            (int value, double time) = RivalScore.At(rivalry, rival, from, Math.Min((now - from) / (to - from), 1));
            return new GameData { UserID = rival, Value = value, DatePlayed = from + ((to - from) * time) };
        });
        return Rank([.. rows, .. others.Where(static row => row.Value > 0)], isAscending ? -1 : 1);
    }

    /// <summary>The places of some players among themselves.</summary>
    public static GameData[] Among(GameData[] rows, HashSet<Guid> players) => Number(Array.FindAll(rows, row => players.Contains(row.UserID)));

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

    /// <summary>The turns of a contest in which a user has played. The second in which one ends still belongs to it, as in the lists.</summary>
    public List<int> TurnsOf(Guid user, Rivalry contest) => state.Query(
        $"""
        SELECT DISTINCT (played - 1 - {Seconds(contest.Begin)}) / {contest.Hours * 3600} FROM score
        WHERE user = {user.ToString()} AND game = {contest.GameID} AND key = {contest.Key} AND played >= {Seconds(contest.Begin)}
        ORDER BY 1
        """,
        static row => row.GetInt32(0));

    private static GameData[] Rank(GameData[] rows, int sign) => Number([.. rows.OrderByDescending(row => row.Value * sign).ThenBy(static row => row.DatePlayed)]);

    private static GameData[] Number(GameData[] ranked)
    {
        foreach ((int index, GameData row) in ranked.Index())
        {
            row.RankID = index + 1;
        }
        return ranked;
    }

    private static long Seconds(DateTime time) => new DateTimeOffset(time, TimeSpan.Zero).ToUnixTimeSeconds();

    private static DateTime Time(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).DateTime;
}
