using System.Linq;

namespace Veltrix.Pet;

/// <summary>A kind of pet.</summary>
public class SanctuaryPetTypeInfo
{
    public string _Name = "";
    public LocaleString _NameText = new();
    public LocaleString _DescriptionText = new();

    /// <summary>The name of the rules for its meters.</summary>
    public string _Settings = "Default";
    public int _TypeID;

    /// <summary>Its stages. One that is missing is never saved.</summary>
    public RaisedPetGrowthState[] _GrowthStates = [];

    /// <summary>In minutes.</summary>
    public float _HatchDuration = 60f;
    public int _InstantHatchTicketItemStoreID = 93;
    public int _InstantHatchTicketItemID = 8227;
    public float _BirthScale = 0.25f;

    /// <summary>What it is like at each age; see <see cref="RaisedPetData.GetAgeIndex"/>.</summary>
    public PetAgeData[] _AgeData = [];

    // What is said and heard before it goes to sleep, and before it is woken.
    public LocaleString[] _SleepText = [];
    public AudioClip[] _SleepMsgVO = [];
    public LocaleString _WakeupText = new();
    public AudioClip? _WakeMsgVO;

    public string _EggIconPath = "";
    public string _FerrunEggAssetpath = "RS_DATA/FerrunEgg.orbpak/PfFerrunEgg";
    public SFXMap[] _SoundMapper = [];

    /// <summary>Its models have all their motions, so there are no bundles with more.</summary>
    public bool _HasAllMotions;

    /// <summary>The bundle of its riders' motions.</summary>
    public string _PilotAnimRes = "RS_SHARED/FerrunFlyAvatar.orbpak";
    public string _PetTextureRes = "RS_SHARED/PetFerrunTextures.orbpak";

    /// <summary>Where it can wear something.</summary>
    public SanctuaryPetAccInfo[] _AccTypeInfo = [];
    public string _NameSelectPrefabName = "PfUiPetNameSelect";
    public PetSpecialSkillType _SpecialSkill;
    public float _Weight = 30f;
    public SanctuaryPetStats _Stats = new();
    public FerrunClass _FerrunClass;
    public float _MountedMinCameraDistance = 2f;

    /// <summary>The youngest age at which it can be ridden.</summary>
    public int _MinAgeToMount = 2;

    /// <summary>It is seen only by who owns one of the items of the list.</summary>
    public bool _IsUniquePet;
    public List<string> _TicketItemIDList = [];
    public bool _Flightless;

    /// <summary>Added to its greatest health.</summary>
    public int _Health = 50;

    private PrimaryTypeInfo? mPrimaryType;
    private SecondaryTypeInfo? mSecondaryType;

    public PrimaryTypeInfo? pPrimaryType => mPrimaryType ??= SanctuaryData.GetPrimaryType(_TypeID);

    public SecondaryTypeInfo? pSecondaryType => mSecondaryType ??= SanctuaryData.GetSecondaryType(_TypeID);

    public bool HasAccessory(RaisedPetAccType at) => Array.Exists(_AccTypeInfo, entry => entry._Type == at);

    /// <summary>What belongs to the model that a pet has.</summary>
    public SantuayPetResourceInfo? FindResourceInfo(RaisedPetData inData) =>
        Array.Find(_AgeData.ElementAtOrDefault(RaisedPetData.GetAgeIndex(inData.pStage))?._PetResList ?? [], model => model._Prefab == inData.Geometry);

    public string FindTextureTypeName(RaisedPetData rp) => FindResourceInfo(rp)?._TextureTypeName ?? "";

    public int FindColorKitCatID(RaisedPetData rp) => FindResourceInfo(rp)?._ColorKitCatID ?? 0;

    public int FindMaterialIndex(RaisedPetData rp) => FindResourceInfo(rp)?._MaterialIndex ?? 0;

    /// <summary>The category of the items that a pet can wear somewhere.</summary>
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

    /// <summary>The path of the model for an age and a gender; none where there is no such one.</summary>
    public string? FindModel(int age, Gender gender) => Array.FindLast(_AgeData.ElementAtOrDefault(age)?._PetResList ?? [], model => model._Gender == gender)?._Prefab;
}

/// <summary>What is worn somewhere.</summary>
public class SanctuaryPetAccInfo
{
    public RaisedPetAccType _Type = RaisedPetAccType.Hat;
    public int _CatID = 280;
}

/// <summary>The sound of a motion.</summary>
public class SFXMap
{
    public string _AnimName = "";

    /// <summary>The path of the sound, which is loaded when it is first heard.</summary>
    public string _ClipResName = "";
    public AudioClip? _ClipRes;
    public float _SpatialBlend = 1f;
}

/// <summary>What a pet can do for a while.</summary>
public class SanctuaryPowerUpData
{
    public SanctuaryPowerUpType _Type;

    /// <summary>In seconds.</summary>
    public int _Duration;
    public string _PrtEffectURL = "";
    public Vector3 _PrtOffset;
    public float _Value;
}
