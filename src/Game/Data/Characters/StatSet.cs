/*
 * Holds one Stat for each StatType except NONE, created by the factory that a subclass passes in,
 * and offers them by type or resets them together. A new stat type has to be added to the fields,
 * the constructor, All and GetStat.
 */
namespace Brindlemoor.Characters;

/// <summary>A value for each of the eleven stats.</summary>
public abstract class StatSet
{
    public Stat _Accuracy;
    public Stat _Armor;
    public Stat _ArmorPierce;
    public Stat _Attack;
    public Stat _CriticalChance;
    public Stat _CriticalDamage;
    public Stat _Dodge;
    public Stat _Health;
    public Stat _Leech;
    public Stat _Regen;
    public Stat _Speed;

    /// <summary>
    /// The factory runs before the subclass's constructor body, so it must not depend on anything
    /// set there.
    /// </summary>
    protected StatSet(Func<StatType, Stat> make)
    {
        _Accuracy = make(StatType.ACCURACY);
        _Armor = make(StatType.ARMOR);
        _ArmorPierce = make(StatType.ARMORPIERCE);
        _Attack = make(StatType.ATTACK);
        _CriticalChance = make(StatType.CRITICALCHANCE);
        _CriticalDamage = make(StatType.CRITICALDAMAGE);
        _Dodge = make(StatType.DODGE);
        _Health = make(StatType.HEALTH);
        _Leech = make(StatType.LEECH);
        _Regen = make(StatType.REGEN);
        _Speed = make(StatType.SPEED);
    }

    /// <summary>
    /// A stat left out here would be skipped by SetCurrentStatsToBaseValues.
    /// </summary>
    private IEnumerable<Stat> All => [_Accuracy, _Armor, _ArmorPierce, _Attack, _CriticalChance, _CriticalDamage, _Dodge, _Health, _Leech, _Regen, _Speed];

    /// <summary>
    /// NONE and undefined values give null, so callers have to handle it.
    /// </summary>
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

    /// <summary>
    /// Item bonuses are included: base 100 plus bonus 20 gives 120, if the limits allow it.
    /// </summary>
    public void SetCurrentStatsToBaseValues()
    {
        foreach (Stat stat in All)
        {
            stat.SetToBaseValue();
        }
    }
}
