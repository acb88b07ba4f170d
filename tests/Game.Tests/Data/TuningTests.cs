/*
 * Checks what the DataManager and the character classes derive from the design tables: party size,
 * levels, stats, abilities, conditions and reminders. Each test writes just the tables it needs
 * into the Tuning object of a fresh TestWorld, then calls the lookup and compares the result. The
 * tables refer to each other by ID, so a character's ability leads to effect rows, and these lead
 * to conditions. Log level and user ranks are static, and Dispose puts them back before the world
 * goes.
 */
using Brindlemoor.Ads;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

public sealed class TuningTests : IDisposable
{
    private readonly TestWorld world = new();

    private DataManager Data => world.Tuning;

    public void Dispose()
    {
        VlxDebug._Level = 0;
        UserRankData.InitRanks();
        world.Dispose();
    }

    /// <summary>
    /// The base is 15, and rank 3 adds 2 for the row of level 2. At rank 4 the row of level 4 does
    /// not count yet, because it stands behind the row of level 6, which is not reached. From rank
    /// 6 on all three rows count: 15 + 2 + 3 + 10 = 30.
    /// </summary>
    [Theory]
    [InlineData(1, 15, 1)]
    [InlineData(3, 17, 1)]
    [InlineData(4, 17, 2)]
    [InlineData(5, 17, 2)]
    [InlineData(6, 30, 2)]
    [InlineData(100, 30, 5)]
    public void Higher_ranks_have_larger_parties_and_more_missions(int rank, int partySize, int missions)
    {
        // The rank is set by the number of rows: none of them asks for any points, so the player
        // holds the highest.
        var ranks = new ArrayOfUserRank { UserRank = [.. Enumerable.Range(0, rank).Select(static _ => new UserRank { PointTypeID = UserRankType.UserRank })] };
        UserRankData.WsGetEventHandler("GetAllRanks", ServiceEvent.COMPLETE, 1f, ranks, null);
        Data._PlayerRewards =
        [
            new() { _Level = 2, _PartySizeIncrease = 2 },
            new() { _Level = 6, _PartySizeIncrease = 3 },
            new() { _Level = 4, _PartySizeIncrease = 10 },
        ];
        Assert.Equal(partySize, Data.GetMaxPartySize());
        Assert.Equal(missions, Data.GetMaxMissionsCount());
    }

    [Fact]
    public void The_level_is_calculated_from_the_experience()
    {
        // The -1 stands in the row of the last level, 4, and is returned as it is by GetMaxXP.
        Data._LevelXPData = new LevelXPImport { dataArray = [.. new[] { 100, 250, 450, -1 }.Select(xp => new LevelXPImportData { _Star1XP = xp })] };
        // 1000 points exceed what the table asks for and give the last level, 4. So does the star
        // value 7, even without experience.
        Assert.Equal([2, 4, 4], [Data.GetLevelByXP(300, StarLevel.STAR_1), Data.GetLevelByXP(1000, StarLevel.STAR_1), Data.GetLevelByXP(0, (StarLevel)7)]);
        // GetMaxXP counts levels from 1, so level 3 reads the third row, 450. Levels outside the
        // table, such as 5, 0 and -1, give 0 instead of failing, and so does the star value 0
        // below.
        Assert.Equal([450, -1, 0, 0, 0], new[] { 3, 4, 5, 0, -1 }.Select(level => Data.GetMaxXP(level, StarLevel.STAR_1)));
        Assert.Equal(0, Data.GetMaxXP(2, 0));
    }

    [Fact]
    public void Levels_and_stars_make_a_character_stronger()
    {
        // The level counts on through the stars: 20 and 30 levels of the first two and 9 more
        // steps up to level 10 make 59 steps of 5, or 295. With the base of 100 and the star
        // bonuses of 10 and 15 this gives 420.
        Assert.Equal(420f, CharacterStats.GetStatValue(StatType.ATTACK, 1, 10, StarLevel.STAR_3));
        (Data._AttackStatMultiplier, Data._HealthStatMultiplier, Data._ArmorStatMultiplier) = (1f, 0.2f, 2f);
        Data._CharacterStatData!.dataArray[0]._Armour = 25f;
        Data._CharacterStatData.dataArray[0]._Attack = 120f;
        Assert.Equal(320, CharacterData.GetDataForCharacterIndex(1, 1, StarLevel.STAR_1, 1)!.GetTotalPower());
        // An index without a row yields null, so callers have to check for it.
        Assert.Null(CharacterData.GetDataForCharacterIndex(99, 1, StarLevel.STAR_1, 1));
    }

    [Fact]
    public void A_stat_keeps_within_its_limits_and_rounds_to_even()
    {
        // As multipliers, the limits of 0.5 and 2 allow 5 to 20 for the base of 10.
        var stat = new Stat(10f, new StatConfig { _LimiterType = StatConfig.LimiterType.MULTIPLIER, _Limits = new MinMax(0.5f, 2f), _UseRoundedValues = true });
        // 12.5 lies halfway between two whole numbers and goes to the even one, 12.
        stat.pCurrentValue = 12.5f;
        Assert.Equal(12f, stat.pCurrentValue);
        stat.pCurrentValue = 1f;
        Assert.Equal(5f, stat.pCurrentValue);
        // The bonus leaves the current value as it is, but counts towards the limits at the next
        // assignment: 2 * (10 + 10) = 40.
        stat.pItemBonus = 10f;
        Assert.Equal(5f, stat.pCurrentValue);
        stat.pCurrentValue = 100f;
        Assert.Equal(40f, stat.pCurrentValue);
    }

    /// <summary>Only changes from the battle are shown in brackets, not what the design data gives to every fighter.</summary>
    [Fact]
    public void A_stat_is_shown_with_what_a_battle_has_changed()
    {
        // The fighter's row sets no regeneration, so the lower limit of 40 provides it. The upper
        // limit of 0 does not cap the value, or the 5 added later would not show.
        Data._StatsConfig = [new StatConfig { _type = StatType.REGEN, _Limits = new MinMax(40f, 0f) }];
        CharacterStats stats = CharacterData.GetDataForCharacterIndex(1, 1, StarLevel.STAR_1, 1)!.pStats;
        CDPStatWidget row = SceneObject.NewElement("Row").Add<CDPStatWidget>();
        row._Background = SceneObject.NewElement("Sign").Add<ImageElement>();
        row._ValueText = SceneObject.NewElement("Value").Add<TextElement>();
        row.Setup(StatType.REGEN, stats);
        Assert.Equal("40", row._ValueText.Text);
        stats._Regen.pCurrentValue += 5f;
        row.Setup(StatType.REGEN, stats);
        Assert.Equal("40<color=green>(5)</color>", row._ValueText.Text);
    }

    [Theory]
    [InlineData(TargetType.ENEMY_AOE, false, TickPhase.END)]
    [InlineData(TargetType.FRIENDLY, false, TickPhase.START)]
    [InlineData(TargetType.ENEMY, true, TickPhase.START)]
    public void An_ability_has_the_effects_of_its_row(TargetType target, bool isTicking, TickPhase phase)
    {
        // The first effect names condition 3 and effect 7, the second is left out, and the third
        // has just one of its two numbers. Only the first can become an effect.
        Data._AbilityImportData = new AbilityImport { dataArray = [new() { _ID = 9, _StatusEffect1 = [3, 7], _StatusEffect3 = [5] }] };
        // The phase follows from this row: a ticking effect works at the start of a turn even on
        // an enemy, while without ticking the target decides, END for ENEMY_AOE and START for
        // FRIENDLY.
        Data._StatStatusEffectsImport = new StatStatusEffectsImport
        {
            dataArray = [new() { _ConditionID = 3, _EffectID = 7, _TargetType = target, _IsTick = isTicking, _Duration = 2, _HitChance = 80f }],
        };
        // Priority and affected stat come from the condition, whereas duration and hit chance come
        // from the effect row.
        Data._StatusConditionsDataConfig = new StatusConditionsDataConfig { _StatConditions = [new() { _Id = 3, _Priority = 4, _Stat = StatType.ARMOR }] };
        Data._CharacterStatData!.dataArray[0]._AbilityKey = 9;
        var fighter = new Fighter(
            new Battle(new BattleSettings { CreateEffects = static (_, _) => [] }, new FixedRandom()),
            CharacterData.GetDataForCharacterIndex(1, 1, StarLevel.STAR_1, 1)!,
            Team.PLAYER);

        List<string> log = [];
        // The level is raised so that the message about the incomplete effect reaches the log.
        VlxDebug._Level = 100;
        EngineLog.EntryWritten += entry => log.Add(entry.Text);
        var effect = (StatEffect)Assert.Single(Data.GetCharacterStatusEffects(fighter, fighter.Data.pAbilityData[0])!);
        // An ability may have fewer than three effects, but an incomplete effect is an error.
        Assert.Contains("_StatusEffect3", Assert.Single(log), StringComparison.Ordinal);
        Assert.Equal(isTicking, effect is OverTimeEffect);
        Assert.Equal(
            (phase, 4, 2, 80f, StatType.ARMOR), (effect.pTickPhase, effect.pPriority, effect.pDuration, effect.pHitChance, effect.pStatChanger.pAffectedStat));
    }

    /// <summary>A new kind of condition must define its effect on a fighter.</summary>
    [Fact]
    public void Every_kind_of_condition_has_an_effect()
    {
        var conditions = new StatusConditionsDataConfig();
        Data._StatusConditionsDataConfig = conditions;
        // Reflection finds the subclasses, so a new kind of condition is tested without a change
        // here. Its position in this array serves as its ID, both in the effect rows and in the
        // conditions below.
        Type[] kinds = [.. typeof(StatusConditionData).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(StatusConditionData)))];
        Data._StatStatusEffectsImport = new StatStatusEffectsImport
        {
            dataArray = [.. kinds.Select(static (_, id) => new StatStatusEffectsImportData { _ConditionID = id, _EffectID = 1 })],
        };
        Assert.All(kinds, (kind, id) =>
        {
            Array list = Array.CreateInstance(kind, 1);
            var condition = (StatusConditionData)Activator.CreateInstance(kind)!;
            condition._Id = id;
            list.SetValue(condition, 0);
            // The config must have exactly one field whose type is an array of this kind; a kind
            // without such a field fails here. The field receives the array with the one
            // condition, where GetStatusEffect then has to find it.
            Assert.Single(typeof(StatusConditionsDataConfig).GetFields(), field => field.FieldType == list.GetType()).SetValue(conditions, list);
            Assert.NotNull(Data.GetStatusEffect(id, 1, creator: null));
        });
    }

    [Fact]
    public void First_session_reminders_are_set_after_the_first_battle_and_removed_at_the_next_start()
    {
        NotificationData.Reset();
        // Both settings belong on the template and must be made before world.Data loads it.
        world.Template._LevelFTUEKey = "FirstBattle";
        world.Template._FirstSessionAppIdleNotifications = [new() { _ID = "Idle", _NotificationTime = 60 }];
        _ = world.Data;

        // During the first step the tutorial is still open, so no reminder is set and the session
        // is not marked.
        world.Runtime.Step(0.1f);
        Assert.Empty(NotificationData.GetUserData());
        Assert.False(world.Runtime.Store.Has("firstSession"));

        UserState.AddTutorial("FirstBattle");
        // The first start after the battle sets the reminder, and the one after that removes it.
        Restart();
        Assert.Single(NotificationData.GetUserData());
        Restart();
        Assert.Empty(NotificationData.GetUserData());
    }

    /// <summary>
    /// Imitates a new start of the game: the old manager is destroyed at once, a new one takes its
    /// place, and a step lets it run. The runtime's store and the static state survive.
    /// </summary>
    private void Restart()
    {
        DestroyNow(DataManager.pInstance.Owner);
        new SceneObject().Add<DataManager>();
        world.Runtime.Step(0.1f);
    }
}
