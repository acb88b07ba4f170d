namespace Veltrix.Pet;

/// <summary>Rules for the meters of pets.</summary>
public class SanctuaryPetTypeSettings
{
    public string _Name = "";

    /// <summary>Effects of each action on the meters.</summary>
    public PetMeterActionData[] _ActionMeterData = [];
    public SanctuaryPetMeterInfo[] _Meters = [];

    /// <summary>Seconds between two updates of the meters.</summary>
    public float _UpdateFrequency = 6f;

    /// <summary>If there are several for a mood, the first one is used.</summary>
    public SanctuaryPetSpeedModifier[] _SpeedModifers = [];
    public SanctuaryPetMeterModifier? _HealthModifier;
    public SanctuaryPetMeterModifier? _EnergyModifier;

    // Fractions of the maximum happiness from which a pet is fired up or at least happy, and fraction of the maximum energy up to
    // which it is tired.
    public float _FiredUpThreshold = 0.81f;
    public float _HappyThreshold = 0.2f;
    public float _TiredThreshold = 0.1f;
}

/// <summary>How fast a meter falls.</summary>
public class SanctuaryPetMeterInfo
{
    public SanctuaryPetMeterType _Type;

    /// <summary>Per second; if negative, the meter rises.</summary>
    public float _DecreaseRate = 0.01f;

    /// <summary>Different rates for some stages; the last matching one is used.</summary>
    public DecreaseRateAtAge[] DecreaseRateModifierAtAge = [];

    /// <summary>Whether the rate is a percentage of the maximum level.</summary>
    public bool _DecreaseRateInPercent;
    public float _DecreaseRateMultiplier;

    /// <summary>Different rates while another meter is low; the last matching one is used.</summary>
    public SanctuaryPetMeterDecreaseRate[] _RelatedMeters = [];
    public float _WarningVal = 0.1f;
    public string _WarningMessage = "OnHungry";

    /// <summary>Index in the pet display; if negative, the meter isn't shown.</summary>
    public int _MeterIdx;

    /// <summary>Whether the level may be outside the range between minimum and maximum.</summary>
    public bool _LocalOnly;

    /// <summary>Fraction by which the things that the player wears slow down the meter.</summary>
    [RunTime]
    public float _DecreaseRateAttributeMultiplier;

    /// <summary>Returns by how much the meter of a pet falls per second.</summary>
    /// <param name="getLevel">Returns the level of each of the pet's meters.</param>
    public float GetDecreaseRate(RaisedPetData pet, Func<SanctuaryPetMeterType, float> getLevel)
    {
        float rate = Array.FindLast(DecreaseRateModifierAtAge, entry => entry._PetStage == pet.pStage)?._Rate ?? _DecreaseRate;
        rate = Array.FindLast(_RelatedMeters, other => getLevel(other._Type) < other._Value)?._DecreaseRate ?? rate;
        rate *= 1f - _DecreaseRateAttributeMultiplier - _DecreaseRateMultiplier;
        return _DecreaseRateInPercent ? rate * 0.01f * SanctuaryData.GetMaxMeter(_Type, pet) : rate;
    }
}

/// <summary>A meter of one pet: its rules and its stored level.</summary>
public class SanctuaryPetMeterInstance(SanctuaryPetMeterInfo info, RaisedPetState level)
{
    public SanctuaryPetMeterInfo mMeterTypeInfo { get; } = info;

    public RaisedPetState mMeterValData { get; } = level;
}

public class SanctuaryPetMeterDecreaseRate
{
    public SanctuaryPetMeterType _Type;
    public float _Value = 0.1f;
    public float _DecreaseRate = 0.01f;
}

public class DecreaseRateAtAge
{
    public RaisedPetStage _PetStage;
    public float _Rate;
}

/// <summary>Changes the maximum level of a meter depending on the pet's stage.</summary>
public class SanctuaryPetMeterModifier
{
    public PetMeterMultiplierAtAge[] _MeterMultiplierAtAge = [];
    public float _LevelMultiplier;

    public float Modify(float currentVal, RaisedPetData inPetData) =>
        currentVal + (currentVal * (Array.Find(_MeterMultiplierAtAge, entry => entry._PetStage == inPetData.pStage)?._Value ?? 0f));
}

public class PetMeterMultiplierAtAge
{
    public RaisedPetStage _PetStage;

    /// <summary>Fraction of the maximum that is added.</summary>
    public float _Value;
}

public class SanctuaryPetMeterRequirement
{
    public SanctuaryPetMeterType _Type;
    public float _Value = 0.1f;
}

/// <summary>Speed factors for a pet with a rider, by its mood.</summary>
public class SanctuaryPetSpeedModifier
{
    public Character_Mood _Mood = Character_Mood.angry;
    public float _Mounted = 0.1f;
    public float _Flight = 0.1f;
}

public class PetMeterActionData
{
    public PetActions _ID = PetActions.CHEWTOY;
    public SanctuaryPetMeterType _MeterType;
    public float _Delta;
}

/// <summary>Achievement towards which an action of the selected pet counts.</summary>
public class PetActionAchievement
{
    public PetActions _Action;
    public int _AchievementID;

    /// <summary>Whether the action counts only while the meter isn't full.</summary>
    public bool _PetMeterCap;
    public SanctuaryPetMeterType _MeterType;
}
