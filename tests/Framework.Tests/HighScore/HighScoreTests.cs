/*
 * Checks what the game score calls send to the server. Values collect in HighScores under the
 * current game settings until SendGameData sends them as one signed XML document, which needs a
 * user. The constructor prepares a server that accepts the data, and each test then reads the
 * recorded calls.
 */
using Veltrix.HighScore;

namespace Framework.Tests.HighScore;

public sealed class HighScoreTests : IDisposable
{
    private readonly AccountStage stage = new();

    public HighScoreTests() => stage.Services.Responses["SendRawGameData"] = static _ => "<boolean>true</boolean>";

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_games_values_are_sent_once_and_signed_over_every_field()
    {
        UserInfo.Init(new UserInfo { UserID = "u" });
        HighScores.SetCurrentGameSettings("Titans", 125, isMultiPlayer: false, difficulty: 0, level: 1);
        // A tie is sent as both a win and a loss.
        HighScores.SetGameState(eGameState.ETIE);
        HighScores.AddGameData("highscore", "12");
        HighScores.AddGameData("kills", "3");
        // Adding a name again replaces its value but keeps its place, so "highscore" still comes
        // first.
        HighScores.AddGameData("highscore", "1234");
        HighScores.SendGameData();
        // The first call has used up the values, so this one sends nothing.
        HighScores.SendGameData();
        stage.WaitForResponses();
        FakeCall call = Assert.Single(stage.Services.Calls);
        Assert.Equal("<data>\n<highscore>1234</highscore><kills>3</kills>\n</data>", call["xmlDocumentData"]);
        Assert.Equal(("True", "True", "125"), (call["win"], call["loss"], call["gameId"]));
        // The order of the fields matters: ticks, secret, token, user, game, multiplayer flag,
        // difficulty, level, XML, win, loss.
        Assert.Equal(Utilities.GetMd5Hash($"{call["ticks"]}{FakeServices.SECRET}childu125False01{call["xmlDocumentData"]}TrueTrue"), call["signature"]);
    }

    [Fact]
    public void Without_a_user_the_values_are_kept_and_not_sent()
    {
        HighScores.SetCurrentGameSettings("Titans", 125, isMultiPlayer: false, difficulty: 0, level: 1);
        HighScores.AddGameData("highscore", "12");
        HighScores.SendGameData();
        stage.WaitForResponses();
        Assert.Empty(stage.Services.Calls);
        Assert.Equal("12", HighScores.GetGameData("highscore")?.Item);
    }

    [Fact]
    public void Dates_are_sent_in_English_format()
    {
        var start = new DateTime(2021, 6, 15, 15, 4, 5);
        // The null is sent as -1, and the flag after it comes last, behind the dates.
        HighScoreService.GetGameDataByGameForDateRangeV2("u", 125, true, 2, 1, "highscore", 10, true, null, true, start, start.AddDays(1), null, null);
        stage.WaitForResponses();
        FakeCall call = Assert.Single(stage.Services.Calls);
        Assert.Equal("GetGameDataByGameForDateRange", call.Method);
        Assert.Equal(
            "u 125 True 2 1 highscore 10 True -1 6/15/2021 3:04:05 PM 6/16/2021 3:04:05 PM True",
            string.Join(' ', call.Fields.Where(static field => field.Key is not ("apiToken" or "apiKey")).Select(static field => field.Value)));
    }
}
