/*
 * Builds a battle around its managers and lets a test drive it frame by frame. The constructor
 * fills the tables and the level, puts the hub in its battle state, sets up the managers and adds
 * the fighters; Begin then starts the battle. Wait, WaitUntil and WaitFor move the game on in
 * frames of 0.1 seconds, while handlers of static events write what happens into Events. When a
 * wave ends, PlayFrame brings in the next enemies.
 */
using System.Runtime.CompilerServices;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Game.Tests.Data;

namespace Game.Tests.Battles;

/// <summary>A battle in a scene without its screens: the fighters are invisible, and the test plays the turns.</summary>
internal sealed class FlowStage : IDisposable
{
    public const int LOOT = 500;
    public const int POWER_UP = 900;

    private const int SMITE = 7;

    private readonly TestWorld world = new();

    /// <summary>How many enemies the next frame adds.</summary>
    private int missingEnemyCount;

    public FlowStage(int waves = 1, int enemies = 1, bool enemiesBegin = false)
    {
        ItemData.AddToCache(new ItemData { ItemID = LOOT });
        ItemData.AddToCache(new ItemData { ItemID = POWER_UP });
        var rules = new BattleRulesConfig();
        world.Tuning._StatsConfig = [.. Enum.GetValues<StatType>().Select(static type => new StatConfig
        {
            _type = type,
            _LimiterType = type == StatType.HEALTH ? StatConfig.LimiterType.MULTIPLIER : StatConfig.LimiterType.ABSOLUTE,
            _Limits = new MinMax(0f, type == StatType.HEALTH ? 1f : 0f),
        })];
        world.Tuning._AbilityImportData = new AbilityImport
        {
            dataArray = [new AbilityImportData
            {
                _ID = SMITE,
                _Type = AbilityType.DAMAGE,
                _TargetType = TargetType.ENEMY,
                _BaseValue = 5000f,
                _InfluencingStat = StatType.NONE,
            }],
        };
        world.Tuning._CharacterStatData!.dataArray[1]._AbilityKey = SMITE;
        LandData land = world.Template._LandData[0];
        LevelData level = land._DifficultyLevels[0]._Levels[0];
        // With a range from 1 to 1 and both chances at 1, the loot doesn't depend on luck.
        level._LootBoxRange = new MinMax(1f, 1f);
        level._RarityData = [new RarityData
        {
            _Rarity = RarityType.RARE,
            _AppearanceChance = 1f,
            _ItemRarityData = [new ItemRarityData { _ItemID = LOOT, _AppearanceChance = 1f }],
        }];
        // Each wave gets its own WaveInfo, but within a wave Repeat lists the result of a single
        // Enemy call several times.
        level._Waves = [.. Enumerable.Range(0, waves)
            .Select(_ => new WaveInfo { _FirstEnemyAttack = enemiesBegin, _Characters = [.. Enumerable.Repeat(TestWorld.Enemy(1), enemies)] })];
        // Only the effect of the getter is wanted. It is read after the tables and the level are
        // filled and before the first fighter is made.
        _ = world.Data;
        Level = new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = level };

        StateManager hub = new SceneObject("Hub").Add<StateManager>();
        hub._States.Add(new StateData { _State = HubState.BATTLE, _StateLogic = new SceneObject("Battle state").Add<BaseStateLogic>() });
        hub._States.Add(new StateData { _State = HubState.LEVEL_SELECTION, _StateLogic = new SceneObject("Levels").Add<BaseStateLogic>() });
        hub._States.Add(new StateData { _State = HubState.MAIN, _SceneName = "Hub" });
        hub.SetState(HubState.BATTLE, Level, Config);

        // The object stays inactive until both managers have their rules, so that code which runs
        // on activation finds them set.
        SceneObject scene = new("Battle") { IsActive = false };
        ScrabbleManager board = scene.Add<ScrabbleManager>();
        board._Rules = rules;
        board._UseLevelScoringModifiers = false;
        Game = scene.Add<GameManager>();
        Manager = scene.Add<BattleManager>();
        Manager._BattleRules = rules;
        scene.IsActive = true;
        RecordEvents();
        Hero = AddFighter(Team.PLAYER, 2);
        Manager._UserCharacters.Add(Hero);
        Enemies = AddEnemies(enemies);
        // The handler only notes the number. PlayFrame adds the enemies once the frame is over, so
        // the manager's list doesn't change in the middle of its own event.
        BattleManager.WaveEnded += () => missingEnemyCount = enemies;
    }

    public GameManager Game { get; }

    public BattleManager Manager { get; }

    public SelectedLevelInfo Level { get; }

    public BattleConfig Config { get; } = new();

    public Character Hero { get; }

    public List<Character> Enemies { get; private set; }

    /// <summary>The events of the battle, in order.</summary>
    public List<string> Events { get; } = [];

    public BattlePhase Phase => Manager.pBattle.Guard.Phase;

    public void Begin() => Manager.Initialize();

    /// <summary>Plays a word that gives the fighters this share of their attack.</summary>
    public void PlayWord(float share = 0f, params BoardModifier[] modifiers) => Manager.DoAttackTurn([], new PlayedTurn(true, share, modifiers));

    public void Wait(float seconds)
    {
        // One second gives 10 frames. Rounding keeps a quotient slightly above 10 from adding an
        // eleventh; 0.04 seconds play none.
        for (int frame = 0; frame < MathF.Round(seconds / 0.1f); frame++)
        {
            PlayFrame();
        }
    }

    /// <summary>Plays frames until a condition is true, for at most a minute of game time.</summary>
    /// <param name="condition">What to wait for.</param>
    /// <param name="detail">A value that the condition uses, for the message.</param>
    /// <param name="conditionCode">The condition as written in the test; set by the compiler.</param>
    public void WaitUntil(Func<bool> condition, string detail = "", [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        // The condition is tested before each frame, so one that is already true plays none. The
        // assertion calls it once more, so it must not change anything itself.
        for (int frame = 0; frame < 600 && !condition(); frame++)
        {
            PlayFrame();
        }
        Assert.True(condition(), $"Not true after a minute: {conditionCode} {detail}. The events were: {string.Join(", ", Events)}");
    }

    /// <summary>
    /// An event that is already in the list ends the wait at once, even if it happened long before.
    /// The name is passed as the detail because the text of the condition shows only the variable.
    /// </summary>
    public void WaitFor(string eventName) => WaitUntil(() => Events.Contains(eventName), eventName);

    /// <summary>
    /// The inventory data is reset on the class itself, as its contents would otherwise outlive
    /// this stage and reach the next test.
    /// </summary>
    public void Dispose()
    {
        world.Dispose();
        CommonInventoryData.Reset();
    }

    private void PlayFrame()
    {
        world.Runtime.Advance(0.1f);
        if (missingEnemyCount > 0)
        {
            // Enemies then holds only the new wave, while the manager's list is added to and not
            // replaced.
            Enemies = AddEnemies(missingEnemyCount);
            missingEnemyCount = 0;
        }
    }

    private static Character AddFighter(Team team, int index)
    {
        Character character = new SceneObject("Fighter").Add<Character>();
        character.Initialize(CharacterData.GetDataForCharacterIndex(index, 1, StarLevel.STAR_1, 1)!, null, team, -1, 0);
        return character;
    }

    private List<Character> AddEnemies(int count)
    {
        // The list is built at once. A lazy query would make new fighters each time it is read,
        // and the manager and the test would hold different ones.
        List<Character> addedEnemies = [.. Enumerable.Range(0, count).Select(_ => AddFighter(Team.ENEMY, 1))];
        Manager._EnemyCharacters.AddRange(addedEnemies);
        return addedEnemies;
    }

    private void RecordEvents()
    {
        // Tests wait for these names as text, so renaming one here breaks them. The outcome of the
        // battle and the side of a fallen fighter are part of the name.
        BattleManager.AttackStarted += () => Events.Add("attack");
        BattleManager.AttackEnded += () => Events.Add("end of attack");
        BattleManager.UserTurnStarted += () => Events.Add("turn");
        BattleManager.EnemyAttackPhaseStarted += () => Events.Add("enemies");
        BattleManager.SpecialInitiated += _ => Events.Add("aim");
        BattleManager.SpecialStarted += _ => Events.Add("special");
        BattleManager.SpecialEnded += () => Events.Add("end of special");
        BattleManager.WaveStarted += _ => Events.Add("wave");
        BattleManager.WaveEnded += () => Events.Add("end of wave");
        BattleManager.BattleEnded += won => Events.Add(won ? "victory" : "defeat");
        BattleManager.BattleRevived += () => Events.Add("revival");
        Character.Death += character => Events.Add(character.pTeam == Team.PLAYER ? "hero falls" : "enemy falls");
    }
}
