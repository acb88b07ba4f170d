using System.IO;
using Backend.Accounts;
using Veltrix.HighScore;
using Veltrix.Images;
using Veltrix.Message;

namespace Play.Tests;

/// <summary>What players send each other, and show each other, by the calls of the game.</summary>
public sealed class PlayerServiceTests : IDisposable
{
    private const string TYPE = "Drawing";

    private readonly GameRun run = new();
    private readonly Guid player = Guid.NewGuid();
    private readonly List<string> heard = [];

    public PlayerServiceTests()
    {
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        WebService.SetToken(run.Backend.Services.Sessions.Open(player));
        UserInfo.Init(new UserInfo { UserID = player.ToString() });
    }

    public void Dispose() => run.Dispose();

    [Fact]
    public void A_score_is_on_the_board_of_its_event()
    {
        DateTime start = run.Game.Time.UtcNow.UtcDateTime.AddHours(-1);
        HighScores.SetCurrentGameSettings("Titans", 125, isMultiPlayer: false, difficulty: 0, level: 1);
        HighScores.SetGameState(eGameState.EWIN);
        HighScores.AddGameData("highscore", "4321");
        HighScores.SendGameData();
        run.Hand.Wait(1f);
        GameDataSummary board = Ask<GameDataSummary>(back => HighScoreService.GetUserGameDataForDateRange(player.ToString(), 125, false, 0, 1, "highscore", 100, false, start, start.AddDays(2), back, null));
        GameData own = Assert.Single(board.GameDataList, row => row.UserID == player);
        Assert.Equal((4321, 1), (own.Value, own.Win));
        GameDataSummary best = Ask<GameDataSummary>(back => HighScoreService.GetGameDataByUser(player.ToString(), 125, false, 0, 1, "highscore", 1, false, back, null));
        Assert.Equal(4321, Assert.Single(best.GameDataList).Value);
    }

    [Fact]
    public void The_best_are_shown_with_the_score_just_reached()
    {
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        Listener game = new SceneObject("Game").Add<Listener>();
        HighScores.SetCurrentGameSettings("Titans", 125, isMultiPlayer: false, difficulty: 0, level: 1);
        HighScores.AddGameData("highscore", "76543");
        HighScores.LaunchHighScoresMenu(eLaunchPage.BUDDYSCORE, game.Owner);
        run.PlayUntil(() => Finder.OfType<HighScoreRow>() != null && Finder.OfType<HighScoreRow>()!._Score.Text == "76,543", "the score");
        Assert.True(Finder.OfType<UIHighScores>()!._TabFriends.pChecked);
        run.Show("HighScores");
        run.Tap("Close");
        run.Hand.Wait(0.1f);
        Assert.True(game.IsTold && HighScores.pHighScoresInterface == null);
    }

    [Fact]
    public void A_message_waits_until_it_was_read()
    {
        MessageQueue.Add(run.Backend.State, player, new MessageInfo { MessageTypeID = MessageInfoType.Notification, Data = "Hazel" });
        UserMessage queue = new SceneObject("PfCheckUserMessages").Add<UserMessage>();
        run.PlayUntil(() => UserMessage.pIsReady, "the messages");
        MessageInfo message = Assert.Single(queue.GetMessageByType(MessageInfoType.Notification)!);
        Assert.Equal("Hazel", message.Data);
        queue.SaveMessage(message, inDelete: true);
        run.Hand.Wait(1f);
        queue.ForceUserMessageUpdate();
        run.PlayUntil(() => UserMessage.pIsReady, "the messages");
        Assert.Null(queue.GetMessageByType(MessageInfoType.Notification));
    }

    [Fact]
    public void Players_are_suggested_and_can_be_greeted()
    {
        SuggestFriendListResponse found = Ask<SuggestFriendListResponse>(back => MatchSystemService.GetSuggestedFriendList(2, 0, int.MaxValue, run.Game.Time.UtcNow.UtcDateTime.AddMonths(-1), 3, 1, back, null));
        Assert.Equal(2, found.result.Count);
        Assert.True(Ask<bool>(back => MatchSystemService.InitiateMatchRequest(player.ToString(), 60, [found.result[0].userId.ToString()], back)));
        Assert.True(Ask<bool>(back => MessageService.SendMessage(1, found.result[0].userId.ToString(), "Hazel", back, null)));
    }

    [Fact]
    public void A_name_is_checked()
    {
        Assert.Equal(NameValidationResult.Ok, Check("Puff"));
        Assert.Equal(NameValidationResult.InvalidLength, Check(new string('a', 100)));

        NameValidationResult Check(string name) =>
            Ask<NameValidationResponse>(back => ContentService.ValidateName(new NameValidationRequest { Name = name, Category = NameCategory.Pet }, back, null)).Result;
    }

    [Fact]
    public void A_picture_comes_back_from_the_server()
    {
        ImageData.Init(TYPE, 3);
        run.PlayUntil(() => ImageData.IsReady(TYPE), "the slots");
        ImageData.SaveImage(TYPE, 1, new Texture(384, 100), Hear);
        run.PlayUntil(() => heard.Count == 1, "the upload");

        // Another device of the same user, a little later.
        run.Hand.Wait(0.5f);
        ImageData.Reset();
        PairData.Reset();
        ImageData.Init(TYPE, 3);
        run.PlayUntil(() => ImageData.IsReady(TYPE), "the slots");
        ImageData.AddImageOperationListener(TYPE, result => heard.Add("heard " + result.pOperationType));
        ImageData.LoadThumbnail(TYPE, 1, Hear);
        ImageData.LoadImage(TYPE, 1, Hear);
        run.PlayUntil(() => heard.Count == 4, "the picture");
        ImageData.LoadImage(TYPE, 1, Hear);
        run.PlayUntil(() => heard.Count == 6, "the kept picture");
        foreach (string kept in Directory.GetFiles(Path.Combine(run.Game.UserFolder.Cache, "ImageData")))
        {
            File.WriteAllBytes(kept, File.ReadAllBytes(kept)[..60]);
        }
        ImageData.LoadImage(TYPE, 1, Hear);
        run.PlayUntil(() => heard.Count == 8, "the picture in place of the damaged one");
        ImageData.DeleteImage(TYPE, 1, Hear);
        run.PlayUntil(() => heard.Count == 10, "the end of it");
        Assert.Equal(["SAVE ok", "LOAD 192x50", "LOAD 192x50", "heard LOAD", "LOAD 384x100", "heard LOAD", "LOAD 384x100", "heard LOAD", "DELETE ok", "heard DELETE"], heard);
        Assert.Equal(0, ImageData.GetSavedImageCount(TYPE));
    }

    private void Hear(ImageResult result) => heard.Add(
        $"{result.pOperationType} {(result.pImage != null ? $"{result.pImage.Width}x{result.pImage.Height}" : result.pSuccess ? "ok" : result.pError)}");

    private T Ask<T>(Action<ServiceEventHandler> call)
    {
        List<object?> answers = [];
        call((_, serviceEvent, _, result, _) =>
        {
            if (serviceEvent.IsFinal())
            {
                answers.Add(result);
            }
        });
        run.PlayUntil(() => answers.Count > 0, typeof(T).Name);
        return Assert.IsType<T>(answers[0]);
    }

    private sealed class Listener : Component
    {
        public bool IsTold { get; private set; }

        public void OnHighScoresClosed() => IsTold = true;
    }
}
