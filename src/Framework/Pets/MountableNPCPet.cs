using System.Linq;
using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>
/// A creature in the scene that the player can ride. For the ride it is replaced by a real pet, which becomes the player's current
/// one; afterwards the player's own pet is the current one again.
/// </summary>
public class MountableNPCPet : VlxBehaviour
{
    public MountablePetData _MountablePetData = new();

    /// <summary>Whether the pet for the ride is being loaded.</summary>
    private bool mMountingInProgress;
    // Whether the object that a tap activates has been set.
    private bool mIsReady;

    /// <summary>Whether the player is riding the pet that replaces this creature.</summary>
    private bool mIsReplacementRidden;
    private string? mPillionNPCName;
    private SanctuaryPet? mMountablePet;

    /// <summary>The player's own pet.</summary>
    private SanctuaryPet? mAvatarPet;

    public void SetClickActivateObject(SceneObject? obj)
    {
        if (TryGet(out ObjectClickable? clickable))
        {
            clickable.Enabled = obj != null;
            clickable._ActivateObject = obj;
        }
    }

    /// <summary>Sets the object at which the pet appears, instead of the one set in the scene.</summary>
    public void SetPillionRider(string name) => mPillionNPCName = name;

    /// <summary>Loads a pet, which the player mounts as soon as it is ready.</summary>
    public void StartMount()
    {
        SanctuaryPet? currentPet = SanctuaryManager.pCurPetInstance;
        bool isRidden = mIsReplacementRidden || (currentPet != null && currentPet.pIsMounted && currentPet.pData?.PetTypeID == _MountablePetData._TypeID);
        if (mMountingInProgress || isRidden || AvAvatar.pObject == null)
        {
            return;
        }
        mMountingInProgress = true;
        if (_MountablePetData._Prefab.Length == 0)
        {
            _MountablePetData._Prefab = FindModel() ?? "";
        }
        var pet = RaisedPetData.InitDefault(
            _MountablePetData._TypeID, _MountablePetData._Age, _MountablePetData._Prefab, _MountablePetData._Gender, addToActivePets: false);
        pet.Name = _MountablePetData._Name;
        string spawnPointName = mPillionNPCName ?? _MountablePetData._MountPillionNPC;
        SceneObject? spawnPoint = spawnPointName.Length == 0 ? null : Finder.ByName(spawnPointName);
        SanctuaryManager.CreatePet(pet, (spawnPoint == null ? transform : spawnPoint.Transform).Position, Quaternion.Identity, gameObject, "Player");
    }

    /// <summary>Shows or hides the creature itself.</summary>
    public void ShowNPCPet(bool show)
    {
        Array.ForEach(GetAllBelow<WorldRenderer>(includeInactive: true), renderer => renderer.Enabled = show);
        Array.ForEach(GetAllBelow<Collider>(includeInactive: true), collider => collider.Enabled = show);
        foreach (ParticleEmitter emitter in GetAllBelow<ParticleEmitter>(includeInactive: true))
        {
            emitter.Enabled = show;
        }
    }

    /// <summary>Called when the pet for the ride has been loaded.</summary>
    public void OnPetReady(SanctuaryPet pet)
    {
        mMountingInProgress = false;
        if (AvAvatar.pObject == null || pet.pData is not { } data)
        {
            Destroy(pet.gameObject);
            return;
        }
        mAvatarPet = SanctuaryManager.pCurPetInstance;
        if (mAvatarPet != null)
        {
            // The pet display now belongs to the other pet.
            mAvatarPet.pUiPetMeter = null;
            // A sleeping pet stays in its bed during the ride.
            if (!IsAsleep(mAvatarPet))
            {
                if (mAvatarPet.pIsMounted)
                {
                    mAvatarPet.OnFlyDismountImmediate(AvAvatar.pObject, true);
                }
                StopFollowing(mAvatarPet);
            }
        }
        ShowNPCPet(false);
        (mMountablePet, mIsReplacementRidden) = (pet, true);
        pet.mNPC = true;
        pet.SetAvatar(AvAvatar.mTransform, true, true);
        StopFollowing(pet);
        pet.Mount(AvAvatar.pObject, PetSpecialSkillType.RUN);
        SanctuaryPet.AddMountEvent(pet, FerrunMounted);
        SanctuaryManager.pCurPetInstance = pet;
        SanctuaryManager.pCurPetData = data;
        data.pNoSave = true;
        pet.RegisterAvatarDamage();
        if (SanctuaryManager.pInstance != null)
        {
            SanctuaryManager.RefreshPetMeter();
            ShowMeter(SanctuaryManager.pInstance, true);
        }
        ResourceManager.LoadLevelStarted += OnLoadLevelStarted;
    }

    /// <summary>Called when the pet could not be loaded; the player may try again.</summary>
    public void OnPetFailed() => mMountingInProgress = false;

    public void FerrunMounted(bool mount, PetSpecialSkillType skill)
    {
        if (!mount)
        {
            Reset();
        }
    }

    public void OnLoadLevelStarted(string levelName) => Reset();

    protected override void OnFrame()
    {
        if (!mIsReady && SanctuaryManager.pInstance != null)
        {
            SceneObject? target = SanctuaryManager.pInstance._NpcPetClickActivateObject;
            SetClickActivateObject(target);
            mIsReady = target != null;
        }
    }

    protected override void OnDestroyed() => Reset();

    private static bool IsAsleep(SanctuaryPet pet) => pet.pData is { pIsSleeping: true };

    /// <summary>Shows or hides the pet display, which always stays hidden in the flight school.</summary>
    private static void ShowMeter(SanctuaryManager sanctuary, bool show)
    {
        if (sanctuary.pPetMeter != null)
        {
            sanctuary.pPetMeter.pVisible = show && AvAvatar.pLevelState != AvatarLevelState.FLIGHTSCHOOL;
        }
    }

    private static void StopFollowing(SanctuaryPet pet)
    {
        pet.SetFollowAvatar(false);
        if (pet.AIActor != null)
        {
            pet.AIActor.SetState(AISanctuaryPetFSM.MOUNTED);
        }
    }

    /// <summary>Returns the model for the gender, or the only one there is.</summary>
    private string? FindModel()
    {
        PetAgeData? age =
            SanctuaryData.FindSanctuaryPetTypeInfo(_MountablePetData._TypeID)?._AgeData.ElementAtOrDefault(RaisedPetData.GetAgeIndex(_MountablePetData._Age));
        return age?._PetResList switch
        {
            [var only] => only._Prefab,
            [var first, var second, ..] => (first._Gender == _MountablePetData._Gender ? first : second)._Prefab,
            _ => null,
        };
    }

    /// <summary>Ends the ride, and makes the player's own pet the current one again.</summary>
    private void Reset()
    {
        ResourceManager.LoadLevelStarted -= OnLoadLevelStarted;
        if (!mIsReplacementRidden)
        {
            return;
        }
        mIsReplacementRidden = false;
        SanctuaryPet? pet = mMountablePet;
        mMountablePet = null;
        if (pet != null)
        {
            SanctuaryPet.RemoveMountEvent(pet, FerrunMounted);
            if (pet.pIsMounted && AvAvatar.pObject != null)
            {
                pet.OnFlyDismountImmediate(AvAvatar.pObject, false);
            }
            pet.UnregisterAvatarDamage();
            Destroy(pet.gameObject);
        }
        ShowNPCPet(true);
        SanctuaryManager.pMountedState = false;
        RestoreOwnPet(mAvatarPet);
        mAvatarPet = null;
    }

    private static void RestoreOwnPet(SanctuaryPet? ownPet)
    {
        SanctuaryManager.pCurPetInstance = ownPet;
        SanctuaryManager.pCurPetData = ownPet == null ? null : ownPet.pData;
        SanctuaryManager? sanctuary = SanctuaryManager.pInstance;
        if (ownPet != null)
        {
            if (!IsAsleep(ownPet) && (sanctuary == null || sanctuary._FollowAvatar))
            {
                ownPet.SetFollowAvatar(true);
            }
            if (sanctuary != null && sanctuary.pPetMeter != null)
            {
                SanctuaryManager.RefreshPetMeter();
                ShowMeter(sanctuary, !IsAsleep(ownPet));
            }
        }
        else if (sanctuary != null && sanctuary.pPetMeter != null)
        {
            sanctuary.pPetMeter.pVisible = false;
            sanctuary.pPetMeter = null;
        }
    }

    public class MountablePetData
    {
        public string _Name = "";
        public Gender _Gender = Gender.Male;
        public int _TypeID;

        /// <summary>Path of the model; empty for the one of the pet's type.</summary>
        public string _Prefab = "";
        public RaisedPetStage _Age = RaisedPetStage.ADULT;

        /// <summary>Name of the object at which the pet appears; empty for the creature itself.</summary>
        public string _MountPillionNPC = "";
    }
}
