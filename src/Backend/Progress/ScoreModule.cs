using System.Globalization;
using System.Xml.Linq;
using Backend.Accounts;
using Backend.Friends;
using Backend.Services;
using Veltrix.HighScore;

namespace Backend.Progress;

/// <summary>Takes scores and tells who is the best.</summary>
internal sealed class ScoreModule : IServiceModule
{
    private const int MostRows = 1000;
    private const int MostValues = 50;
    private const int LongestName = 50;

    public void AddTo(ServiceRoutes routes)
    {
        Friendships.Prepare(routes.State);
        ScoreBoard board = ScoreBoard.Open(routes);

        routes.Add(new WebMethod(ServiceFamily.Content, "SendRawGameData", call =>
        {
            Guid user = call.GetOwnUser("userID");
            foreach ((string name, int value) in ReadScores(call.Get("xmlDocumentData")))
            {
                board.Add(user, KindOf(call, name), value, call.GetFlag("win"), call.GetFlag("loss"), call.Clock.GetUtcNow());
            }
            return WebAnswer.Xml(true);
        }));

        Add(ServiceFamily.Content, "GetGameDataByGame", static _ => Always, AnswerBoard);
        Add(ServiceFamily.Content, "GetGameDataByGameForDateRange", RangeOf, AnswerBoard);
        Add(ServiceFamily.ContentV2, "GetGameDataByGameForDateRange", RangeOf, AnswerBoard);
        Add(ServiceFamily.Content, "GetUserGameDataForDateRange", RangeOf, AnswerBoard);
        Add(ServiceFamily.Content, "GetGameDataByUser", static _ => Always, AnswerOwn);
        Add(ServiceFamily.Content, "GetGameDataByUserForDateRange", RangeOf, AnswerOwn);

        void Add(ServiceFamily family, string name, Func<WebCall, (DateTime From, DateTime To)> rangeOf, Func<ScoreBoard, WebCall, DateTime, DateTime, GameDataSummary> answer) =>
            routes.Add(new WebMethod(family, name, call =>
            {
                (DateTime from, DateTime to) = rangeOf(call);
                return WebAnswer.Xml(answer(board, call, from, to));
            }) { Demands = Proof.Token });
    }

    private static (DateTime From, DateTime To) Always => (DateTime.UnixEpoch, DateTime.MaxValue);

    private static (DateTime From, DateTime To) RangeOf(WebCall call) => (call.GetDate("startDate"), call.GetDate("endDate"));

    private static GameDataSummary AnswerBoard(ScoreBoard board, WebCall call, DateTime from, DateTime to)
    {
        (ScoreKind kind, bool isAscending, Guid user) = (KindOf(call, call.Get("key")), call.GetFlag("AscendingOrder"), call.GetUser("userID"));
        GameData[] rows = board.Best(kind, from, to, isAscending);
        if (to != Always.To)
        {
            rows = board.WithRivals(rows, kind, from, to, call.Clock.GetUtcNow().DateTime, isAscending);
        }
        if (call.Find("buddyFilter") is not null && call.GetFlag("buddyFilter"))
        {
            rows = ScoreBoard.Among(rows, [user, .. Friendships.FriendsOf(call.State, user)]);
        }
        return Summary(kind, board.Name(rows.Take(CountOf(call))), Array.Find(rows, row => row.UserID == user)?.RankID);
    }

    private static GameDataSummary AnswerOwn(ScoreBoard board, WebCall call, DateTime from, DateTime to)
    {
        ScoreKind kind = KindOf(call, call.Get("key"));
        return Summary(kind, board.Name(board.Of(call.GetUser("userID"), kind, from, to, call.GetFlag("AscendingOrder"), CountOf(call))), position: null);
    }

    private static GameDataSummary Summary(ScoreKind kind, GameData[] rows, int? position) => new()
    {
        GameDataList = rows,
        UserPosition = position,
        GameID = kind.Game,
        IsMultiplayer = kind.IsMultiplayer,
        Difficulty = kind.Difficulty,
        GameLevel = kind.Level,
        Key = kind.Key,
    };

    private static ScoreKind KindOf(WebCall call, string key) =>
        new(call.GetNumber("gameId"), call.GetFlag("isMultiplayer"), call.GetNumber("difficulty"), call.GetNumber("gameLevel"), key);

    private static int CountOf(WebCall call) => Math.Clamp(call.GetNumber("count"), 0, MostRows);

    /// <summary>Reads a document whose elements are names with numbers; anything else in it is refused.</summary>
    private static List<(string Name, int Value)> ReadScores(string xml)
    {
        XElement[] values = [.. XmlRecords.Read<XElement>(xml).Elements()];
        if (values.Length > MostValues)
        {
            throw new BadCallException("too many scores");
        }
        return [.. values.Select(static value =>
            value.Name.LocalName.Length <= LongestName && !value.HasElements && int.TryParse(value.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int score)
                ? (value.Name.LocalName, score)
                : throw new BadCallException("a score is no number"))];
    }
}
