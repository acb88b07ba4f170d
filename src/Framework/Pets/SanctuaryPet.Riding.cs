using System.Diagnostics.CodeAnalysis;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.Pet;

// Carrying an avatar. A ride is requested, and begins in the next frame. The pet is then attached to the rider's flying bone, and
// the rider's controller moves both.
public partial class SanctuaryPet
{
    private const string MOUNT_BUTTON = "FerrunMount";
    private const float TAKE_OFF_DELAY = 0.8f;
    private const float DISMOUNT_HEIGHT = 3f;

    public string _Bone_Seat = "AvatarConstraint_J";

    /// <summary>Whether riders can't dismount in the air.</summary>
    public bool _NoFlyingLanding;

    /// <summary>Position of a second rider, relative to the seat.</summary>
    public Vector3 _PillionOffset;

    /// <summary>Number of frames by which its animations start later than the rider's.</summary>
    public int _SyncFrameOffset;

    /// <summary>Received the action messages before the ride, and receives them again afterwards.</summary>
    private SceneObject? mOldActionDoneMessageObject;
    private PetSpecialSkillType mMountSkill;
    // Whether OnPetMount has been called for this ride.
    private bool mEventsTriggered;
    private Transform? mSeatBone;

    /// <summary>Offset by half its height downwards, so that it rotates around its middle in the air.</summary>
    private Vector3 mFlyPivot;

    /// <summary>How far the pet and its riders are raised in water, where a rider is as deep as without a pet.</summary>
    private float mSwimLift;

    private Transform? mAvatarFlyBone;
    private Transform? mAvatarRootBone;
    private Transform? mPillionRider;
    // The rider's clip that the pet plays too as soon as the frame mSyncFrame is reached.
    private AvatarAnimation? mInSettings;
    private int mSyncFrame;

    /// <summary>The controller of the player's avatar, or null.</summary>
    public static AvatarController? pLocalController => AvAvatar.pObject == null ? null : AvAvatar.pObject.GetBelow<AvatarController>(includeInactive: true);

    /// <summary>Called with true when a rider has mounted the pet, and with false when the rider has dismounted.</summary>
    public Action<bool, PetSpecialSkillType>? OnPetMount { get; set; }

    /// <summary>Called with true when the pet jumps with its rider, and with false when it may jump again.</summary>
    public Action<bool>? OnPetJump { get; set; }

    public bool pIsMounted { get; set; }

    public bool pIsFlying { get; set; }

    /// <summary>Whether riding the pet is disabled.</summary>
    [RunTime]
    public bool mMountDisabled;

    /// <summary>Whether the pet doesn't belong to a player.</summary>
    [RunTime]
    public bool mNPC;

    public bool pMountPending { get; private set; }

    /// <summary>How the pet carries its rider.</summary>
    public PetSpecialSkillType pCurrentSkillType { get; private set; }

    /// <summary>The controller of the avatar that the pet follows or carries, or null.</summary>
    public AvatarController? pAvatarController => mAvatarController is AvatarController controller && controller != null ? controller : null;

    public bool IsMountAllowed() =>
        !mMountDisabled && pTypeInfo is { } type && pAge >= type._MinAgeToMount && !(pIsCurrent && type._Flightless && AvAvatar.IsFlying());

    /// <summary>Requests a ride, which begins in the next frame.</summary>
    public void Mount(SceneObject avatar, PetSpecialSkillType inSkill)
    {
        if (avatar == null || pMountPending)
        {
            return;
        }
        bool isCurrentPlayer = AvAvatar.IsCurrentPlayer(avatar);
        mMountSkill = inSkill == PetSpecialSkillType.FLY && pIsFlightless ? PetSpecialSkillType.RUN : inSkill;
        if (mMountSkill == PetSpecialSkillType.FLY && isCurrentPlayer)
        {
            mFlyGlideTime = 0f;
        }
        SetAvatar(avatar.Transform, spawnTeleportEffect: false, teleportPet: !pIsMounted);
        if (FindController(out AvatarController? rider))
        {
            rider.SetMounted(true);
        }
        pMountPending = true;
        _FollowAvatar = false;
        if (isCurrentPlayer)
        {
            UICursorManager.SetCursor("Loading", true);
        }
    }

    /// <summary>Starts a ride, or turns it into a flight.</summary>
    public void StartMount(SceneObject avatar, PetSpecialSkillType inSkill)
    {
        if (!FindController(out AvatarController? rider))
        {
            EngineLog.Error("Cannot mount!!. Unable to find the controller script.", this);
            return;
        }
        if (rider.pIsPlayerGliding)
        {
            rider.pIsPlayerGliding = false;
            rider.OnGlideEnd();
            rider.UpdateGliding();
            inSkill = PetSpecialSkillType.FLY;
        }
        if (!pIsMounted)
        {
            mOldActionDoneMessageObject = _ActionDoneMessageObject;
            _ActionDoneMessageObject = null;
        }
        CarryAvatar(avatar, inSkill);
        if (AvAvatar.IsCurrentPlayer(avatar))
        {
            AvatarData.RemovePartScale();
            Transform? pivot = transform.Find("RotationPivot");
            rider.pFlyingRotationPivot = pivot == null ? transform : pivot;
        }
        rider.UpdateDisplayName(true);
    }

    /// <summary>Turns the ride into a flight. The rider's controller calls it by name.</summary>
    public void StartGliding()
    {
        AvatarController? controller = pLocalController;
        if (pIsMounted && controller != null && GetRideObject() == controller.Owner)
        {
            Mount(controller.Owner, PetSpecialSkillType.FLY);
            controller.UpdateGliding();
        }
    }

    /// <summary>Ends a flight on the ground; the ride continues.</summary>
    public void OnFlyLanding(SceneObject avatar)
    {
        if (!FindController(out AvatarController? rider))
        {
            return;
        }
        CarryAvatar(avatar, PetSpecialSkillType.RUN);
        ResetLocalTransform(mAvatarFlyBone);
        if (AvAvatar.IsCurrentPlayer(avatar))
        {
            rider.SetFlyingState(FlyingState.Grounded);
        }
    }

    /// <summary>Makes the rider dismount, and calls <see cref="OnPetMount"/>.</summary>
    public void OnFlyDismount(SceneObject avatar, bool falltoGround)
    {
        PetSpecialSkillType skill = pCurrentSkillType;
        if (Dismount(avatar, falltoGround) && AvAvatar.IsCurrentPlayer(avatar))
        {
            TriggerMountEvent(false, skill);
        }
    }

    /// <summary>Makes the rider dismount without calling <see cref="OnPetMount"/>.</summary>
    public void OnFlyDismountImmediate(SceneObject avatar, bool falltoGround) => Dismount(avatar, falltoGround);

    /// <summary>Called when the player was teleported to another player, where there may be no room to fly.</summary>
    public void OnTelportedToPlayer()
    {
        if (pIsCurrent && pIsMounted && pCurrentSkillType == PetSpecialSkillType.FLY && AvAvatar.pObject != null)
        {
            OnFlyDismount(AvAvatar.pObject, true);
        }
    }

    /// <summary>Adds a handler to <see cref="OnPetMount"/>; a handler that is added twice is still called only once.</summary>
    public static void AddMountEvent(SanctuaryPet? pet, Action<bool, PetSpecialSkillType> handler)
    {
        if (pet != null)
        {
            pet.OnPetMount -= handler;
            pet.OnPetMount += handler;
        }
    }

    public static void RemoveMountEvent(SanctuaryPet? pet, Action<bool, PetSpecialSkillType> handler)
    {
        if (pet != null)
        {
            pet.OnPetMount -= handler;
        }
    }

    /// <summary>Adds a handler to <see cref="OnPetJump"/>; a handler that is added twice is still called only once.</summary>
    public static void AddJumpEvent(SanctuaryPet? pet, Action<bool> handler)
    {
        if (pet != null)
        {
            pet.OnPetJump -= handler;
            pet.OnPetJump += handler;
        }
    }

    public static void RemoveJumpEvent(SanctuaryPet? pet, Action<bool> handler)
    {
        if (pet != null)
        {
            pet.OnPetJump -= handler;
        }
    }

    public void MountPillion(SceneObject rider) => mPillionRider = rider.Transform;

    public void UnMountPillion() => mPillionRider = null;

    public void TriggerMountEvent(bool isMount, PetSpecialSkillType skill)
    {
        OnPetMount?.Invoke(isMount, skill);
        SanctuaryManager.pMountedState = isMount;
    }

    /// <summary>Reports that the rider jumps, or may jump again.</summary>
    public void TriggerJumpEvent(bool isJump) => OnPetJump?.Invoke(isJump);

    /// <summary>Called by name when the rider plays a clip; the pet then plays its own clip of the same name.</summary>
    public void Animate(AvatarAnimation settings)
    {
        if (string.IsNullOrEmpty(settings.mName))
        {
            EngineLog.Error(Name + " invalid Animation", this);
        }
        else if (FindClip(settings.mName) is null)
        {
            VlxDebug.LogWarning("Anim not exist = " + settings.mName);
        }
        else
        {
            mInSettings = settings;
            mSyncFrame = Runtime.Current.Time.FrameNumber + _SyncFrameOffset;
        }
    }

    private bool FindController([NotNullWhen(true)] out AvatarController? rider)
    {
        rider = pAvatarController;
        return rider != null;
    }

    private void CacheMountBones()
    {
        mSeatBone = FindBoneTransform(_Bone_Seat);
        mFerrunRootBone = transform.Find(_RootBone);
        if (FindController(out AvatarController? rider))
        {
            AvatarSettings names = AvatarSettings.pInstance;
            mAvatarFlyBone = rider._FlyingBone;
            mAvatarRootBone = FindModel(names._AvatarName);
            if (mAvatarRootBone == null)
            {
                mAvatarRootBone = FindModel(names._SpriteName);
            }

            Transform? FindModel(string name) => Utilities.FindChildTransform(rider.Owner, name) is var found && found != rider.transform ? found : null;
        }
    }

    /// <summary>Resets the rotation of its model, and optionally the position.</summary>
    private void ClearRoot(bool bClearPos)
    {
        if (mFerrunRootBone == null)
        {
            return;
        }
        mFerrunRootBone.LocalRotation = Quaternion.Identity;
        if (bClearPos)
        {
            mFerrunRootBone.LocalPosition = Vector3.Zero;
        }
    }

    private static void ResetLocalTransform(Transform? bone)
    {
        if (bone != null)
        {
            (bone.LocalPosition, bone.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        }
    }

    /// <summary>Takes an avatar on its back, or changes how it carries the avatar.</summary>
    private void CarryAvatar(SceneObject avatar, PetSpecialSkillType skill)
    {
        bool isFlying = skill == PetSpecialSkillType.FLY;
        (pCurrentSkillType, pIsFlying) = (skill, isFlying);
        SetFollowAvatar(false);
        SetFidgetOnOff(false);
        SetState(Character_State.attached);
        if (collider is var ownCollider && ownCollider != null)
        {
            ownCollider.Enabled = false;
        }
        if (pFlyCollider != null)
        {
            pFlyCollider.Owner.IsActive = isFlying;
        }
        ClearRoot(bClearPos: true);
        if (AIActor != null)
        {
            AIActor.SetState(AISanctuaryPetFSM.MOUNTED);
        }
        (mAvatar, pIsMounted) = (avatar.Transform, true);
        CacheMountBones();
        AttachToRider();
        SetRiderState(avatar, isFlying);
    }

    private void AttachToRider()
    {
        if (mAvatarFlyBone == null)
        {
            return;
        }
        if (transform.Parent != mAvatarFlyBone)
        {
            transform.SetParent(mAvatarFlyBone);
        }
        ResetLocalTransform(transform);
    }

    /// <summary>Sets the rider's state for riding or flying.</summary>
    private void SetRiderState(SceneObject avatar, bool isFlying)
    {
        AvatarState state = isFlying ? AvatarState.MOVING : AvatarState.IDLE;
        AvatarSubState subState = isFlying ? AvatarSubState.FLYING : AvatarSubState.NORMAL;
        if (AvAvatar.IsCurrentPlayer(avatar))
        {
            if (AvAvatar.pState is not (AvatarState.PAUSED or AvatarState.NONE))
            {
                AvAvatar.pState = state;
            }
            AvAvatar.pSubState = subState;
        }
        else if (FindController(out AvatarController? rider))
        {
            (rider.pState, rider.pSubState) = (state, subState);
        }
    }

    /// <summary>Ends a ride; returns false if the rider can't dismount now.</summary>
    private bool Dismount(SceneObject avatar, bool fallToGround)
    {
        bool hasRider = FindController(out AvatarController? rider);
        if (_NoFlyingLanding && hasRider && rider!.pSubState == AvatarSubState.FLYING)
        {
            rider.pFlyTakeOffTimer = TAKE_OFF_DELAY;
            return false;
        }
        EndPowerUp(false);
        if (hasRider)
        {
            rider!.UpdateDisplayName(false);
            rider.SetFlyingState(FlyingState.Grounded);
        }
        (pIsMounted, pIsFlying, pMountPending, mEventsTriggered, mInSettings) = (false, false, false, false, null);
        transform.SetParent(null);
        if (AIActor != null && (IsSwimming() || AIActor._State != AISanctuaryPetFSM.CUSTOM))
        {
            AIActor.SetState(IsSwimming() ? AISanctuaryPetFSM.SWIMMING : AISanctuaryPetFSM.NORMAL);
        }
        SetFollowAvatar(true);
        SetFidgetOnOff(true);
        SetAvatar(avatar.Transform, spawnTeleportEffect: false, teleportPet: true);
        ResetLocalTransform(mAvatarRootBone);
        ResetLocalTransform(mAvatarFlyBone);
        ResetLocalTransform(mFerrunRootBone);
        mSwimLift = 0f;
        ReleaseAvatar(avatar);
        if (pFlyCollider != null)
        {
            pFlyCollider.Owner.IsActive = false;
        }
        if (collider is var ownCollider && ownCollider != null)
        {
            ownCollider.Enabled = true;
        }
        transform.Position += Vector3.UnitY * DISMOUNT_HEIGHT;
        if (fallToGround)
        {
            FallToGround();
        }
        return true;
    }

    private void ReleaseAvatar(SceneObject avatar)
    {
        bool isCurrentPlayer = AvAvatar.IsCurrentPlayer(avatar);
        if (FindController(out AvatarController? rider))
        {
            rider.SetMounted(false);
            if (!isCurrentPlayer)
            {
                (rider.pState, rider.pSubState, rider.pVelocity) = (AvatarState.IDLE, AvatarSubState.NORMAL, Vector3.Zero);
            }
        }
        if (isCurrentPlayer && AvAvatar.pState != AvatarState.PAUSED && AvAvatar.pSubState != AvatarSubState.UWSWIMMING)
        {
            (AvAvatar.pState, AvAvatar.pSubState) = (AvatarState.IDLE, AvatarSubState.NORMAL);
        }
        SendActionMessage("OnDismount");
        _ActionDoneMessageObject = mOldActionDoneMessageObject == null ? _ActionDoneMessageObject : mOldActionDoneMessageObject;
        mOldActionDoneMessageObject = null;
    }

    private void UpdateMount()
    {
        SceneObject? player = AvAvatar.pObject;
        bool isPressed = pIsCurrent && player != null && player.IsActive && AvAvatar.pAcceptsInput
            && AvAvatar.pState is not (AvatarState.NONE or AvatarState.PAUSED) && VlxInput.GetButtonUp(MOUNT_BUTTON);
        if (pIsMounted)
        {
            AttachToRider();
            PlayRidersClip();
            if (isPressed && !pMountPending && pCurrentSkillType == PetSpecialSkillType.RUN)
            {
                OnFlyDismount(player!, true);
                return;
            }
        }
        else if (isPressed && !pMountPending && IsMountAllowed() && pData is not { pIsSleeping: true })
        {
            Mount(player!, PetSpecialSkillType.RUN);
            return;
        }
        if (!pMountPending || mAvatar == null)
        {
            return;
        }
        SceneObject rider = mAvatar.Owner;
        if (AvAvatar.IsCurrentPlayer(rider))
        {
            UICursorManager.SetCursor("Arrow", true);
        }
        if (pIsMounted || IsMountAllowed())
        {
            RemovePowerUpScale();
            StartMount(rider, mMountSkill);
            pMountPending = false;
        }
        else
        {
            OnFlyDismount(rider, true);
        }
    }

    private void PlayRidersClip()
    {
        if (mInSettings is not { } settings || Runtime.Current.Time.FrameNumber < mSyncFrame)
        {
            return;
        }
        mInSettings = null;
        if (FindClip(settings.mName) is not { } clip)
        {
            return;
        }
        animation!.CrossFade(settings.mName, settings.IsEnabled(AvatarAnimation.USE_FADE_LENGTH) ? Math.Max(0f, settings.mFadeLength) : 0f);
        clip.Wrap = settings.IsEnabled(AvatarAnimation.USE_WRAP_MODE) ? settings.mWrapMode : clip.Wrap;
        clip.Speed = settings.IsEnabled(AvatarAnimation.USE_SPEED) ? settings.mSpeed : clip.Speed;
        if (settings.IsEnabled(AvatarAnimation.USE_OFFSET))
        {
            clip.NormalizedTime = settings.mOffset;
        }
    }

    /// <summary>Puts the riders on the seat, after the animations have moved it.</summary>
    private void PlaceRiders()
    {
        if (!pIsMounted || mAvatar == null)
        {
            return;
        }
        if (!FindController(out AvatarController? rider))
        {
            return;
        }
        if (mAvatarRootBone == null || !mAvatarRootBone.Owner.ActiveInHierarchy)
        {
            CacheMountBones();
        }
        if (mSeatBone == null || mAvatarFlyBone == null || mFerrunRootBone == null)
        {
            return;
        }
        // In the air, both rotate around the middle of the pet.
        Vector3 pivot = pCurrentSkillType == PetSpecialSkillType.FLY ? mFlyPivot : Vector3.Zero;
        mSwimLift = ApproachSwimHeight(mSwimLift, GetSwimLift());
        (mFerrunRootBone.LocalPosition, mAvatarFlyBone.LocalPosition) = (pivot + new Vector3(0f, mSwimLift, 0f), -pivot);
        AttachToRider();
        if (mAvatarRootBone != null && rider.pPlayerMounted)
        {
            (mAvatarRootBone.Position, mAvatarRootBone.Rotation) = (mSeatBone.Position, mSeatBone.Rotation);
        }
        else
        {
            ResetLocalTransform(mAvatarRootBone);
        }
        if (mPillionRider != null)
        {
            (mPillionRider.Position, mPillionRider.Rotation) = (mSeatBone.Position, mAvatarFlyBone.Rotation);
            mPillionRider.Translate(_PillionOffset);
        }
        if (!mEventsTriggered && AvAvatar.IsCurrentPlayer(mAvatar.Owner))
        {
            mEventsTriggered = true;
            TriggerMountEvent(true, pCurrentSkillType);
        }
    }

    /// <summary>Returns the lift with which the head of a small pet stays above the water; 0 on land.</summary>
    private float GetSwimLift() =>
        pWaterObject == null || pClickCollider == null
            ? 0f
            : Math.Max(0f, pWaterObject.Transform.Position.Y - transform.Position.Y - (pClickCollider.Height * SUBMERGED_FRACTION));
}
