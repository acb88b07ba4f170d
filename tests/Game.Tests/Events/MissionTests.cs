/*
 * Checks the daily missions and the reward boxes around them, from a single DailyMissionTask up to
 * a RewardManager in a running TestWorld. The tests of the manager go through Begin, which
 * prepares ranks, tuning and saved text before it creates the manager, because the manager works
 * from that state. They then claim, swap or report, move timers by negative amounts instead of
 * waiting, and advance the runtime so that the manager reacts. Saved missions travel as JSON under
 * the key "activedailymissions".
 */
using System.Text.Json;
using Brindlemoor.Ads;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Game.Tests.Data;
using Veltrix.Achievement;

namespace Game.Tests.Events;

public class MissionTests
{
    /// <summary>
    /// As the attribute of a FEED_FOOD mission, this asks for each item in _EnergyFeedData; the
    /// test that uses it sets up two.
    /// </summary>
    private const string TWO_KINDS_OF_FOOD = "EVERY";

    /// <summary>
    /// Letter counts and combo counts must match exactly (HOUSES has six letters, not 5), while
    /// vowels and consonants are minimums: AUDIO has four vowels and passes for 3. Names match in
    /// any case, ANY still needs a non-empty report, and an undefined task type returns false
    /// instead of throwing.
    /// </summary>
    [Theory]
    [InlineData(TaskSubType.DEFEAT, "fire", "FIRE", true)]
    [InlineData(TaskSubType.DEFEAT, "fire", "COMMON", false)]
    [InlineData(TaskSubType.COLLECTION, "ANY", "RARE", true)]
    [InlineData(TaskSubType.COLLECTION, "ANY", "", false)]
    [InlineData(TaskSubType.MAKE_LETTER_COUNT, "5", "HOUSE", true)]
    [InlineData(TaskSubType.MAKE_LETTER_COUNT, "5", "HOUSES", false)]
    [InlineData(TaskSubType.MAKE_WORDS_WITH_LETTER, "S", "HOUSE", true)]
    [InlineData(TaskSubType.MAKE_WORDS_WITH_LETTER, "X", "HOUSE", false)]
    [InlineData(TaskSubType.MAKE_COMBO_WORDS, "2", "2", true)]
    [InlineData(TaskSubType.MAKE_COMBO_WORDS, "2", "3", false)]
    [InlineData(TaskSubType.MAKE_WORDS_WITH_VOWELS, "3", "AUDIO", true)]
    [InlineData(TaskSubType.MAKE_WORDS_WITH_VOWELS, "3", "TREE", false)]
    [InlineData(TaskSubType.MAKE_WORDS_WITH_CONSONANTS, "3", "STRAY", true)]
    [InlineData(TaskSubType.MAKE_WORDS_WITH_CONSONANTS, "3", "AUDIO", false)]
    [InlineData(TaskSubType.DEFEAT_MONSTER, "", "", true)]
    [InlineData(TaskSubType.ABILITY_STUNNER, "", "", false)]
    [InlineData((TaskSubType)99, "", "", false)]
    public void A_mission_counts_only_what_its_attribute_describes(TaskSubType task, string attribute, string reported, bool isCounted) =>
        Assert.Equal(isCounted, Mission(task, attribute).UpdateCount(1, reported));

    [Fact]
    public void A_food_mission_counts_when_every_kind_was_tried_also_after_a_restart()
    {
        using var world = new TestWorld();
        world.Tuning._EnergyFeedData = [new EnergyData { _ItemID = 7 }, new EnergyData { _ItemID = 8 }];
        DailyMissionTask mission = Mission(TaskSubType.FEED_FOOD, TWO_KINDS_OF_FOOD);
        Assert.False(mission.UpdateCount(1, "7"));
        // Feeding the same item again must not stand in for the second kind.
        Assert.False(mission.UpdateCount(1, "7"));
        DailyMissionTask saved = JsonSerializer.Deserialize<DailyMissionTask>(JsonSerializer.Serialize(mission))!;
        // The saved JSON has no _TaskData, so the row is attached again by hand. The item 7 that
        // was already tried has to come from the JSON itself, or the report of 8 could not
        // complete the mission.
        saved._TaskData = mission._TaskData;
        Assert.True(saved.UpdateCount(1, "8"));
    }

    [Fact]
    public void Every_mission_type_is_dealt_before_one_repeats()
    {
        DailyRewardsStatsImportData[] rows = [.. Enum.GetValues<TaskType>().Take(4).Select(static taskType => Row(taskType, taskType.ToString()))];
        var set = new ActiveDailyMissionTasks();
        // The delegate receives the number of choices and returns an index. Taking the last one
        // makes the draw repeatable.
        var selector = new MissionSelector(rows, set, static choices => choices - 1);
        // The selector was given this set, so the result is stored in it before the next call;
        // that call then has to avoid the three active missions.
        set._ActiveMissions = selector.ChooseMissions(3);
        Assert.Equal(3, set._ActiveMissions.Select(static mission => mission._TaskData!._TaskType).Distinct().Count());
        DailyMissionTask fourth = Assert.Single(selector.ChooseMissions(1));
        Assert.DoesNotContain(set._ActiveMissions, mission => mission._TaskCode == fourth._TaskCode);
        // Without rows the selector returns an empty list, even though three missions are
        // requested.
        Assert.Empty(new MissionSelector([], set, static _ => 0).ChooseMissions(3));

        // The last family completes the round, and must not be dealt again as the first of the next round.
        set = new ActiveDailyMissionTasks { TaskCodePool = [.. rows[..3].Select(static row => row._TaskCode)] };
        // Three of the four codes are already in the pool, so only the fourth row is still due.
        // The request for two therefore yields one mission rather than the same one twice.
        Assert.Single(new MissionSelector(rows, set, static choices => choices - 1).ChooseMissions(2));
    }

    /// <summary>
    /// The comparison is exact, so renaming, reordering or adding a serialized member fails here.
    /// Players' stored missions are read back by these names.
    /// </summary>
    [Fact]
    public void The_format_of_saved_missions_does_not_change() => Assert.Equal(
        """{"_ActiveMissions":[{"_TaskCode":"A","_Attributes":null,"_DailyTaskRefreshTimer":"""
        + """null,"mDailyTaskCooldownTimer":"1970-01-01T00:00:00Z","pClaimed":false,"pIsOnCooldown":false}],"TaskCodePool":["A"]}""",
        JsonSerializer.Serialize(new ActiveDailyMissionTasks { _ActiveMissions = [new DailyMissionTask { _TaskCode = "A" }], TaskCodePool = ["A"] }));

    [Fact]
    public void Saved_missions_are_loaded_and_invalid_ones_replaced()
    {
        using var world = new TestWorld();
        // WORDS matches a row and keeps its place. The code "gone" has no row and the third entry
        // is null, so both are filled with new missions up to the configured three.
        RewardManager rewards = Begin(world, """{"_ActiveMissions":[{"_TaskCode":"WORDS"},{"_TaskCode":"gone"},null],"TaskCodePool":["WORDS"]}""");
        Assert.Equal("WORDS", rewards.pActiveMissions!._ActiveMissions[0]._TaskCode);
        Assert.Equal(3, rewards.pActiveMissions._ActiveMissions.Count);
    }

    /// <summary>
    /// Covers text that fails to parse and text that parses but leaves both lists null.
    /// </summary>
    [Theory]
    [InlineData("{broken")]
    [InlineData("""{"_ActiveMissions":null,"TaskCodePool":null}""")]
    public void After_an_unreadable_set_the_player_gets_a_new_one(string saved)
    {
        using var world = new TestWorld();
        Assert.Equal(3, Begin(world, saved).pActiveMissions!._ActiveMissions.Count);
    }

    [Fact]
    public void A_claimed_mission_is_replaced_after_its_cooldown()
    {
        using var world = new TestWorld();
        RewardManager rewards = Begin(world, "");
        DailyMissionTask mission = rewards.pActiveMissions!._ActiveMissions[1];
        rewards.OnMissionRedeemed(mission);
        Assert.True(mission.pIsOnCooldown);
        // The claim has to reach the stored text at once, before any frame runs; otherwise leaving
        // the game here would bring the mission back unclaimed.
        Assert.Contains("\"pIsOnCooldown\":true", GamePairData.pPairData!.GetStringValue("activedailymissions", ""), StringComparison.Ordinal);
        // Moves the end of the cooldown into the past. The mission is exchanged only when the
        // runtime advances afterwards.
        rewards.UpdateDailyTaskTimer(-43200);
        world.Runtime.Advance(0.1f);
        Assert.DoesNotContain(mission, rewards.pActiveMissions._ActiveMissions);
    }

    /// <summary>Every scene loads the missions again.</summary>
    [Fact]
    public void A_mission_that_replaces_another_is_saved_at_once()
    {
        using var world = new TestWorld();
        // WORDS is on cooldown but has no saved timer, so the timer keeps its default of 1970 and
        // the cooldown is already over at loading.
        RewardManager rewards = Begin(
            world, """{"_ActiveMissions":[{"_TaskCode":"WORDS","pIsOnCooldown":true},{"_TaskCode":"ENERGY"},{"_TaskCode":"COLLECTION"}]}""");
        string next = rewards.pActiveMissions!._ActiveMissions[0]._TaskCode!;
        Assert.NotEqual("WORDS", next);
        // Read from storage, not from the manager: if the replacement existed only in memory, the
        // next scene would load WORDS again and could draw a different mission.
        Assert.Equal(next, MissionRows.Read("activedailymissions")!._ActiveMissions[0]._TaskCode);
    }

    [Fact]
    public void A_swap_brings_another_mission_and_then_pauses()
    {
        using var world = new TestWorld();
        RewardManager rewards = Begin(world, "");
        // A copy, so the comparisons below hold even if a swap edits the list in place.
        DailyMissionTask[] before = [.. rewards.pActiveMissions!._ActiveMissions];
        rewards.OnSwapDailyTask(before[0]);
        Assert.DoesNotContain(before[0], rewards.pActiveMissions._ActiveMissions);
        // False is the value right after a swap, while a further swap is refused: the next call
        // leaves before[1] in the list.
        Assert.False(RewardManager.IsSwapTaskOnCooldown());
        rewards.OnSwapDailyTask(before[1]);
        Assert.Contains(before[1], rewards.pActiveMissions._ActiveMissions);
    }

    [Fact]
    public void Claimed_missions_are_replaced_even_if_one_is_never_done()
    {
        // Each task type takes a turn as the mission that is never done. It stays in one of the
        // three slots while the other two are claimed for 40 rounds, 80 replacements in all, so
        // the pool must keep supplying missions although one never leaves.
        foreach (TaskType undone in Enum.GetValues<TaskType>())
        {
            // A new world for each type keeps the saved missions and the pool of the previous
            // round out of this one.
            using var world = new TestWorld();
            RewardManager rewards = Begin(world, $$"""{"_ActiveMissions":[{"_TaskCode":"{{undone}}"}],"TaskCodePool":["{{undone}}"]}""");
            for (int day = 0; day < 40; day++)
            {
                // The array is a snapshot, so it still names the claimed missions after the
                // manager has replaced them.
                DailyMissionTask[] others = [.. rewards.pActiveMissions!._ActiveMissions.Where(mission => mission._TaskCode != undone.ToString())];
                Assert.True(others.Length == 2, $"{undone} on day {day}: {others.Length} others");
                Array.ForEach(others, rewards.OnMissionRedeemed);
                rewards.UpdateDailyTaskTimer(-43200);
                world.Runtime.Advance(0.1f);
                world.Runtime.Advance(0.1f);
                Assert.Empty(others.Intersect(rewards.pActiveMissions._ActiveMissions));
            }
            // The mission that the player never does can still be swapped.
            rewards.OnSwapDailyTask(rewards.pActiveMissions!._ActiveMissions.Find(mission => mission._TaskCode == undone.ToString())!);
            Assert.Equal(3, rewards.pActiveMissions._ActiveMissions.Count);
        }
    }

    /// <summary>The fighters that have won a battle are reported one by one until one counts; none may count twice.</summary>
    [Fact]
    public void A_report_counts_for_a_mission_or_for_the_daily_challenge()
    {
        using var world = new TestWorld();
        RewardManager rewards = Begin(world, "");
        rewards.pActiveMissions = new ActiveDailyMissionTasks { _ActiveMissions = [Mission(TaskSubType.USE_WUMBLES, "COMMON")] };
        CrossOverEventManager challenges = new SceneObject("Week").Add<CrossOverEventManager>();
        challenges.pActiveMissions = new ActiveDailyMissionTasks { _ActiveMissions = [Mission(TaskSubType.USE_WUMBLES, "RARE")] };
        // A challenge has to be active to count a report, unlike the daily mission above, which is
        // left at its default.
        challenges.pActiveMissions._ActiveMissions[0].pTaskActive = true;
        // COMMON fits the daily mission, RARE fits only the challenge and EPIC fits neither. The
        // result tells the caller whether to go on to the next fighter.
        Assert.Equal(
            [true, true, false],
            Array.ConvertAll(["COMMON", "RARE", "EPIC"], rarity => rewards.UpdateMissionTask(TaskSubType.USE_WUMBLES, 1, rarity)));
    }

    [Fact]
    public void The_chest_opens_step_by_step_and_then_starts_again()
    {
        using var world = new TestWorld();
        // The unlock timer is in seconds and the update methods below take minutes: 3600 seconds
        // are the 60 minutes passed to UpdateCoolDownTime, and 86400 seconds are 24 * 60 minutes.
        world.Tuning._DailyRewardLootBoxDetails = [new() { _Id = 1 }, new() { _Id = 2, _RewarUnlockTimer = 3600 }];
        world.Tuning._DailyRewardLootBoxRefreshTime = 86400;
        RewardManager rewards = Begin(world, "");
        List<int> ready = [];
        rewards.OnDailyRewardReady += ready.Add;
        Assert.False(rewards.pIsOnCooldown);

        rewards.OnDailyRewardRedeemedIndex(0);
        // Between two steps only the reward's own cooldown runs. After the last step the index is
        // 2, one past the end, and the daily cooldown runs instead.
        Assert.Equal(
            (1, true, true, false),
            (RewardManager.GetDailyRewardIndex(), rewards.pIsOnCooldown, rewards.IsRewardOnCooldown(), rewards.IsDailyRewardOnCooldown()));
        rewards.UpdateCoolDownTime(-60);
        rewards.OnDailyRewardRedeemedIndex(1);
        Assert.Equal(
            (2, true, false, true),
            (RewardManager.GetDailyRewardIndex(), rewards.pIsOnCooldown, rewards.IsRewardOnCooldown(), rewards.IsDailyRewardOnCooldown()));
        rewards.UpdateDailRefreshTime(-24 * 60);
        world.Runtime.Advance(1f);
        Assert.Equal((0, false), (RewardManager.GetDailyRewardIndex(), rewards.pIsOnCooldown));
        // The event fires once, with index 0, when the refresh time has passed and the runtime
        // advances. The second step was claimed before a frame ran.
        Assert.Equal([0], ready);
    }

    [Fact]
    public void The_player_is_reminded_of_the_next_step_but_not_while_all_are_done()
    {
        using var world = new TestWorld();
        world.Template._DailyRewardNotification = new() { _ID = "Chest", _NotificationTime = 45 };
        world.Tuning._DailyRewardLootBoxDetails = [new() { _Id = 1 }, new() { _Id = 2, _RewarUnlockTimer = 3600 }];
        world.Tuning._DailyRewardLootBoxRefreshTime = 86400;
        RewardManager rewards = Begin(world, "");
        Assert.Equal(45, GetReminderMinutes());
        rewards.OnDailyRewardRedeemedIndex(0);
        Assert.Equal(60, GetReminderMinutes());
        rewards.UpdateCoolDownTime(-60);
        rewards.OnDailyRewardRedeemedIndex(1);
        // An earlier pause has already scheduled a reminder for the second step, so pausing now
        // must also leave no old one behind.
        Assert.Null(GetReminderMinutes());

        double? GetReminderMinutes()
        {
            // Reminders are set when the game is paused, so each reading pauses it first. Rounding
            // absorbs the fraction of a minute that has passed since the cooldown began.
            world.Runtime.NotifyPaused(true);
            return NotificationData.IsNotificationAvailable("Chest")
                ? Math.Round((NotificationData.GetNotificationTime("Chest") - world.Runtime.Options.TimeProvider.GetLocalNow().DateTime).TotalMinutes)
                : null;
        }
    }

    [Fact]
    public void The_points_of_the_large_box_never_exceed_its_maximum()
    {
        using var world = new TestWorld();
        world.Tuning._RewardsLootBoxDetails = [new() { _MaxAchievementPoints = 100 }];
        RewardManager rewards = Begin(world, "");
        rewards.UpdateParentLootBoxPoints(90);
        Assert.Equal((0, 1), (RewardManager.IsParentLootBoxFull() ? 1 : 0, rewards.GetClaimableRewardsCount()));
        rewards.UpdateParentLootBoxPoints(25);
        // 90 and 25 would make 115, which is cut to the maximum of 100. Reaching it makes the box
        // claimable, so the count rises from 1 to 2.
        Assert.Equal((0, 100), RewardManager.GetParentLootBoxDetails());
        Assert.Equal(2, rewards.GetClaimableRewardsCount());
    }

    /// <summary>
    /// Starts a RewardManager with three mission slots and one row per task type, whose code is the
    /// name of the type. Pass an empty string for a player without saved missions.
    /// </summary>
    private static RewardManager Begin(TestWorld world, string saved)
    {
        // Read for its side effect: it sets up the player data, including the pPairData that is
        // written below.
        _ = world.Data;
        UserRankData.InitRanks();
        UserRankData.InitRankAttributeData();
        UserRankData.Init([new UserAchievementInfo { PointTypeID = 1, RankID = 1, AchievementPointTotal = 0 }]);
        world.Tuning._BaseActiveMissionsCount = 3;
        world.Tuning._DailyRewardStatsData = new DailyRewardsStatsImport
        {
            dataArray = [.. Enum.GetValues<TaskType>().Select(static taskType => Row(taskType, taskType.ToString()))],
        };
        // Has to be stored before the manager exists, because the manager loads its missions when
        // it starts.
        if (saved.Length > 0)
        {
            GamePairData.pPairData!.SetValue("activedailymissions", saved);
        }
        new SceneObject("AppNotifier").Add<AppNotifier>();
        RewardManager rewards = new SceneObject("Rewards").Add<RewardManager>();
        // The manager gets its missions while frames run, so callers must not use it before these
        // two.
        world.Runtime.Advance(0.1f);
        world.Runtime.Advance(0.1f);
        return rewards;
    }

    private static DailyMissionTask Mission(TaskSubType task, string attribute) =>
        new(new DailyRewardsStatsImportData { _TaskSubType = task, _Attribute = attribute });

    private static DailyRewardsStatsImportData Row(TaskType taskType, string code) => new() { _TaskType = taskType, _TaskCode = code, _Status = true };
}
