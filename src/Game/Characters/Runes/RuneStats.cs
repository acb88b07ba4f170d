namespace Brindlemoor.Characters;

/// <summary>The bonuses that a rune gives to its character.</summary>
public class RuneStats : StatSet
{
    // The bonus of the level must be included in the total, because the limits of some stats, such as health, are relative to it.
    private RuneStats(int level, RuneStatsImportData? row)
        : base(type => new Stat(GetValue(type, row) + GetGrowth(type, level, row), GetLimits(type)))
    {
    }

    public static RuneStats Get(UserItemData runeItemData) =>
        new(DataManager.GetLevel(runeItemData), DataManager.pInstance.GetImportedRuneData(runeItemData.Item.ItemID));

    /// <summary>
    /// Returns the limits of a stat. The minimum values of a character, such as for regeneration, must not be added by its runes, so
    /// only three stats have limits here.
    /// </summary>
    private static StatConfig GetLimits(StatType type) =>
        (type is StatType.ARMOR or StatType.ATTACK or StatType.HEALTH ? DataManager.pInstance.GetStatConfig(type) : null)
            ?? new StatConfig { _Limits = new MinMax() };

    private static float GetGrowth(StatType type, int level, RuneStatsImportData? row) =>
        type == row?._PrimaryStat && type is StatType.ARMOR or StatType.ATTACK or StatType.HEALTH ? row!._PrimaryStatScale * (level - 1) : 0f;

    private static float GetValue(StatType type, RuneStatsImportData? row) => type switch
    {
        StatType.ARMOR => row?._Armor ?? 0f,
        StatType.ATTACK => row?._Attack ?? 0f,
        StatType.HEALTH => row?._Health ?? 0f,
        _ => 0f,
    };
}
