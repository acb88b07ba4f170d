/*
 * Covers the calls of the content service and the data they return: name checks, completion of
 * products, questions and their assets. AccountStage supplies fake services whose Responses map a
 * part of the request's address to an answer. A test registers the answer, makes the call and then
 * runs WaitForResponses, since callbacks and changes of state arrive only during that wait. The
 * tests of maps, bundle names and attributes need no response and work on objects built by hand.
 */
namespace Framework.Tests.Content;

public sealed class ContentServiceTests : IDisposable
{
    private readonly AccountStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_result_of_a_name_check_is_read_from_the_category_element()
    {
        // The number 2 has two meanings in this test: in the response's Category it is the result
        // Blocked, in the request's Category it is the kind of name, Pet.
        stage.Services.Responses["ValidateName"] = static _ => "<NameValidationResponse><ErrorMessage/><Category>2</Category></NameValidationResponse>";
        NameValidationResponse? response = null;
        ContentService.ValidateName(
            new NameValidationRequest { Name = "Puff", Category = NameCategory.Pet },
            (_, _, _, result, _) => response = result as NameValidationResponse ?? response,
            null);
        stage.WaitForResponses();
        Assert.Equal(NameValidationResult.Blocked, response?.Result);
        string request = Assert.Single(stage.Services.Calls)["nameValidationRequest"];
        // Line breaks and indentation are removed first, so the check depends on the order and
        // content of the elements but not on their layout.
        Assert.Contains("<Name>Puff</Name><Category>2</Category>", request.ReplaceLineEndings("").Replace("  ", "", StringComparison.Ordinal));
    }

    [Fact]
    public void A_game_is_completed_once_its_answers_are_saved()
    {
        // The product and answer calls take their address from this setting, so it has to point to
        // the faked host before Init. The slash at its end is cut off.
        LaunchSettings.Set("Host", WebService.mContentURL.TrimEnd('/'));
        stage.Services.Responses["api/user/product"] = static _ => """[{"Id":"all","SubGroup":[{"Id":"sums"}]}]""";
        UserProductMap.Init(null);
        stage.WaitForResponses();
        UserProductMap game = Assert.Single(UserProductMap.pProductMapData!);
        // No answer is registered for this address yet, so the save fails and the game must stay
        // incomplete. The second Send succeeds, and completing "sums", the sole part, completes
        // the whole product.
        Send();
        Assert.False(game.IsCompleted());
        stage.Services.Responses["api/user/answers"] = static _ => """{"ID":"1"}""";
        Send();
        Assert.True(game.IsCompleted());

        // A response that was still pending at the log-out must not go to the next user.
        UserProductMap.Init(null);
        // Both requests are still open when Reset runs. Their answers arrive during the wait below
        // and must not make the map ready again.
        ContentService.SetUserAnswers(new UserAnswer { GameId = "sums" }, null, null);
        UserProductMap.Reset();
        stage.WaitForResponses();
        Assert.False(UserProductMap.pIsReady);

        void Send()
        {
            ContentService.SetUserAnswers(new UserAnswer { GameId = "sums" }, null, null);
            stage.WaitForResponses();
        }
    }

    [Fact]
    public void The_questions_of_a_game_load_with_their_prompts()
    {
        LaunchSettings.Set("Host", WebService.mContentURL.TrimEnd('/'));
        stage.Services.Responses["api/user/questions"] = static _ => """
            {
              "SetID": "7",
              "Prompt": [{"AssetType": "Text", "Name": "Welcome"}],
              "Rounds": [{"Questions": [{"Id": "q", "Answers": [{"IsCorrectAnswer": true}]}]}]
            }
            """;
        UserQuestionResponse? questions = null;
        TavrelContentManager game = new SceneObject("Game").Add<TavrelContentManager>();
        game.Init(content => questions = content, preDownloadAssets: true);
        stage.WaitForResponses();
        Assert.Equal(("7", "Welcome"), (questions?.SetID, questions?.Prompt?[0].Name));
        // GetQuestion needs no index: after loading it returns the first question of the first
        // round.
        Assert.True(game.GetQuestion()?.Answers?[0].IsCorrectAnswer);
    }

    [Fact]
    public void A_part_of_the_product_is_complete_by_itself_or_by_its_parts()
    {
        // Part "a" counts as complete through its own status although its nested part isn't. Part
        // "c" has no status, so it depends on "d".
        var map = new UserProductMap
        {
            SubGroup =
            [
                new() { Id = "a", UserGameDetails = new() { Status = "COMPLETED" }, SubGroup = [new()] },
                new() { Id = "c", SubGroup = [new() { Id = "d" }] },
            ],
        };
        Assert.Equal((false, false, 1), (map.IsCompleted(), map.Find("d")!.IsCompleted(), map.GetNumSubProductCompleted()));
        // The status is written in lower case here and in capitals above, so case must not matter.
        // Completing "d" completes "c", and with it the map.
        map.Find("d")!.UserGameDetails = new UserGameDetail { Status = "completed" };
        Assert.True(map.IsCompleted());
        Assert.Null(map.Find("e"));
    }

    [Theory]
    [InlineData("dragons/sounds/roar", "dragons/sounds")]
    [InlineData("sounds/roar", "")]
    [InlineData("http://host/roar", "")]
    public void The_bundle_of_an_asset_is_part_of_its_URL(string url, string bundle) => Assert.Equal(bundle, new Asset { Url = url }.pBundleUrl);

    [Fact]
    public void Loading_an_asset_without_a_URL_still_calls_back()
    {
        int callbackCount = 0;
        new Asset { AssetType = "Image" }.LoadAsset(_ => callbackCount++, null);
        new Asset { AssetType = "Sound", Url = "" }.LoadAsset(_ => callbackCount++, null);
        new Asset { AssetType = "Text", Url = "a/b/c" }.LoadAsset(_ => callbackCount++, null);
        stage.WaitForResponses();
        // The two assets whose URL is null or empty account for the calls. Without them, code that
        // counts finished downloads would wait forever.
        Assert.Equal(2, callbackCount);
    }

    [Fact]
    public void Attributes_are_found_by_the_beginning_of_their_names()
    {
        var questions = new UserQuestionResponse
        {
            Attributes = [new() { Key = "Hint2", Value = "b" }, new() { Key = "Hint", Value = "a" }, new() { Key = "NoHint", Value = "c" }],
        };
        // Matches keep the order of the list, and "NoHint" is left out because the text must stand
        // at the beginning. GetAttribute picks the exact key, even though "Hint2" comes first.
        Assert.Equal(["b", "a"], questions.GetAllAttributes("Hint")!);
        Assert.Equal("a", questions.GetAttribute("Hint"));
        Assert.Null(new UserQuestionResponse().GetAllAttributes("Hint"));
    }
}
