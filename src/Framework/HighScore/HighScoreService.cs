/*
 * Turns high score operations into web service requests and starts them. A query passes through
 * NewQueryRequest, which lets NewRequest add the user and board before it adds the key, count and
 * sort order; the public method then adds any filters of its own, and LoadScores starts the call.
 * Sending a score takes a separate path: NewGameDataRequest builds and signs the request, and
 * SetGameData starts it at once, while other callers can keep it. Results reach the caller through
 * the callback, not through return values. The class holds no state between calls.
 */
namespace Veltrix.HighScore;

/// <summary>Web calls that send scores and load high score lists.</summary>
public static class HighScoreService
{
    /// <summary>
    /// These strings are passed on as the names of the web methods, so changing one changes which
    /// operation is called; SET_GAME_DATA, for example, calls SendRawGameData.
    /// </summary>
    public const string SET_GAME_DATA = "SendRawGameData";
    public const string GET_GAME_DATA_BY_GAME = "GetGameDataByGame";
    public const string GET_GAME_DATA_BY_GAME_FOR_DATE_RANGE = "GetGameDataByGameForDateRange";
    /// <summary>
    /// Easily confused with the next one: this asks for all players' scores and the user's
    /// position, while GET_GAME_DATA_BY_USER_FOR_DATE_RANGE asks for a single user's scores.
    /// </summary>
    public const string GET_USER_GAME_DATA_FOR_DATE_RANGE = "GetUserGameDataForDateRange";
    public const string GET_GAME_DATA_BY_USER_FOR_DATE_RANGE = "GetGameDataByUserForDateRange";
    public const string GET_GAME_DATA_BY_USER = "GetGameDataByUser";

    /// <summary>Sent if no score is given.</summary>
    private const int NO_SCORE = -1;

    /// <summary>
    /// Starts the signed request from NewGameDataRequest at once, with bool as the result type. The
    /// win and loss flags are independent: HighScores sets both for a tie.
    /// </summary>
    public static void SetGameData(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string xmlData,
        bool win,
        bool loss,
        ServiceEventHandler? callback,
        object? userData) =>
        ServiceCall<bool>.Create(NewGameDataRequest(userID, gameID, isMultiplayer, difficulty, level, xmlData, win, loss, callback, userData)).DoSet();

    /// <summary>Creates the request that sends a score, for callers that store it until the server has responded.</summary>
    public static ServiceRequest NewGameDataRequest(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string xmlData,
        bool win,
        bool loss,
        ServiceEventHandler? callback = null,
        object? userData = null)
    {
        ServiceRequest request = NewRequest(
            WebService.mContentURL, SET_GAME_DATA, new Board(userID, gameID, isMultiplayer, difficulty, level), callback, userData);
        request.AddParam("xmlDocumentData", xmlData);
        request.AddParam("win", win);
        request.AddParam("loss", loss);
        // Signing comes after the last AddParam, when the request is complete; add new parameters
        // above this line.
        WebService.Sign(request);
        return request;
    }

    /// <summary>Loads the best scores in a game; with the filter, only those of the user and the friends.</summary>
    public static void GetGameDataByGame(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string key,
        int count,
        bool ascendingOrder,
        int? score,
        bool buddyFilter,
        ServiceEventHandler? callback,
        object? userData)
    {
        ServiceRequest request = NewQueryRequest(
            GET_GAME_DATA_BY_GAME, new Board(userID, gameID, isMultiplayer, difficulty, level), key, count, ascendingOrder, callback, userData);
        // The parameter is sent even without a score: null becomes -1, while a score of 0 stays 0.
        request.AddParam("score", score ?? NO_SCORE);
        request.AddParam("buddyFilter", buddyFilter);
        LoadScores(request);
    }

    /// <summary>
    /// Loads the best scores in a game within a period through mContentURL. QueryByGameForDateRange
    /// does the work for this and the V2 method, so a change there affects both.
    /// </summary>
    public static void GetGameDataByGameForDateRange(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string key,
        int count,
        bool ascendingOrder,
        int? score,
        bool buddyFilter,
        DateTime startDate,
        DateTime endDate,
        ServiceEventHandler? callback,
        object? userData) =>
        QueryByGameForDateRange(
            WebService.mContentURL,
            new Board(userID, gameID, isMultiplayer, difficulty, level),
            key,
            count,
            ascendingOrder,
            score,
            buddyFilter,
            startDate,
            endDate,
            callback,
            userData);

    /// <summary>
    /// Takes the same arguments and calls the same web method as GetGameDataByGameForDateRange;
    /// only the service URL differs.
    /// </summary>
    public static void GetGameDataByGameForDateRangeV2(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string key,
        int count,
        bool ascendingOrder,
        int? score,
        bool buddyFilter,
        DateTime startDate,
        DateTime endDate,
        ServiceEventHandler? callback,
        object? userData) =>
        QueryByGameForDateRange(
            WebService.mContentV2URL,
            new Board(userID, gameID, isMultiplayer, difficulty, level),
            key,
            count,
            ascendingOrder,
            score,
            buddyFilter,
            startDate,
            endDate,
            callback,
            userData);

    /// <summary>Loads the best scores of all players in a game within a period, and the user's position among them.</summary>
    public static void GetUserGameDataForDateRange(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string key,
        int count,
        bool ascendingOrder,
        DateTime startDate,
        DateTime endDate,
        ServiceEventHandler? callback,
        object? userData)
    {
        ServiceRequest request = NewQueryRequest(
            GET_USER_GAME_DATA_FOR_DATE_RANGE, new Board(userID, gameID, isMultiplayer, difficulty, level), key, count, ascendingOrder, callback, userData);
        AddRange(request, startDate, endDate);
        LoadScores(request);
    }

    /// <summary>Loads a single user's best scores within a period.</summary>
    public static void GetGameDataByUserForDateRange(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string key,
        int count,
        bool ascendingOrder,
        DateTime startDate,
        DateTime endDate,
        ServiceEventHandler? callback,
        object? userData)
    {
        ServiceRequest request = NewQueryRequest(
            GET_GAME_DATA_BY_USER_FOR_DATE_RANGE, new Board(userID, gameID, isMultiplayer, difficulty, level), key, count, ascendingOrder, callback, userData);
        AddRange(request, startDate, endDate);
        LoadScores(request);
    }

    /// <summary>Loads a single user's best scores.</summary>
    public static void GetGameDataByUser(
        string userID,
        int gameID,
        bool isMultiplayer,
        int difficulty,
        int level,
        string key,
        int count,
        bool ascendingOrder,
        ServiceEventHandler? callback,
        object? userData) =>
        LoadScores(NewQueryRequest(
            GET_GAME_DATA_BY_USER, new Board(userID, gameID, isMultiplayer, difficulty, level), key, count, ascendingOrder, callback, userData));

    /// <summary>
    /// Builds the request for both variants of the date range query, with serviceURL deciding where
    /// it goes. As in GetGameDataByGame, a null score is sent as -1.
    /// </summary>
    private static void QueryByGameForDateRange(
        string serviceURL,
        Board board,
        string key,
        int count,
        bool ascendingOrder,
        int? score,
        bool buddyFilter,
        DateTime startDate,
        DateTime endDate,
        ServiceEventHandler? callback,
        object? userData)
    {
        ServiceRequest request = NewQueryRequest(GET_GAME_DATA_BY_GAME_FOR_DATE_RANGE, board, key, count, ascendingOrder, callback, userData, serviceURL);
        request.AddParam("score", score ?? NO_SCORE);
        AddRange(request, startDate, endDate);
        request.AddParam("buddyFilter", buddyFilter);
        LoadScores(request);
    }

    /// <summary>
    /// Adds what the score queries share on top of the board. Callers that leave out serviceURL get
    /// mContentURL. The key names the value to list; the high score screen passes the name of the
    /// game's first value, or its own default if there is none.
    /// </summary>
    private static ServiceRequest NewQueryRequest(
        string method, Board board, string key, int count, bool ascendingOrder, ServiceEventHandler? callback, object? userData, string? serviceURL = null)
    {
        ServiceRequest request = NewRequest(serviceURL ?? WebService.mContentURL, method, board, callback, userData);
        request.AddParam("key", key);
        request.AddParam("count", count);
        request.AddParam("AscendingOrder", ascendingOrder);
        return request;
    }

    /// <summary>
    /// Sending and querying both start here, so a parameter added here goes into every call of this
    /// class.
    /// </summary>
    private static ServiceRequest NewRequest(string serviceURL, string method, Board board, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(serviceURL, method, callback, userData);
        request.AddParam("userID", board.UserID);
        request.AddParam("gameId", board.GameID);
        request.AddParam("isMultiplayer", board.IsMultiplayer);
        request.AddParam("difficulty", board.Difficulty);
        request.AddParam("gameLevel", board.Level);
        return request;
    }

    /// <summary>
    /// Writes both ends as text in format G, a short date with a time to the second. Fractions of a
    /// second and the time zone are not written, and nothing is converted. Passing a culture keeps
    /// the device's language from changing the format.
    /// </summary>
    private static void AddRange(ServiceRequest request, DateTime startDate, DateTime endDate)
    {
        request.AddParam("startDate", startDate.ToString("G", Utilities.pEnglish));
        request.AddParam("endDate", endDate.ToString("G", Utilities.pEnglish));
    }

    /// <summary>
    /// The type argument must fit what callbacks expect: the high score screen casts the result to
    /// GameDataSummary and shows anything else as a failed load.
    /// </summary>
    private static void LoadScores(ServiceRequest request) => ServiceCall<GameDataSummary>.Create(request).DoGet();

    /// <summary>The parameters with which every call begins.</summary>
    private readonly record struct Board(string UserID, int GameID, bool IsMultiplayer, int Difficulty, int Level);
}
