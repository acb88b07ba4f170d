using System.Reflection;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

/// <summary>A running game with two lands, one character and the tables behind it.</summary>
internal sealed class TestWorld : IDisposable
{
    public TestWorld(int[]? levelsPerDifficulty = null)
    {
        // Some calls are enciphered, also where nobody answers them.
        typeof(WebService).GetField("mSecret", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, "secret");
        CommonInventoryData.Init(new CommonInventoryData());
        GamePairData.PairDataEventHandler(new PairData { pPairList = [] }, null);
        UserState.PairDataEventHandler(new PairData { pPairList = [] }, null);
        Tuning = new SceneObject("Tuning").Add<DataManager>();
        Tuning._CharacterStatData = new CharacterStatsImport { dataArray = [Fighter(1), Fighter(2)] };
        Tuning._LevelUpStatsData = new LevelUpStatsImport { dataArray = [new() { _AttackPerLevel = 5f }] };
        Tuning._StarLevelUpData =
        [
            new() { _StarLevel = StarLevel.STAR_1, _MaxLevels = 20, _BonusAttack = 10 },
            new() { _StarLevel = StarLevel.STAR_2, _MaxLevels = 30, _BonusAttack = 15 },
            new() { _StarLevel = StarLevel.STAR_6, _MaxLevels = 40 },
        ];
        int[] sizes = levelsPerDifficulty ?? [2, 2, 3];
        Template = new SceneObject("PfGameData").Add<GameData>();
        Template._LandData = [Land("Forest", sizes), Land("Shore", sizes)];
    }

    public Runtime Runtime { get; } = new(new RuntimeOptions { Seed = 7, Input = new SimulatedInput() });

    public DataManager Tuning { get; }

    /// <summary>What the design data is made from; change it before the first use of <see cref="Data"/>.</summary>
    public GameData Template { get; }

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

    public static CharacterStatsImportData Fighter(int index) => new() { _Index = index, _ItemID = 100 + index, _Name = "Fighter " + index, _Attack = 100f, _Health = 800f };

    public static WaveCharacterInfo Enemy(int index) => new(index, 0, 1, StarLevel.STAR_1, AIDifficulty.EASY, "");

    public void Dispose() => Runtime.Dispose();

    private static LandData Land(string name, int[] sizes) => new()
    {
        _Name = name,
        _DifficultyLevels = [.. sizes.Zip(["Easy", "Medium", "Hard"], (size, label) => new DifficultyLevel { _Label = label, _Levels = [.. Levels(label, size)] })],
    };

    private static IEnumerable<LevelData> Levels(string label, int count) => Enumerable.Range(1, count).Select(number => new LevelData { _Name = label + number });
}
