/*
 * Checks the titan event: the timetable in TitanRotation, the reward ladder and saved progress in
 * BossBattleManager, the tokens in SoloTitanTokenManager, and the choice of heroes to display.
 * Tests that need the managers use TitanStage, which puts event tables into the tuning, creates
 * both managers and runs a frame. Its Restart replaces the managers but keeps the stored player
 * data, which shows what survives between sessions. A test must call SetupNewSoloTitanEvent before
 * it counts kills or spends tokens.
 */
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Game.Tests.Data;

namespace Game.Tests.Events;

public class TitanTests
{
    private static readonly DateTime Begin = new(2026, 1, 5);

    /// <summary>Three titans take turns of two hours each, which begin with a pause of a quarter of an hour.</summary>
    [Theory]
    [InlineData(-1, null, 75)]
    [InlineData(10, null, 5)]
    [InlineData(70, 0, -55)]
    [InlineData(125, null, 10)]
    [InlineData(450, 0, -75)]
    [InlineData(365 * 24 * 60 * 5 + 20, 0, -5)]
    public void Titans_take_turns_with_a_pause_before_each(int minutes, int? titan, int minutesToStart)
    {
        // Turns last 120 minutes including the 15 of pause. Minute 450 is in turn 3, which wraps
        // to titan 0 and started at minute 375, 75 minutes ago.
        var rotation = new TitanRotation(Begin, 2, 15, 3);
        DateTime now = Begin.AddMinutes(minutes);
        Assert.Equal(titan, rotation.GetTurn(now)?.Titan);
        // Before the event, the next start is the end of the first pause: one minute to Begin plus
        // 15 makes 16.
        Assert.Equal(minutes < 0 ? 16 : minutesToStart, (rotation.GetStart(now) - now).TotalMinutes);
    }

    [Fact]
    public void Without_titans_or_a_start_date_there_is_no_turn()
    {
        // No titans must give no turn instead of a division by zero, and a date that cannot be
        // read must not throw.
        Assert.Null(new TitanRotation(Begin, 2, 15, 0).GetTurn(Begin.AddDays(1)));
        Assert.Null(new TitanRotation(BossEvent.ReadDate("soon"), 2, 15, 3).GetTurn(Begin));
    }

    [Theory]
    [InlineData(0, -1, 0, 2, false)]
    [InlineData(2, 0, 1, 3, false)]
    [InlineData(4, 0, 1, 1, false)]
    [InlineData(10, 2, 2, 0, true)]
    [InlineData(12, 2, 2, -2, true)]
    public void The_ladder_counts_the_kills_of_each_rung(int kills, int reachedTier, int nextTier, int missingKills, bool isFull)
    {
        using var stage = new TitanStage();
        stage.Events.SetupNewSoloTitanEvent();
        stage.Events.SetBossBattleKillCount(kills);
        // The rungs need 2, 3 and 5 kills, so they are reached at 2, 5 and 10 in total. Four kills
        // leave rung 0 reached and one missing for rung 1. At the top the next index stays at 2,
        // and further kills make the missing number negative.
        Assert.Equal(
            (reachedTier, nextTier, missingKills, 10, isFull),
            (
                stage.Events.GetEventClaimTierIndex(),
                stage.Events.GetEventNextTierReachedIndex(),
                stage.Events.GetKillsRequiredForNextTier(nextTier),
                stage.Events.GetEventTotalKills(),
                stage.Events.IsMaxKillsReached()));
        // The achievement is that of the highest KillCount already reached, so 2 and 4 kills both
        // report 11. Without a kill the result is -1.
        Assert.Equal(kills < 1 ? -1 : kills < 5 ? 11 : kills < 10 ? 15 : 110, stage.Events.GetEventAchievementID(kills));
    }

    [Fact]
    public void A_player_joins_once_and_keeps_the_kills_after_a_restart()
    {
        using var stage = new TitanStage();
        Assert.True(stage.Events.ShouldTriggerNewEvent());
        stage.Events.SetupNewSoloTitanEvent();
        stage.Events.UpdateBossBattleKillCounts();
        Assert.False(stage.Events.ShouldTriggerNewEvent());
        // Joining grants the three tokens of _MinimumTokensAtEventStart.
        Assert.Equal(3, stage.Tokens.pSoloTitanTokens);
        Assert.True(stage.Tokens.RemoveToken(2));
        // One token is left, so the request for two is refused as a whole; the check after the
        // restart still finds that one.
        Assert.False(stage.Tokens.RemoveToken(2));

        stage.Restart();
        Assert.Equal((1, 1), (stage.Events.pBossEventProgress.KillCount, stage.Tokens.pSoloTitanTokens));
        stage.Tokens.AddToken(6, inClamp: false, inSave: true);
        // Without the clamp, 1 + 6 gives 7 tokens, above the cap of 5, and the cap itself does not
        // change.
        Assert.Equal((7, 5), (stage.Tokens.pSoloTitanTokens, stage.Tokens.pMaxSoloTitanTokens));
    }

    [Fact]
    public void Unreadable_progress_is_reset()
    {
        using var stage = new TitanStage();
        GamePairData.pPairData!.SetValue(BossBattleManager.SOLO_TITAN, "{broken");
        // The first managers have already loaded valid data, so only new ones will read the broken
        // text.
        stage.Restart();
        Assert.Equal((0, -1), (stage.Events.pBossEventProgress.KillCount, stage.Events.pBossEventProgress.EventID));
    }

    [Fact]
    public void Without_readable_tables_there_are_no_titans_and_no_errors()
    {
        // The first map has a valid date but no titans, the second a titan but no valid date.
        // Either lack alone must switch the event off.
        EventMap[] invalidMaps = [new() { _EventStartDate = "01-01-2020 00:00" }, new() { _EventStartDate = "soon", _BossDataList = [new BossData()] }];
        foreach (EventData? tables in (EventData?[])[null, new EventData(), .. invalidMaps.Select(static map => new EventData { _EventList = [map] })])
        {
            using var stage = new TitanStage(tables);
            Assert.False(stage.Events.pHasTitans);
            Assert.False(stage.Events.ShouldTriggerNewEvent());
            Assert.Null(stage.Events.GetBossBattleCharacterData());
            Assert.Equal(0, stage.Tokens.pSoloTitanTokens);
        }
    }

    /// <summary>The reward ladder has a common, two epic, a legendary and five rare heroes.</summary>
    [Theory]
    [InlineData(4, "LEGENDARY, EPIC, EPIC, RARE")]
    [InlineData(2, "LEGENDARY, EPIC, EPIC")]
    [InlineData(20, "LEGENDARY, EPIC, EPIC, RARE, RARE, RARE, RARE, RARE")]
    public void The_rarest_heroes_are_shown(int count, string expected)
    {
        // The three cases show that the legendary and both epic heroes stay even when only 2 are
        // requested. Rare heroes fill the list up to the count, and the common one is left out
        // even when 20 are requested.
        RarityType[] ladder =
        [
            RarityType.COMMON,
            RarityType.EPIC,
            RarityType.RARE,
            RarityType.RARE,
            RarityType.LEGENDARY,
            RarityType.RARE,
            RarityType.EPIC,
            RarityType.RARE,
            RarityType.RARE,
        ];
        Assert.Equal(expected, string.Join(", ", LadderHeroes.Choose(ladder, static rarity => rarity, count)));
    }

    private sealed class TitanStage : IDisposable
    {
        private readonly TestWorld world = new();

        public TitanStage()
            : this(CreateTables())
        {
        }

        /// <summary>
        /// Null stands for a game without event tables. The tables must be in the tuning before
        /// Restart creates the managers that use them.
        /// </summary>
        public TitanStage(EventData? tables)
        {
            _ = world.Data;
            world.Tuning._EventData = tables;
            Restart();
        }

        public BossBattleManager Events { get; private set; } = null!;

        public SoloTitanTokenManager Tokens { get; private set; } = null!;

        public void Restart()
        {
            // On the first call, from the constructor, there is nothing to destroy yet.
            if (Events != null)
            {
                EngineObject.Destroy(Events.Owner);
                EngineObject.Destroy(Tokens.Owner);
                // Lets a frame pass before the replacements are created, so that old and new
                // managers do not run in the same one.
                world.Runtime.Advance(0.1f);
            }
            Events = new SceneObject("Titans").Add<BossBattleManager>();
            Tokens = new SceneObject("Tokens").Add<SoloTitanTokenManager>();
            world.Runtime.Advance(0.1f);
        }

        public void Dispose() => world.Dispose();

        /// <summary>
        /// One titan, no pause and a start in the past mean that a turn is running whenever the
        /// tests are executed.
        /// </summary>
        private static EventData CreateTables() => new()
        {
            _EventList =
            [
                new EventMap
                {
                    _EventStartDate = "01-01-2020 00:00", _EventGapDuration = 0, _EventDuration = 2, _MinimumTokensAtEventStart = 3, _TokensCap = 5,
                    _TokenReplenishTime = 600, _PlayTokensCost = 1,
                    _BossDataList =
                    [
                        new BossData
                        {
                            _RewardLadder = [new() { _KillRequired = 2 }, new() { _KillRequired = 3 }, new() { _KillRequired = 5 }],
                            _EventAchievements =
                            [
                                new() { KillCount = 1, AchievementID = 11 },
                                new() { KillCount = 5, AchievementID = 15 },
                                new() { KillCount = 10, AchievementID = 110 },
                            ],
                        },
                    ],
                },
            ],
        };
    }
}
