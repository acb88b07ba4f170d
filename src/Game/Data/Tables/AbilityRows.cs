namespace Brindlemoor.GameFlow;

/// <summary>Table row of a special ability.</summary>
public class AbilityImportData
{
    public int _ID;
    public AbilityStrength _Strength;
    public AbilityType _Type;
    public TargetType _TargetType;
    public int _Cooldown;
    public float _BaseValue;
    public float _Multiplier;
    public StatType _AffectedStat;
    public StatType _InfluencingStat;
    /// <summary>Empty, or the condition id and effect id of a row in the table of status effects.</summary>
    public int[] _StatusEffect1 = [];
    public int[] _StatusEffect2 = [];
    public int[] _StatusEffect3 = [];
}

/// <summary>Table row of a status effect that changes a stat.</summary>
public class StatStatusEffectsImportData
{
    public int _ConditionID;
    public TargetType _TargetType;
    public int _EffectID;
    /// <summary>In turns.</summary>
    public int _Duration;
    public float _HitChance;
    /// <summary>Whether the effect acts again every turn.</summary>
    public bool _IsTick;
    public float _BaseAmount;
    public StatType _InfluencingStat;
    public float _Multiplier;
}
