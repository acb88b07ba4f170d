namespace Framework.Tests.Content;

public sealed class ContentServiceTests : IDisposable
{
    private readonly AccountStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_result_of_a_name_check_travels_under_the_name_of_its_category()
    {
        stage.Services.Answers["ValidateName"] = static _ => "<NameValidationResponse><ErrorMessage/><Category>2</Category></NameValidationResponse>";
        NameValidationResponse? answer = null;
        ContentService.ValidateName(new NameValidationRequest { Name = "Puff", Category = NameCategory.Pet }, (_, _, _, result, _) => answer = result as NameValidationResponse ?? answer, null);
        stage.Settle();
        Assert.Equal(NameValidationResult.Blocked, answer?.Result);
        Assert.Contains("<Name>Puff</Name><Category>2</Category>", Assert.Single(stage.Services.Calls)["nameValidationRequest"].Replace("\r\n", "", StringComparison.Ordinal).Replace("\n", "", StringComparison.Ordinal).Replace("  ", "", StringComparison.Ordinal));
    }

    [Fact]
    public void A_game_is_completed_when_its_answers_have_arrived()
    {
        LaunchSettings.Set("Host", WebService.mContentURL.TrimEnd('/'));
        stage.Services.Answers["api/user/product"] = static _ => """[{"Id":"all","SubGroup":[{"Id":"sums"}]}]""";
        UserProductMap.Init(null);
        stage.Settle();
        UserProductMap game = Assert.Single(UserProductMap.pProductMapData!);
        Send();
        Assert.False(game.IsCompleted());
        stage.Services.Answers["api/user/answers"] = static _ => """{"ID":"1"}""";
        Send();
        Assert.True(game.IsCompleted());

        // What was on its way at the log-out is not the next user's.
        UserProductMap.Init(null);
        ContentService.SetUserAnswers(new UserAnswer { GameId = "sums" }, null, null);
        UserProductMap.Reset();
        stage.Settle();
        Assert.False(UserProductMap.pIsReady);

        void Send()
        {
            ContentService.SetUserAnswers(new UserAnswer { GameId = "sums" }, null, null);
            stage.Settle();
        }
    }

    [Fact]
    public void The_questions_of_a_game_arrive_with_what_they_show()
    {
        LaunchSettings.Set("Host", WebService.mContentURL.TrimEnd('/'));
        stage.Services.Answers["api/user/questions"] = static _ => """{"SetID":"7","Prompt":[{"AssetType":"Text","Name":"Welcome"}],"Rounds":[{"Questions":[{"Id":"q","Answers":[{"IsCorrectAnswer":true}]}]}]}""";
        UserQuestionResponse? questions = null;
        TavrelContentManager game = new SceneObject("Game").Add<TavrelContentManager>();
        game.Init(content => questions = content, preDownloadAssets: true);
        stage.Settle();
        Assert.Equal(("7", "Welcome"), (questions?.SetID, questions?.Prompt?[0].Name));
        Assert.True(game.GetQuestion()?.Answers?[0].IsCorrectAnswer);
    }

    [Fact]
    public void A_part_of_the_product_is_complete_by_itself_or_by_its_parts()
    {
        var map = new UserProductMap
        {
            SubGroup = [new() { Id = "a", UserGameDetails = new() { Status = "COMPLETED" }, SubGroup = [new()] }, new() { Id = "c", SubGroup = [new() { Id = "d" }] }],
        };
        Assert.Equal((false, false, 1), (map.IsCompleted(), map.Find("d")!.IsCompleted(), map.GetNumSubProductCompleted()));
        map.Find("d")!.UserGameDetails = new UserGameDetail { Status = "completed" };
        Assert.True(map.IsCompleted());
        Assert.Null(map.Find("e"));
    }

    [Theory]
    [InlineData("dragons/sounds/roar", "dragons/sounds")]
    [InlineData("sounds/roar", "")]
    [InlineData("http://host/roar", "")]
    public void An_asset_knows_its_bundle(string url, string bundle) => Assert.Equal(bundle, new Asset { Url = url }.pBundleUrl);

    [Fact]
    public void An_asset_without_an_address_ends_its_load()
    {
        int ended = 0;
        new Asset { AssetType = "Image" }.LoadAsset(_ => ended++, null);
        new Asset { AssetType = "Sound", Url = "" }.LoadAsset(_ => ended++, null);
        new Asset { AssetType = "Text", Url = "a/b/c" }.LoadAsset(_ => ended++, null);
        stage.Settle();
        Assert.Equal(2, ended);
    }

    [Fact]
    public void Attributes_are_found_by_the_beginning_of_their_names()
    {
        var questions = new UserQuestionResponse { Attributes = [new() { Key = "Hint2", Value = "b" }, new() { Key = "Hint", Value = "a" }, new() { Key = "NoHint", Value = "c" }] };
        Assert.Equal(["b", "a"], questions.GetAllAttributes("Hint")!);
        Assert.Equal("a", questions.GetAttribute("Hint"));
        Assert.Null(new UserQuestionResponse().GetAllAttributes("Hint"));
    }
}
