/*
 * Runs the level generator on the lands of a TestWorld and examines the waves that it writes into
 * their levels. Generator builds one with a pool of equal characters, so that only the size of the
 * pool, the level range and the star differ between cases. In each test GenerateData comes first
 * and SetupWaves second, and the results are then read from the same LandData that the generator
 * was given.
 */
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

public sealed class GeneratorTests
{
    [Theory]
    [InlineData(1, 100)]
    [InlineData(3, 100)]
    [InlineData(7, 4)]
    public void Every_level_gets_waves_whatever_the_size_of_the_pool(int poolSize, int limit)
    {
        // The third difficulty has twelve levels, more than the ten for which waves are generated,
        // so its index 10 is the first one left without waves and power.
        using var world = new TestWorld([5, 5, 12]);
        LandData land = world.Template._LandData[0];
        LevelGenerator generator = Generator(land, new Vector2(8f, 8f), StarLevel.STAR_1, poolSize);
        generator._GenerateCharacterLimit = limit;
        generator.GenerateData();
        generator.SetupWaves();
        LevelData first = land._DifficultyLevels[0]._Levels[0];
        Assert.Equal(4, first._Waves.Length);
        Assert.All(first._Waves, wave => Assert.InRange(wave._Characters.Length, 1, 4));
        // Waves were generated for ten levels only.
        Assert.Empty(land._DifficultyLevels[2]._Levels[10]._Waves);
        Assert.Equal(0, land._DifficultyLevels[2]._Levels[10].pLevelPower);
    }

    /// <summary>
    /// In the table of TestWorld STAR_1 ends at level 20, so raising level 18 leads over that end
    /// to level 3 of STAR_2. STAR_6 is the last row, so there the level stops at its maximum of 40.
    /// </summary>
    [Theory]
    [InlineData(StarLevel.STAR_1, 18, StarLevel.STAR_2, 3)]
    [InlineData(StarLevel.STAR_6, 38, StarLevel.STAR_6, 40)]
    public void Harder_enemies_get_the_next_star_if_there_is_one(StarLevel star, int level, StarLevel expectedStar, int expectedLevel)
    {
        // Easy has no levels and Medium has one, so the only enemy belongs to the harder
        // difficulty at index 1.
        using var world = new TestWorld([0, 1]);
        LandData land = world.Template._LandData[0];
        LevelGenerator generator = Generator(land, new Vector2(level, level), star, poolSize: 1);
        (generator._GenerateDataForLevels, generator._WavesPerLevel, generator._ChatactersPerWaveRange) = (1, 1, Vector2.One);
        generator.GenerateData();
        generator.SetupWaves();
        var enemy = Assert.Single(Assert.Single(land._DifficultyLevels[1]._Levels[0]._Waves)._Characters);
        Assert.Equal((expectedStar, expectedLevel), (enemy._StarLevel, enemy._Level));
    }

    private static LevelGenerator Generator(LandData land, Vector2 levels, StarLevel star, int poolSize)
    {
        LevelGenerator generator = new SceneObject().Add<LevelGenerator>();
        generator._LandData = land;
        // Both ends of the star range are the same number, which leaves the generator no choice of
        // star.
        generator._CharacterPool =
            [.. Enumerable.Repeat(new LGCharacterData { _CharacterID = 1, _CharacterLevelRange = levels, _StarLevelRange = new Vector2((int)star) }, poolSize)];
        return generator;
    }
}
