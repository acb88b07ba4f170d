using Veltrix.Inputs;

namespace Veltrix.Pet;

// The pets in the scene, and which of them is the current one.
public partial class SanctuaryManager
{
    /// <summary>Angle between the pets of one player behind the avatar, in degrees.</summary>
    private const float ANGLE_BETWEEN_PETS = 30f;
    private const string BRAKE = "FerrunBrake", FLAP = "WingFlap", MOUNT = "FerrunMount", JUMP = "Jump";

    private bool mDisablePetSwitch;

    /// <summary>Called when another pet has become the current one.</summary>
    public Action<SanctuaryPet>? OnPetChanged { get; set; }

    /// <summary>Whether the current pet can't be replaced by another one.</summary>
    public bool pDisablePetSwitch
    {
        get => mDisablePetSwitch || (pCurPetInstance != null && pCurPetInstance.pIsFlying);
        set => mDisablePetSwitch = value;
    }

    /// <summary>Loads a pet's model. The message object receives "OnPetReady" with the pet, or "OnPetFailed" with its record.</summary>
    public static SanctuaryPetItemData CreatePet(RaisedPetData pdata, Vector3 pos, Quaternion rot, SceneObject? msgObj, string animSet) =>
        CreatePet(UserInfo.pInstance?.UserID ?? "", pdata, pos, rot, msgObj, animSet);

    /// <summary>Loads the model of another player's pet; the message object receives the same messages.</summary>
    public static SanctuaryPetItemData CreatePet(string userID, RaisedPetData pdata, Vector3 pos, Quaternion rot, SceneObject? msgObj, string animSet)
    {
        var loader = new SanctuaryPetItemData(userID, pdata, pos, rot, msgObj, animSet, pInstance != null && pInstance._PoolingEnabled);
        loader.LoadResource();
        return loader;
    }

    /// <summary>Temporarily replaces the current pet with another one. If too little memory is free, the other pet only appears in the next scene.</summary>
    public static void LoadTempPet(SanctuaryPet tempPet, bool cacheInstance)
    {
        if (!cacheInstance && !MobileUtilities.CanLoadInCurrentScene(UiType.NONE, UILoadOptions.AUTO))
        {
            mUnselectedPet = tempPet.pData;
            return;
        }
        pPrevPetInstance = pCurPetInstance;
        pCurPetInstance = tempPet;
        if (pInstance != null)
        {
            pInstance.InitPetMeter();
            tempPet.pUiPetMeter = pInstance.pPetMeter;
            tempPet.UpdateAllMeters();
        }
    }

    /// <summary>Makes the player's own pet the current one again after <see cref="LoadTempPet"/>.</summary>
    public static void ResetToActivePet()
    {
        if (mUnselectedPet is { } petData)
        {
            mUnselectedPet = null;
            petData.SaveDataReal();
            return;
        }
        if (pCurPetInstance != null)
        {
            pCurPetInstance.pData?.SaveDataReal(savePetMeterAlone: true);
        }
        if (pPrevPetInstance != null)
        {
            pCurPetInstance = pPrevPetInstance;
            pPrevPetInstance = null;
            RefreshPetMeter();
        }
    }

    /// <summary>Updates the pet display to show the current pet.</summary>
    public static void RefreshPetMeter()
    {
        if (pInstance == null)
        {
            return;
        }
        if (pInstance.pPetMeter == null)
        {
            pInstance.InitPetMeter();
            return;
        }
        pInstance.BindMeter(pInstance.pPetMeter);
        pInstance.pPetMeter.RefreshAll();
    }

    /// <summary>Sets a pet's age if necessary, and makes it the current pet.</summary>
    /// <param name="inTakePictureReceiver">Object that receives the pet's portrait.</param>
    public void CreateCurrentPet(RaisedPetData inData, int inAge, SceneObject? inTakePictureReceiver, bool inSave, RaisedPetSaveEventHandler? callback)
    {
        if (inAge != RaisedPetData.GetAgeIndex(inData.pStage))
        {
            SetAge(inData, inAge, inSave);
            if (inSave)
            {
                // With a list of items, even an empty one, the request is stored until there is a response. So growth isn't lost if
                // the game ends before.
                inData.SaveDataReal(callback, []);
            }
        }
        RemovePet();
        mSetFollowAvatar = false;
        mCurPetData = inData;
        mTakePictureReceiver = inTakePictureReceiver;
        CreatePet(inData, _PetOffScreenPosition, Quaternion.Identity, gameObject, FULL_ANIMATION_SET);
    }

    /// <summary>Lets the current pet move freely, or makes it rest at a position.</summary>
    public void EnableAllPets(bool enable, Transform? marker)
    {
        mDisablePetSwitch = !enable;
        SanctuaryPet? pet = pCurPetInstance;
        if (pet == null)
        {
            return;
        }
        if (!enable)
        {
            if ((pet.pIsMounted || pMountedState) && AvAvatar.pObject != null)
            {
                pet.OnFlyDismount(AvAvatar.pObject, true);
            }
            if (marker != null)
            {
                pet.TeleportTo(marker.Position, marker.Rotation, true);
            }
            if (pet.AIActor != null)
            {
                pet.AIActor.SetState(pet.IsSwimming() ? AISanctuaryPetFSM.IDLE : AISanctuaryPetFSM.REST);
            }
        }
        pet.mMountDisabled = !enable;
        _FollowAvatar = enable;
        pet.SetFollowAvatar(enable);
        pet.SetClickableActive(enable);
        if (AvAvatar.pSubState == AvatarSubState.FLYING)
        {
            VlxInput.pInstance.EnableInputType(BRAKE, InputType.ALL, enable);
            VlxInput.pInstance.EnableInputType(FLAP, InputType.ALL, enable);
        }
        else
        {
            VlxInput.pInstance.EnableInputType(MOUNT, InputType.ALL, enable && pet.IsMountAllowed());
        }
    }

    /// <summary>Called when a pet has been created, with its looks and animations.</summary>
    public void OnPetReady(SanctuaryPet pet)
    {
        bool isCurrent = pet.pData is not null && (pet.pData == mCurPetData || pet.pData == mUnselectedPet);
        if (isCurrent)
        {
            if (pCurPetInstance != null && pCurPetInstance != pet && pCurPetInstance.pData == pet.pData)
            {
                // The pet was requested twice.
                RemovePet();
            }
            pCurPetInstance = pet;
            mDisablePetSwitch = false;
            pet.PlayAnimLoop(pet._AnimNameIdle);
            mAllPetLoaded |= !_MultiPets;
            OnPetChanged?.Invoke(pet);
        }
        if (_MultiPets)
        {
            PetBase.pAvatarOffSetOffSetNow += ANGLE_BETWEEN_PETS;
        }
        FinalizePet(pet);
        pet.SetClickActivateObject(_PetClickActivateObject);
        if (isCurrent)
        {
            SetUpCurrentPet(pet);
        }
        else
        {
            pet.pMeterPaused = true;
        }
        if (mTakePictureReceiver != null)
        {
            SceneObject receiver = mTakePictureReceiver;
            mTakePictureReceiver = null;
            TakePicture(pet.gameObject, receiver, true);
        }
        if (_MultiPets)
        {
            mAllPetLoaded = Array.TrueForAll(GetPetsOfType(), static petData => !CanShow(petData) || petData.pObject != null);
            mIsReady |= mAllPetLoaded;
        }
        if (isCurrent)
        {
            SendReloadResult(hasPet: true);
        }
    }

    public void InitPetMeter()
    {
        if (pPetMeter != null)
        {
            pPetMeter.RefreshAll();
            return;
        }
        SceneObject? display = AvAvatar.pToolbar == null ? null : Finder.ByName(_PetMeterPrefab);
        pPetMeter = display == null ? null : display.Get<UiPetMeter>();
        if (pPetMeter != null)
        {
            BindMeter(pPetMeter);
            pPetMeter.pVisible = AvAvatar.pLevelState != AvatarLevelState.FLIGHTSCHOOL && mCurPetData is not { pIsSleeping: true };
        }
    }

    /// <summary>Adds points to the current pet. A higher rank fills its happiness, and adds the energy by which the maximum has risen.</summary>
    public void AddXP(int inAmount)
    {
        if (mCurPetData is not { } pet)
        {
            return;
        }
        float energy = SanctuaryData.GetMaxMeter(SanctuaryPetMeterType.ENERGY, pet);
        int rank = PetRankData.GetUserAchievementInfo(pet)?.RankID ?? 1;
        PetRankData.AddPoints(pet, inAmount);
        if (pPetMeter != null)
        {
            pPetMeter.SetLevelandRankProgress();
        }
        if (pCurPetInstance == null || PetRankData.GetUserAchievementInfo(pet)?.RankID is not { } newRank)
        {
            return;
        }
        pet.pRank = newRank;
        if (newRank != rank)
        {
            pCurPetInstance.SetMeter(SanctuaryPetMeterType.HAPPINESS, SanctuaryData.GetMaxMeter(SanctuaryPetMeterType.HAPPINESS, pet), false);
            pCurPetInstance.UpdateMeter(SanctuaryPetMeterType.ENERGY, SanctuaryData.GetMaxMeter(SanctuaryPetMeterType.ENERGY, pet) - energy);
        }
    }

    /// <summary>Returns the pet's skinned renderer, or any other renderer if it has none.</summary>
    public SurfaceRenderer? FindRenderer(SanctuaryPet pet)
    {
        SurfaceRenderer? skin = pet.GetBelow<SkinRenderer>();
        return skin == null ? pet.GetBelow<SurfaceRenderer>() : skin;
    }

    /// <summary>Applies the scene's settings to the current pet, and connects it to the pet display.</summary>
    private void SetUpCurrentPet(SanctuaryPet pet)
    {
        pet._PetSwimIdleFx = _PetSwimIdleFx;
        pet.RegisterAvatarDamage();
        pet._UseMeterAutoSaving = _UseMeterAutoSaving;
        pet._MeterAutoSaveFrequency = _MeterAutoSaveFrequency;
        if (_MeterPaused)
        {
            pPetMeter = null;
            pet.pUiPetMeter = null;
        }
        else
        {
            InitPetMeter();
            pet.pUiPetMeter = pPetMeter;
        }
        pet.pMeterPaused = _MeterPaused || pet.pData!.pIsSleeping;
        pet.UpdateAllMeters();
        mToolbarInformed = false;
    }

    private void BindMeter(UiPetMeter display)
    {
        display.SetPetName(mCurPetData?.Name ?? "");
        display.SetLevelandRankProgress();
        if (pCurPetInstance != null)
        {
            pCurPetInstance.pUiPetMeter = display;
            pCurPetInstance.UpdateAllMeters();
        }
    }

    private void FinalizeAllPet()
    {
        mPetNeedFinalize = false;
        if (!_MultiPets)
        {
            FinalizePet(pCurPetInstance);
            return;
        }
        foreach (RaisedPetData pet in GetPetsOfType())
        {
            FinalizePet(pet.pObject == null ? null : pet.pObject.Get<SanctuaryPet>());
        }
    }

    /// <summary>Puts a pet at its start position, or into its bed if it sleeps.</summary>
    private void FinalizePet(SanctuaryPet? pet)
    {
        if (pet == null)
        {
            return;
        }
        if (pet.pData is { pIsSleeping: true, pStage: not RaisedPetStage.HATCHING })
        {
            if (_FollowAvatar)
            {
                pet.SetAvatar(AvAvatar.mTransform, true, true);
                pet.SetFollowAvatar(true);
            }
            SendPetToBed(pet);
        }
        else if (_PetStartMarker != null)
        {
            pet.SetPosition(_PetStartMarker.Position);
            pet.transform.Rotation = _PetStartMarker.Rotation;
        }
    }
}
