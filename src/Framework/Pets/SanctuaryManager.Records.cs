using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

// What can be told of a pet from its record alone.
public partial class SanctuaryManager
{
    /// <summary>Asks for the usual time of its kind.</summary>
    public const float USUAL_HATCH_DURATION = -1f;

    private const int TICKETS = 454;

    /// <summary>Whether a pet can be shown in this scene: one of a known stage that isn't just hatching.</summary>
    public static bool IsPetInstanceAllowed(RaisedPetData? petData) =>
        petData is not null && petData.IsValid() && petData.pStage is RaisedPetStage.EGGINHAND or > RaisedPetStage.HATCHING
        && (pInstance == null || Array.IndexOf(pInstance._BlockedStages, petData.pStage) < 0);

    public static bool IsPetHatched(RaisedPetData? pd) => pd is not null && pd.IsValid() && pd.pStage > RaisedPetStage.HATCHING;

    /// <summary>Whether the pet's meters are full enough for what an action takes of them.</summary>
    public static bool IsActionAllowed(RaisedPetData? petData, PetActions inActionID)
    {
        if (petData is null
            || SanctuaryData.FindSanctuaryPetTypeInfo(petData.PetTypeID) is not { } type
            || SanctuaryData.GetSanctuaryPetSettings(type._Settings) is not { _Meters.Length: > 0 } rules)
        {
            return false;
        }
        Dictionary<SanctuaryPetMeterType, float> levels = rules._Meters.DistinctBy(static meter => meter._Type).ToDictionary(static meter => meter._Type, meter => SanctuaryData.GetMeter(meter._Type, petData).Value);
        return !Array.Exists(rules._ActionMeterData, action => action._ID == inActionID && levels.TryGetValue(action._MeterType, out float level) && level < -action._Delta);
    }

    /// <summary>
    /// Whether the player lacks the item without which a pet isn't seen. An attribute of the pet names it; another one that serves
    /// as well takes its place.
    /// </summary>
    public static bool IsPetLocked(RaisedPetData petData, string key)
    {
        if (petData.FindAttrData(key) is not { } attribute)
        {
            return false;
        }
        CommonInventoryData? ofParent = ParentData.pIsReady ? ParentData.pInstance!.pInventory?.pData : null;
        int needed = StringUtil.Parse(attribute.Value, 0);
        UserItemData? held = (CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.FindItem(needed) : null) ?? ofParent?.FindItem(needed);
        if (held is { Item.Locked: false })
        {
            return false;
        }
        List<string> tickets = SanctuaryData.GetUniquePetTicketItemsList(petData.PetTypeID) ?? [];
        string? ticket = ofParent?.GetItems(TICKETS)?.Where(static entry => !entry.Item.Locked).Select(static entry => entry.Item.ItemID.ToString(CultureInfo.InvariantCulture)).FirstOrDefault(tickets.Contains);
        if (ticket is null)
        {
            return true;
        }
        petData.SetAttrData(key, ticket, attribute.Type);
        petData.SaveDataReal();
        return false;
    }

    public static void StartHatching(RaisedPetData petData) => StartHatching(petData, -1, USUAL_HATCH_DURATION);

    /// <summary>Makes the present pet one of a kind, and lets it hatch.</summary>
    public static void StartHatching(string petTypeName)
    {
        if (mCurPetData is not null && SanctuaryData.FindSanctuaryPetTypeInfo(petTypeName) is { } type)
        {
            mCurPetData.PetTypeID = type._TypeID;
            StartHatching(mCurPetData);
        }
    }

    /// <param name="hatchDuration">In minutes; see <see cref="USUAL_HATCH_DURATION"/>.</param>
    public static void StartHatching(RaisedPetData pData, int incubatorID, float hatchDuration)
    {
        if (SanctuaryData.FindSanctuaryPetTypeInfo(pData.PetTypeID) is not { } type)
        {
            VlxDebug.LogError("Pet Type not found, hatching failed");
            return;
        }
        pData.StartHatching(hatchDuration == USUAL_HATCH_DURATION ? type._HatchDuration : hatchDuration, incubatorID);
    }

    /// <summary>Gives a pet the stage of an age that its kind has, and the model for it.</summary>
    public void SetAge(RaisedPetData inData, int inAge, bool inSave)
    {
        if (SanctuaryData.FindSanctuaryPetTypeInfo(inData.PetTypeID) is { } type && inAge >= 0 && inAge < type._AgeData.Length)
        {
            inData.Geometry = type.FindModel(inAge, inData.Gender) ?? inData.Geometry;
            inData.SetState(RaisedPetData.GetGrowthStage(inAge), inSave);
        }
    }
}
