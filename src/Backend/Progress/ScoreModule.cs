/*
 * Registers the web methods that store scores and that return them as leaderboards or as one
 * player's list. The reading methods share one path: a function picks the date range,
 * GetLeaderboard or GetUserScores fetches rows from the ScoreBoard, and CreateSummary wraps them.
 * The end of AllTime doubles as the mark of an unlimited range, for which no rivals are added.
 */
using System.Globalization;
using System.Xml.Linq;
using Backend.Accounts;
using Backend.Friends;
using Backend.Services;
using Veltrix.HighScore;

namespace Backend.Progress;

/// <summary>Stores scores and returns leaderboards.</summary>
internal sealed class ScoreModule : IServiceModule
{
    private const int MaxRows = 1000;
    private const int MaxScores = 50;
    /// <summary>
    /// Limits the element names in submitted XML, which become the keys of the stored scores.
    /// </summary>
    private const int MaxNameLength = 50;

    public void AddTo(ServiceRoutes routes)
    {
        // The buddy filter of the leaderboards reads friends, so their tables are set up here as
        // well.
        Friendships.CreateTables(routes.State);
        ScoreBoard board = ScoreBoard.Create(routes);

        routes.Add(new WebMethod(ServiceFamily.Content, "SendRawGameData", call =>
        {
            Guid user = call.GetOwnUser("userID");
            // The whole document is read before the first row is added, so one bad element stops
            // the call with nothing stored. Each element becomes its own row: one named "coins"
            // with the text 50 is stored as value 50 under the key "coins".
            foreach ((string name, int value) in ReadScores(call.Get("xmlDocumentData")))
            {
                board.Add(user, GetKind(call, name), value, call.GetFlag("win"), call.GetFlag("loss"), call.Clock.GetUtcNow());
            }
            return ServiceResponse.Xml(true);
        }));

        Add(ServiceFamily.Content, "GetGameDataByGame", static _ => AllTime, GetLeaderboard);
        Add(ServiceFamily.Content, "GetGameDataByGameForDateRange", GetDateRange, GetLeaderboard);
        Add(ServiceFamily.ContentV2, "GetGameDataByGameForDateRange", GetDateRange, GetLeaderboard);
        Add(ServiceFamily.Content, "GetUserGameDataForDateRange", GetDateRange, GetLeaderboard);
        Add(ServiceFamily.Content, "GetGameDataByUser", static _ => AllTime, GetUserScores);
        Add(ServiceFamily.Content, "GetGameDataByUserForDateRange", GetDateRange, GetUserScores);

        // Wraps a date range and a query into a web method that needs a token; all of them use the
        // one board created above.
        void Add(
            ServiceFamily family,
            string name,
            Func<WebCall, (DateTime From, DateTime To)> getDateRange,
            Func<ScoreBoard, WebCall, DateTime, DateTime, GameDataSummary> getSummary) =>
            routes.Add(new WebMethod(family, name, AuthenticationKind.Token, call =>
            {
                (DateTime from, DateTime to) = getDateRange(call);
                return ServiceResponse.Xml(getSummary(board, call, from, to));
            }));
    }

    private static (DateTime From, DateTime To) AllTime => (DateTime.UnixEpoch, DateTime.MaxValue);

    private static (DateTime From, DateTime To) GetDateRange(WebCall call) => (call.GetDate("startDate"), call.GetDate("endDate"));

    /// <summary>
    /// The order matters: rivals are ranked among the players, the buddy filter then ranks the
    /// remaining rows anew, and only after that is the list shortened.
    /// </summary>
    private static GameDataSummary GetLeaderboard(ScoreBoard board, WebCall call, DateTime from, DateTime to)
    {
        (ScoreKind kind, bool isAscending, Guid user) = (GetKind(call, call.Get("key")), call.GetFlag("AscendingOrder"), call.GetUser("userID"));
        GameData[] rows = board.GetBestScores(kind, from, to, isAscending);
        // A rival's score depends on how much of the range has passed, which means little for a
        // range without a real end.
        if (to != AllTime.To)
        {
            rows = board.AddRivals(rows, kind, from, to, call.Clock.GetUtcNow().DateTime, isAscending);
        }
        // The parameter is optional, so its presence is tested before its value is read.
        if (call.Find("buddyFilter") is not null && call.GetFlag("buddyFilter"))
        {
            // The user is put in beside the friends, so that their own row and place survive the
            // filter.
            rows = ScoreBoard.SelectPlayers(rows, [user, .. Friendships.GetFriendIds(call.State, user)]);
        }
        // Names are looked up only for the rows that are returned, but the position is sought in
        // all rows. A user in place 250 gets 250 even if only 10 rows were requested, and null
        // without a row.
        return CreateSummary(kind, board.SetNames(rows.Take(GetRowCount(call))), Array.Find(rows, row => row.UserID == user)?.RankID);
    }

    private static GameDataSummary GetUserScores(ScoreBoard board, WebCall call, DateTime from, DateTime to)
    {
        ScoreKind kind = GetKind(call, call.Get("key"));
        return CreateSummary(
            kind, board.SetNames(board.GetScores(call.GetUser("userID"), kind, from, to, call.GetFlag("AscendingOrder"), GetRowCount(call))), position: null);
    }

    private static GameDataSummary CreateSummary(ScoreKind kind, GameData[] rows, int? position) => new()
    {
        GameDataList = rows,
        UserPosition = position,
        GameID = kind.Game,
        IsMultiplayer = kind.IsMultiplayer,
        Difficulty = kind.Difficulty,
        GameLevel = kind.Level,
        Key = kind.Key,
    };

    /// <summary>
    /// The key is passed in because a submission takes it from element names, while the queries
    /// take it from a parameter.
    /// </summary>
    private static ScoreKind GetKind(WebCall call, string key) =>
        new(call.GetNumber("gameId"), call.GetFlag("isMultiplayer"), call.GetNumber("difficulty"), call.GetNumber("gameLevel"), key);

    /// <summary>
    /// A count of -5 becomes 0 and 5000 becomes 1000. The lower bound matters because SQLite treats
    /// a negative LIMIT as no limit.
    /// </summary>
    private static int GetRowCount(WebCall call) => Math.Clamp(call.GetNumber("count"), 0, MaxRows);

    /// <summary>Reads XML whose elements are names with whole numbers; throws for anything else.</summary>
    private static List<(string Name, int Value)> ReadScores(string xml)
    {
        XElement[] values = [.. XmlRecords.Read<XElement>(xml).Elements()];
        if (values.Length > MaxScores)
        {
            throw new BadRequestException("too many scores");
        }
        // NumberStyles.None accepts digits only: "12" passes, while "-3", "1.5", " 12", an empty
        // element and numbers above int.MaxValue are refused.
        return [.. values.Select(static value =>
            value.Name.LocalName.Length <= MaxNameLength
                && !value.HasElements
                && int.TryParse(value.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int score)
                ? (value.Name.LocalName, score)
                : throw new BadRequestException("a score is no number"))];
    }
}
