/*
 * Sets up the figure when it is created, and brings it back to a known state when it is moved,
 * activated, mounted or taken to another scene. OnCreated finds the mover, creates the colliders
 * for the player's figure and then calls SetMounted(false), which gives them their place and size.
 * OnSetPosition, OnActive, OnLoadLevelStarted and SoftReset each end a different share of what the
 * figure was doing, such as bouncing, following a spline or riding. Several steps depend on
 * pIsCurrentPlayer, because the player's figure also has state in the shared AvAvatar.
 */
using Veltrix.Inputs;

namespace Veltrix.Avatars;

// The figure's body: its creation, riding, and resetting.
public partial class AvatarController
{
    /// <summary>Stands for an unknown ground position.</summary>
    public static readonly Vector3 DEFAULT_GROUND_POS = new(0f, 5000f, 0f);

    private const string EMOTICON = "AvatarEmoticon";

    private static readonly string[] SteeringInputs = ["Horizontal", "Vertical"];

    /// <summary>Collider for projectiles.</summary>
    private SphereCollider? mProjCollider;

    /// <summary>Collider for the pointer.</summary>
    private CapsuleCollider? mCSMCollider;

    private float mSlopeLimit;
    private float mStepOffset;

    public Vector3 pLastPositionOnGround { get; set; } = DEFAULT_GROUND_POS;

    private string pChatBubble => pIsCurrentPlayer ? "PfMyChatBubble" : "PfChatBubble";

    public void ResetLastPositionOnGround() => pLastPositionOnGround = DEFAULT_GROUND_POS;

    /// <summary>
    /// Compares with a tolerance: a position within 0.00001 of the marker counts as unknown. Check
    /// this before using pLastPositionOnGround, or the figure could be sent 5000 units up.
    /// </summary>
    public bool IsValidLastPositionOnGround() => Vector3.DistanceSquared(pLastPositionOnGround, DEFAULT_GROUND_POS) > 1e-10f;

    /// <summary>
    /// The player's figure is moved through AvAvatar, the other figures directly by their
    /// transform.
    /// </summary>
    public void SetPosition(Vector3 pos)
    {
        if (pIsCurrentPlayer)
        {
            AvAvatar.SetPosition(pos);
        }
        else
        {
            transform.Position = pos;
        }
    }

    /// <summary>Message handler: the player's figure was moved to a new position.</summary>
    public void OnSetPosition()
    {
        CheckIsCurrentPlayer(nameof(OnSetPosition));
        StopBouncingObject();
        ClearSpline();
        ResetRootRotation();
        pFidgetTime = pCurrentStateData?._FidgetTimeMax ?? pFidgetTime;
        // Comes after StopBouncingObject, because a bounce body writes its own velocity to
        // pVelocity when it stops.
        pVelocity = Vector3.Zero;
        if (mSubState is AvatarSubState.SWIMMING or AvatarSubState.WALLCLIMB)
        {
            // Otherwise the figure would go on swimming or climbing in mid-air. Water makes it swim again.
            pSubState = AvatarSubState.NORMAL;
        }
        SendToCamera("ResetCamera");
        if (pPetObject != null)
        {
            pPetObject.OnAvatarSetPositionDone(transform.Position);
        }
    }

    /// <summary>Message handler: the player's figure was activated, or is about to be deactivated.</summary>
    public void OnActive(bool inActive)
    {
        CheckIsCurrentPlayer(nameof(OnActive));
        pCurrentAnim = "none";
        ResetRootRotation();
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
        // The bubble's name depends on whether this is the player's figure, so it is taken from
        // pChatBubble. A child that is not there is skipped.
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
        // Cleared even without a spline, and before SetSpline runs, so that no receiver from an
        // earlier spline is left behind.
        pEndSplineMessageObject = null;
        if (mSpline is not null)
        {
            SetSpline(null);
        }
    }

    public void DisableInput() => AvAvatar.pInputEnabled = false;

    /// <param name="cancelInvokeFlag">Whether a scheduled <see cref="EnableInput"/> is cancelled too.</param>
    public void DisableInput(bool cancelInvokeFlag)
    {
        // Without this, an EnableInput scheduled earlier would still run and end the new block too
        // soon.
        if (cancelInvokeFlag)
        {
            CancelCalls(nameof(EnableInput));
        }
        DisableInput();
    }

    public void EnableInput() => AvAvatar.pInputEnabled = true;

    public string GetUserID() => UserInfo.pInstance?.UserID ?? "";

    public AvatarData.InstanceInfo GetInstanceInfo() => AvatarData.pInstanceInfo;

    /// <summary>Places the name above the figure; <paramref name="halve"/> lowers it for a rider.</summary>
    public void UpdateDisplayName(bool halve) =>
        AvatarData.SetDisplayNameLocalPosition(Owner, halve ? _DisplayNameOffset with { Y = _DisplayNameOffset.Y / 2f } : _DisplayNameOffset);

    /// <summary>Attaches the name, the emoticon and the chat bubble to another object.</summary>
    public void MoveChildrenTo(SceneObject newParent)
    {
        SceneObject? nameLabel = AvatarData.GetDisplayNameObj(Owner);
        if (nameLabel != null)
        {
            Move(nameLabel.Transform);
            nameLabel.Transform.LocalRotation = Quaternion.Identity;
        }
        Move(transform.Find(EMOTICON));
        Move(transform.Find(pChatBubble));

        void Move(Transform? child)
        {
            if (child != null)
            {
                child.SetParent(newParent.Transform);
                // Local scale is relative to the parent, so it is set after the change of parent.
                child.LocalScale = Vector3.One;
            }
        }
    }

    /// <summary>Adapts the figure to riding a pet, or to standing on its own feet.</summary>
    public void SetMounted(bool mounted)
    {
        if (mounted)
        {
            StopBouncingObject();
        }
        InvalidateFlightData();
        pPlayerMounted = mounted;
        // Figures other than the player's may have been created without the two colliders, hence
        // the null checks.
        if (mProjCollider != null)
        {
            mProjCollider.IsTrigger = true;
            // Center and radius belong together: mounted, the sphere reaches from 0 to 3 in local
            // height, so it covers pet and rider; on foot it reaches from -0.5 to 1.5.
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

    /// <summary>Resets the figure's posture and state; its position stays.</summary>
    public void SoftReset()
    {
        AvatarSettings names = AvatarSettings.pInstance;
        // A field and a lookup by name may give the same transform; resetting it twice changes
        // nothing. Parts that are not found are null and are skipped.
        foreach (Transform? part in (ReadOnlySpan<Transform?>)[
            _MainRoot, _FlyingBone, Utilities.FindChildTransform(Owner, names._MainRootName), Utilities.FindChildTransform(Owner, names._SpriteName)])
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
        // Comes after the calls that end riding, flying and the spline, so that the reset finishes
        // with these two states.
        pState = AvatarState.NONE;
        pSubState = AvatarSubState.NORMAL;
    }

    protected override void OnCreated()
    {
        mOriginalBonusMaxSpeedWithBoost = _BonusMaxSpeedWithBoost;
        // Runs before _ActivateOnAwake can make this object the player's figure, so the settings
        // can still be copied from the figure that holds that place until then.
        CopyPlayerSettings();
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
            // Must come before the check of pIsCurrentPlayer below, which decides whether this
            // figure gets modifiers and colliders.
            AvAvatar.pObject = Owner;
            AvAvatar.pState = AvatarState.IDLE;
        }
        GetFlightSuitItems();
        // Switches off steering by tilting the device. This is a setting of the shared input, so
        // it affects more than this figure.
        foreach (string input in SteeringInputs)
        {
            VlxInput.pInstance.EnableInputType(input, InputType.ACCELEROMETER, false);
        }
        // As long as there is no player's figure, a new figure is set up as if it were the one.
        if (AvAvatar.pObject == null || pIsCurrentPlayer)
        {
            SetupModifiers();
            CreateProjectileCollider();
            CreateCSMCollider();
        }
        // Must follow the creation of the colliders: they have no position of their own yet, and
        // the pointer's collider has no height, until this call sets them.
        SetMounted(false);
        ResourceManager.LoadLevelStarted += OnLoadLevelStarted;
    }

    /// <summary>
    /// The event belongs to ResourceManager and outlives the figure. Without this, it would go on
    /// calling a destroyed controller.
    /// </summary>
    protected override void OnDestroyed() => ResourceManager.LoadLevelStarted -= OnLoadLevelStarted;

    protected override void OnEnabled() => ResetBounce();

    protected override void OnDisabled() => StopBouncingObject();

    protected override void OnSceneLoaded(string sceneName)
    {
        if (pPlayerCarrying)
        {
            RemoveCarriedObject(true);
        }
    }

    /// <summary>Detaches the player's figure from its parent, which is destroyed with its scene, and stops it until the next scene places it.</summary>
    private void OnLoadLevelStarted(string levelName)
    {
        if (pIsCurrentPlayer)
        {
            StopBouncingObject();
            (pState, pSubState) = (AvatarState.NONE, AvatarSubState.NORMAL);
            if (transform.Parent != null)
            {
                SetParent(null);
            }
        }
    }

    /// <summary>Copies the settings for shooting and bouncing from the player's figure to other figures.</summary>
    private void CopyPlayerSettings()
    {
        // Copied once, at creation; if the player's figure gets another settings object later,
        // this figure keeps the old one. The bounce settings are a shared object, so a change
        // inside them reaches both figures.
        if (AvAvatar.pObject != null && !pIsCurrentPlayer && AvAvatar.pObject.TryGet(out AvatarController? playerController))
        {
            _ProjectileFiringAreas = playerController._ProjectileFiringAreas;
            _AvatarShootingData = playerController._AvatarShootingData;
            _AvatarBounceParams = playerController._AvatarBounceParams;
        }
    }

    private void CreateProjectileCollider()
    {
        if (mProjCollider == null)
        {
            mProjCollider = CreateChild("ProjCollider", transform, "Ignore Raycast").Add<SphereCollider>();
        }
    }

    private void CreateCSMCollider()
    {
        if (mCSMCollider == null)
        {
            // Placed under the main root, if there is one, so that it follows the root's movement
            // and rotation. Height and position are left to SetMounted.
            SceneObject target = CreateChild(AVATAR_CSM_COLLIDER_TAG, _MainRoot == null ? transform : _MainRoot, "Avatar");
            target.Tag = AVATAR_CSM_COLLIDER_TAG;
            mCSMCollider = target.Add<CapsuleCollider>();
            mCSMCollider.Radius = _CSMColliderRadius;
            mCSMCollider.IsTrigger = true;
        }
    }

    /// <summary>
    /// A negative layer number is raised to 0, so the child then lands in layer 0.
    /// </summary>
    private static SceneObject CreateChild(string name, Transform parent, string layer) => new(name, parent) { Layer = Math.Max(0, Utilities.GetLayer(layer)) };

    /// <summary>
    /// Only logs an error; the calling handler carries on for this figure all the same.
    /// </summary>
    private void CheckIsCurrentPlayer(string operation)
    {
        if (!pIsCurrentPlayer)
        {
            VlxDebug.LogError(operation + " should only be used on the current player!");
        }
    }

    private void ResetRootRotation()
    {
        if (_MainRoot != null)
        {
            _MainRoot.LocalRotation = Quaternion.Identity;
        }
    }
}
