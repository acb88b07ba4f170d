namespace Brindlemoor.Characters;

/// <summary>What a rune adds to the character that carries it.</summary>
public class RuneStats : StatSet
{
    // What the level adds belongs to the whole: the limits of a stat, such as health, are shares of that.
    private RuneStats(int level, RuneStatsImportData? row)
        : base(type => new Stat(GetValue(type, row) + GetGrowth(type, level, row), GetLimits(type)))
    {
    }

    public static RuneStats Get(UserItemData runeItemData) => new(DataManager.GetLevel(runeItemData), DataManager.pInstance.GetImportedRuneData(runeItemData.Item.ItemID));

    /// <summary>What a character has at least, such as some recovery, doesn't come from its runes.</summary>
    private static StatConfig GetLimits(StatType type) =>
        (type is StatType.ARMOR or StatType.ATTACK or StatType.HEALTH ? DataManager.pInstance.GetStatConfig(type) : null) ?? new StatConfig { _Limits = new MinMax() };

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
