namespace Brindlemoor.Characters;

/// <summary>What a rune adds to the character that carries it.</summary>
public class RuneStats : StatSet
{
    // What the level adds belongs to the whole: the limits of a stat, such as health, are shares of that.
    private RuneStats(int level, RuneStatsImportData? row)
        : base(type => new Stat(GetValue(type, row) + GetGrowth(type, level, row), DataManager.pInstance!.GetStatConfig(type) ?? new StatConfig { _Limits = new MinMax() }))
    {
    }

    public static RuneStats Get(UserItemData runeItemData) => new(DataManager.GetLevel(runeItemData), DataManager.pInstance!.GetImportedRuneData(runeItemData.Item.ItemID));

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
