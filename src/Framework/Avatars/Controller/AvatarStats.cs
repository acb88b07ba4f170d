/*
 * Holds plain numbers without any logic: nothing here keeps a current value within its maximum or
 * _AttackDamageMin below _AttackDamageMax, so the code that writes them has to.
 */
namespace Veltrix.Avatars;

/// <summary>A figure's health and strength. Rates are per second.</summary>
public class AvatarStats
{
    public float _CurrentHealth;
    public float _MaxHealth;
    public float _HealthRegenRate = 1f;
    public float _CurrentEnergy;
    public float _MaxEnergy;
    public float _EnergyRegenRate;
    public float _AutoAttackSpeed;
    public float _AutoAttackRange;
    public int _AttackDamageMin;
    public int _AttackDamageMax;
    public int _Strength;
    public int _Endurance;
    public int _Toughness;
    public int _Dexterity;
    public int _Intelligence;
    public int _Will;
    public float _CurrentLuck;
    public float _MaxLuck;
    public float _CurrentAir;
    /// <summary>
    /// Has a default, unlike the maxima of health, energy and luck, which start at 0.
    /// </summary>
    public float _MaxAir = 100f;

    /// <summary>Below 0 the figure regains air.</summary>
    public float _AirUseRate = -0.2f;

    public float _NoAirHealthDamageRate = -0.05f;
}
