/*
 * Tests how loot boxes drop, which item they hold and how a level lists its loot. The rows of a
 * level are built by Row and wrapped by SelectLevel, so each test states only rarities, weights
 * and item IDs. Where chance decides, many draws are counted and compared with a range around the
 * expected share. Those tests create a TestWorld first, whose runtime has a fixed seed.
 */
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

public sealed class LootTests
{
    /// <summary>
    /// With a range of 2 to 4, the third box (two dropped before) depends on the chance, so 50
    /// percent gives about 50 drops in 100 tries. Below the minimum the chance is ignored, and at
    /// the maximum nothing drops.
    /// </summary>
    [Theory]
    [InlineData(2, 4, 50f, 0, 100, 100)]
    [InlineData(2, 4, 50f, 1, 100, 100)]
    [InlineData(2, 4, 50f, 2, 30, 70)]
    [InlineData(2, 4, 50f, 4, 0, 0)]
    [InlineData(0, 4, 0f, 0, 0, 0)]
    [InlineData(0, 4, 100f, 3, 100, 100)]
    public void The_first_boxes_always_drop_and_chance_decides_on_the_rest(float min, float max, float chance, int dropped, int minDrops, int maxDrops)
    {
        using var world = new TestWorld();
        SelectedLevelInfo selected = SelectLevel(Row(RarityType.COMMON, 1f, 7));
        selected._Level!._LootBoxRange = new MinMax(min, max);
        selected._Level._LootBoxDropChance = chance;
        int drops = 0;
        for (int i = 0; i < 100; i++)
        {
            // The list is built anew for each try because the call may add the new box to it,
            // which would change the count for the next one.
            List<LootRarity> boxes = [.. Enumerable.Repeat(new LootRarity(), dropped)];
            drops += world.Data.GetNextItemRarity(boxes, selected) is null ? 0 : 1;
            Assert.InRange(boxes.Count, dropped, dropped + 1);
        }
        Assert.InRange(drops, minDrops, maxDrops);
    }

    [Fact]
    public void Rarities_are_drawn_by_their_weight()
    {
        using var world = new TestWorld();
        SelectedLevelInfo selected = SelectLevel(Row(RarityType.COMMON, 70f, 1), Row(RarityType.RARE, 25f, 2), Row(RarityType.EPIC, 5f, 3));
        var drawn = Enumerable.Range(0, 2000).Select(_ => selected.GetLootBox()!._ItemID).CountBy(id => id).ToDictionary();
        // Of 2000 draws, the weights 70, 25 and 5 should give about 1400, 500 and 100.
        Assert.InRange(drawn[1], 1300, 1500);
        Assert.InRange(drawn[2], 400, 600);
        Assert.InRange(drawn[3], 50, 150);
    }

    [Fact]
    public void A_rarity_without_items_is_never_drawn()
    {
        using var world = new TestWorld();
        // The common row has all the weight but no items, so the rare item is drawn even though
        // its weight is 0. If no row has an item, the result is null.
        Assert.Equal(2, SelectLevel(Row(RarityType.COMMON, 1f), Row(RarityType.RARE, 0f, 2)).GetLootBox()!._ItemID);
        Assert.Null(SelectLevel(Row(RarityType.COMMON, 1f)).GetLootBox());
        Assert.Null(SelectLevel().GetLootBox());
    }

    [Fact]
    public void The_rarest_loot_is_listed_first()
    {
        var level = new LevelData { _RarityData = [Row(RarityType.COMMON, 1f, 1, 2), Row(RarityType.EPIC, 1f, 3), Row(RarityType.RARE, 1f, 4)] };
        // Rows are sorted from the rarest down, while the items within a row keep their order, as
        // 1 and 2 do here.
        Assert.Equal([3, 4, 1, 2], level.GetRarityLootDataList().Select(loot => loot.itemID));
    }

    private static SelectedLevelInfo SelectLevel(params RarityData[] rows) => new() { _Level = new LevelData { _RarityData = rows } };

    private static RarityData Row(RarityType rarity, float weight, params int[] items) => new()
    {
        _Rarity = rarity,
        _AppearanceChance = weight,
        _ItemRarityData = [.. items.Select(id => new ItemRarityData { _ItemID = id, _AppearanceChance = 1f })],
    };
}
