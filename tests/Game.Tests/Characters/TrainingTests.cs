/*
 * Fills small tuning tables in a TestWorld and compares them with what TrainingPreview works out
 * for a character and the cards it consumes. The constructor sets the tables up anew for each
 * case, because the test framework creates a new instance every time. The first theory looks at
 * what a single card gives, the second at the level, the missing experience and the cost after
 * several equal cards. Card builds both sides of the training from the same few values.
 */
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Game.Tests.Data;

namespace Game.Tests.Characters;

/// <summary>Tests what cards add to the character that consumes them, and what that costs.</summary>
public sealed class TrainingTests : IDisposable
{
    private const int Fox = 101, Owl = 102, Imp = 103;

    private readonly TestWorld world = new();

    public TrainingTests()
    {
        DataManager tuning = world.Tuning;
        // Fox and Imp share an element and Owl differs, so one target, Fox, can meet the same
        // character, the same element and neither.
        ElementType[] elements = [ElementType.FIRE, ElementType.WATER, ElementType.FIRE];
        tuning._CharacterStatData!.dataArray = [.. elements.Select(static (element, index) =>
        {
            CharacterStatsImportData row = TestWorld.Fighter(index + 1);
            row._ElementType = element;
            return row;
        })];
        // The experience values are totals from the first level on: with one star, level 2 takes
        // 200 - 100 = 100, level 3 takes 300 and level 4 takes 500.
        tuning._LevelXPData = new LevelXPImport
        {
            dataArray = [.. new[] { 100, 200, 500, 1000 }
                .Select(static (xp, index) => new LevelXPImportData { _Level = $"{index + 1}", _Star1XP = xp, _Star2XP = 2 * xp })],
        };
        tuning._StarLevelUpData =
        [
            new() { _StarLevel = StarLevel.STAR_1, _MaxLevels = 4, _BaseFeedXP = 25 },
            new() { _StarLevel = StarLevel.STAR_2, _MaxLevels = 4, _BaseFeedXP = 60 },
        ];
        tuning._XPFeedMultiplier = [new() { _StarLevel = StarLevel.STAR_1, _Multiplier = 0.5f }, new() { _StarLevel = StarLevel.STAR_2, _Multiplier = 2f }];
        (tuning._TrainCostMultiplier, tuning._SameItemXPBonus, tuning._SameElementXPBonus) = (25, 0.5f, 0.25f);
        (tuning._AbilityLevelUpBaseChance, tuning._AbilityLevelUpSameItemChance, tuning._AbiltyLevelUpElementTypeChance) = (5, 20, 10);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// At level 1 the base experience counts: Imp gives 25 * 0.5 * 1.25 = 15.6, so 16. At level 3
    /// the collected experience counts instead: (500 - 100) * 0.5 = 200 if 100 is missing. The
    /// chance for Fox is 5 + 20, without the 10 for the element.
    /// </summary>
    [Theory]
    [InlineData(Owl, 1, 1, null, 12, 5)] // 12.5 is rounded to the even number
    [InlineData(Imp, 1, 1, null, 16, 15)] // of the same element
    [InlineData(Fox, 1, 1, "7", 19, 25)] // the same character, whatever experience it lacks
    [InlineData(Owl, 1, 2, null, 120, 5)]
    [InlineData(Owl, 3, 1, null, 250, 5)] // a new card has completed its level
    [InlineData(Owl, 3, 1, "100", 200, 5)]
    public void A_card_gives_more_experience_to_a_similar_character(int item, int level, int star, string? missingXP, int experience, int chance)
    {
        var preview = new TrainingPreview(Card(Fox, 1, 1, "100"), [Card(item, level, star, missingXP)]);
        Assert.Equal((experience, chance), (preview.pFeedXP, preview.pAbilityChance));
    }

    /// <summary>
    /// Each card gives 60 * 2 = 120. Two give 240: 100 complete level 1, 100 complete level 2, and
    /// the remaining 40 leave 300 - 40 = 260 missing at level 3.
    /// </summary>
    [Theory]
    [InlineData(1, "100", 0, 1, 100, false)]
    [InlineData(1, "100", 1, 2, 80, false)]
    [InlineData(1, "100", 2, 3, 260, false)]
    [InlineData(1, "100", 5, 4, 400, true)]
    [InlineData(1, "100", 9, 4, 0, true)] // more than the last level takes
    [InlineData(2, null, 1, 3, 180, false)] // a new character has completed its level
    [InlineData(3, null, 0, 4, 500, false)] // but still needs experience for the next one
    public void Training_never_exceeds_the_last_level(int level, string? missingXP, int cards, int newLevel, int newMissingXP, bool isLast)
    {
        var preview = new TrainingPreview(Card(Fox, level, 1, missingXP), [.. Enumerable.Range(0, cards).Select(static _ => Card(Owl, 1, 2, null))]);
        Assert.Equal((newLevel, newMissingXP, isLast), (preview.pNewLevel, preview.pMissingXP, preview.pIsLastLevelReached));
        // The cost depends on the level at the start and the number of cards, not on the
        // experience that is used: 9 cards at level 1 cost 250, though part of their experience is
        // lost.
        Assert.Equal((level + cards) * 25, preview.pCost);
    }

    /// <summary>
    /// Leaves out the CharacterXP pair if missingXP is null, which marks a new card; a text, even
    /// for a small number, marks one that is still collecting.
    /// </summary>
    private static UserItemData Card(int item, int level, int star, string? missingXP)
    {
        var pairs = new PairData
        {
            Pairs = [Pair("Level", $"{level}"), Pair("StarLevel", $"{star}"), .. missingXP is null ? [] : new[] { Pair("CharacterXP", missingXP) }],
        };
        pairs.Init();
        return new UserItemData { UserInventoryID = 1, Quantity = 1, Item = new ItemData { ItemID = item }, UserItemAttributes = pairs };

        static Pair Pair(string key, string value) => new() { PairKey = key, PairValue = value };
    }
}
