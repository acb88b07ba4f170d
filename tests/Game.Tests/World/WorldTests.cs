/*
 * Loads the game's data without starting the whole game, and checks rules that span many rows:
 * levels against stars, rising power and loot, and names that must lead to an asset. The
 * constructor fills the tables and the world data, which the tests then only read. Levels flattens
 * all lands into one labelled list, GetMaxLevel supplies the limit of a star, and GetLootValue
 * reduces a level's drops to one number that AssertRises can compare.
 */
using System.IO;
using Brindlemoor;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Game.Tests.World;

/// <summary>Checks the real lands, characters and tables for errors that a single reference doesn't show.</summary>
public sealed class WorldTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn });
    private readonly GameData world;
    private readonly DataManager tables;

    public WorldTests()
    {
        // The game's types are registered before the first asset is loaded, because the assets
        // contain components of these types.
        game.Assets.Types.Add(AllContent.GameTypes);
        var bundle = new AssetSet(new FolderSource(Path.Combine(AllContent.Folder, "bundles/data/GameData")), game.Assets);
        tables = Instantiate(game.Assets.LoadBuiltIn<SceneObject>("PfDataManager")!).Get<DataManager>()!;
        // Calls the load handler directly with the finished object, as if a download had just
        // completed. The instance is available only after this call.
        GameData.OnGameDataLoaded("", ResourceLoadEvent.COMPLETE, 1f, bundle.Load<SceneObject>("GameData"), null);
        world = GameData.pInstance!;
    }

    public void Dispose() => game.Dispose();

    /// <summary>An enemy would seem weak at the first levels of a star, so it stays at the star before for up to two fifths more levels.</summary>
    [Fact]
    public void Enemies_have_levels_that_fit_their_stars() =>
        Assert.All(
            Levels().SelectMany(entry => entry.Level._Waves).SelectMany(wave => wave._Characters),
            enemy => Assert.InRange(enemy._Level, (GetMaxLevel(enemy._StarLevel - 1) * 2 / 5) + 1, GetMaxLevel(enemy._StarLevel) * 7 / 5));

    [Fact]
    public void No_box_gives_a_character_above_the_highest_level_of_its_star() =>
        Assert.All(DataManager.GetRows(tables._DropsConfigData), drop =>
        {
            // A box can combine its highest level with its lowest star, so that star sets the
            // limit. The same holds for the three rarities below.
            Assert.InRange(drop._LevelRangeCommon.Max, 1, GetMaxLevel((StarLevel)drop._StarRangeCommon.Min));
            Assert.InRange(drop._LevelRangeRare.Max, 1, GetMaxLevel((StarLevel)drop._StarRangeRare.Min));
            Assert.InRange(drop._LevelRangeEpic.Max, 1, GetMaxLevel((StarLevel)drop._StarRangeEpic.Min));
            Assert.InRange(drop._LevelRangeLegendary.Max, 1, GetMaxLevel((StarLevel)drop._StarRangeLegendary.Min));
        });

    [Fact]
    public void Required_power_and_loot_rise_with_level_difficulty_and_land()
    {
        // The same comparisons run twice, once with the required power and once with the estimated
        // loot.
        foreach (Func<LevelData, float> measure in new Func<LevelData, float>[] { level => level._PowerRequired, GetLootValue })
        {
            foreach (LandData land in world._LandData)
            {
                // Within one difficulty each level must exceed the one before it.
                Assert.All(land._DifficultyLevels, difficulty => AssertRises(difficulty._Levels.Select(measure)));
                // Difficulties of a land are compared by the average of their first five levels,
                // so they may overlap: the next difficulty can start below the end of the previous
                // one.
                AssertRises(land._DifficultyLevels.Select(difficulty => difficulty._Levels.Take(5).Average(measure)));
            }
            for (int difficulty = 0; difficulty < 3; difficulty++)
            {
                // Compares the same difficulty across lands, in the order in which the lands are
                // listed.
                AssertRises(world._LandData.Select(land => land._DifficultyLevels[difficulty]._Levels.Take(5).Average(measure)));
            }
        }
    }

    /// <summary>Looks, stages and chests are named by text, which is only looked up when a battle needs them.</summary>
    [Fact]
    public void Every_asset_that_a_battle_loads_by_name_exists()
    {
        foreach (CharacterStatsImportData row in DataManager.GetRows(tables._CharacterStatData))
        {
            CharacterData character = CharacterData.GetDataForCharacterIndex(row._Index, 1, StarLevel.STAR_1, 1)!;
            CharacterInfo looks = character.pInfo!;
            // The looks come from another place than the row, so equal names show that the index
            // leads to the right character.
            Assert.Equal(row._Name, looks._Name);
            Assert.True(game.Assets.LoadBuiltIn<SceneObject>(looks._BattlePoseName) != null, $"{row._Name} has no figure.");
            // Icons and abilities are separate lists, which must have the same length to be
            // paired.
            Assert.Equal(character.pAbilityData.Count, looks._AbilityIconNameList.Length);
            Assert.All([looks._IconName, looks._CardIconName, .. looks._AbilityIconNameList], icon =>
                Assert.True(game.Assets.LoadBuiltIn<Sprite>(icon) != null, $"{row._Name} has no {icon}."));
        }
        foreach ((string levelLabel, LevelData level) in Levels())
        {
            Assert.All(level._Waves, wave =>
                Assert.True(game.Assets.LoadBuiltIn<SceneObject>(wave._BackgroundTexturePath) != null, $"{levelLabel} has no stage."));
            // The table is searched with the item's number as text, so a missing row shows up as
            // null.
            Assert.All(level.GetRarityLootDataList(), loot => Assert.NotNull(tables.GetDropConfigData($"{loot.itemID}")));
        }
    }

    /// <summary>
    /// A star without a row gives 0. For the enemies one star higher, the lowest allowed level is
    /// then 0 * 2 / 5 + 1 = 1. With a maximum of 10, enemies of that star may reach 10 * 7 / 5 =
    /// 14.
    /// </summary>
    private int GetMaxLevel(StarLevel star) => tables.GetStarLevelUpData(star)?._MaxLevels ?? 0;

    private static void AssertRises(IEnumerable<float> values)
    {
        float[] steps = [.. values];
        // Pairs each value with its successor. Equal neighbours fail, so 1, 2, 2 doesn't rise,
        // while a list with fewer than two values passes.
        Assert.True(steps.Zip(steps.Skip(1)).All(pair => pair.First < pair.Second), $"{string.Join(", ", steps)} doesn't rise.");
    }

    private IEnumerable<(string Label, LevelData Level)> Levels() =>
        world._LandData.SelectMany(land => land.AllLevels.Select(level => ($"{land._Name}, {level._Name}", level)));

    /// <summary>Returns the average number of boxes that a won battle drops, each multiplied by the highest level that a character in it can have.</summary>
    private float GetLootValue(LevelData level)
    {
        // The minimum is certain, and the rest is weighted by the chance in percent. A range from
        // 1 to 3 with a chance of 50 gives 1 + 2 * 50 / 100 = 2 boxes.
        float boxes = level._LootBoxRange.Min + ((level._LootBoxRange.Max - level._LootBoxRange.Min) * level._LootBoxDropChance / 100f);
        float averageValue = level._RarityData.Sum(
            row => row._AppearanceChance * row._ItemRarityData.Average(item => GetMaxValue(tables.GetDropConfigData($"{item._ItemID}")!)));
        // Dividing by the sum of the chances means that they needn't add up to 100. Values of 10
        // and 20 with chances of 30 and 10 give 500 / 40 = 12.5, and two boxes make 25.
        return boxes * averageValue / level._RarityData.Sum(row => row._AppearanceChance);
    }

    /// <summary>
    /// Uses the common range alone as the measure of a box: up to 2 stars and level 20 count as 40.
    /// </summary>
    private static float GetMaxValue(DropsConfigImportData drop) => drop._StarRangeCommon.Max * drop._LevelRangeCommon.Max;
}
