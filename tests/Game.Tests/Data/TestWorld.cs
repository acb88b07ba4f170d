/*
 * Builds the smallest set of game state on which the data and event tests can run, and tears it
 * down again. The constructor fills the static stores for inventory and pair data as if their
 * services had answered with nothing, then creates the tuning tables and a template with two
 * lands. Tests may change Tuning and Template freely, but the template is only loaded into
 * GameData when Data is first read. The static helpers make single fighters, enemies and levels
 * for the tables and for the tests themselves.
 */
using System.Reflection;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

/// <summary>A running game with two lands, two characters and the tables that they need.</summary>
internal sealed class TestWorld : IDisposable
{
    public TestWorld(int[]? levelsPerDifficulty = null)
    {
        // Some calls are encrypted, even if no service responds to them.
        typeof(WebService).GetField("mSecret", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, "secret");
        CommonInventoryData.Init(new CommonInventoryData());
        GamePairData.PairDataEventHandler(new PairData { pPairList = [] }, null);
        UserState.PairDataEventHandler(new PairData { pPairList = [] }, null);
        Tuning = new SceneObject("Tuning").Add<DataManager>();
        Tuning._CharacterStatData = new CharacterStatsImport { dataArray = [Fighter(1), Fighter(2)] };
        Tuning._LevelUpStatsData = new LevelUpStatsImport { dataArray = [new() { _AttackPerLevel = 5f }] };
        // The stars 3 to 5 have no row. Tests rely on these numbers, for example on 20 levels in
        // the first star and 40 in the last.
        Tuning._StarLevelUpData =
        [
            new() { _StarLevel = StarLevel.STAR_1, _MaxLevels = 20, _BonusAttack = 10 },
            new() { _StarLevel = StarLevel.STAR_2, _MaxLevels = 30, _BonusAttack = 15 },
            new() { _StarLevel = StarLevel.STAR_6, _MaxLevels = 40 },
        ];
        // By default a land has seven levels, and the second difficulty begins at index 2.
        int[] levelCounts = levelsPerDifficulty ?? [2, 2, 3];
        Template = new SceneObject("PfGameData").Add<GameData>();
        Template._LandData = [Land("Forest", levelCounts), Land("Shore", levelCounts)];
    }

    /// <summary>
    /// An initializer runs before the constructor body, so the runtime exists before the first
    /// SceneObject is created.
    /// </summary>
    public Runtime Runtime { get; } = new(new RuntimeOptions { Seed = 7, Input = new SimulatedInput() });

    public DataManager Tuning { get; }

    /// <summary>The object from which the design data is loaded; change it before the first use of <see cref="Data"/>.</summary>
    public GameData Template { get; }

    /// <summary>
    /// Loads the game data on first use by calling the handler that otherwise receives the loaded
    /// resource; later reads return the same instance.
    /// </summary>
    public GameData Data
    {
        get
        {
            if (!GameData.pIsReady)
            {
                GameData.OnGameDataLoaded("", ResourceLoadEvent.COMPLETE, 1f, Template.Owner, null);
            }
            return GameData.pInstance!;
        }
    }

    public static CharacterStatsImportData Fighter(int index) =>
        new() { _Index = index, _ItemID = 100 + index, _Name = "Fighter " + index, _Attack = 100f, _Health = 800f };

    public static WaveCharacterInfo Enemy(int index) => new(index, 0, 1, StarLevel.STAR_1, AIDifficulty.EASY, "");

    public void Dispose() => Runtime.Dispose();

    /// <summary>
    /// Zip stops at the shorter list, so [1] makes a land with only Easy, and [0, 1] one with an
    /// empty Easy and a single Medium level.
    /// </summary>
    private static LandData Land(string name, int[] levelCounts) => new()
    {
        _Name = name,
        _DifficultyLevels = [.. levelCounts.Zip(["Easy", "Medium", "Hard"])
            .Select(static pair => new DifficultyLevel { _Label = pair.Second, _Levels = [.. Levels(pair.Second, pair.First)] })],
    };

    /// <summary>
    /// Names count from 1 while indexes count from 0: "Easy1" is _Levels[0].
    /// </summary>
    private static IEnumerable<LevelData> Levels(string label, int count) =>
        Enumerable.Range(1, count).Select(number => new LevelData { _Name = label + number });
}
