/*
 * Tells which kind of item something is by checking it against fixed category ids. The tests are
 * independent of each other, so an item in several categories passes several of them.
 */
namespace Brindlemoor.Items;

public static partial class ItemCategory
{
    /// <summary>Rewards from other games of the house.</summary>
    public const int WUMBLES_REWARD = 678;

    private const int ASCEND_CURRENCY = 658;
    private const int ASCEND_MATERIAL = 659;
    private const int SUMMON_TOKEN = 592;
    private const int BATTLE_TOKEN = 661;
    private const int NONE = -1;

    /// <summary>What a creature wears or stands before.</summary>
    private static readonly int[] mCustomization = [622, 587, 19, 12, 13, 14];

    public static bool IsCharacter(ItemData itemData) => itemData.HasCategory(CHARACTER_CATEGORYID);

    public static bool IsAscendMaterial(ItemData itemData) => itemData.HasCategory(ASCEND_MATERIAL);

    public static bool IsAscendCurrency(ItemData itemData) => itemData.HasCategory(ASCEND_CURRENCY);

    public static bool IsSummonToken(ItemData itemData) => itemData.HasCategory(SUMMON_TOKEN);

    public static bool IsBattleToken(ItemData itemData) => itemData.HasCategory(BATTLE_TOKEN);

    public static bool IsCreationToken(ItemData itemData) => itemData.HasCategory(CREATION_TOKEN);

    /// <summary>Tells the part of the creature, too; -1 for other items.</summary>
    public static bool IsCustomizationItem(ItemData itemData, out int categoryId)
    {
        // An item in both 12 and 19 gives index 2, thus 19, because 19 stands earlier in the
        // array. Without a match the index is -1, which must not be used on the array.
        int at = Array.FindIndex(mCustomization, itemData.HasCategory);
        categoryId = at < 0 ? NONE : mCustomization[at];
        return at >= 0;
    }
}
