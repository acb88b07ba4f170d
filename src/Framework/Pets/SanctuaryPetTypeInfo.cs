using System.Linq;

namespace Veltrix.Pet;

/// <summary>A type of pet.</summary>
public class SanctuaryPetTypeInfo
{
    public string _Name = "";
    public LocaleString _NameText = new();
    public LocaleString _DescriptionText = new();

    /// <summary>Name of the rules for its meters; see <see cref="SanctuaryPetTypeSettings"/>.</summary>
    public string _Settings = "Default";
    public int _TypeID;

    /// <summary>Its growth stages. A stage that is missing here is never saved.</summary>
    public RaisedPetGrowthState[] _GrowthStates = [];

    /// <summary>In minutes.</summary>
    public float _HatchDuration = 60f;
    public int _InstantHatchTicketItemStoreID = 93;
    public int _InstantHatchTicketItemID = 8227;
    public float _BirthScale = 0.25f;

    /// <summary>Properties at each age; see <see cref="RaisedPetData.GetAgeIndex"/>.</summary>
    public PetAgeData[] _AgeData = [];

    // Questions, as text and as sound, before the pet goes to sleep and before it is woken.
    public LocaleString[] _SleepText = [];
    public AudioClip[] _SleepMsgVO = [];
    public LocaleString _WakeupText = new();
    public AudioClip? _WakeMsgVO;

    public string _EggIconPath = "";
    public string _FerrunEggAssetpath = "RS_DATA/FerrunEgg.orbpak/PfFerrunEgg";
    public SFXMap[] _SoundMapper = [];

    /// <summary>Whether its models contain all their animations, so that there are no extra bundles to load.</summary>
    public bool _HasAllMotions;

    /// <summary>Bundle with the animations of its riders.</summary>
    public string _PilotAnimRes = "RS_SHARED/FerrunFlyAvatar.orbpak";
    public string _PetTextureRes = "RS_SHARED/PetFerrunTextures.orbpak";

    /// <summary>The kinds of accessories that it can wear.</summary>
    public SanctuaryPetAccInfo[] _AccTypeInfo = [];
    public string _NameSelectPrefabName = "PfUiPetNameSelect";
    public PetSpecialSkillType _SpecialSkill;
    public float _Weight = 30f;
    public SanctuaryPetStats _Stats = new();
    public FerrunClass _FerrunClass;
    public float _MountedMinCameraDistance = 2f;

    /// <summary>Index of the youngest age at which it can be ridden.</summary>
    public int _MinAgeToMount = 2;

    /// <summary>Whether it appears only for players who own one of the items in _TicketItemIDList.</summary>
    public bool _IsUniquePet;
    public List<string> _TicketItemIDList = [];
    public bool _Flightless;

    /// <summary>Added to its maximum health.</summary>
    public int _Health = 50;

    private PrimaryTypeInfo? mPrimaryType;
    private SecondaryTypeInfo? mSecondaryType;

    public PrimaryTypeInfo? pPrimaryType => mPrimaryType ??= SanctuaryData.GetPrimaryType(_TypeID);

    public SecondaryTypeInfo? pSecondaryType => mSecondaryType ??= SanctuaryData.GetSecondaryType(_TypeID);

    public bool HasAccessory(RaisedPetAccType at) => Array.Exists(_AccTypeInfo, entry => entry._Type == at);

    /// <summary>Returns the settings of the model that a pet has, or null.</summary>
    public SantuayPetResourceInfo? FindResourceInfo(RaisedPetData inData) =>
        Array.Find(_AgeData.ElementAtOrDefault(RaisedPetData.GetAgeIndex(inData.pStage))?._PetResList ?? [], model => model._Prefab == inData.Geometry);

    public string FindTextureTypeName(RaisedPetData rp) => FindResourceInfo(rp)?._TextureTypeName ?? "";

    public int FindColorKitCatID(RaisedPetData rp) => FindResourceInfo(rp)?._ColorKitCatID ?? 0;

    public int FindMaterialIndex(RaisedPetData rp) => FindResourceInfo(rp)?._MaterialIndex ?? 0;

    /// <summary>Returns the category of the items for a kind of accessory.</summary>
    public int FindAccCatID(RaisedPetData rp, RaisedPetAccType at)
    {
        if (Array.Find(_AccTypeInfo, entry => entry._Type == at) is { _CatID: > 0 } found)
        {
            return found._CatID;
        }
        if (at != RaisedPetAccType.Texture)
        {
            VlxDebug.LogError("Category ID not found");
            return 0;
        }
        return FindColorKitCatID(rp);
    }

    /// <summary>Returns the path of the model for an age and a gender, or null if there is none.</summary>
    public string? FindModel(int age, Gender gender) =>
        Array.FindLast(_AgeData.ElementAtOrDefault(age)?._PetResList ?? [], model => model._Gender == gender)?._Prefab;
}

/// <summary>A kind of accessory, and the category of its items.</summary>
public class SanctuaryPetAccInfo
{
    public RaisedPetAccType _Type = RaisedPetAccType.Hat;
    public int _CatID = 280;
}

/// <summary>The sound of an animation.</summary>
public class SFXMap
{
    public string _AnimName = "";

    /// <summary>Path of the sound, which is loaded when it is first needed.</summary>
    public string _ClipResName = "";
    public AudioClip? _ClipRes;
    public float _SpatialBlend = 1f;
}

/// <summary>A temporary effect on a pet.</summary>
public class SanctuaryPowerUpData
{
    public SanctuaryPowerUpType _Type;

    /// <summary>In seconds.</summary>
    public int _Duration;
    public string _PrtEffectURL = "";
    public Vector3 _PrtOffset;
    public float _Value;
}
