using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Ads;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Achievement;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Whoever signs in next finds nothing of the player before.</summary>
public sealed class LogOutTests
{
    /// <summary>Classes, or single fields, that belong to the run, the device or the design, not to a player.</summary>
    private static readonly HashSet<string> OfNobody =
    [
        "WWWAsync", "WWWProcess", "ResourceManager", "Key", "ServerTime", "UICursorManager", "SoundChannel", "ConnectivityMonitor", "GameData", "ItemData", "Singleton<DataManager>",
        "PairDataConfig", "WebService.mTicks", "UserRankData.mInitialized", "UserRankData.mRanks", "UserRankData.mRankAttributeData",
        "RateTheGame", "Message.Format", "OptionalMembers", "CharacterInventoryManager.mCodexFormat",

        // Developers read on, whoever plays.
        "RecentReports",
    ];

    /// <summary>What could not be sent is kept, and a message would lead out of the game a second time.</summary>
    [Fact]
    public void Whoever_leaves_reads_nothing_of_what_fails_on_the_way()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        // It looks in each frame.
        ConnectivityMonitor.pInstance!._ConnectionTimeout = 0f;
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        GamePairData.pPairData!.SetValue("note", "under way");
        GamePairData.Save();
        // It goes out when the first one has failed.
        GamePairData.pPairData.SetValue("note", "late");
        CommonInventoryData.pInstance.RemoveItem(17201, updateServer: false);
        GameUtilities.LogOutAndReload();
        run.PlayUntil(() => run.Game.Scenes.Active.Name != "Hub" || UIErrorHandler.pInstance != null, "the way out");
        Assert.True(UIErrorHandler.pInstance == null);

        run.Backend.Faults.Clear();
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal(("late", 2), (GamePairData.pPairData!.GetValue("note"), CommonInventoryData.pInstance.FindItem(17201)!.Quantity));
    }

    /// <summary>The second time comes to its end when the player is back, and perhaps on the way out once more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_told_to_leave_twice_leaves_once(bool leavesAgain)
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "SetKeyValuePair"));
        GamePairData.pPairData!.SetValue("note", "late");
        GameUtilities.LogOutAndReload();
        run.Hand.Wait(8f);
        GameUtilities.LogOutAndReload();
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Backend.Faults.Clear();
        Assert.Null(player.Reach(() => player.IsHome));
        if (leavesAgain)
        {
            run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "SetKeyValuePair"));
            GamePairData.pPairData!.SetValue("note", "later");
            GameUtilities.LogOutAndReload();
        }
        run.Hand.Wait(8f);
        Assert.Equal("Hub", run.Game.Scenes.Active.Name);
    }

    [Fact]
    public void Nothing_of_a_player_is_left_after_the_log_out()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Dictionary<string, string> before = StaticFields.Describe();

        run.Tap("TapToStart");
        run.PlayUntil(() => run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null, "the hub");
        UserRankData.AddPoints(1, 500);
        BuddyManagerBrm.pInstance!.AddBuddyCooldownData(new BuddyCooldownData("friend", DateTime.UnixEpoch), inSave: true);
        RedeemableAchievements.pAchievementTaskInfo.Add(new AchievementTaskInfo());
        NotificationData.SetCurrentUser("player", "");
        NotificationData.SetNotification(DateTime.UnixEpoch, "player 1", "Come back!");
        AvAvatar.pStartLocation = "Gate";
        SanctuaryManager.pCurPetData = RaisedPetData.InitDefault(11, RaisedPetStage.BABY, "fox", Gender.Male, addToActivePets: true);
        SanctuaryManager.pCurPetData.ReleasePet(static _ => { });
        PetRankData.AddPoints(Guid.NewGuid(), 5);
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        UiResultScreen.IsSkipTicketUsed = true;
        Assert.NotNull(CommonInventoryData.pInstance.FindItem(17001));
        run.Tap("World");
        run.PlayUntil(() => Finder.OfType<UiWorldMap>() != null, "the world");

        // The settings offer it to registered players only.
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Null(UserState.pPairData);
        Dictionary<string, string> after = StaticFields.Describe();
        string[] left = [.. after
            .Where(field => field.Value != before[field.Key] && !OfNobody.Contains(field.Key) && !OfNobody.Contains(field.Key[..field.Key.LastIndexOf('.')]))
            .Select(field => $"{field.Key}: {Short(before[field.Key])} became {Short(field.Value)}")];
        Assert.True(left.Length == 0, "Give these a reset in Subjects.Table, or name their class here:\n" + string.Join("\n", left));
    }

    /// <summary>What a place tidies up when it is left must not need the player.</summary>
    [Fact]
    public void Every_place_lets_the_player_sign_out()
    {
        using var run = new GameRun(later: TitanJourneyTests.WhileATitanIsAwake());
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        HubState[] places = [HubState.INVENTORY, HubState.STORE, HubState.REWARDS, HubState.SUMMONS, HubState.FRIENDS, HubState.WORLD_MAP, HubState.CUSTOMIZATION, HubState.SOLO_TITAN];
        foreach (HubState place in places.Where(HubStage.Hub.HasState))
        {
            HubStage.Hub.SetState(place);
            run.Hand.Wait(2f);
            if (place == HubState.INVENTORY)
            {
                // The party is being changed.
                run.Tap("Edit");
                Assert.True(CharacterInventoryManager.pInstance!.pPartyEditStatus);
            }
            GameUtilities.LogOutAndReload(deleteCredential: false);
            run.PlayUntil(() => run.IsSceneReady("Login"), $"the title after {place}");
            Assert.Null(player.Reach(() => player.IsHome));
        }
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>Screens still ask for the player at the end of a frame, and when they are destroyed.</summary>
    [Fact]
    public void A_place_has_its_player_until_it_has_ended()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        GameUtilities.LogOutAndReload();
        var guest = new SceneObject("Guest").Add<LastGuest>();
        run.PlayUntil(() => guest == null, "the end of the place");
        Assert.True(guest.HadPlayer);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.False(CommonInventoryData.pIsReady);
    }

    /// <summary>Also by a message that comes up meanwhile: its button signs the player out.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // The new scene comes with the next frame.
    public void Who_signs_out_while_scenes_change_comes_to_the_title(bool isLoading)
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(() => ResourceManager.pLevelLoading == isLoading, "the change of scenes");
        GameUtilities.LogOutAndReload();
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_notice_is_not_in_the_way_of_the_log_out(bool isOpen)
    {
        using var run = new GameRun(later: TitanJourneyTests.WhileATitanIsAwake());
        Assert.Null(new Newcomer(run).Start());
        ScreenRequest.Offer(UISoloTitanEventNotification.ShowSoloTitanEventNotification);
        if (isOpen)
        {
            run.WaitFor<UISoloTitanEventNotification>();
            // The farewell takes a moment, and ends in the middle of a frame.
            GamePairData.pPairData!.SetValue("party", "1-2");
        }
        GameUtilities.LogOutAndReload(deleteCredential: false);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>They come while the scene is left, when the places have gone.</summary>
    [Fact]
    public void Settings_that_are_on_their_way_do_not_miss_the_player()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        GameSettings.DisplaySettings(isInBattle: false);
        GamePairData.pPairData!.SetValue("party", "1-2");
        GameUtilities.LogOutAndReload();
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    [Fact]
    public void A_screen_that_comes_after_its_player_has_gone_stays_away()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        GameUtilities.LogOutAndReload();
        run.PlayUntil(static () => ResourceManager.pLevelLoading, "the way out");
        bool? hadPlayer = null;
        UiRewardDisplay.DisplayRewardDrop(_ => hadPlayer = UserInfo.pIsReady, null, allowSell: false);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Null(hadPlayer);
    }

    /// <summary>It comes in the frame in which the places go.</summary>
    [Fact]
    public void The_top_bar_that_is_on_its_way_does_not_miss_the_places()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        ResourceManager.LoadLevel("Gameplay");
        run.PlayUntil(() => !run.Game.Scenes.IsChanging && !ResourceManager.pLevelLoading, "the scene");
        GameUtilities.LogOutAndReload();
        HubStage.Hub.ShowTopHud(true);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>The display looks again and again whether the item has come.</summary>
    [Fact]
    public void Rewards_that_are_being_redeemed_do_not_miss_the_player()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        UiRewardDisplay.ShowGranted([new AchievementReward { PointTypeID = RewardType.Item, ItemID = 17005, Amount = 1 }], RewardLootBoxType.GAMEPLAY, null);
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null, "the display");
        // It looks in each frame.
        run.Hand.FrameSeconds = 0.25f;
        GamePairData.pPairData!.SetValue("party", "1-2");
        GameUtilities.LogOutAndReload();
        run.Hand.Wait(3f);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>The battle's scene is there, and still loads what it may show.</summary>
    [Fact]
    public void Who_signs_out_on_the_way_into_a_battle_comes_to_the_title()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        DifficultyLevel easy = BattleRun.FirstLand._DifficultyLevels[0];
        HubStage.Hub.SetState(HubState.BATTLE, new SelectedLevelInfo { _Land = BattleRun.FirstLand, _Difficulty = easy, _Level = easy._Levels[0] }, BattleRun.MakeParty());
        run.Hand.Wait(0.1f);
        GameUtilities.LogOutAndReload();
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>Otherwise the next game would not send what this one has left.</summary>
    [Fact]
    public void Every_kind_of_calls_in_the_outbox_is_a_subject() => Assert.Equal(
        AllContent.GameTypes.SelectMany(static code => code.GetTypes()).Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(OutboxKind))).ToHashSet(),
        Subjects.Table.Select(static subject => subject.Calls?.GetType()).OfType<Type>().ToHashSet());

    private static string Short(string text) => text.Length > 200 ? text[..200] + "..." : text;

    private sealed class LastGuest : Component
    {
        public bool HadPlayer { get; private set; } = true;

        protected override void OnCreated() => StartRoutine(Look());

        protected override void OnDestroyed() => HadPlayer &= CommonInventoryData.pIsReady;

        private IEnumerator Look()
        {
            while (true)
            {
                yield return Wait.EndOfFrame;
                HadPlayer &= CommonInventoryData.pIsReady;
            }
        }
    }
}
