using System.Linq;
using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>
/// A creature in the scene that the player may ride. For the ride a real pet takes its place, and is the player's present one;
/// afterwards the player's own is that again.
/// </summary>
public class MountableNPCPet : VlxBehaviour
{
    public MountablePetData _MountablePetData = new();

    /// <summary>It has been asked for a pet to ride.</summary>
    private bool mMountingInProgress;
    private bool mIsReady;

    /// <summary>The player has a pet of it in place of the own one.</summary>
    private bool mIsLent;
    private string? mPillionNPCName;
    private SanctuaryPet? mMountablePet;

    /// <summary>The player's own.</summary>
    private SanctuaryPet? mAvatarPet;

    public void SetClickActivateObject(SceneObject? obj)
    {
        if (TryGet(out ObjectClickable? clickable))
        {
            clickable.Enabled = obj != null;
            clickable._ActivateObject = obj;
        }
    }

    /// <summary>Names who the pet comes to, in place of the one whom the scene names.</summary>
    public void SetPillionRider(string name) => mPillionNPCName = name;

    /// <summary>Brings a pet and lets the player mount it.</summary>
    public void StartMount()
    {
        SanctuaryPet? present = SanctuaryManager.pCurPetInstance;
        bool isRidden = mIsLent || (present != null && present.pIsMounted && present.pData?.PetTypeID == _MountablePetData._TypeID);
        if (mMountingInProgress || isRidden || AvAvatar.pObject == null)
        {
            return;
        }
        mMountingInProgress = true;
        if (_MountablePetData._Prefab.Length == 0)
        {
            _MountablePetData._Prefab = FindModel() ?? "";
        }
        var pet = RaisedPetData.InitDefault(_MountablePetData._TypeID, _MountablePetData._Age, _MountablePetData._Prefab, _MountablePetData._Gender, addToActivePets: false);
        pet.Name = _MountablePetData._Name;
        string companion = mPillionNPCName ?? _MountablePetData._MountPillionNPC;
        SceneObject? place = companion.Length == 0 ? null : Finder.ByName(companion);
        SanctuaryManager.CreatePet(pet, (place == null ? transform : place.Transform).Position, Quaternion.Identity, gameObject, "Player");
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

    /// <summary>The pet for the ride has come.</summary>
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
            // The corner is the other one's now.
            mAvatarPet.pUiPetMeter = null;
            // One that sleeps stays in its bed all the while.
            if (!IsAsleep(mAvatarPet))
            {
                if (mAvatarPet.pIsMounted)
                {
                    mAvatarPet.OnFlyDismountImmediate(AvAvatar.pObject, true);
                }
                LetWait(mAvatarPet);
            }
        }
        ShowNPCPet(false);
        (mMountablePet, mIsLent) = (pet, true);
        pet.mNPC = true;
        pet.SetAvatar(AvAvatar.mTransform, true, true);
        LetWait(pet);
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

    /// <summary>There is no pet to ride; the player may try again.</summary>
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

    /// <summary>Shows or hides the pet in the corner: one that sleeps isn't seen there.</summary>
    private static void ShowMeter(SanctuaryManager sanctuary, bool show)
    {
        if (sanctuary.pPetMeter != null)
        {
            sanctuary.pPetMeter.pVisible = show && AvAvatar.pLevelState != AvatarLevelState.FLIGHTSCHOOL;
        }
    }

    private static void LetWait(SanctuaryPet pet)
    {
        pet.SetFollowAvatar(false);
        if (pet.AIActor != null)
        {
            pet.AIActor.SetState(AISanctuaryPetFSM.MOUNTED);
        }
    }

    /// <summary>The model for the gender, or else the other one.</summary>
    private string? FindModel()
    {
        PetAgeData? age = SanctuaryData.FindSanctuaryPetTypeInfo(_MountablePetData._TypeID)?._AgeData.ElementAtOrDefault(RaisedPetData.GetAgeIndex(_MountablePetData._Age));
        return age?._PetResList switch
        {
            [var only] => only._Prefab,
            [var first, var second, ..] => (first._Gender == _MountablePetData._Gender ? first : second)._Prefab,
            _ => null,
        };
    }

    /// <summary>Ends the ride, and gives the player back what was there before.</summary>
    private void Reset()
    {
        ResourceManager.LoadLevelStarted -= OnLoadLevelStarted;
        if (!mIsLent)
        {
            return;
        }
        mIsLent = false;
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
        GiveBack(mAvatarPet);
        mAvatarPet = null;
    }

    private static void GiveBack(SanctuaryPet? own)
    {
        SanctuaryManager.pCurPetInstance = own;
        SanctuaryManager.pCurPetData = own == null ? null : own.pData;
        SanctuaryManager? sanctuary = SanctuaryManager.pInstance;
        if (own != null)
        {
            if (!IsAsleep(own) && (sanctuary == null || sanctuary._FollowAvatar))
            {
                own.SetFollowAvatar(true);
            }
            if (sanctuary != null && sanctuary.pPetMeter != null)
            {
                SanctuaryManager.RefreshPetMeter();
                ShowMeter(sanctuary, !IsAsleep(own));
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

        /// <summary>The path of the model; empty for that of the kind.</summary>
        public string _Prefab = "";
        public RaisedPetStage _Age = RaisedPetStage.ADULT;

        /// <summary>The object at which the pet appears; empty for the creature itself.</summary>
        public string _MountPillionNPC = "";
    }
}
