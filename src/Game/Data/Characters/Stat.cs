namespace Brindlemoor.Characters;

/// <summary>One stat of a character: its base value, the bonus from runes, and its current value in battle.</summary>
public class Stat
{
    private readonly StatConfig mStatConfig;
    private float mCurrentValue;
    private float mItemBonus;

    public Stat(float baseValue, StatConfig statConfig)
    {
        pBaseValue = baseValue;
        mStatConfig = statConfig;
        RecalculateLimits();
        SetToBaseValue();
    }

    public MinMax pLimits { get; set; } = new();

    public float pBaseValue { get; set; }

    public float pTotalValue => pBaseValue + mItemBonus;

    public float pCurrentValue
    {
        get => mCurrentValue;
        set
        {
            float limited = MathF.Max(pLimits.Min, MathF.Min(pLimits.Max, value));
            mCurrentValue = mStatConfig._UseRoundedValues ? MathF.Round(limited, MidpointRounding.ToEven) : limited;
        }
    }

    /// <summary>Bonus from items. The current value doesn't include it until <see cref="SetToBaseValue"/> is called.</summary>
    public float pItemBonus
    {
        get => mItemBonus;
        set
        {
            mItemBonus = value;
            RecalculateLimits();
        }
    }

    public void SetToBaseValue() => pCurrentValue = pTotalValue;

    /// <summary>Recalculates the limits. The minimum is at least 0; a configured maximum of 0 or less means no maximum.</summary>
    public void RecalculateLimits()
    {
        float factor = mStatConfig._LimiterType == StatConfig.LimiterType.MULTIPLIER ? pTotalValue : 1f;
        MinMax configured = mStatConfig._Limits;
        pLimits = new MinMax(configured.Min > 0f ? factor * configured.Min : 0f, configured.Max > 0f ? factor * configured.Max : float.PositiveInfinity);
    }
}
