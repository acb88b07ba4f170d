using Veltrix.Pet;
using Veltrix.Sounds;
using Veltrix.Splines;

namespace Veltrix.Avatars;

/// <summary>
/// Moves a figure: on foot, in water, on walls, through the air and along splines. The player steers the one that <see
/// cref="AvAvatar"/> holds, in <see cref="DoUpdate"/>; all others are only animated.
/// </summary>
[Requires(typeof(CapsuleMover))]
public partial class AvatarController : SplineControl
{
    public const string AVATAR_CSM_COLLIDER_TAG = "AvatarCSMCollider";
    public const float MinHoverSpeed = 1f;

    /// <summary>Whether the joystick sets the pitch and roll of a flight directly, instead of changing them gradually.</summary>
    public static bool mAimControlMode = true;

    /// <summary>Whether all flying figures brake.</summary>
    public static bool mForceBraking;

    /// <summary>Maximum angle between the figure's direction and the dragged object, in degrees.</summary>
    public float _ObjectDragAngleLimit = 50f;

    public float _ObjectDragSnapPosLimit = 0.3f;
    public string _ObjectDragTag = "Draggable";

    /// <summary>Name by which <see cref="_MainRoot"/> is found if it is not set.</summary>
    public string _MainRootName = "";

    /// <summary>Root of the visible model.</summary>
    public Transform? _MainRoot;

    public AvatarControlMode _ControlMode = AvatarControlMode.KEYBOARD;

    /// <summary>Movement data for each sub-state that is used.</summary>
    public AvatarStateData[] _StateData = [];

    /// <summary>Depth of water needed for swimming, and the height at which the figure detects walls.</summary>
    public float _Height;

    /// <summary>Settings for flying and gliding; null if the figure can do neither.</summary>
    public AvatarFlyingData? _FlyingData;

    /// <summary>Highest step that the figure walks down without falling.</summary>
    public float _GroundSnapThreshold = 0.6f;

    /// <summary>Seconds after a hit in which the figure can't be hurt.</summary>
    public float _FireballImmuneTime = 1f;

    public int _AttackDamage = 1;
    public AvatarShooting? _AvatarShootingData;
    public string[] _ProjectileFiringAreas = [];

    /// <summary>Scenes in which a jump in mid-air becomes a spin.</summary>
    public string[] _AvatarAttackingAreas = [];

    public SceneObject? _CoinsReceivedPrtPrefab;
    public Vector3 _CoinsReceivedPrtOffset = new(0f, 1.5f, 0f);

    /// <summary>Whether the figure becomes the player's own as soon as it is created.</summary>
    public bool _ActivateOnAwake;

    /// <summary>Minimum height above the ground to start a glide.</summary>
    public float _GlideModeAutoHeight = 2f;

    /// <summary>The bone that tilts in flight.</summary>
    public Transform? _FlyingBone;

    public bool _NoFlyingLanding;
    public AvatarBounceParams? _AvatarBounceParams;
    public RandomSound? _JumpTriggerSound;
    public string _CarryAnim = "";
    public Vector3 _CarryOffset;
    public AvatarWallClimbParams? _WallClimbParams;

    /// <summary>Position of the name, relative to the figure.</summary>
    public Vector3 _DisplayNameOffset = new(0f, 2f, 0f);

    public Vector3 _EmoticonOffset = new(0f, 2f, 0f);
    public LocaleString? _NoOpenChatText;
    public AvatarChatSizes[] _ChatSizes = [];
    public Transform? _ChatBubbleParent;

    /// <summary>Maps attributes of clothes to the fields that they change.</summary>
    public List<ModifierAttributes> _ModifierAttributes = [];

    /// <summary>Forward tilt of the model in a glide, in degrees.</summary>
    public int _GlidingAngle = 60;

    /// <summary>Seconds after a glide in which the suit can be taken off.</summary>
    public float _RemoveButtonTimer = 10f;

    public int _FlightSuitCategoryIDs = 228;
    public FxData[] _GlidingFxData = [];
    public bool _ApplyGlideFxOnDive;

    /// <summary>A flight that reaches water at a lower speed than this ends there.</summary>
    public float _FlySpeedLimitToSwim = 2f;

    public string _SoarTutorialName = "Soar";
    public string _RemoveTutorialName = "RemoveFlightSuit";

    /// <summary>Key under which the avatar data keeps the suit that was used last.</summary>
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

    /// <summary>Initial upward speed of a glide from a pet's back.</summary>
    public float _GlidingTakeOffSpeed = 20f;

    public float _GlideTakeOffTimer = 0.5f;
    public float _JoySensitivity = 0.7f;

    /// <summary>How much a boost increases the maximum flight speed, as a share.</summary>
    public float _BonusMaxSpeedWithBoost = 0.2f;

    public float _AccelValueWithBoost = 2f;

    /// <summary>Speed that a flight loses per second over water.</summary>
    public float _WaterDrag = 1f;

    /// <summary>Raised before a hit hurts; handlers can change the damage.</summary>
    public event DamageEventHandler? OnTakeDamage;

    /// <summary>Raised with the figure and the object that it has touched.</summary>
    public event Action<SceneObject, SceneObject>? OnAvatarCollision;

    /// <summary>Raised when the state of the player's figure is set.</summary>
    public event Action? OnAvatarStateChange;

    /// <summary>Raised after a hit, with the remaining health.</summary>
    public event Action<float>? OnAvatarHealth;

    /// <summary>Raised before the flying state changes.</summary>
    public event Action<FlyingState>? OnPetFlyingStateChanged;

    public delegate void DamageEventHandler(SceneObject? source, ref float damage);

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

    /// <summary>The figure's own copy of the movement data for its sub-state.</summary>
    public AvatarStateData? pCurrentStateData { get; set; }

    /// <summary>In units per second.</summary>
    public Vector3 pVelocity { get; set; }

    /// <summary>Rotation in this frame, in degrees.</summary>
    public float pRotation { get; set; }

    /// <summary>Rotation speed of a figure that another player steers.</summary>
    public float pRotVel { get; set; }

    /// <summary>A value that was set stays until the next change of the sub-state.</summary>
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

    /// <summary>Seconds until the figure fidgets. Only stored: nothing counts them down.</summary>
    public float pFidgetTime { get; set; }

    /// <summary>Whether the figure is riding. Change it with <see cref="SetMounted"/>, which also adapts the figure.</summary>
    public bool pPlayerMounted { get; set; }

    public bool pPlayerDragging { get; set; }

    public bool pPlayerCarrying { get; set; }

    public bool pIsPlayerGliding { get; set; }

    /// <summary>The pet that is notified of what happens to the figure.</summary>
    public PsPet? pPetObject { get; set; }

    /// <summary>Receives "OnSplineEnded" when the figure reaches the end of its spline.</summary>
    public SceneObject? pEndSplineMessageObject { get; set; }

    public void SetPet(PsPet? pet) => pPetObject = pet;

    /// <summary>An effect that is shown during a glide.</summary>
    public class FxData
    {
        public SceneObject? _Fx;
        public Transform? _Bone;
        public Vector3 _Offset;
    }
}
