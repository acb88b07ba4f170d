using Veltrix.Inputs;

namespace Veltrix.Avatars;

// The figure's body: how it comes into being, rides, and is put back.
public partial class AvatarController
{
    /// <summary>Stands for no known ground.</summary>
    public static readonly Vector3 DEFAULT_GROUND_POS = new(0f, 5000f, 0f);

    private const string EMOTICON = "AvatarEmoticon";

    private static readonly string[] SteeringInputs = ["Horizontal", "Vertical"];

    /// <summary>What is shot at the figure meets this.</summary>
    private SphereCollider? mProjCollider;

    /// <summary>The pointer meets this.</summary>
    private CapsuleCollider? mCSMCollider;

    private float mSlopeLimit;
    private float mStepOffset;

    public Vector3 pLastPositionOnGround { get; set; } = DEFAULT_GROUND_POS;

    private string pChatBubble => pIsPlayers ? "PfMyChatBubble" : "PfChatBubble";

    public void ResetLastPositionOnGround() => pLastPositionOnGround = DEFAULT_GROUND_POS;

    public bool IsValidLastPositionOnGround() => Vector3.DistanceSquared(pLastPositionOnGround, DEFAULT_GROUND_POS) > 1e-10f;

    public void SetPosition(Vector3 pos)
    {
        if (pIsPlayers)
        {
            AvAvatar.SetPosition(pos);
        }
        else
        {
            transform.Position = pos;
        }
    }

    /// <summary>The message that the player's figure was placed.</summary>
    public void OnSetPosition()
    {
        DemandPlayers(nameof(OnSetPosition));
        StopBouncingObject();
        ClearSpline();
        Straighten();
        pFidgetTime = pCurrentStateData?._FidgetTimeMax ?? pFidgetTime;
        pVelocity = Vector3.Zero;
        if (mSubState is AvatarSubState.SWIMMING or AvatarSubState.WALLCLIMB)
        {
            // It would swim or climb on in mid-air; water takes it up again.
            pSubState = AvatarSubState.NORMAL;
        }
        TellCamera("ResetCamera");
        if (pPetObject != null)
        {
            pPetObject.OnAvatarSetPositionDone(transform.Position);
        }
    }

    /// <summary>The message that the player's figure was switched on, or is about to be switched off.</summary>
    public void OnActive(bool inActive)
    {
        DemandPlayers(nameof(OnActive));
        pCurrentAnim = "none";
        Straighten();
        if (inActive)
        {
            Enabled = true;
            pFidgetTime = pCurrentStateData?._FidgetTimeMax ?? pFidgetTime;
            pVelocity = Vector3.Zero;
            AvAvatar.pInputEnabled = true;
            return;
        }
        SetImmune(false, 0f);
        ClearSpline();
        SetParent(null);
        foreach (string name in (ReadOnlySpan<string>)[EMOTICON, pChatBubble])
        {
            Transform? child = transform.Find(name);
            if (child != null)
            {
                Destroy(child.Owner);
            }
        }
    }

    public void ResetVelocity()
    {
        pVelocity = Vector3.Zero;
        pFlightSpeed = 0f;
    }

    public void ClearSpline()
    {
        pEndSplineMessageObject = null;
        if (mSpline is not null)
        {
            SetSpline(null);
        }
    }

    public void DisableInput() => AvAvatar.pInputEnabled = false;

    /// <param name="cancelInvokeFlag">Whether the input stays off although it was to come back later.</param>
    public void DisableInput(bool cancelInvokeFlag)
    {
        if (cancelInvokeFlag)
        {
            CancelCalls(nameof(EnableInput));
        }
        DisableInput();
    }

    public void EnableInput() => AvAvatar.pInputEnabled = true;

    public string GetUserID() => UserInfo.pInstance?.UserID ?? "";

    public AvatarData.InstanceInfo GetInstanceInfo() => AvatarData.pInstanceInfo;

    /// <summary>Puts the name in its place, lower above a rider.</summary>
    public void UpdateDisplayName(bool halve) =>
        AvatarData.SetDisplayNameLocalPosition(Owner, halve ? _DisplayNameOffset with { Y = _DisplayNameOffset.Y / 2f } : _DisplayNameOffset);

    /// <summary>Hangs all that floats above the figure on something else.</summary>
    public void MoveChildrenTo(SceneObject newParent)
    {
        SceneObject? plate = AvatarData.GetDisplayNameObj(Owner);
        if (plate != null)
        {
            Move(plate.Transform);
            plate.Transform.LocalRotation = Quaternion.Identity;
        }
        Move(transform.Find(EMOTICON));
        Move(transform.Find(pChatBubble));

        void Move(Transform? child)
        {
            if (child != null)
            {
                child.SetParent(newParent.Transform);
                child.LocalScale = Vector3.One;
            }
        }
    }

    /// <summary>The figure sits on a pet from now on, or stands on its own feet.</summary>
    public void SetMounted(bool mounted)
    {
        if (mounted)
        {
            StopBouncingObject();
        }
        RefreshFlightData();
        pPlayerMounted = mounted;
        if (mProjCollider != null)
        {
            mProjCollider.IsTrigger = true;
            mProjCollider.Center = new Vector3(0f, mounted ? 1.5f : 0.5f, 0f);
            mProjCollider.Radius = mounted ? 1.5f : 1f;
        }
        if (mCSMCollider != null)
        {
            mCSMCollider.Transform.LocalPosition = mounted ? _CSMColliderMountedPosition : _CSMColliderUnmountedPosition;
            mCSMCollider.Height = mounted ? _CSMColliderMountedHeight : _CSMColliderUnmountedHeight;
        }
        if (mounted && pPlayerCarrying)
        {
            RemoveCarriedObject(false);
        }
    }

    /// <summary>Puts the figure back on its feet, where it is, doing nothing.</summary>
    public void SoftReset()
    {
        AvatarSettings names = AvatarSettings.pInstance;
        foreach (Transform? part in (ReadOnlySpan<Transform?>)[_MainRoot, _FlyingBone, Utilities.FindChildTransform(Owner, names._MainRootName), Utilities.FindChildTransform(Owner, names._SpriteName)])
        {
            if (part != null)
            {
                part.LocalPosition = Vector3.Zero;
                part.LocalRotation = Quaternion.Identity;
            }
        }
        SetMounted(false);
        UpdateDisplayName(false);
        RemoveCarriedObject(false);
        SetFlyingState(FlyingState.Grounded);
        ClearSpline();
        pState = AvatarState.NONE;
        pSubState = AvatarSubState.NORMAL;
    }

    protected override void OnCreated()
    {
        mOriginalBonusMaxSpeedWithBoost = _BonusMaxSpeedWithBoost;
        TakeOverFromPlayers();
        if (_FlyingBone == null)
        {
            VlxDebug.LogError("Flying bone not set.  Adding one");
            _FlyingBone = new SceneObject("nullFlyingBone", transform).Transform;
        }
        pController = Get<CapsuleMover>()!;
        pController.Enabled = false;
        pProperties = Get<AvatarProperties>();
        pState = AvatarState.NONE;
        pSubState = AvatarSubState.NORMAL;
        mSlopeLimit = pController.SlopeLimit;
        mStepOffset = pController.StepHeight;
        if (_ActivateOnAwake)
        {
            AvAvatar.pObject = Owner;
            AvAvatar.pState = AvatarState.IDLE;
        }
        GetFlightSuitItems();
        foreach (string input in SteeringInputs)
        {
            VlxInput.pInstance.EnableInputType(input, InputType.ACCELEROMETER, false);
        }
        if (AvAvatar.pObject == null || pIsPlayers)
        {
            SetupModifiers();
            CreateProjectileCollider();
            CreateCSMCollider();
        }
        SetMounted(false);
        ResourceManager.LoadLevelStarted += OnLoadLevelStarted;
    }

    protected override void OnDestroyed() => ResourceManager.LoadLevelStarted -= OnLoadLevelStarted;

    protected override void OnEnabled() => ForgetBounce();

    protected override void OnDisabled() => StopBouncingObject();

    protected override void OnSceneLoaded(string sceneName)
    {
        if (pPlayerCarrying)
        {
            RemoveCarriedObject(true);
        }
    }

    /// <summary>The player's figure leaves whatever carries it, for that goes with its scene, and rests until the next one places it.</summary>
    private void OnLoadLevelStarted(string levelName)
    {
        if (pIsPlayers)
        {
            StopBouncingObject();
            (pState, pSubState) = (AvatarState.NONE, AvatarSubState.NORMAL);
            if (transform.Parent != null)
            {
                SetParent(null);
            }
        }
    }

    /// <summary>What others than the player shoot with, and how they bounce, is the same for all.</summary>
    private void TakeOverFromPlayers()
    {
        if (AvAvatar.pObject != null && !pIsPlayers && AvAvatar.pObject.TryGet(out AvatarController? players))
        {
            _ProjectileFiringAreas = players._ProjectileFiringAreas;
            _AvatarShootingData = players._AvatarShootingData;
            _AvatarBounceParams = players._AvatarBounceParams;
        }
    }

    private void CreateProjectileCollider()
    {
        if (mProjCollider == null)
        {
            mProjCollider = Attach("ProjCollider", transform, "Ignore Raycast").Add<SphereCollider>();
        }
    }

    private void CreateCSMCollider()
    {
        if (mCSMCollider == null)
        {
            SceneObject target = Attach(AVATAR_CSM_COLLIDER_TAG, _MainRoot == null ? transform : _MainRoot, "Avatar");
            target.Tag = AVATAR_CSM_COLLIDER_TAG;
            mCSMCollider = target.Add<CapsuleCollider>();
            mCSMCollider.Radius = _CSMColliderRadius;
            mCSMCollider.IsTrigger = true;
        }
    }

    private static SceneObject Attach(string name, Transform parent, string layer) => new(name, parent) { Layer = Math.Max(0, Utilities.GetLayer(layer)) };

    private void DemandPlayers(string operation)
    {
        if (!pIsPlayers)
        {
            VlxDebug.LogError(operation + " should only be used on the current player!");
        }
    }

    private void Straighten()
    {
        if (_MainRoot != null)
        {
            _MainRoot.LocalRotation = Quaternion.Identity;
        }
    }
}
