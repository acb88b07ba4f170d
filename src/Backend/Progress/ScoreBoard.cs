using Backend.Accounts;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.HighScore;

namespace Backend.Progress;

/// <summary>Identifies one of a game's scores, for a difficulty and level.</summary>
internal readonly record struct ScoreKind(int Game, bool IsMultiplayer, int Difficulty, int Level, string Key);

/// <summary>The players' scores in games, and the leaderboards made from them.</summary>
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

    public static ScoreBoard Create(ServiceRoutes routes) => new(
        routes.State,
        ServerTable.Read<Rivalries>(routes.Options, "Rivalries").Rows,
        [.. routes.Players.Select(static player => player.userId)]);

    public void Add(Guid user, ScoreKind kind, int value, bool win, bool loss, DateTimeOffset now) => state.Execute(
        $"""
        INSERT INTO score VALUES (
            {user.ToString()}, {kind.Game}, {kind.IsMultiplayer}, {kind.Difficulty}, {kind.Level}, {kind.Key}, {value}, {win}, {loss},
            {now.ToUnixTimeSeconds()})
        """);

    /// <summary>Returns the best score of each player, the best first.</summary>
    public GameData[] GetBestScores(ScoreKind kind, DateTime from, DateTime to, bool isAscending)
    {
        int sign = isAscending ? -1 : 1;
        // SQLite takes the date from the row with the best value.
        List<GameData> rows = state.Query(
            $"""
            SELECT user, max(value * {sign}) * {sign}, played, sum(win), sum(loss) FROM score
            WHERE game = {kind.Game} AND isMultiplayer = {kind.IsMultiplayer} AND difficulty = {kind.Difficulty} AND level = {kind.Level} AND key = {kind.Key}
                AND played BETWEEN {ToUnixSeconds(from)} AND {ToUnixSeconds(to)}
            GROUP BY user
            """,
            static row => new GameData
            {
                UserID = Guid.Parse(row.GetString(0)),
                Value = row.GetInt32(1),
                DatePlayed = FromUnixSeconds(row.GetInt64(2)),
                Win = row.GetInt32(3),
                Loss = row.GetInt32(4),
            });
        return SortAndRank([.. rows], sign);
    }

    /// <summary>Adds the invented players to a leaderboard. Their scores grow during a contest.</summary>
    public GameData[] AddRivals(GameData[] rows, ScoreKind kind, DateTime from, DateTime to, DateTime now, bool isAscending)
    {
        if (Rivalries.Find(row => row.GameID == kind.Game && row.Key == kind.Key) is not { } rivalry || now < from || to <= from)
        {
            return rows;
        }
        IEnumerable<GameData> rivalRows = rivals.Select(rival =>
        {
            (int value, double time) = RivalScore.Calculate(rivalry, rival, from, Math.Min((now - from) / (to - from), 1));
            return new GameData { UserID = rival, Value = value, DatePlayed = from + ((to - from) * time) };
        });
        return SortAndRank([.. rows, .. rivalRows.Where(static row => row.Value > 0)], isAscending ? -1 : 1);
    }

    /// <summary>Returns the rows of some players, with their places among themselves.</summary>
    public static GameData[] SelectPlayers(GameData[] rows, HashSet<Guid> players) => SetRanks(Array.FindAll(rows, row => players.Contains(row.UserID)));

    /// <summary>Returns the scores of one player, the best first, without places.</summary>
    public GameData[] GetScores(Guid user, ScoreKind kind, DateTime from, DateTime to, bool isAscending, int count) => [.. state.Query(
        $"""
        SELECT value, played, win, loss FROM score
        WHERE user = {user.ToString()} AND game = {kind.Game} AND isMultiplayer = {kind.IsMultiplayer} AND difficulty = {kind.Difficulty}
            AND level = {kind.Level} AND key = {kind.Key} AND played BETWEEN {ToUnixSeconds(from)} AND {ToUnixSeconds(to)}
        ORDER BY value * {(isAscending ? 1 : -1)}, played LIMIT {count}
        """,
        row => new GameData
        {
            UserID = user,
            Value = row.GetInt32(0),
            DatePlayed = FromUnixSeconds(row.GetInt64(1)),
            Win = row.GetInt32(2),
            Loss = row.GetInt32(3),
        })];

    /// <summary>Sets the players' names in some rows.</summary>
    public GameData[] SetNames(IEnumerable<GameData> rows) => [.. rows.Select(row =>
    {
        row.UserName = AccountAccess.GetDisplayName(state, row.UserID);
        return row;
    })];

    /// <summary>
    /// Returns the turns of a contest in which a user has played. A score at the exact end of a turn still belongs to it, as in the
    /// leaderboards.
    /// </summary>
    public List<int> GetTurns(Guid user, Rivalry contest) => state.Query(
        $"""
        SELECT DISTINCT (played - 1 - {ToUnixSeconds(contest.Begin)}) / {contest.Hours * 3600} FROM score
        WHERE user = {user.ToString()} AND game = {contest.GameID} AND key = {contest.Key} AND played >= {ToUnixSeconds(contest.Begin)}
        ORDER BY 1
        """,
        static row => row.GetInt32(0));

    private static GameData[] SortAndRank(GameData[] rows, int sign) =>
        SetRanks([.. rows.OrderByDescending(row => row.Value * sign).ThenBy(static row => row.DatePlayed)]);

    private static GameData[] SetRanks(GameData[] ranked)
    {
        foreach ((int index, GameData row) in ranked.Index())
        {
            row.RankID = index + 1;
        }
        return ranked;
    }

    private static long ToUnixSeconds(DateTime time) => new DateTimeOffset(time, TimeSpan.Zero).ToUnixTimeSeconds();

    private static DateTime FromUnixSeconds(long seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).DateTime;
}
