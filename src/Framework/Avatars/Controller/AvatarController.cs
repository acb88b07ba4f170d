using Veltrix.Pet;
using Veltrix.Sounds;
using Veltrix.Splines;

namespace Veltrix.Avatars;

/// <summary>
/// Moves a figure: on foot, in water, on walls, through the air and along splines. The player steers the one that
/// <see cref="AvAvatar"/> holds; all others only look as if they moved.
/// </summary>
[Requires(typeof(CapsuleMover))]
public partial class AvatarController : SplineControl
{
    public const string AVATAR_CSM_COLLIDER_TAG = "AvatarCSMCollider";
    public const float MinHoverSpeed = 1f;

    /// <summary>Steering by aiming: the stick says how the figure lies in the air, not how it turns.</summary>
    public static bool mAimControlMode = true;

    /// <summary>Everybody in the air brakes.</summary>
    public static bool mForceBraking;

    /// <summary>The largest angle between the figure and what it drags.</summary>
    public float _ObjectDragAngleLimit = 50f;

    public float _ObjectDragSnapPosLimit = 0.3f;
    public string _ObjectDragTag = "Draggable";

    /// <summary>Finds <see cref="_MainRoot"/> where it is not set.</summary>
    public string _MainRootName = "";

    /// <summary>The top of the visible model.</summary>
    public Transform? _MainRoot;

    public AvatarControlMode _ControlMode = AvatarControlMode.KEYBOARD;

    /// <summary>A record for each sub-state that occurs.</summary>
    public AvatarStateData[] _StateData = [];

    /// <summary>How deep water has to be for a swim, and at which height the figure feels for walls.</summary>
    public float _Height;

    /// <summary>How the figure flies and glides; without it, it can't.</summary>
    public AvatarFlyingData? _FlyingData;

    /// <summary>The highest step that the figure takes downwards without falling.</summary>
    public float _GroundSnapThreshold = 0.6f;

    /// <summary>How long nothing hurts after a hit.</summary>
    public float _FireballImmuneTime = 1f;

    public int _AttackDamage = 1;
    public AvatarShooting? _AvatarShootingData;
    public string[] _ProjectileFiringAreas = [];

    /// <summary>Scenes in which a jump in mid-air becomes a spin.</summary>
    public string[] _AvatarAttackingAreas = [];

    public SceneObject? _CoinsReceivedPrtPrefab;
    public Vector3 _CoinsReceivedPrtOffset = new(0f, 1.5f, 0f);

    /// <summary>The figure becomes the player's own as soon as it is there.</summary>
    public bool _ActivateOnAwake;

    /// <summary>How high in the air a glide is offered.</summary>
    public float _GlideModeAutoHeight = 2f;

    /// <summary>Leans in flight.</summary>
    public Transform? _FlyingBone;

    public bool _NoFlyingLanding;
    public AvatarBounceParams? _AvatarBounceParams;
    public RandomSound? _JumpTriggerSound;
    public string _CarryAnim = "";
    public Vector3 _CarryOffset;
    public AvatarWallClimbParams? _WallClimbParams;

    /// <summary>Where the name stands above the figure.</summary>
    public Vector3 _DisplayNameOffset = new(0f, 2f, 0f);

    public Vector3 _EmoticonOffset = new(0f, 2f, 0f);
    public LocaleString? _NoOpenChatText;
    public AvatarChatSizes[] _ChatSizes = [];
    public Transform? _ChatBubbleParent;

    /// <summary>Which attributes of clothes change which number.</summary>
    public List<ModifierAttributes> _ModifierAttributes = [];

    /// <summary>How the model leans forward in a glide.</summary>
    public int _GlidingAngle = 60;

    /// <summary>How long the suit can be taken off after a glide.</summary>
    public float _RemoveButtonTimer = 10f;

    public int _FlightSuitCategoryIDs = 228;
    public FxData[] _GlidingFxData = [];
    public bool _ApplyGlideFxOnDive;

    /// <summary>A slower flight ends in the water.</summary>
    public float _FlySpeedLimitToSwim = 2f;

    public string _SoarTutorialName = "Soar";
    public string _RemoveTutorialName = "RemoveFlightSuit";

    /// <summary>Under this key the record has the suit that was used last.</summary>
    public string _LastEquippedFlightSuitKey = "LEFS";

    public SceneObject? _WaterSplashParticle;
    public SceneObject? _SwimParticle;
    public SceneObject? _SwimIdleParticle;
    public SceneObject? _WaterSkimParticle;
    public Transform? _SwimParticleBone;
    public Transform? _HandBone;
    public AvatarStats? _Stats = new();
    public Vector3 _CSMColliderMountedPosition;
    public Vector3 _CSMColliderUnmountedPosition;
    public float _CSMColliderMountedHeight = 1f;
    public float _CSMColliderUnmountedHeight = 1.6f;
    public float _CSMColliderRadius = 0.3f;
    public string _CSMRollOverCurserName = "Activate";
    public float _DefaultFlightPitch = 15f;
    public float _DefaultFlightDistance = 8f;

    /// <summary>How fast a glide from a pet's back goes upwards at first.</summary>
    public float _GlidingTakeOffSpeed = 20f;

    public float _GlideTakeOffTimer = 0.5f;
    public float _JoySensitivity = 0.7f;

    /// <summary>How much faster a boosted flight can become, as a share.</summary>
    public float _BonusMaxSpeedWithBoost = 0.2f;

    public float _AccelValueWithBoost = 2f;

    /// <summary>The speed that a flight loses over water in a second.</summary>
    public float _WaterDrag = 1f;

    /// <summary>Before a hit hurts; who listens can change the damage.</summary>
    public event TakeDamage? OnTakeDamage;

    /// <summary>The figure, and what it has touched.</summary>
    public event Action<SceneObject, SceneObject>? OnAvatarCollision;

    /// <summary>The player's figure has been given a state.</summary>
    public event Action? OnAvatarStateChange;

    /// <summary>The health after a hit.</summary>
    public event Action<float>? OnAvatarHealth;

    /// <summary>Comes before the change.</summary>
    public event Action<FlyingState>? OnPetFlyingStateChanged;

    public delegate void TakeDamage(SceneObject? source, ref float damage);

    public enum AvatarControls
    {
        MOVE_FORWARD = 0,
        MOVE_BACKWARD = 1,
        TURN_LEFT = 2,
        TURN_RIGHT = 3,
    }

    public enum SwimAnimState
    {
        NONE = 0,
        SPLASH = 1,
        SWIM = 2,
        IDLE = 3,
        UWSWIM = 4,
        UWIDLE = 5,
        UWBRAKE = 6,
    }

    public CapsuleMover pController { get; private set; } = null!;

    public AvatarProperties? pProperties { get; private set; }

    /// <summary>The figure's own copy of the record of its sub-state.</summary>
    public AvatarStateData? pCurrentStateData { get; set; }

    /// <summary>In units a second.</summary>
    public Vector3 pVelocity { get; set; }

    /// <summary>By how many degrees the figure turns in this frame.</summary>
    public float pRotation { get; set; }

    public float pRotVel { get; set; }

    /// <summary>Holds until the next change of the sub-state.</summary>
    public float pGravity
    {
        get => pCurrentStateData?._Gravity ?? 0f;
        set => pCurrentStateData?._Gravity = value;
    }

    public float pMaxForwardSpeed => pCurrentStateData?._MaxForwardSpeed ?? 0f;

    public float pGravityMultiplier { get; set; } = 1f;

    public float pGlideModeSpeedMultiplier { get; set; } = 1f;

    public float pLastTimeOnGround { get; set; }

    public string pCurrentAnim { get; set; } = "none";

    public float pFidgetTime { get; set; }

    /// <summary>The figure rides; <see cref="SetMounted"/> does what belongs to it.</summary>
    public bool pPlayerMounted { get; set; }

    public bool pPlayerDragging { get; set; }

    public bool pPlayerCarrying { get; set; }

    public bool pIsPlayerGliding { get; set; }

    /// <summary>The follower that hears what the figure comes through.</summary>
    public PsPet? pPetObject { get; set; }

    /// <summary>Told "OnSplineEnded" when the figure comes to the end of its spline.</summary>
    public SceneObject? pEndSplineMessageObject { get; set; }

    public void SetPet(PsPet? pet) => pPetObject = pet;

    /// <summary>An effect that is shown in a glide.</summary>
    public class FxData
    {
        public SceneObject? _Fx;
        public Transform? _Bone;
        public Vector3 _Offset;
    }
}
