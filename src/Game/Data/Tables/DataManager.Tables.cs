/*
 * Looks up rows in the imported design tables. The lookups by key go through Find, a linear search
 * that returns the first matching row, so a duplicate key further down has no effect. GetRows
 * turns a missing table into an empty one, which is why an unassigned table and an unknown key
 * give the same null or fallback value. Nothing is cached, and rows are the table's own objects,
 * so callers must treat them as read-only.
 */
namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    public CharacterStatsImportData? GetCharacterStats(int itemId) => Find(_CharacterStatData, row => row._ItemID == itemId);

    public CharacterStatsImportData? GetCharacterStatsByIndex(int index) => Find(_CharacterStatData, row => row._Index == index);

    /// <summary>
    /// An unknown item yields ALL, so it fails a check for one particular element.
    /// </summary>
    public ElementType GetElementTypeByItemID(int itemId) => GetCharacterStats(itemId)?._ElementType ?? ElementType.ALL;

    public LevelUpStatsImportData? GetLevelUpStatData(CharacterType type, CharacterSubType subType) =>
        Find(_LevelUpStatsData, row => row._CharacterType == type && row._CharacterSubType == subType);

    public LevelUpStatsImportData? GetLevelUpStatData(int itemId) =>
        GetCharacterStats(itemId) is { } character ? GetLevelUpStatData(character._CharacterType, character._CharacterSubType) : null;

    /// <summary>
    /// A result of 0 can mean an unknown character as well as a stat that has no column.
    /// </summary>
    public float GetStatBaseValue(StatType type, int index) => GetCharacterStatsByIndex(index)?.GetBaseValue(type) ?? 0f;

    public float GetStatLevelUpBonus(StatType type, int index) =>
        GetCharacterStatsByIndex(index) is { } character ? GetStatLevelUpBonus(type, character._CharacterType, character._CharacterSubType) : 0f;

    /// <summary>Returns what each level adds to a stat; only armour, attack and health grow.</summary>
    public float GetStatLevelUpBonus(StatType type, CharacterType characterType, CharacterSubType subType)
    {
        LevelUpStatsImportData? row = GetLevelUpStatData(characterType, subType);
        return type switch
        {
            StatType.ARMOR => row?._ArmorPerLevel ?? 0f,
            StatType.ATTACK => row?._AttackPerLevel ?? 0f,
            StatType.HEALTH => row?._HealthPerLevel ?? 0f,
            _ => 0f,
        };
    }

    /// <summary>Returns the total experience that completes a level.</summary>
    public int GetMaxXP(int level, StarLevel starLevel)
    {
        LevelXPImportData[] rows = GetRows(_LevelXPData);
        // Row 0 holds level 1, hence the shift by one. Levels outside the table give 0, but a -1
        // entry is returned as it is.
        return level >= 1 && level <= rows.Length ? rows[level - 1].GetXP(starLevel) ?? 0 : 0;
    }

    /// <summary>Returns the number of levels that this experience completes.</summary>
    public int GetLevelByXP(int totalXP, StarLevel starLevel)
    {
        LevelXPImportData[] rows = GetRows(_LevelXPData);
        // The index of the first total above the experience equals the number of completed levels.
        // With totals of 100, 250 and 450, 250 experience stops at index 2, so two levels are
        // complete.
        int level = Array.FindIndex(rows, row => row.GetXP(starLevel) is { } xp && xp != -1 && xp > totalXP);
        return level < 0 ? rows.Length : level;
    }

    public RuneStatsImportData? GetImportedRuneData(int itemId) => Find(_RuneStatsData, row => row._ItemId == itemId);

    public AbilityImportData? GetAbilityImportData(int abilityId) => Find(_AbilityImportData, row => row._ID == abilityId);

    /// <summary>
    /// Rows have an empty ID by default, so an empty argument is refused before it can match one.
    /// </summary>
    public DropsConfigImportData? GetDropConfigData(string? dropId) =>
        string.IsNullOrEmpty(dropId) ? null : Find(_DropsConfigData, row => row._DropID == dropId);

    public DailyRewardsStatsImport? GetDailyRewardsData() => _DailyRewardStatsData;

    public CrossOverEventsImport? GetCrossOverEventData() => _CrossOverEventImportData;

    /// <summary>Returns the rows of a table; empty if the table is null.</summary>
    public static TRow[] GetRows<TRow>(ImportTable<TRow>? table) => table == null ? [] : table.dataArray;

    private static TRow? Find<TRow>(ImportTable<TRow>? table, Predicate<TRow> predicate) where TRow : class => Array.Find(GetRows(table), predicate);
}
