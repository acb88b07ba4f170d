using Veltrix.Tutorials;

namespace Veltrix.Pet;

// What a scene says about its pets. The live manager takes over what the one of a new scene says.
public partial class SanctuaryManager
{
    /// <summary>Pets are made only where this is set.</summary>
    public bool _PoolingEnabled;

    /// <summary>The path of the kinds of pets and their rules; see <see cref="SanctuaryData"/>.</summary>
    public string _SanctuaryDataURL = "RS_DATA/PfSanctuaryData.orbpak/PfSanctuaryData";

    /// <summary>The present pet's meters stand still.</summary>
    public bool _MeterPaused;

    /// <summary>The present pet is seen in this scene.</summary>
    public bool _CreateInstance = true;

    /// <summary>Where a new pet is placed.</summary>
    public Transform? _PetStartMarker;
    public string _PetNameSelectBundlePath = "RS_DATA/PfUiFerrunNameDO.orbpak/PfUiFerrunNameDO";
    public string _PetCustomizationBundlePath = "RS_DATA/PfUiFerrunCustomizationDO.orbpak/PfUiFerrunCustomizationDO";
    public PetNameChange _PetNameChange = new();

    /// <summary>Told when a screen that the player wants doesn't come.</summary>
    public LocaleString _MissingText = new("That can't be found at the moment. Please try again later.");

    // The beds.
    public Transform? _PetSleepMarkerMale;
    public Transform? _PetSleepMarkerFemale;

    /// <summary>A pet goes where its bed goes.</summary>
    public bool _AttachPetToBed = true;

    /// <summary>Told when the present pet is tapped.</summary>
    public SceneObject? _PetClickActivateObject;

    /// <summary>The same for creatures that can be ridden.</summary>
    public SceneObject? _NpcPetClickActivateObject;
    public SceneObject? _PetFlyUIObject;
    public bool _FollowAvatar = true;

    // Effects on pets that sleep or swim.
    public Transform? _PetZZZParticle;
    public SceneObject? _PetSwimFx;
    public SceneObject? _PetSwimIdleFx;

    /// <summary>Where new models, and those that are photographed, are out of sight.</summary>
    public Vector3 _PetOffScreenPosition = new(0f, -1000f, 0f);

    /// <summary>Pets can grow here.</summary>
    public bool _CanCheckPetAge;

    /// <summary>All pets of the present one's kind are seen.</summary>
    public bool _MultiPets;

    /// <summary>Meters are saved from time to time.</summary>
    public bool _UseMeterAutoSaving;

    /// <summary>In seconds.</summary>
    public float _MeterAutoSaveFrequency = 60f;
    public Vector3 _PicturePositionOffset = new(0f, 3f, 3f);
    public Vector3 _PictureLookAtOffset = new(0.05f, 1.5f, 0f);
    public int[] _NeedEnergyMeterTutorialTask = [];
    public int[] _TeenMission = [1044];

    /// <summary>Teaches a player whose pet has come of age how to ride.</summary>
    public TutorialManager? _MountTutorial;
    public string _MountTutorialRes = "RS_DATA/PfMountInteractiveTut.orbpak/PfMountInteractiveTut";

    // Achievements.
    public int _PetCollectItemAchievementID = 201712;
    public int _FirePitFireAchievementID = 201711;
    public int _FerrunChampionAchievementID = 628;
    public int _FerrunChampionAchievementLevel = 20;
    public int _FerrunTitanAchievemetID = 2102;

    /// <summary>Pets of these stages are not shown here.</summary>
    public RaisedPetStage[] _BlockedStages = [];

    /// <summary>Pets of these stages sleep in the beds; others sleep out of sight.</summary>
    public RaisedPetStage[] _NurseryAges = [];
    public bool _NoHat;

    /// <summary>The present pet's record is loaded anew for each scene.</summary>
    public bool _ForceLoadPetData;

    // Said once in a run, when the pet is tired or angry.
    public AudioClip? _LowEnergyVO;
    public AudioClip? _LowHappinessVO;
    public LocaleString _LowEnergyText = new("Your pet is tired");
    public LocaleString _LowHappinessText = new("Your pet is angry");
    public LocaleString _CreatePetFailureText = new("Create pet failed.");
    public string[] _MountStateIgnoreScenes = [];

    /// <summary>Pets have all their motions in scenes whose names contain one of these.</summary>
    public string[] _FullAnimLevels = [];

    /// <summary>The object of the display in the corner.</summary>
    public string _PetMeterPrefab = "PfUiPetMeterDO";

    /// <summary>The display in the corner.</summary>
    [RunTime]
    public UiPetMeter? pPetMeter;

    private void TakeOver(SanctuaryManager other)
    {
        _MeterPaused = other._MeterPaused;
        _CreateInstance = other._CreateInstance;
        _PetStartMarker = other._PetStartMarker;
        _PetClickActivateObject = other._PetClickActivateObject;
        _NpcPetClickActivateObject = other._NpcPetClickActivateObject;
        _PetFlyUIObject = other._PetFlyUIObject;
        _FollowAvatar = other._FollowAvatar;
        _CanCheckPetAge = other._CanCheckPetAge;
        _PetSleepMarkerMale = other._PetSleepMarkerMale;
        _PetSleepMarkerFemale = other._PetSleepMarkerFemale;
        _BlockedStages = other._BlockedStages;
        _NurseryAges = other._NurseryAges;
        _NoHat = other._NoHat;
        _UseMeterAutoSaving = other._UseMeterAutoSaving;
        _MeterAutoSaveFrequency = other._MeterAutoSaveFrequency;
        _MountTutorial = other._MountTutorial;
        pPetMeter = null;
        mSetFollowAvatar = false;
    }
}
