/*
 * Holds the ability values of a pet type and, in a second class, a label for each of them. The two
 * are matched only by field name, such as _Attack and _AttackText, so a new ability needs a field
 * in both.
 */
namespace Veltrix.Pet;

/// <summary>Abilities of a pet type, for screens that show them.</summary>
public class SanctuaryPetStats
{
    /// <summary>Upper end of the scale.</summary>
    public float _MaxValue = 20f;
    /// <summary>
    /// Nothing here limits a value to _MaxValue; by default each is 1 against 20.
    /// </summary>
    public float _Attack = 1f;
    public float _Range = 1f;
    public float _Armor = 1f;
    public float _FirePower = 1f;
    public float _ShotLimit = 1f;
    public float _Crit = 1f;
    public float _Regen = 1f;
    /// <summary>
    /// Separate from _Health in SanctuaryPetTypeInfo, which is added to the maximum health.
    /// </summary>
    public float _Health = 1f;
    public float _MaxSpeed = 1f;
    public float _PitchRate = 1f;
    public float _TurnRate = 1f;
    public float _Acceleration = 1f;
}

/// <summary>Display names of these abilities.</summary>
public class SanctuaryPetStatsText
{
    public LocaleString? _AttackText;
    public LocaleString? _RangeText;
    public LocaleString? _ArmorText;
    public LocaleString? _FirePowerText;
    public LocaleString? _ShotLimitText;
    public LocaleString? _CritText;
    public LocaleString? _RegenText;
    public LocaleString? _HealthText;
    public LocaleString? _MaxSpeedText;
    public LocaleString? _PitchRateText;
    public LocaleString? _TurnRateText;
    public LocaleString? _AccelerationText;
}
