namespace Veltrix.Pet;

// Growing up, starting with the egg.
public partial class RaisedPetData
{
    /// <summary>First and last pet type that can be released.</summary>
    private const int FIRST_RELEASABLE_TYPE = 12, LAST_RELEASABLE_TYPE = 17;

    [System.Xml.Serialization.XmlIgnore]
    public RaisedPetStage pStage { get; set; }

    /// <summary>Returns the index of a stage in the age table of a pet type; 0 for stages before BABY.</summary>
    public static int GetAgeIndex(RaisedPetStage stage) => Math.Max(0, stage - RaisedPetStage.BABY);

    public static RaisedPetStage GetGrowthStage(int ageIndex) => ageIndex is >= 0 and <= 4 ? RaisedPetStage.BABY + ageIndex : RaisedPetStage.NONE;

    public static RaisedPetStage FindStateByName(string? name) =>
        Array.Find(Enum.GetValues<RaisedPetStage>(), stage => string.Equals(stage.ToString(), name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Creates a new pet, which isn't saved yet.</summary>
    /// <param name="resName">Path of the model; if empty, the one for the type and age is used.</param>
    /// <param name="noColorMap">Whether to leave it without colours; otherwise it gets default colours if none are given.</param>
    public static RaisedPetData CreateCustomizedPetData(int ptype, RaisedPetStage stage, string? resName, Gender gender, Color[]? colorMap, bool noColorMap)
    {
        var pet = new RaisedPetData
        {
            PetTypeID = ptype,
            pStage = stage,
            Texture = "",
            Gender = gender,
            Geometry = string.IsNullOrEmpty(resName) ? SanctuaryData.FindSanctuaryPetTypeInfo(ptype)?.FindModel(GetAgeIndex(stage), gender) : resName,
        };
        pet.SetColors(colorMap ?? (noColorMap ? null : [new Color(1f, 0f, 0f), new Color(0f, 1f, 0f), new Color(0f, 0f, 0f)]));
        return pet;
    }

    public static RaisedPetData InitDefault(int ptype, RaisedPetStage stage, string? resName, Gender gender, bool addToActivePets)
    {
        RaisedPetData pet = CreateCustomizedPetData(ptype, stage, resName, gender, null, noColorMap: true);
        if (addToActivePets)
        {
            UpdateActivePet(ptype, pet);
        }
        return pet;
    }

    public void SetState(RaisedPetStage stage, bool savedata = false)
    {
        if (stage == pStage)
        {
            return;
        }
        VlxDebug.LogFastP(100, "Raised Pet state changed from [", pStage, "] to [", stage, "]");
        pStage = stage;
        if (savedata)
        {
            SaveData();
        }
    }

    /// <summary>Copies the stage to <see cref="GrowthState"/>, which is saved on the server. A stage that the pet type doesn't have changes nothing.</summary>
    public void SyncState() => GrowthState = Array.FindLast(
        pGrowStates.GetValueOrDefault(PetTypeID) ?? [],
        row => string.Equals(row.Name, pStage.ToString(), StringComparison.OrdinalIgnoreCase)) ?? GrowthState;

    public void SetSleepMode(bool issleep, bool savedata)
    {
        if (issleep == pIsSleeping)
        {
            return;
        }
        pIsSleeping = issleep;
        if (savedata)
        {
            SaveData();
        }
    }

    public void SetHatchEndTime(DateTime time) => pHatchEndTime = time;

    /// <param name="hatchDuration">In minutes.</param>
    public void StartHatching(float hatchDuration, int incubatorID)
    {
        pIncubatorID = incubatorID;
        pHatchEndTime = ServerTime.pCurrentTime.AddMinutes(hatchDuration);
        SetState(RaisedPetStage.HATCHING);
        VlxDebug.Log("Egg hatching started :" + PetTypeID);
        SaveDataReal();
    }

    /// <summary>Turns the egg into a baby pet, which has neither a name nor skills.</summary>
    public void HatchPet(string resName, Color[]? colorMap, Gender gender)
    {
        VlxDebug.Log("Pet Hatched");
        Geometry = resName;
        Texture = "";
        Name = "";
        pHatchEndTime = ServerTime.pCurrentTime;
        SetState(RaisedPetStage.BABY);
        SetColors(colorMap);
        Gender = gender;
        Skills = null;
        States = null;
        pTexture = null;
        pTextureBMP = null;
    }

    public bool IsReleasePetDataOK() =>
        PetTypeID is >= FIRST_RELEASABLE_TYPE and <= LAST_RELEASABLE_TYPE
            && !string.IsNullOrEmpty(Geometry)
            && pStage is (RaisedPetStage.TEEN or RaisedPetStage.ADULT);
}
