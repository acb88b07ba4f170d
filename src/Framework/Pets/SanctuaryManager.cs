using System.Linq;
using Veltrix.Sounds;

namespace Veltrix.Pet;

/// <summary>Brings the player's pet into a scene. For this it loads the pet types, the player's data, the pet's record, its points and its model.</summary>
public partial class SanctuaryManager
{
    private const string PLAYER_ANIMATION_SET = "Player", FULL_ANIMATION_SET = "Full";
    private const string VOICE_POOL = "VO_Pool";

    private static bool mAchievementInfoReady;
    private static bool mLowStatWarningShown;

    /// <summary>The pet that is shown instead of the selected one, because <see cref="LoadTempPet"/> could not show it in the last scene.</summary>
    private static RaisedPetData? mUnselectedPet;

    /// <summary>Whether the record of the current pet still has to be loaded.</summary>
    private bool mLoadData;
    private bool mIsLoadingRules;
    private bool mSanctuaryDataReady;
    private bool mArePointsRequested;
    private bool mCreateInstance;
    private bool mAllPetLoaded;
    // Whether the new pets still have to be put at their start position or into their bed.
    private bool mPetNeedFinalize;
    private bool mSetFollowAvatar;
    // Whether the toolbar has received a message about the current pet.
    private bool mToolbarInformed = true;

    /// <summary>The bundle with the rules, which stays loaded as long as the manager exists.</summary>
    private string mRulesBundle = "";

    /// <summary>Object that is notified when the pet has been reloaded.</summary>
    private SceneObject? mReloadPetMsgObj;

    /// <summary>Whether the pet has already been made to follow the avatar in this scene.</summary>
    public bool pSetFollowAvatar
    {
        get => mSetFollowAvatar;
        set => mSetFollowAvatar = value;
    }

    /// <summary>Whether the pet's model still has to be created.</summary>
    public bool pCreateInstance
    {
        get => mCreateInstance;
        set => mCreateInstance = value;
    }

    /// <summary>Loads the current pet again, and sends "OnPetReloaded" with whether there is one.</summary>
    public void ReloadPet(bool resetFollowFlag, SceneObject? msgObj)
    {
        RemovePet();
        if (_MultiPets)
        {
            RaisedPetData.GetActiveFerruns().ForEach(static pet => Destroy(pet.pObject));
        }
        mSetFollowAvatar &= !resetFollowFlag;
        ResetData();
        UserInfo.Init();
        mLoadData = true;
        LoadRules();
        pLevelName = ResourceManager.pCurrentLevel;
        mCreateInstance = true;
        mReloadPetMsgObj = msgObj;
    }

    /// <summary>Returns the name of the animation set for pets in this scene.</summary>
    /// <param name="inLevel">The set for scenes that don't need all animations.</param>
    public string PetAnimOverride(string inLevel) =>
        Array.Exists(_FullAnimLevels, level => ResourceManager.pCurrentLevel.Contains(level, StringComparison.Ordinal)) ? FULL_ANIMATION_SET : inLevel;

    /// <summary>Called when a pet's model could not be created.</summary>
    public void OnPetFailed(RaisedPetData pet)
    {
        mPetNeedFinalize = false;
        mIsReady = true;
        if (pet == mCurPetData)
        {
            SendReloadResult(hasPet: false);
        }
    }

    protected override void OnCreated()
    {
        pLevelName = ResourceManager.pCurrentLevel;
        if (pInstance == null)
        {
            pInstance = this;
        }
    }

    protected override void OnStarted()
    {
        pCheckPetAge |= _CanCheckPetAge;
        pLevelReady = false;
        if (pInstance != this)
        {
            pInstance!.EnterScene(this);
            Destroy(gameObject);
            return;
        }
        // Its parent is destroyed with the scene.
        transform.SetParent(null);
        Runtime.Current.Scenes.KeepOnSceneChange(gameObject);
        ResourceManager.LoadLevelStarted += OnLoadLevelStarted;
        UserInfo.Init();
        mLoadData = true;
        mCreateInstance = _CreateInstance;
        LoadRules();
    }

    protected override void OnFrame()
    {
        if (pInstance != this)
        {
            VlxDebug.LogError("Update called from bad instance");
            return;
        }
        if (!mSanctuaryDataReady)
        {
            return;
        }
        RaisedPetData.FlushSaveCache(pCurrentPetType);
        if (pLevelName != ResourceManager.pCurrentLevel)
        {
            return;
        }
        LoadPoints();
        if (mLoadData && LoadRecord())
        {
            return;
        }
        if (!mCreateInstance)
        {
            UpdatePet();
        }
        else if (IsActivePetDataReady() && UserRankData.pIsReady && mAchievementInfoReady)
        {
            mCreateInstance = false;
            CreatePets();
        }
        else if (!mIsReady && (UserInfo.pHasFailed || UserRankData.pHasFailed))
        {
            VlxDebug.LogError("The user info or the ranks could not be loaded: the scene opens without pets.");
            FinishWithoutPet();
        }
    }

    protected override void OnDestroyed()
    {
        ResourceManager.LoadLevelStarted -= OnLoadLevelStarted;
        if (mRulesBundle.Length > 0)
        {
            ResourceManager.SetDontDestroy(mRulesBundle, false);
        }
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
            ClearPetData();
        }
    }

    /// <summary>Prepares the manager for a new scene, with the settings of that scene's own manager.</summary>
    private void EnterScene(SanctuaryManager sceneManager)
    {
        bool hadPet = pCurPetInstance != null;
        RemovePet();
        if (hadPet)
        {
            AvAvatar.pSubState = AvatarSubState.NORMAL;
        }
        if (!sceneManager._CreateInstance && AvAvatar.pObject != null && AvAvatar.pObject.TryGet(out AvatarController? controller))
        {
            controller.SoftReset();
        }
        ResetData();
        CopySettings(sceneManager);
        mAllPetLoaded = false;
        mCreateInstance = _CreateInstance;
        // Points that could not be loaded are requested again.
        mArePointsRequested &= UserRankData.pIsReady;
        LoadRules();
    }

    private void ResetData()
    {
        pCurPetInstance = null;
        if (!IsActivePetDataReady())
        {
            // No pet was selected yet, or the last one of its type is gone.
            pCurrentPetType = NO_TYPE;
            mLoadData = true;
        }
        else if (mCurPetData is not null && !_ForceLoadPetData && pCurrentPetType == mCurPetData.PetTypeID)
        {
            mCurPetData = RaisedPetData.GetCurrentInstance(pCurrentPetType);
        }
        else
        {
            mLoadData = true;
        }
    }

    /// <summary>Makes the rider dismount before the pet is destroyed with its scene.</summary>
    private void OnLoadLevelStarted(string levelName)
    {
        Dismount();
        if (pCurPetInstance != null)
        {
            pCurPetInstance.SaveMeters();
        }
    }

    private static void Dismount()
    {
        if (pCurPetInstance != null && pCurPetInstance.pIsMounted && AvAvatar.pObject != null)
        {
            pCurPetInstance.OnFlyDismountImmediate(AvAvatar.pObject, false);
            AvAvatar.pSubState = AvatarSubState.NORMAL;
        }
    }

    /// <summary>Makes the rider dismount, and removes the current pet from the scene.</summary>
    internal static void RemovePet()
    {
        Dismount();
        if (pCurPetInstance != null)
        {
            if (pCurPetInstance.AIActor != null)
            {
                // Ends the AI's current behaviour while all objects that it uses still exist.
                pCurPetInstance.AIActor.SetState(AISanctuaryPetFSM.CUSTOM);
            }
            Destroy(pCurPetInstance.gameObject);
        }
        pCurPetInstance = null;
    }

    /// <summary>Loads the pet types and their rules. If that fails, the scene opens without a pet, and the next scene tries again.</summary>
    private void LoadRules()
    {
        if (SanctuaryData.pInstance != null || _SanctuaryDataURL.Length == 0)
        {
            mSanctuaryDataReady = true;
        }
        else if (!mIsLoadingRules)
        {
            mIsLoadingRules = true;
            mSanctuaryDataReady = false;
            ResourceManager.LoadAssetFromBundle(_SanctuaryDataURL, OnRulesLoaded, typeof(SceneObject));
        }
    }

    private void OnRulesLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || this == null)
        {
            return;
        }
        mIsLoadingRules = false;
        if (inObject is not SceneObject template)
        {
            VlxDebug.LogError("The pet types could not be loaded: the scene opens without pets. " + inURL);
            FinishWithoutPet();
            return;
        }
        mRulesBundle = ResourceManager.BundleOf(inURL);
        ResourceManager.SetDontDestroy(mRulesBundle, true);
        mSanctuaryDataReady = true;
        Instantiate(template);
    }

    /// <summary>Loads the points of the player and of the pets, which no other code loads.</summary>
    private void LoadPoints()
    {
        if (!mArePointsRequested && UserInfo.pIsReady)
        {
            mArePointsRequested = true;
            UserRankData.Init();
            PetRankData.InitAchievementInfo(static () => { });
        }
    }

    /// <summary>Loads the record of the selected pet; returns whether a request for it has just been sent.</summary>
    private bool LoadRecord()
    {
        pPendingMMOPetCheck = false;
        if (pCurrentPetType < 0)
        {
            if (UserInfo.pIsReady)
            {
                mLoadData = false;
                RaisedPetData.GetSelectedRaisedPet(true, RaisedPetGetCallback, null);
                return true;
            }
        }
        else if (IsActivePetDataReady())
        {
            mLoadData = false;
            RaisedPetGetCallback(pCurrentPetType, RaisedPetData.pActivePets[pCurrentPetType], null);
        }
        return false;
    }

    private void RaisedPetGetCallback(int ptype, RaisedPetData[]? pdata, object? inUserData)
    {
        if (this == null || pInstance != this)
        {
            return;
        }
        pCurrentPetType = ptype;
        Array.ForEach(pdata ?? [], static pet => pet.DumpData());
        mCurPetData = RaisedPetData.GetCurrentInstance(ptype);
        if (mCurPetData is null)
        {
            FinishWithoutPet();
        }
        mAchievementInfoReady = false;
        PetRankData.LoadUserAchievementInfo(mCurPetData, static (_, _) => mAchievementInfoReady = true, false, null);
    }

    private void FinishWithoutPet()
    {
        mIsReady = true;
        mPetNeedFinalize = false;
        SendReloadResult(hasPet: false);
    }

    private void SendReloadResult(bool hasPet)
    {
        SceneObject? receiver = mReloadPetMsgObj;
        mReloadPetMsgObj = null;
        if (receiver != null)
        {
            receiver.Send("OnPetReloaded", hasPet);
        }
    }

    private void CreatePets()
    {
        mAllPetLoaded = false;
        mCurPetData = mUnselectedPet ?? mCurPetData;
        if (mCurPetData is null)
        {
            FinishWithoutPet();
            return;
        }
        SceneObject? marker = pPetStartMarkerName.Length == 0 ? null : Finder.ByName(pPetStartMarkerName);
        if (marker != null)
        {
            _PetStartMarker = marker.Transform;
        }
        RaisedPetData[] shown = [.. (_MultiPets ? GetPetsOfType() : [mCurPetData]).Where(CanShow)];
        if (shown.Length == 0)
        {
            VlxDebug.Log("Pet cannot be instanced here");
            FinishWithoutPet();
            return;
        }
        mPetNeedFinalize = true;
        foreach (RaisedPetData pet in shown)
        {
            pet.pRank = PetRankData.GetUserRank(pet).RankID;
            CreatePet(pet, _PetOffScreenPosition, Quaternion.Identity, gameObject, PetAnimOverride(PLAYER_ANIMATION_SET));
        }
    }

    /// <summary>Whether a pet can appear. Pets of an unknown type are kept, but not shown.</summary>
    private static bool CanShow(RaisedPetData pet) => IsPetInstanceAllowed(pet) && SanctuaryData.FindSanctuaryPetTypeInfo(pet.PetTypeID) is not null;

    private static RaisedPetData[] GetPetsOfType() => RaisedPetData.pActivePets.GetValueOrDefault(pCurrentPetType) ?? [];

    /// <summary>Called every frame once the pets have been requested.</summary>
    private void UpdatePet()
    {
        mIsReady = true;
        if (pLevelReady && mPetNeedFinalize && mAllPetLoaded)
        {
            FinalizeAllPet();
        }
        if (pCurPetInstance == null)
        {
            return;
        }
        if (pCheckPetAge && _CanCheckPetAge && mAllPetLoaded && pLevelReady)
        {
            CheckAge(pCurPetInstance);
            if (pCurPetInstance == null)
            {
                // The pet has grown, and is being created again.
                return;
            }
        }
        if (AvAvatar.pToolbar != null && AvAvatar.pToolbar.ActiveInHierarchy)
        {
            if (!mToolbarInformed)
            {
                mToolbarInformed = true;
                if (pPetMeter == null && !_MeterPaused)
                {
                    // The toolbar, which contains the pet display, was hidden until the scene had opened.
                    InitPetMeter();
                }
                AvAvatar.pToolbar.Send("OnPetReady", pCurPetInstance);
            }
            WarnAboutLowMeters(pCurPetInstance);
        }
        StartFollowing(pCurPetInstance);
    }

    private void CheckAge(SanctuaryPet pet)
    {
        pCheckPetAge = false;
        if (!pet.CheckForSkillCompleted() && !pCheatGrowth)
        {
            return;
        }
        pCheatGrowth = false;
        if (mCurPetData?.pStage != RaisedPetStage.EGGINHAND)
        {
            DoGrowPrompt(pet);
        }
    }

    private void WarnAboutLowMeters(SanctuaryPet pet)
    {
        if (mLowStatWarningShown || ResourceManager.pLevelLoadingScreen)
        {
            return;
        }
        mLowStatWarningShown = true;
        PlayWarning(Character_Mood.tired, _LowEnergyVO);
        PlayWarning(Character_Mood.angry, _LowHappinessVO);

        void PlayWarning(Character_Mood mood, AudioClip? voice)
        {
            if (voice != null && pet.HasMood(mood))
            {
                SoundChannel.Play(voice, VOICE_POOL, 0, inForce: true);
            }
        }
    }

    /// <summary>Makes the pet follow the avatar, once per scene.</summary>
    private void StartFollowing(SanctuaryPet pet)
    {
        if (mSetFollowAvatar || AvAvatar.pObject == null || !AvAvatar.pObject.ActiveInHierarchy || ResourceManager.pLevelLoadingScreen
            || AvAvatar.pSubState == AvatarSubState.UWSWIMMING)
        {
            return;
        }
        mSetFollowAvatar = true;
        if (_FollowAvatar && pet.pData is not { pIsSleeping: true })
        {
            pet.SetAvatar(AvAvatar.mTransform, true, true);
            pet.SetFollowAvatar(true);
            if (_PetStartMarker == null)
            {
                pet.MoveToAvatar(postponed: true);
            }
        }
    }
}
