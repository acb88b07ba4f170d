namespace Brindlemoor.Characters;

/// <summary>What a rune adds to the character that carries it.</summary>
public class RuneStats
{
    public RuneStats(UserItemData runeItemData)
    {
        DataManager data = DataManager.pInstance!;
        RuneStatsImportData? row = data.GetImportedRuneData(runeItemData.Item.ItemID);
        _Accuracy = Make(StatType.ACCURACY, 0f);
        _Armor = Make(StatType.ARMOR, row?._Armor ?? 0f);
        _ArmorPierce = Make(StatType.ARMORPIERCE, 0f);
        _Attack = Make(StatType.ATTACK, row?._Attack ?? 0f);
        _CriticalChance = Make(StatType.CRITICALCHANCE, 0f);
        _CriticalDamage = Make(StatType.CRITICALDAMAGE, 0f);
        _Dodge = Make(StatType.DODGE, 0f);
        _Health = Make(StatType.HEALTH, row?._Health ?? 0f);
        _Leech = Make(StatType.LEECH, 0f);
        _Regen = Make(StatType.REGEN, 0f);
        _Speed = Make(StatType.SPEED, 0f);
        if (row?._PrimaryStat is StatType.ARMOR or StatType.ATTACK or StatType.HEALTH)
        {
            GetStat(row._PrimaryStat)!.pCurrentValue += row._PrimaryStatScale * (DataManager.GetLevel(runeItemData) - 1);
        }

        Stat Make(StatType type, float value) => new(value, data.GetStatConfig(type) ?? new StatConfig { _Limits = new MinMax() });
    }

    public Stat _Accuracy { get; }

    public Stat _Armor { get; }

    public Stat _ArmorPierce { get; }

    public Stat _Attack { get; }

    public Stat _CriticalChance { get; }

    public Stat _CriticalDamage { get; }

    public Stat _Dodge { get; }

    public Stat _Health { get; }

    public Stat _Leech { get; }

    public Stat _Regen { get; }

    public Stat _Speed { get; }

    public static RuneStats Get(UserItemData runeItemData) => new(runeItemData);

    public Stat? GetStat(StatType type) => type switch
    {
        StatType.ACCURACY => _Accuracy,
        StatType.ARMOR => _Armor,
        StatType.ARMORPIERCE => _ArmorPierce,
        StatType.ATTACK => _Attack,
        StatType.CRITICALCHANCE => _CriticalChance,
        StatType.CRITICALDAMAGE => _CriticalDamage,
        StatType.DODGE => _Dodge,
        StatType.HEALTH => _Health,
        StatType.LEECH => _Leech,
        StatType.REGEN => _Regen,
        StatType.SPEED => _Speed,
        _ => null,
    };

    public void SetCurrentStatsToBaseValues()
    {
        _Armor.SetToBaseValue();
        _Attack.SetToBaseValue();
        _Health.SetToBaseValue();
    }
}
