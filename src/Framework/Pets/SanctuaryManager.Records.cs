using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

// Functions that only need the record of a pet.
public partial class SanctuaryManager
{
    /// <summary>Stands for the usual hatching time of the pet's type.</summary>
    public const float DEFAULT_HATCH_DURATION = -1f;

    private const int TICKET_CATEGORY = 454;

    /// <summary>Whether a pet can be shown in this scene: its stage must be a known one other than HATCHING, and allowed here.</summary>
    public static bool IsPetInstanceAllowed(RaisedPetData? petData) =>
        petData is not null && petData.IsValid() && petData.pStage is RaisedPetStage.EGGINHAND or > RaisedPetStage.HATCHING
        && (pInstance == null || Array.IndexOf(pInstance._BlockedStages, petData.pStage) < 0);

    public static bool IsPetHatched(RaisedPetData? pd) => pd is not null && pd.IsValid() && pd.pStage > RaisedPetStage.HATCHING;

    /// <summary>Whether the pet's meters are full enough for an action.</summary>
    public static bool IsActionAllowed(RaisedPetData? petData, PetActions inActionID)
    {
        if (petData is null
            || SanctuaryData.FindSanctuaryPetTypeInfo(petData.PetTypeID) is not { } type
            || SanctuaryData.GetSanctuaryPetSettings(type._Settings) is not { _Meters.Length: > 0 } settings)
        {
            return false;
        }
        Dictionary<SanctuaryPetMeterType, float> levels = settings._Meters
            .DistinctBy(static meter => meter._Type)
            .ToDictionary(static meter => meter._Type, meter => SanctuaryData.GetMeter(meter._Type, petData).Value);
        return !Array.Exists(
            settings._ActionMeterData, action => action._ID == inActionID && levels.TryGetValue(action._MeterType, out float level) && level < -action._Delta);
    }

    /// <summary>
    /// Whether the player lacks the item that is needed to see the pet. An attribute of the pet contains the ID of the item; if the
    /// player has another suitable one, that is stored there instead.
    /// </summary>
    public static bool IsPetLocked(RaisedPetData petData, string key)
    {
        if (petData.FindAttrData(key) is not { } attribute)
        {
            return false;
        }
        CommonInventoryData? parentInventory = ParentData.pIsReady ? ParentData.pInstance!.pInventory?.pData : null;
        int itemID = StringUtil.Parse(attribute.Value, 0);
        UserItemData? ownedEntry = (CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.FindItem(itemID) : null) ?? parentInventory?.FindItem(itemID);
        if (ownedEntry is { Item.Locked: false })
        {
            return false;
        }
        List<string> tickets = SanctuaryData.GetUniquePetTicketItemsList(petData.PetTypeID) ?? [];
        string? ticket = parentInventory?.GetItems(TICKET_CATEGORY)
            ?.Where(static entry => !entry.Item.Locked)
            .Select(static entry => entry.Item.ItemID.ToString(CultureInfo.InvariantCulture))
            .FirstOrDefault(tickets.Contains);
        if (ticket is null)
        {
            return true;
        }
        petData.SetAttrData(key, ticket, attribute.Type);
        petData.SaveDataReal();
        return false;
    }

    public static void StartHatching(RaisedPetData petData) => StartHatching(petData, -1, DEFAULT_HATCH_DURATION);

    /// <summary>Changes the type of the current pet, and starts hatching it.</summary>
    public static void StartHatching(string petTypeName)
    {
        if (mCurPetData is not null && SanctuaryData.FindSanctuaryPetTypeInfo(petTypeName) is { } type)
        {
            mCurPetData.PetTypeID = type._TypeID;
            StartHatching(mCurPetData);
        }
    }

    /// <param name="hatchDuration">In minutes, or <see cref="DEFAULT_HATCH_DURATION"/>.</param>
    public static void StartHatching(RaisedPetData pData, int incubatorID, float hatchDuration)
    {
        if (SanctuaryData.FindSanctuaryPetTypeInfo(pData.PetTypeID) is not { } type)
        {
            VlxDebug.LogError("Pet Type not found, hatching failed");
            return;
        }
        pData.StartHatching(hatchDuration == DEFAULT_HATCH_DURATION ? type._HatchDuration : hatchDuration, incubatorID);
    }

    /// <summary>Gives a pet the stage and the model for an age; does nothing if its type doesn't have that age.</summary>
    public void SetAge(RaisedPetData inData, int inAge, bool inSave)
    {
        if (SanctuaryData.FindSanctuaryPetTypeInfo(inData.PetTypeID) is { } type && inAge >= 0 && inAge < type._AgeData.Length)
        {
            inData.Geometry = type.FindModel(inAge, inData.Gender) ?? inData.Geometry;
            inData.SetState(RaisedPetData.GetGrowthStage(inAge), inSave);
        }
    }
}
