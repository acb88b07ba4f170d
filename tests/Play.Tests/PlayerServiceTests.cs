/*
 * The tests act as a newly made player, for whom the constructor opens a session once the product
 * configuration is ready. Service calls with a callback go through Request, which runs the game
 * until the final answer arrives and returns it. Picture operations report to RecordResult
 * instead, and their lines pile up in the shared results list. That list serves both as a progress
 * counter to wait on and as the log that is compared at the end.
 */
using System.IO;
using Backend.Accounts;
using Veltrix.HighScore;
using Veltrix.Images;
using Veltrix.Message;

namespace Play.Tests;

/// <summary>Scores, messages and pictures that players send and show each other, through the game's own requests.</summary>
public sealed class PlayerServiceTests : IDisposable
{
    private const string TYPE = "Drawing";

    private readonly GameRun run = new();
    private readonly Guid player = Guid.NewGuid();
    private readonly List<string> results = [];

    public PlayerServiceTests()
    {
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        // The session and the user info share one player ID, so the user the game knows is the one
        // the backend answers for.
        WebService.SetToken(run.Backend.Services.Sessions.Open(player));
        UserInfo.Init(new UserInfo { UserID = player.ToString() });
    }

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_sent_score_appears_on_the_leaderboard_of_its_event()
    {
        // The range runs from one hour before now to 47 hours after it, so a score sent now lies
        // well inside.
        DateTime start = run.Game.Time.UtcNow.UtcDateTime.AddHours(-1);
        HighScores.SetCurrentGameSettings("Titans", 125, isMultiPlayer: false, difficulty: 0, level: 1);
        // Comes back as Win == 1 in the player's row, next to the value 4321.
        HighScores.SetGameState(eGameState.EWIN);
        HighScores.AddGameData("highscore", "4321");
        HighScores.SendGameData();
        run.Hand.Wait(1f);
        GameDataSummary board = Request<GameDataSummary>(callback => HighScoreService.GetUserGameDataForDateRange(
            player.ToString(), 125, false, 0, 1, "highscore", 100, false, start, start.AddDays(2), callback, null));
        GameData ownRow = Assert.Single(board.GameDataList, row => row.UserID == player);
        Assert.Equal((4321, 1), (ownRow.Value, ownRow.Win));
        GameDataSummary best = Request<GameDataSummary>(
            callback => HighScoreService.GetGameDataByUser(player.ToString(), 125, false, 0, 1, "highscore", 1, false, callback, null));
        Assert.Equal(4321, Assert.Single(best.GameDataList).Value);
    }

    [Fact]
    public void The_high_scores_show_the_new_score()
    {
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        Listener game = new SceneObject("Game").Add<Listener>();
        HighScores.SetCurrentGameSettings("Titans", 125, isMultiPlayer: false, difficulty: 0, level: 1);
        HighScores.AddGameData("highscore", "76543");
        // The menu gets the listener's object and reports its closing there, which is checked
        // through IsNotified after the tap at Close.
        HighScores.LaunchHighScoresMenu(eLaunchPage.BUDDYSCORE, game.Owner);
        // Waits for the row itself, since the menu fills some time after the launch; 76543 is
        // shown with a thousands separator.
        run.WaitUntil(() => Finder.OfType<HighScoreRow>() != null && Finder.OfType<HighScoreRow>()!._Score.Text == "76,543");
        Assert.True(Finder.OfType<UIHighScores>()!._TabFriends.pChecked);
        run.SaveScreenshot("HighScores");
        run.Tap("Close");
        run.Hand.Wait(0.1f);
        Assert.True(game.IsNotified && HighScores.pHighScoresInterface == null);
    }

    [Fact]
    public void A_message_stays_until_it_is_deleted()
    {
        // Put straight into the backend's state before the UserMessage component exists, so that
        // its first load already finds the message.
        MessageQueue.Add(run.Backend.State, player, new MessageInfo { MessageTypeID = MessageInfoType.Notification, Data = "Hazel" });
        UserMessage queue = new SceneObject("PfCheckUserMessages").Add<UserMessage>();
        run.WaitUntil(() => UserMessage.pIsReady);
        MessageInfo message = Assert.Single(queue.GetMessageByType(MessageInfoType.Notification)!);
        Assert.Equal("Hazel", message.Data);
        queue.SaveMessage(message, inDelete: true);
        run.Hand.Wait(1f);
        // Loading again shows that the deletion reached the backend and didn't only empty the
        // local queue.
        queue.ForceUserMessageUpdate();
        run.WaitUntil(() => UserMessage.pIsReady);
        Assert.Null(queue.GetMessageByType(MessageInfoType.Notification));
    }

    [Fact]
    public void Players_are_suggested_and_can_be_greeted()
    {
        SuggestFriendListResponse suggestions = Request<SuggestFriendListResponse>(
            callback => MatchSystemService.GetSuggestedFriendList(2, 0, int.MaxValue, run.Game.Time.UtcNow.UtcDateTime.AddMonths(-1), 3, 1, callback, null));
        Assert.Equal(2, suggestions.result.Count);
        Assert.True(Request<bool>(callback =>
            MatchSystemService.InitiateMatchRequest(player.ToString(), 60, [suggestions.result[0].userId.ToString()], callback)));
        Assert.True(Request<bool>(callback => MessageService.SendMessage(1, suggestions.result[0].userId.ToString(), "Hazel", callback, null)));
    }

    [Fact]
    public void A_name_that_is_too_long_is_refused()
    {
        Assert.Equal(NameValidationResult.Ok, Check("Puff"));
        // Only 4 and 100 letters are tried, so the test doesn't pin down where between them the
        // limit lies.
        Assert.Equal(NameValidationResult.InvalidLength, Check(new string('a', 100)));

        NameValidationResult Check(string name) =>
            Request<NameValidationResponse>(
                callback => ContentService.ValidateName(new NameValidationRequest { Name = name, Category = NameCategory.Pet }, callback, null)).Result;
    }

    [Fact]
    public void A_saved_picture_can_be_loaded_again()
    {
        ImageData.Init(TYPE, 3);
        run.WaitUntil(() => ImageData.IsReady(TYPE));
        ImageData.SaveImage(TYPE, 1, new Texture(384, 100), RecordResult);
        run.WaitUntil(() => results.Count == 1);

        // Acts as another device of the same user, a little later.
        run.Hand.Wait(0.5f);
        // Both kinds of data are dropped from memory, so the Init that follows has to fetch the
        // picture's data again.
        ImageData.Reset();
        PairData.Reset();
        ImageData.Init(TYPE, 3);
        run.WaitUntil(() => ImageData.IsReady(TYPE));
        ImageData.AddImageOperationListener(TYPE, result => results.Add("event " + result.pOperationType));
        // The thumbnail and the first LoadImage both give 192x50, half of the saved 384x100.
        // Together they add two result lines but one event, which takes the count from 1 to 4.
        ImageData.LoadThumbnail(TYPE, 1, RecordResult);
        ImageData.LoadImage(TYPE, 1, RecordResult);
        run.WaitUntil(() => results.Count == 4);
        // This time the full size arrives. The result and its event add two lines, as do the later
        // load and the deletion, hence 6, 8 and 10.
        ImageData.LoadImage(TYPE, 1, RecordResult);
        run.WaitUntil(() => results.Count == 6);
        foreach (string cachedFile in Directory.GetFiles(Path.Combine(run.Game.UserFolder.Cache, "ImageData")))
        {
            // Cuts the cached file to its first 60 bytes, so that the next load can't get the
            // whole picture from it and must still deliver 384x100. A file shorter than 60 bytes
            // would make the range throw.
            File.WriteAllBytes(cachedFile, File.ReadAllBytes(cachedFile)[..60]);
        }
        ImageData.LoadImage(TYPE, 1, RecordResult);
        run.WaitUntil(() => results.Count == 8);
        ImageData.DeleteImage(TYPE, 1, RecordResult);
        run.WaitUntil(() => results.Count == 10);
        Assert.Equal(
            ["SAVE ok", "LOAD 192x50", "LOAD 192x50", "event LOAD", "LOAD 384x100", "event LOAD", "LOAD 384x100", "event LOAD", "DELETE ok", "event DELETE"],
            results);
        Assert.Equal(0, ImageData.GetSavedImageCount(TYPE));
    }

    /// <summary>
    /// Writes the size if there is a picture, "ok" for a success without one, and otherwise the
    /// error, so that a failure can be read in the compared list.
    /// </summary>
    private void RecordResult(ImageResult result) => results.Add(
        $"{result.pOperationType} {(result.pImage != null ? $"{result.pImage.Width}x{result.pImage.Height}" : result.pSuccess ? "ok" : result.pError)}");

    /// <summary>
    /// Events that aren't final are ignored. The answer goes into a list because even a null result
    /// must end the wait; IsType then fails on null and on any type other than exactly T. The
    /// type's name tells which wait timed out.
    /// </summary>
    private T Request<T>(Action<ServiceEventHandler> sendRequest)
    {
        List<object?> responses = [];
        sendRequest((_, serviceEvent, _, result, _) =>
        {
            if (serviceEvent.IsFinal())
            {
                responses.Add(result);
            }
        });
        run.WaitUntil(() => responses.Count > 0, typeof(T).Name);
        return Assert.IsType<T>(responses[0]);
    }

    private sealed class Listener : Component
    {
        public bool IsNotified { get; private set; }

        public void OnHighScoresClosed() => IsNotified = true;
    }
}
