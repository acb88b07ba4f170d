/*
 * Checks how LevelLoader reads a level file, picks a level for a difficulty, instantiates a level
 * and names its objects. Tests that need the engine hold a Runtime in a using declaration, so it
 * is disposed when the test ends. Success or failure arrives through callbacks, which the tests
 * capture in local variables.
 */
using Veltrix.LevelEditor;

namespace Framework.Tests.Levels;

public sealed class LevelLayoutTests
{
    [Theory]
    [InlineData(1, 0, 1)]
    [InlineData(2, 2, 2)]
    [InlineData(4, -1, -1)]
    public void A_level_of_the_difficulty_is_chosen_or_of_the_next_higher(int difficulty, int first, int last)
    {
        using var game = new Runtime(new RuntimeOptions());
        Veltrix.LevelEditor.Levels levels = LevelLoader.GetLevelFromFile("""
            {"LevelList":[{"LevelDifficulty":1},{"LevelDifficulty":1},
            {"LevelDifficulty":3,"GameObjectProperties":[{"Name":"Tree","Position":{"x":1,"y":2,"z":3},"Rotation":{"x":0,"y":0,"z":0,"w":1}}]}]}
            """)!;
        Assert.Equal(new Vector3(1f, 2f, 3f), levels.LevelList[2].GameObjectProperties[0].Position);
        Assert.Equal(1f, levels.LevelList[2].GameObjectProperties[0].Rotation.W);
        bool? result = null;
        var loader = new LevelLoader { OnLevelLoaded = success => result = success };
        // The list holds the difficulties 1, 1 and 3: 1 may give index 0 or 1, 2 moves up to index
        // 2, and 4 finds nothing at or above it and gives -1.
        Assert.InRange(loader.GetIndexFromDifficulty(difficulty, levels), first, last);
        // Choosing a level does not report anything yet; the callback gets false only if there is
        // no level to choose.
        Assert.Equal(first < 0 ? false : null, result);
    }

    [Fact]
    public void Loading_an_empty_level_succeeds_and_loading_null_fails()
    {
        using var game = new Runtime(new RuntimeOptions());
        List<bool> results = [];
        new LevelLoader().InstantiateLevel(null, new LevelInfo(), results.Add);
        new LevelLoader().InstantiateLevel(null, null, results.Add);
        Assert.Equal([true, false], results);
        Assert.Null(LevelLoader.GetLevelFromFile("no level"));
    }

    [Fact]
    public void An_object_is_named_after_its_bundle()
    {
        var tree = new GameObjectProperties { BundleLocation = "RS_SHARED/plants/tree.PLAZA3D" };
        Assert.Equal("tree", LevelLoader.GetObjectName(tree));
        // The location reads back without its extension, and the object's name is the last segment
        // of that path.
        Assert.Equal("RS_SHARED/plants/tree", tree.BundleLocation);
    }
}
