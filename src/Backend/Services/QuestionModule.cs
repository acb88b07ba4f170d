/*
 * Registers three JSON methods: one lists the games, one returns a game's questions, and one
 * records a finished game. The games are the *.json files of one folder, named without the
 * extension, so the database holds only who finished what. The folder is read again on each call,
 * so added files appear at once. Calls without a user are accepted, but their progress is neither
 * stored nor shown.
 */
using System.Text.Json;
using Veltrix.Web;

namespace Backend.Services;

/// <summary>Serves the question games from their content files, and stores which games a player has finished.</summary>
internal sealed class QuestionModule : IServiceModule
{
    /// <summary>
    /// Public fields are read and written like properties. Names in a request match in any letter
    /// case.
    /// </summary>
    private static readonly JsonSerializerOptions JsonOptions = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

    public void AddTo(ServiceRoutes routes)
    {
        string folder = Path.Combine(routes.Options.ContentFolder, "files", "contentdata", "questions");
        routes.State.Upgrade("questions", $"CREATE TABLE finishedGame (user TEXT NOT NULL, game TEXT NOT NULL, PRIMARY KEY (user, game)) WITHOUT ROWID");
        routes.Add(new WebMethod(ServiceFamily.ContentReward, ContentService.GET_USER_PRODUCT_DETAIL, AuthenticationKind.None, call =>
            CreateJsonResponse(
                new[] { new { Id = routes.Options.Product, Name = routes.Options.Product, SubGroup = GetGames(call, FindUser(call), folder) } })));
        routes.Add(new WebMethod(ServiceFamily.ContentReward, ContentService.GET_USER_QUESTION, AuthenticationKind.None, call =>
        {
            string game = Read<UserQuestionRequest>(call).GameID ?? "";
            // The name is compared, case included, with the files found and never joined into a
            // path: for q1.json only "q1" matches, while "Q1" or "../q1" gets 404.
            string? file = Directory.Exists(folder)
                ? Array.Find(Directory.GetFiles(folder, "*.json"), path => Path.GetFileNameWithoutExtension(path) == game)
                : null;
            return file is null
                ? new ServiceResponse { Status = 404 }
                : new ServiceResponse { ContentType = "application/json", Body = File.ReadAllBytes(file) };
        }));
        routes.Add(new WebMethod(ServiceFamily.ContentReward, ContentService.SET_USER_ANSWERS, AuthenticationKind.None, call =>
        {
            string game = Read<UserAnswer>(call).GameId ?? "";
            if (FindUser(call) is { } user)
            {
                // A player who finishes a game again keeps the one row; without OR IGNORE the
                // primary key would make the call fail.
                call.State.Execute($"INSERT OR IGNORE INTO finishedGame VALUES ({user.ToString()}, {game})");
            }
            return CreateJsonResponse(new UserQuestionAnswerResponse { ID = game });
        }));

        // These requests have the token in a header.
        Guid? FindUser(WebCall call) => call.Headers.TryGetValue("Authorization", out string? token) ? routes.Sessions.Find(token) : null;
    }

    /// <summary>
    /// The query runs lazily, while CreateJsonResponse serializes it, with one count per file.
    /// Without a user no row matches, so UserGameDetails is null, as for an unfinished game.
    /// </summary>
    private static IEnumerable<object> GetGames(WebCall call, Guid? user, string folder) =>
        from file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : []
        let game = Path.GetFileNameWithoutExtension(file)
        let isFinished = call.State.QueryValue<long>($"SELECT count(*) FROM finishedGame WHERE user = {user?.ToString()} AND game = {game}") > 0
        orderby game
        select new { Id = game, Name = game, GameName = game, UserGameDetails = isFinished ? new { Status = "completed", Percentage = 100.0 } : null };

    private static ServiceResponse CreateJsonResponse<T>(T record) =>
        new() { ContentType = "application/json", Body = JsonSerializer.SerializeToUtf8Bytes(record, JsonOptions) };

    /// <summary>
    /// Malformed or empty JSON raises JsonException, while the literal null deserializes to null;
    /// both end as BadRequestException, which ExecuteMethod turns into status 400.
    /// </summary>
    private static T Read<T>(WebCall call)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(call.Body.Span, JsonOptions) ?? throw new BadRequestException("the body is empty");
        }
        catch (JsonException failure)
        {
            throw new BadRequestException(failure.Message);
        }
    }
}
