namespace Veltrix.Pet;

// How far a pet's meters go.
public partial class SanctuaryData
{
    private const string ENERGY_MULTIPLIER = "EnergyMultiplier", HEALTH_MULTIPLIER = "HealthMultiplier";

    /// <summary>The greatest level of a pet's meter.</summary>
    public static float GetMaxMeter(SanctuaryPetMeterType inType, RaisedPetData inRaisedPetData) =>
        GetMaxMeterByPetData(inType, GetMaxMeterByRank(inType, PetRankData.GetUserRank(inRaisedPetData).RankID), inRaisedPetData);

    /// <summary>What a rank brings; nothing for health, which comes with the kind.</summary>
    public static float GetMaxMeterByRank(SanctuaryPetMeterType inType, int inRankID) =>
        inType is < SanctuaryPetMeterType.HAPPINESS or >= SanctuaryPetMeterType.HEALTH ? 0f : UserRankData.GetAttribute(UserRankType.PetRank, inRankID, inType.ToString(), 1f, orLower: true);

    /// <summary>Adds what the pet's kind, its age and what it wears bring.</summary>
    public static float GetMaxMeterByPetData(SanctuaryPetMeterType inType, float meterValue, RaisedPetData inRaisedPetData)
    {
        if (FindSanctuaryPetTypeInfo(inRaisedPetData.PetTypeID) is not { } type)
        {
            return meterValue;
        }
        SanctuaryPetTypeSettings? rules = GetSanctuaryPetSettings(type._Settings);
        return inType switch
        {
            SanctuaryPetMeterType.ENERGY => Modify(rules?._EnergyModifier, meterValue, ENERGY_MULTIPLIER),
            SanctuaryPetMeterType.HEALTH => Modify(rules?._HealthModifier, meterValue + type._Health, HEALTH_MULTIPLIER),
            _ => meterValue,
        };

        float Modify(SanctuaryPetMeterModifier? byAge, float value, string attribute) =>
            ModifyMeterWithAccessories(inRaisedPetData, byAge?.Modify(value, inRaisedPetData) ?? value, attribute);
    }

    /// <summary>Adds the value once more for each unit of an attribute that the pet's accessories have.</summary>
    public static float ModifyMeterWithAccessories(RaisedPetData? inPetData, float inValue, string attributeName)
    {
        float value = inValue;
        foreach (RaisedPetAccessory accessory in CommonInventoryData.pIsReady ? inPetData?.Accessories ?? [] : [])
        {
            value += inValue * (CommonInventoryData.pInstance.FindItem(RaisedPetData.GetAccessoryItemID(accessory))?.Item.GetAttribute(attributeName, 0) ?? 0);
        }
        return value;
    }

    /// <summary>Where the level of a pet's meter is kept. A meter that has none yet, or a senseless one, is full.</summary>
    public static RaisedPetState GetMeter(SanctuaryPetMeterType inType, RaisedPetData inRaisedPetData)
    {
        string key = inType.ToString();
        return inRaisedPetData.FindStateData(key) is { } level && float.IsFinite(level.Value) ? level : inRaisedPetData.SetStateData(key, GetMaxMeter(inType, inRaisedPetData));
    }
}
