/*
 * Checks the sorting, runes, drops, selling and codex of character cards against hand-built data.
 * The constructor replaces part of the tuning data of a TestWorld, and xUnit creates a new
 * instance of the class for each test case, so a test can change the tuning further for itself.
 * Tests build cards with the Card helper, hand them to the static classes or to a manager, and
 * compare the result with fixed numbers. The rune test also puts its cards into
 * CommonInventoryData, because the link from a rune to its character is resolved through the
 * inventory.
 */
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Game.Tests.Data;
using static Brindlemoor.Characters.ItemSorting.SortingType;

namespace Game.Tests.Characters;

/// <summary>Tests character cards, their runes and the stats that these add, without any services.</summary>
public sealed class CollectionTests : IDisposable
{
    private const int Rune = 300;

    private readonly TestWorld world = new();
    private readonly CharacterInventoryManager manager = new SceneObject("Manager").Add<CharacterInventoryManager>();

    public CollectionTests()
    {
        ElementType[] elements = [ElementType.EARTH, ElementType.FIRE, ElementType.WATER, ElementType.ALL];
        // Rows 1 to 4 belong to the item IDs 101 to 104, in the order of the elements. Item 103
        // (WATER) is the leader, and item 104 (ALL) is left out of the codex. The rows are RARE,
        // which is why the drop tests fill in the ranges that end in Rare.
        world.Tuning._CharacterStatData!.dataArray = [.. elements.Select(static (element, index) =>
        {
            CharacterStatsImportData row = TestWorld.Fighter(index + 1);
            (row._ElementType, row._MaxStarLevel, row._IsLeader, row._RarityType, row._EnableCodex) =
                (element, 3, element == ElementType.WATER, RarityType.RARE, element != ElementType.ALL);
            return row;
        })];
        world.Tuning._MaxRuneSlots = 2;
        // Attack starts at 10 and grows by the scale of 2 with each further level, so a rune of
        // level 4 gives 10 + 3 * 2 = 16. Health isn't the primary stat and stays at 5.
        world.Tuning._RuneStatsData = new RuneStatsImport
        {
            dataArray = [new() { _ItemId = Rune, _PrimaryStat = StatType.ATTACK, _Attack = 10f, _Health = 5f, _PrimaryStatScale = 2f }],
        };
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The expected text lists inventory IDs. By level, 7 comes before 5, then the two cards
    /// without a level in their given order. By element, cards 3 and 1 are both EARTH, and the one
    /// with two stars comes first. The undefined type 9 leaves the list as it was.
    /// </summary>
    [Theory]
    [InlineData(NORMAL, "4 3 1 2")]
    [InlineData(LEVEL, "2 1 3 4")]
    [InlineData(STARS, "3 1 2 4")]
    [InlineData(ELEMENT, "3 1 2 4")]
    [InlineData((ItemSorting.SortingType)9, "1 2 3 4")]
    public void Cards_are_sorted(ItemSorting.SortingType type, string expected)
    {
        List<UserItemData> cards =
        [
            Card(1, 101, ("Level", "5"), ("droptime", "3/4/2026 1:00:00 PM")),
            Card(2, 102, ("Level", "7"), ("droptime", "12/3/2026 1:00:00 PM")),
            Card(3, 101, ("StarLevel", "2")),
            Card(4, 103, ("droptime", "12/24/2026 1:00:00 PM")),
        ];
        List<UserItemData> sorted = ItemSorting.SortItemsByType(cards, type, inPartyMemberInBtm: false);
        Assert.Equal(expected, string.Join(" ", sorted.Select(static card => card.UserInventoryID)));
    }

    [Fact]
    public void A_rune_belongs_to_one_character_and_is_released_with_it()
    {
        UserItemData fox = Card(1, 101), owl = Card(2, 102), rune = Card(3, Rune, ("Level", "4")), otherRune = Card(4, Rune);
        CommonInventoryData.Init(new CommonInventoryData { Item = [fox, owl, rune, otherRune] });
        var details = new SceneObject("Details").Add<CharacterTrainingManager>();
        details.pCurrentCharacterItem = fox;
        details.EquipRune(rune);
        details.EquipRune(otherRune);
        Assert.Equal([rune, otherRune], details.GetEquippedRunes(fox));
        // The tuning allows two slots and both are taken, which is reported as -1.
        Assert.Equal(-1, details.GetAvailableRuneSlotIndex());
        // The character fights with the increased value; the bonus of a word is calculated from the base value.
        Stat attack = CharacterData.GetDataForInventoryItem(fox)!.pStats._Attack;
        // 16 comes from the rune of level 4, and 10 from the other one, which has no level and
        // counts as level 1.
        Assert.Equal((100f, 100f + 16f + 10f), (attack.pBaseValue, attack.pCurrentValue));
        details.pCurrentCharacterItem = owl;
        // The rune is still linked to the fox, so the owl must not get it.
        details.EquipRune(rune);
        Assert.Empty(details.GetEquippedRunes(owl));
        details.pCurrentCharacterItem = fox;
        details.UnequipRune(rune);
        Assert.Equal((0, (UserItemData?)null), (details.GetAvailableRuneSlotIndex(), RuneLinks.GetCharacter(rune)));

        // If the game ended before a slot was emptied, its rune must not count twice.
        ItemManager.UpdateItemPairData(fox, "RuneSlot_1", "3", syncWithServer: true);
        // Slot 1 already names rune 3 through the direct write above, while the rune itself was
        // released. Equipping it again must still list it once.
        details.EquipRune(rune);
        Assert.Equal([rune], details.GetEquippedRunes(fox));
        details.UnequipRune(rune);
        details.EquipRune(otherRune);

        // A link that is saved on one side only, as after a lost response, doesn't count.
        ItemManager.UpdateItemPairData(owl, "RuneSlot_0", "4", syncWithServer: true);
        // The owl's slot names rune 4, but that rune is linked to the fox. Both sides have to
        // agree.
        Assert.Empty(details.GetEquippedRunes(owl));
        CommonInventoryData.pInstance.RemoveItem(fox, 1);
        Assert.Null(RuneLinks.GetCharacter(otherRune));
        // The fox has already left the inventory, so Release is given the card itself.
        RuneLinks.Release([fox]);
        Assert.Equal("", DataManager.GetPairDataAttribute(otherRune.UserItemAttributes, "EquippedCharacter", "?"));
    }

    [Fact]
    public void A_rune_adds_more_with_each_level()
    {
        RuneStats stats = RuneStats.Get(Card(1, Rune, ("Level", "4")));
        Assert.Equal((16f, 5f, 0f), (stats._Attack.pCurrentValue, stats._Health.pCurrentValue, stats._Speed.pCurrentValue));
        Assert.Equal(0f, RuneStats.Get(Card(2, 101))._Attack.pCurrentValue);

        // Runes count in full even for a stat that can't exceed its base value in battle.
        world.Tuning._StatsConfig =
        [
            new() { _type = StatType.ATTACK, _LimiterType = StatConfig.LimiterType.MULTIPLIER, _Limits = new MinMax(0f, 1f) },
            new() { _type = StatType.REGEN, _Limits = new MinMax(40f, 0f) },
        ];
        // The first limit holds attack to one times its base value in battle, and the second has a
        // lower bound of 40. Neither may change what a rune adds: attack stays 16, and regen isn't
        // lifted from 0 to 40.
        stats = RuneStats.Get(Card(1, Rune, ("Level", "4")));
        Assert.Equal((16f, 0f), (stats._Attack.pCurrentValue, stats._Regen.pCurrentValue));
    }

    /// <summary>Otherwise the card could neither be trained nor ascend.</summary>
    [Fact]
    public void A_new_card_is_never_above_the_last_level_of_its_stars()
    {
        // Ranges with equal ends give a fixed result, here one star at level 25. One star ends at
        // level 20, so the level has to be lowered.
        world.Tuning._DropsConfigData = new DropsConfigImport
        {
            dataArray = [new()
            {
                _DropID = "chest",
                _StarRangeRare = new MinMax(1f, 1f),
                _LevelRangeRare = new MinMax(25f, 25f),
                _AbilityRangeRare = new MinMax(2f, 2f),
            }],
        };
        UserItemData card = Card(1, 101);
        card.Item.Category = [new ItemDataCategory { CategoryId = ItemCategory.CHARACTER_CATEGORYID }];
        ItemManager.SetDroppedCharacterStats(card, "chest", syncWithServer: true);
        Assert.Equal((StarLevel.STAR_1, 20), (DataManager.GetStarLevel(card), DataManager.GetLevel(card)));
    }

    [Fact]
    public void A_new_leader_with_more_stars_has_full_energy()
    {
        world.Tuning._DropsConfigData = new DropsConfigImport
        {
            dataArray = [new()
            {
                _DropID = "chest",
                _StarRangeRare = new MinMax(2f, 2f),
                _LevelRangeRare = new MinMax(1f, 1f),
                _AbilityRangeRare = new MinMax(1f, 1f),
            }],
        };
        // The bonus stands in the row of STAR_1 but counts for a card that has passed it, such as
        // this one with two stars. Both energy values must include it, or the leader would start 4
        // units short of full.
        world.Tuning.GetStarLevelUpData(StarLevel.STAR_1)!._BonusEnergyCap = 4;
        UserItemData leader = Card(1, 101);
        leader.Item.Category =
        [
            new ItemDataCategory { CategoryId = ItemCategory.CHARACTER_CATEGORYID },
            new ItemDataCategory { CategoryId = ItemCategory.WUMBLE_LEADER },
        ];
        ItemManager.SetDroppedCharacterStats(leader, "chest", syncWithServer: true);
        Assert.Equal(new Vector2(world.Tuning._BaseEnergy + 4, world.Tuning._BaseEnergy + 4), EnergyManager.GetUpdatedEnergyUnits(leader));
    }

    /// <summary>
    /// In the first row, 25 percent of 200 is 50, and level 3 makes that 150.
    /// </summary>
    [Theory]
    [InlineData(200, 25, 3, 150)]
    [InlineData(10, 25, 1, 3)]
    [InlineData(15, 10, 1, 1)]
    public void The_selling_price_of_a_card_rises_with_its_level(int cost, int factor, int level, int expected)
    {
        UserItemData card = Card(1, 101, ("Level", $"{level}")), leader = Card(2, 103);
        (card.Item.Cost, card.Item.SaleFactor) = (cost, factor);
        leader.Item.Category = [new ItemDataCategory { CategoryId = ItemCategory.WUMBLE_LEADER }];
        // Selling mode is entered before cards are chosen. The leader is refused, so the price
        // covers the first card alone.
        manager.HandleOnSellClicked();
        Assert.Equal((true, false), (manager.ToggleSellItem(card), manager.ToggleSellItem(leader)));
        Assert.Equal((expected, true), (manager.GetSellCost(), manager.IsSelectedToSell(card)));
        manager.HandleOnSellCanceledClicked();
        Assert.Equal((0, false), (manager.GetSellCost(), manager.pSelling));
    }

    [Fact]
    public void The_codex_lists_each_character_once_and_restarts_if_damaged()
    {
        // This can't be parsed as JSON. Adding item 102 must begin a new FIRE list in its place
        // instead of throwing.
        GamePairData.pPairData!.SetValue("codex_keyFIRE", "{ what?");
        // Item 101 comes twice to check for duplicates, and item 104 must not create an entry.
        foreach (int item in new[] { 101, 102, 101, 104 })
        {
            manager.UpdateCharacterCodex(CharacterData.GetDataForItemId(item, 1, StarLevel.STAR_1)!);
        }
        Assert.Equal("""{"_ElementType":1,"_ItemIds":[101]}""", GamePairData.pPairData.GetStringValue("codex_keyEARTH", ""));
        Assert.Equal("""{"_ElementType":2,"_ItemIds":[102]}""", GamePairData.pPairData.GetStringValue("codex_keyFIRE", ""));
        Assert.Equal("", GamePairData.pPairData.GetStringValue("codex_keyALL", ""));
    }

    /// <summary>
    /// Attributes that a test leaves out don't exist on the card, so defaults apply to them.
    /// Category and price aren't set here; tests that depend on them assign them afterwards.
    /// </summary>
    private static UserItemData Card(int id, int item, params (string Key, string Value)[] attributes)
    {
        var pairs = new PairData { Pairs = [.. attributes.Select(static pair => new Pair { PairKey = pair.Key, PairValue = pair.Value })] };
        pairs.Init();
        return new UserItemData { UserInventoryID = id, Quantity = 1, Item = new ItemData { ItemID = item, Uses = 1 }, UserItemAttributes = pairs };
    }
}
