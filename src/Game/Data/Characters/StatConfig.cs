/*
 * Tells Stat how to clamp and round a stat's current value.
 */
namespace Brindlemoor.Characters;

/// <summary>Limits, icon and name of one stat.</summary>
public class StatConfig
{
    public enum LimiterType
    {
        ABSOLUTE,
        /// <summary>
        /// Limits scale with pTotalValue: 0.5 to 2 turns a total of 100 into 50 to 200.
        /// </summary>
        MULTIPLIER,
    }

    public StatType _type;
    public LimiterType _LimiterType;
    public MinMax _Limits = new(0.5f, 2f);
    public bool _UseRoundedValues;
    public Sprite? _Icon;
    public LocaleString _Name = new();
}
