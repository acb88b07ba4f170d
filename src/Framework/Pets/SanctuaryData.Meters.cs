namespace Veltrix.Pet;

// Maximum levels of a pet's meters.
public partial class SanctuaryData
{
    private const string ENERGY_MULTIPLIER = "EnergyMultiplier", HEALTH_MULTIPLIER = "HealthMultiplier";

    /// <summary>Returns the maximum level of a pet's meter.</summary>
    public static float GetMaxMeter(SanctuaryPetMeterType inType, RaisedPetData inRaisedPetData) =>
        GetMaxMeterByPetData(inType, GetMaxMeterByRank(inType, PetRankData.GetUserRank(inRaisedPetData).RankID), inRaisedPetData);

    /// <summary>Returns the part of the maximum that depends on the pet's rank; 0 for health, which depends on the pet type.</summary>
    public static float GetMaxMeterByRank(SanctuaryPetMeterType inType, int inRankID) =>
        inType is < SanctuaryPetMeterType.HAPPINESS or >= SanctuaryPetMeterType.HEALTH
            ? 0f
            : UserRankData.GetAttribute(UserRankType.PetRank, inRankID, inType.ToString(), 1f, orLower: true);

    /// <summary>Adds the parts that depend on the pet's type, its age and its accessories.</summary>
    public static float GetMaxMeterByPetData(SanctuaryPetMeterType inType, float meterValue, RaisedPetData inRaisedPetData)
    {
        if (FindSanctuaryPetTypeInfo(inRaisedPetData.PetTypeID) is not { } type)
        {
            return meterValue;
        }
        SanctuaryPetTypeSettings? settings = GetSanctuaryPetSettings(type._Settings);
        return inType switch
        {
            SanctuaryPetMeterType.ENERGY => Modify(settings?._EnergyModifier, meterValue, ENERGY_MULTIPLIER),
            SanctuaryPetMeterType.HEALTH => Modify(settings?._HealthModifier, meterValue + type._Health, HEALTH_MULTIPLIER),
            _ => meterValue,
        };

        float Modify(SanctuaryPetMeterModifier? modifier, float value, string attribute) =>
            ModifyMeterWithAccessories(inRaisedPetData, modifier?.Modify(value, inRaisedPetData) ?? value, attribute);
    }

    /// <summary>Adds the whole value again for each point that the pet's accessories have in an attribute.</summary>
    public static float ModifyMeterWithAccessories(RaisedPetData? inPetData, float inValue, string attributeName)
    {
        float value = inValue;
        foreach (RaisedPetAccessory accessory in CommonInventoryData.pIsReady ? inPetData?.Accessories ?? [] : [])
        {
            value += inValue * (CommonInventoryData.pInstance.FindItem(RaisedPetData.GetAccessoryItemID(accessory))?.Item.GetAttribute(attributeName, 0) ?? 0);
        }
        return value;
    }

    /// <summary>Returns the stored level of a pet's meter. If it is missing or invalid, the meter is filled first.</summary>
    public static RaisedPetState GetMeter(SanctuaryPetMeterType inType, RaisedPetData inRaisedPetData)
    {
        string key = inType.ToString();
        return inRaisedPetData.FindStateData(key) is { } level && float.IsFinite(level.Value)
            ? level
            : inRaisedPetData.SetStateData(key, GetMaxMeter(inType, inRaisedPetData));
    }
}
