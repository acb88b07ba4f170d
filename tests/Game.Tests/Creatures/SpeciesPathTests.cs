/*
 * Pins down how a species name replaces its placeholder in paths: lower case in a folder or after
 * "Crown", capitals kept after "body_", and no change when the path starts with the placeholder.
 */
using Brindlemoor.Creatures;
using Game.Tests.Data;

namespace Game.Tests.Creatures;

public sealed class SpeciesPathTests
{
    [Theory]
    [InlineData("RS_DATA/[species]/body_[species]", "RS_DATA/riverotter/body_RiverOtter")]
    [InlineData("RS_DATA/crown/Crown[species]", "RS_DATA/crown/Crownriverotter")]
    [InlineData("[species]_hat", "[species]_hat")]
    [InlineData("x[species]", "xriverotter")]
    [InlineData("RS_DATA/crown/CrownParts", "RS_DATA/crown/CrownParts")]
    public void The_species_placeholder_in_a_path_is_replaced(string path, string expected)
    {
        using var world = new TestWorld();
        // The shared ID 7 ties the item to the row that supplies the name.
        world.Tuning._CharacterStatData!.dataArray = [new() { _ItemID = 7, _Name = "River Otter" }];
        Assert.Equal(expected, WornItem.InsertSpecies(new ItemData { ItemID = 7 }, path));
    }
}
