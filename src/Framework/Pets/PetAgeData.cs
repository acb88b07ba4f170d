namespace Veltrix.Pet;

/// <summary>Properties of the pets of one type at one age.</summary>
public class PetAgeData
{
    public string _Name = "";

    /// <summary>Scales of single bones.</summary>
    public PetAgeBoneData[] _BoneInfo = [];
    public float _WalkSpeed = 1f;
    public float _RunSpeed = 1f;

    // Scale of the pet in places that show it in a different size.
    public float _BathScale;
    public float _PlayScale;
    public float _TPScale;
    public float _LabScale = 1f;
    public float _TidepopScale = 1f;
    public float _UiScale = 1f;

    // Area in which a tap hits the pet.
    public float _ClickRadius;
    public float _ClickHeight = 1f;
    public Vector3 _ClickCenter;

    // Requirements for growing to the next age.
    public PetSkillRequirements[] _SkillsRequired = [];
    public float _MinTotalSkillLevelToNextAge;
    public float _MaxTotalSkillLevelToNextAge;
    public float _MinHours;
    public float _MaxHours;
    public AudioClip? _GrowVO;
    public LocaleString _GrowthText = new();

    /// <summary>Models, one for each gender.</summary>
    public SantuayPetResourceInfo[] _PetResList = [];
    public SanctuaryPetToyOffset[] _PetToyOffset = [];
    public PetAgeBoneData _PetPictureScaleData = new();
    public Vector3 _MountAvatarOffsetPos;
    public Vector3 _HUDPictureCameraOffset = new(2f, 5f, 5f);
    public PetMoodParticleData[] _MoodParticlesOnPet = [];
}

public class PetAgeBoneData
{
    public string _BoneName = "";
    public Vector3 _Scale = Vector3.One;
}

public class PetAgeDisplayText
{
    public RaisedPetStage _Age;
    public LocaleString _DisplayText = new();
}

public class PetAgeLevel
{
    public RaisedPetStage _Age;
    public int _Level;
}

/// <summary>Skill level that is required for the next age.</summary>
public class PetSkillRequirements
{
    public PetSkills _Skill;
    public float _Level = 1f;
}

/// <summary>A pet's model and the settings for changing its looks.</summary>
public class SantuayPetResourceInfo
{
    public string _Name = "";
    public Gender _Gender = Gender.Male;

    /// <summary>Path of the model.</summary>
    public string _Prefab = "";
    public string _TextureTypeName = "";

    /// <summary>Category of the items that change its colours.</summary>
    public int _ColorKitCatID = 279;
    public int _MaterialIndex;
}

/// <summary>Position, rotation and scale of a toy in the pet's mouth.</summary>
public class SanctuaryPetToyOffset
{
    public PetToyType _PetToyType;
    public Vector3 _PositionOffset;
    public Vector3 _Rotation;
    public Vector3 _Scale = Vector3.One;
}

/// <summary>Particle effect that is shown on a pet while one of its meters is full enough.</summary>
public class PetMoodParticleData
{
    public SanctuaryPetMeterType _Type;

    /// <summary>Path of the effect: folder, bundle and asset.</summary>
    public string _ParticleObject = "";
    public string _ParentBone = "";
    public Vector3 _ParticleOffset;
    public int _ThresholdPercentage;
    public bool _AllowInLowDevice;
}

/// <summary>Position and rotation of an effect on something that the pet wears.</summary>
public class FXTransform
{
    public Transform? _SpecialFX;
    public string _Bone = "";
    public Vector3 _Offset;

    /// <summary>In degrees.</summary>
    public Vector3 _Rotation;
}
