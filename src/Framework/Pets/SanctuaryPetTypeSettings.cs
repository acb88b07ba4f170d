namespace Veltrix.Pet;

/// <summary>Rules for the meters of pets.</summary>
public class SanctuaryPetTypeSettings
{
    public string _Name = "";

    /// <summary>What each action does to the meters.</summary>
    public PetMeterActionData[] _ActionMeterData = [];
    public SanctuaryPetMeterInfo[] _Meters = [];

    /// <summary>The seconds between two steps in which the meters fall.</summary>
    public float _UpdateFrequency = 6f;

    /// <summary>The first for a mood counts.</summary>
    public SanctuaryPetSpeedModifier[] _SpeedModifers = [];
    public SanctuaryPetMeterModifier? _HealthModifier;
    public SanctuaryPetMeterModifier? _EnergyModifier;

    // Shares of the greatest happiness from which a pet is fired up, or at least happy, and of energy up to which it is tired.
    public float _FiredUpThreshold = 0.81f;
    public float _HappyThreshold = 0.2f;
    public float _TiredThreshold = 0.1f;
}

/// <summary>How a meter falls.</summary>
public class SanctuaryPetMeterInfo
{
    public SanctuaryPetMeterType _Type;

    /// <summary>In a second; below 0 the meter rises.</summary>
    public float _DecreaseRate = 0.01f;

    /// <summary>Other rates for some stages; the last counts.</summary>
    public DecreaseRateAtAge[] DecreaseRateModifierAtAge = [];

    /// <summary>The rate is a percentage of the greatest level.</summary>
    public bool _DecreaseRateInPercent;
    public float _DecreaseRateMultiplier;

    /// <summary>Other rates while another meter is low; the last counts.</summary>
    public SanctuaryPetMeterDecreaseRate[] _RelatedMeters = [];
    public float _WarningVal = 0.1f;
    public string _WarningMessage = "OnHungry";

    /// <summary>Its place in the corner display; below 0 it isn't seen.</summary>
    public int _MeterIdx;

    /// <summary>The level may exceed the greatest.</summary>
    public bool _LocalOnly;

    /// <summary>By how much what the player wears slows the fall.</summary>
    [RunTime]
    public float _DecreaseRateAttributeMultiplier;

    /// <summary>What a pet loses of it in a second.</summary>
    /// <param name="getLevel">Gives the levels of the pet's meters.</param>
    public float GetDecreaseRate(RaisedPetData pet, Func<SanctuaryPetMeterType, float> getLevel)
    {
        float rate = Array.FindLast(DecreaseRateModifierAtAge, entry => entry._PetStage == pet.pStage)?._Rate ?? _DecreaseRate;
        rate = Array.FindLast(_RelatedMeters, other => getLevel(other._Type) < other._Value)?._DecreaseRate ?? rate;
        rate *= 1f - _DecreaseRateAttributeMultiplier - _DecreaseRateMultiplier;
        return _DecreaseRateInPercent ? rate * 0.01f * SanctuaryData.GetMaxMeter(_Type, pet) : rate;
    }
}

/// <summary>One meter of a pet: its rules, and where its level is kept.</summary>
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

/// <summary>Changes the greatest level of a meter by the pet's stage.</summary>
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

    /// <summary>The share that is added.</summary>
    public float _Value;
}

public class SanctuaryPetMeterRequirement
{
    public SanctuaryPetMeterType _Type;
    public float _Value = 0.1f;
}

/// <summary>How fast a pet carries its rider in a mood.</summary>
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

/// <summary>The achievement that an action of the chosen pet counts for.</summary>
public class PetActionAchievement
{
    public PetActions _Action;
    public int _AchievementID;

    /// <summary>It counts only while the meter is not full.</summary>
    public bool _PetMeterCap;
    public SanctuaryPetMeterType _MeterType;
}
