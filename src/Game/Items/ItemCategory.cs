namespace Brindlemoor.Items;

/// <summary>Ids of the item categories that the game uses. An item may be in several.</summary>
public static class ItemCategory
{
    public const int INVALID = -1;

    /// <summary>Character cards, including leaders.</summary>
    public const int CHARACTER_CATEGORYID = 603;

    /// <summary>Characters that can lead a party.</summary>
    public const int WUMBLE_LEADER = 624;

    public const int ASCEND_MATERIAL_CHARACTER = 659;
    public const int ASCEND_CURRENCY = 658;

    /// <summary>Eggs, from which creatures hatch.</summary>
    public const int CREATION_TOKEN = 623;

    /// <summary>All tokens for summons. The next five are the kinds, which the player knows as leaf, silver, gold, star and grand seals.</summary>
    public const int SUMMON_TOKEN = 592;
    public const int COMMON_SUMMON_TOKEN = 625;
    public const int RARE_SUMMON_TOKEN = 626;
    public const int EPIC_SUMMON_TOKEN = 627;
    public const int LEGENDARY_SUMMON_TOKEN = 591;
    public const int GRAND_SUMMON_TOKEN = 681;

    /// <summary>Boxes that levels drop. They are opened at once.</summary>
    public const int LOOT_BOX = 690;

    /// <summary>Food, which gives energy.</summary>
    public const int FOOD = 590;
    public const int POWER_UP = 647;
    public const int BOSS_TOKENS = 661;

    /// <summary>Rewards for a linked website account; players without one don't see them.</summary>
    public const int WUMBLES_REWARD = 678;

    // What a creature wears, and its background.
    public const int PAINT_BRUSH = 622;
    public const int BACKGROUND = 587;
    public const int HAT = 19;
    public const int SHIRT = 12;
    public const int PANTS = 13;
    public const int SHOES = 14;

    private static readonly int[] mCustomization = [PAINT_BRUSH, BACKGROUND, HAT, SHIRT, PANTS, SHOES];

    public static bool IsCharacter(ItemData itemData) => itemData.HasCategory(CHARACTER_CATEGORYID);

    public static bool IsAscendMaterial(ItemData itemData) => itemData.HasCategory(ASCEND_MATERIAL_CHARACTER);

    public static bool IsAscendCurrency(ItemData itemData) => itemData.HasCategory(ASCEND_CURRENCY);

    public static bool IsCreationToken(ItemData itemData) => itemData.HasCategory(CREATION_TOKEN);

    public static bool IsSummonToken(ItemData itemData) => itemData.HasCategory(SUMMON_TOKEN);

    public static bool IsCommonSummonToken(ItemData itemData) => itemData.HasCategory(COMMON_SUMMON_TOKEN);

    public static bool IsRareSummonToken(ItemData itemData) => itemData.HasCategory(RARE_SUMMON_TOKEN);

    public static bool IsEpicSummonToken(ItemData itemData) => itemData.HasCategory(EPIC_SUMMON_TOKEN);

    public static bool IsLegendarySummonToken(ItemData itemData) => itemData.HasCategory(LEGENDARY_SUMMON_TOKEN);

    public static bool IsGrandSummonToken(ItemData itemData) => itemData.HasCategory(GRAND_SUMMON_TOKEN);

    public static bool IsFood(ItemData itemData) => itemData.HasCategory(FOOD);

    public static bool IsPowerUp(ItemData itemData) => itemData.HasCategory(POWER_UP);

    public static bool IsBattleToken(ItemData itemData) => itemData.HasCategory(BOSS_TOKENS);

    /// <summary>Returns how many titan tokens a number of horns is worth; 0 for other items.</summary>
    public static int CountBattleTokens(ItemData itemData, int quantity) =>
        IsBattleToken(itemData) ? quantity * DataManager.pInstance.GetSoloTokenUnitsByItemID(itemData.ItemID) : 0;

    /// <summary>Whether the item is for dressing a creature. Also returns its category, or <see cref="INVALID"/> for other items.</summary>
    public static bool IsCustomizationItem(ItemData itemData, out int categoryId)
    {
        int index = Array.FindIndex(mCustomization, itemData.HasCategory);
        categoryId = index < 0 ? INVALID : mCustomization[index];
        return index >= 0;
    }
}
