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

/// <summary>After a log-out, the next player finds nothing of the previous one.</summary>
public sealed class LogOutTests
{
    /// <summary>Classes or single static fields that may change, because they belong to the run, the device or the game's design and not to a player.</summary>
    private static readonly HashSet<string> FieldsThatMayChange =
    [
        "WWWAsync", "WWWProcess", "ResourceManager", "Key", "ServerTime", "UICursorManager", "SoundChannel", "ConnectivityMonitor", "GameData",
        "ItemData", "Singleton<DataManager>", "PairDataConfig", "WebService.mTicks", "UserRankData.mInitialized", "UserRankData.mRanks",
        "UserRankData.mRankAttributeData", "RateTheGame", "Message.Format", "OptionalMembers", "CharacterInventoryManager.mCodexFormat",
        "UILoading", "LoadingTextData", "LoadScreenData._LoadScreenData", "LoadScreenData.mGetGenderFromUserInfo", "LoadScreenData.mLoadScreenDataFilename",

        // For developers, and not tied to a player.
        "RecentReports",
    ];

    /// <summary>Failed requests must show no message during a log-out: unsent data is kept, and the message would log the player out a second time.</summary>
    [Fact]
    public void Failed_requests_show_no_message_during_a_log_out()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        // Makes the monitor check the connection in every frame.
        ConnectivityMonitor.pInstance!._ConnectionTimeout = 0f;
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        GamePairData.pPairData!.SetValue("note", "under way");
        GamePairData.Save();
        // Sent only after the first save has failed.
        GamePairData.pPairData.SetValue("note", "late");
        CommonInventoryData.pInstance.RemoveItem(17201, updateServer: false);
        GameUtilities.LogOutAndReload();
        run.WaitUntil(() => run.Game.Scenes.Active.Name != "Hub" || UIErrorHandler.pInstance != null);
        Assert.True(UIErrorHandler.pInstance == null);

        run.Backend.Faults.Clear();
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal(("late", 2), (GamePairData.pPairData!.GetValue("note"), CommonInventoryData.pInstance.FindItem(17201)!.Quantity));
    }

    /// <summary>The second log-out request times out when the player is already back in the game, or is logging out once more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_log_out_requests_log_the_player_out_once(bool logsOutAgain)
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "SetKeyValuePair"));
        GamePairData.pPairData!.SetValue("note", "late");
        GameUtilities.LogOutAndReload();
        run.Hand.Wait(8f);
        GameUtilities.LogOutAndReload();
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Backend.Faults.Clear();
        Assert.Null(player.Reach(() => player.IsHome));
        if (logsOutAgain)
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
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Dictionary<string, string> before = StaticFields.Describe();

        run.Tap("TapToStart");
        run.WaitUntil(() => run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null);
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
        run.WaitUntil(() => Finder.OfType<UiWorldMap>() != null);

        // Called directly, because the settings offer this only to registered players.
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(UserState.pPairData);
        Dictionary<string, string> after = StaticFields.Describe();
        string[] leftovers = [.. after
            .Where(field => field.Value != before[field.Key]
                && !FieldsThatMayChange.Contains(field.Key)
                && !FieldsThatMayChange.Contains(field.Key[..field.Key.LastIndexOf('.')]))
            .Select(field => $"{field.Key}: {Shorten(before[field.Key])} became {Shorten(field.Value)}")];
        Assert.True(leftovers.Length == 0, "Give these a reset in DataLifecycles.Table, or name their class here:\n" + string.Join("\n", leftovers));
    }

    /// <summary>The clean-up of each place must work although the player is logging out.</summary>
    [Fact]
    public void The_player_can_log_out_from_every_screen_of_the_hub()
    {
        using var run = new GameRun(later: TitanJourneyTests.TimeUntilTitanIsAwake());
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        HubState[] states =
        [
            HubState.INVENTORY,
            HubState.STORE,
            HubState.REWARDS,
            HubState.SUMMONS,
            HubState.FRIENDS,
            HubState.WORLD_MAP,
            HubState.CUSTOMIZATION,
            HubState.SOLO_TITAN,
        ];
        foreach (HubState state in states.Where(HubStage.Hub.HasState))
        {
            HubStage.Hub.SetState(state);
            run.Hand.Wait(2f);
            if (state == HubState.INVENTORY)
            {
                // Covers a log-out while the party is being edited.
                run.Tap("Edit");
                Assert.True(CharacterInventoryManager.pInstance!.pPartyEditStatus);
            }
            GameUtilities.LogOutAndReload(deleteCredential: false);
            run.WaitUntil(() => run.IsSceneReady("Login"), state.ToString());
            Assert.Null(player.Reach(() => player.IsHome));
        }
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>Screens still read the player's data at the end of a frame and when they are destroyed.</summary>
    [Fact]
    public void The_players_data_stays_until_the_scene_is_destroyed()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        GameUtilities.LogOutAndReload();
        var observer = new SceneObject("Observer").Add<PlayerDataObserver>();
        run.WaitUntil(() => observer == null);
        Assert.True(observer.HadPlayerData);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.False(CommonInventoryData.pIsReady);
    }

    /// <summary>This can also happen through a message that appears during the change: its button signs the player out.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // The new scene comes with the next frame.
    public void Logging_out_while_a_scene_loads_leads_to_the_title(bool isLoading)
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(() => ResourceManager.pLevelLoading == isLoading);
        GameUtilities.LogOutAndReload();
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_notice_does_not_block_the_log_out(bool isOpen)
    {
        using var run = new GameRun(later: TitanJourneyTests.TimeUntilTitanIsAwake());
        Assert.Null(new Newcomer(run).Start());
        BossBattleManager.pInstance!.GetNewBossBattleEvent();
        BossBattleManager.pInstance.SetupNewSoloTitanEvent();
        ScreenRequest.Offer(UISoloTitanEventNotification.ShowSoloTitanEventNotification);
        if (isOpen)
        {
            run.WaitFor<UISoloTitanEventNotification>();
            // With unsaved data, the log-out takes a moment and ends in the middle of a frame.
            GamePairData.pPairData!.SetValue("party", "1-2");
        }
        GameUtilities.LogOutAndReload(deleteCredential: false);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>The settings screen finishes loading while the scene is being left, when the hub's places are already destroyed.</summary>
    [Fact]
    public void Settings_that_load_during_a_log_out_cause_no_error()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        GameSettings.DisplaySettings(isInBattle: false);
        GamePairData.pPairData!.SetValue("party", "1-2");
        GameUtilities.LogOutAndReload();
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    [Fact]
    public void A_screen_that_loads_after_the_log_out_does_not_open()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        GameUtilities.LogOutAndReload();
        run.WaitUntil(static () => ResourceManager.pLevelLoading);
        bool? hadPlayer = null;
        UiRewardDisplay.DisplayRewardDrop(_ => hadPlayer = UserInfo.pIsReady, null, allowSell: false);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(hadPlayer);
    }

    /// <summary>The top bar finishes loading in the frame in which the hub's places are destroyed.</summary>
    [Fact]
    public void A_top_bar_that_loads_during_a_log_out_causes_no_error()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        ResourceManager.LoadLevel("Gameplay");
        run.WaitUntil(() => !run.Game.Scenes.IsChanging && !ResourceManager.pLevelLoading);
        GameUtilities.LogOutAndReload();
        HubStage.Hub.ShowTopHud(true);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>The reward display keeps checking whether the item has arrived.</summary>
    [Fact]
    public void Rewards_redeemed_during_a_log_out_cause_no_error()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        UiRewardDisplay.ShowGranted([new AchievementReward { PointTypeID = RewardType.Item, ItemID = 17005, Amount = 1 }], RewardLootBoxType.GAMEPLAY, null);
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
        // The display checks once per frame.
        run.Hand.FrameSeconds = 0.25f;
        GamePairData.pPairData!.SetValue("party", "1-2");
        GameUtilities.LogOutAndReload();
        run.Hand.Wait(3f);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>The battle scene is open but still loading what it may need.</summary>
    [Fact]
    public void Logging_out_while_a_battle_loads_leads_to_the_title()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, BattleRun.MakeParty());
        run.Hand.Wait(0.1f);
        GameUtilities.LogOutAndReload();
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Equal("", string.Join('\n', run.Errors));
    }

    /// <summary>Otherwise the next run would not send the requests that this one has left unsent.</summary>
    [Fact]
    public void Every_outbox_kind_is_listed_in_the_table_of_data() => Assert.Equal(
        AllContent.GameTypes.SelectMany(static code => code.GetTypes())
            .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(OutboxKind)))
            .ToHashSet(),
        DataLifecycles.Table.Select(static lifecycle => lifecycle.Calls?.GetType()).OfType<Type>().ToHashSet());

    private static string Shorten(string text) => text.Length > 200 ? text[..200] + "..." : text;

    private sealed class PlayerDataObserver : Component
    {
        public bool HadPlayerData { get; private set; } = true;

        protected override void OnCreated() => StartRoutine(CheckEveryFrame());

        protected override void OnDestroyed() => HadPlayerData &= CommonInventoryData.pIsReady;

        private IEnumerator CheckEveryFrame()
        {
            while (true)
            {
                yield return Wait.EndOfFrame;
                HadPlayerData &= CommonInventoryData.pIsReady;
            }
        }
    }
}
