namespace Brindlemoor.Characters;

/// <summary>The eleven stats of a character.</summary>
public partial class CharacterStats : StatSet
{
    private CharacterStats(Func<StatType, Stat> make)
        : base(make)
    {
    }

    public static CharacterStats Get(int index, int level, StarLevel starLevel) => new(type => GetStat(type, index, level, starLevel));

    public static Stat GetStat(StatType type, int index, int level, StarLevel starLevel) =>
        new(GetStatValue(type, index, level, starLevel), DataManager.pInstance.GetStatConfig(type) ?? new StatConfig { _Limits = new MinMax() });

    /// <summary>
    /// Calculates a stat from the tables: the base value, the levels of the current star level, and for each completed star level all
    /// its levels and its bonus.
    /// </summary>
    public static float GetStatValue(StatType type, int index, int level, StarLevel starLevel)
    {
        DataManager data = DataManager.pInstance!;
        float perLevel = data.GetStatLevelUpBonus(type, index);
        float value = data.GetStatBaseValue(type, index) + (perLevel * (level - 1));
        for (StarLevel star = starLevel - 1; star >= StarLevel.STAR_1; star--)
        {
            value += (perLevel * (data.GetStarLevelUpData(star)?._MaxLevels ?? 0)) + data.GetStarLevelUpStatBonus(type, star);
        }
        return value;
    }

    /// <summary>Returns how much a stat grows from the lowest to the highest of the given levels and star levels.</summary>
    public static float GetStatBoost(StatType type, int index, MinMax levels, MinMax starLevels) =>
        GetStatValue(type, index, (int)levels.Max, (StarLevel)(int)starLevels.Max) - GetStatValue(type, index, (int)levels.Min, (StarLevel)(int)starLevels.Min);
}
