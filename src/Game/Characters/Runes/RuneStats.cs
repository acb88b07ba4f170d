namespace Brindlemoor.Characters;

/// <summary>What a rune adds to the character that carries it.</summary>
public class RuneStats : StatSet
{
    private RuneStats(UserItemData rune, RuneStatsImportData? row)
        : base(type => new Stat(GetValue(type, row), DataManager.pInstance!.GetStatConfig(type) ?? new StatConfig { _Limits = new MinMax() }))
    {
        if (row?._PrimaryStat is StatType.ARMOR or StatType.ATTACK or StatType.HEALTH)
        {
            GetStat(row._PrimaryStat)!.pCurrentValue += row._PrimaryStatScale * (DataManager.GetLevel(rune) - 1);
        }
    }

    public static RuneStats Get(UserItemData runeItemData) => new(runeItemData, DataManager.pInstance!.GetImportedRuneData(runeItemData.Item.ItemID));

    private static float GetValue(StatType type, RuneStatsImportData? row) => type switch
    {
        StatType.ARMOR => row?._Armor ?? 0f,
        StatType.ATTACK => row?._Attack ?? 0f,
        StatType.HEALTH => row?._Health ?? 0f,
        _ => 0f,
    };
}
