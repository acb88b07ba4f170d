using Veltrix.Tutorials;

namespace Veltrix.Pet;

// Settings for the pets of a scene. The active manager takes over the settings from the manager of each new scene.
public partial class SanctuaryManager
{
    /// <summary>Whether pets can be created.</summary>
    public bool _PoolingEnabled;

    /// <summary>Path of the pet types and their rules; see <see cref="SanctuaryData"/>.</summary>
    public string _SanctuaryDataURL = "RS_DATA/PfSanctuaryData.orbpak/PfSanctuaryData";

    /// <summary>Whether the meters of the current pet are paused.</summary>
    public bool _MeterPaused;

    /// <summary>Whether the current pet appears in this scene.</summary>
    public bool _CreateInstance = true;

    /// <summary>Start position of a new pet.</summary>
    public Transform? _PetStartMarker;
    public string _PetNameSelectBundlePath = "RS_DATA/PfUiFerrunNameDO.orbpak/PfUiFerrunNameDO";
    public string _PetCustomizationBundlePath = "RS_DATA/PfUiFerrunCustomizationDO.orbpak/PfUiFerrunCustomizationDO";
    public PetNameChange _PetNameChange = new();

    /// <summary>Shown when a screen can't be loaded.</summary>
    public LocaleString _LoadFailedText = new("That can't be found at the moment. Please try again later.");

    // The beds, by the gender of the pet.
    public Transform? _PetSleepMarkerMale;
    public Transform? _PetSleepMarkerFemale;

    /// <summary>Whether a sleeping pet moves together with its bed.</summary>
    public bool _AttachPetToBed = true;

    /// <summary>Object that is activated when the player taps the current pet.</summary>
    public SceneObject? _PetClickActivateObject;

    /// <summary>Object that is activated when the player taps a creature that can be ridden.</summary>
    public SceneObject? _NpcPetClickActivateObject;
    public SceneObject? _PetFlyUIObject;
    public bool _FollowAvatar = true;

    // Effects on sleeping and swimming pets.
    public Transform? _PetZZZParticle;
    public SceneObject? _PetSwimFx;
    public SceneObject? _PetSwimIdleFx;

    /// <summary>Position out of sight, for new pets and for those that are photographed.</summary>
    public Vector3 _PetOffScreenPosition = new(0f, -1000f, 0f);

    /// <summary>Whether pets can grow in this scene.</summary>
    public bool _CanCheckPetAge;

    /// <summary>Whether all pets of the current one's type appear.</summary>
    public bool _MultiPets;

    /// <summary>Whether the meters are saved at regular intervals.</summary>
    public bool _UseMeterAutoSaving;

    /// <summary>In seconds.</summary>
    public float _MeterAutoSaveFrequency = 60f;
    public Vector3 _PicturePositionOffset = new(0f, 3f, 3f);
    public Vector3 _PictureLookAtOffset = new(0.05f, 1.5f, 0f);
    public int[] _NeedEnergyMeterTutorialTask = [];
    public int _TeenMission = 1044;

    /// <summary>Tutorial about riding, which is shown once the pet is old enough.</summary>
    public TutorialManager? _MountTutorial;
    public string _MountTutorialRes = "RS_DATA/PfMountInteractiveTut.orbpak/PfMountInteractiveTut";

    // Achievements.
    public int _PetCollectItemAchievementID = 201712;
    public int _FirePitFireAchievementID = 201711;
    public int _FerrunChampionAchievementID = 628;
    public int _FerrunChampionAchievementLevel = 20;
    public int _FerrunTitanAchievemetID = 2102;

    /// <summary>Stages at which pets are not shown in this scene.</summary>
    public RaisedPetStage[] _BlockedStages = [];

    /// <summary>Stages at which pets sleep in the beds; others sleep out of sight.</summary>
    public RaisedPetStage[] _NurseryAges = [];
    public bool _NoHat;

    /// <summary>Whether the record of the current pet is loaded again for each scene.</summary>
    public bool _ForceLoadPetData;

    // Warnings that are given once per session if the pet is tired or angry.
    public AudioClip? _LowEnergyVO;
    public AudioClip? _LowHappinessVO;
    public LocaleString _LowEnergyText = new("Your pet is tired");
    public LocaleString _LowHappinessText = new("Your pet is angry");
    public LocaleString _CreatePetFailureText = new("Create pet failed.");
    public string[] _MountStateIgnoreScenes = [];

    /// <summary>Pets have all their animations in scenes whose names contain one of these texts.</summary>
    public string[] _FullAnimLevels = [];

    /// <summary>Name of the object with the pet display.</summary>
    public string _PetMeterPrefab = "PfUiPetMeterDO";

    /// <summary>The pet display in the corner of the screen.</summary>
    [RunTime]
    public UiPetMeter? pPetMeter;

    private void CopySettings(SanctuaryManager sceneManager)
    {
        _MeterPaused = sceneManager._MeterPaused;
        _CreateInstance = sceneManager._CreateInstance;
        _PetStartMarker = sceneManager._PetStartMarker;
        _PetClickActivateObject = sceneManager._PetClickActivateObject;
        _NpcPetClickActivateObject = sceneManager._NpcPetClickActivateObject;
        _PetFlyUIObject = sceneManager._PetFlyUIObject;
        _FollowAvatar = sceneManager._FollowAvatar;
        _CanCheckPetAge = sceneManager._CanCheckPetAge;
        _PetSleepMarkerMale = sceneManager._PetSleepMarkerMale;
        _PetSleepMarkerFemale = sceneManager._PetSleepMarkerFemale;
        _BlockedStages = sceneManager._BlockedStages;
        _NurseryAges = sceneManager._NurseryAges;
        _NoHat = sceneManager._NoHat;
        _UseMeterAutoSaving = sceneManager._UseMeterAutoSaving;
        _MeterAutoSaveFrequency = sceneManager._MeterAutoSaveFrequency;
        _MountTutorial = sceneManager._MountTutorial;
        pPetMeter = null;
        mSetFollowAvatar = false;
    }
}
