using System.Linq;
using Veltrix.Sounds;

namespace Veltrix.Pet;

/// <summary>Brings the player's pet into a scene: the kinds, the player, the pet's record, its points, its model.</summary>
public partial class SanctuaryManager
{
    private const string ANIMATIONS = "Player", ALL_ANIMATIONS = "Full";
    private const string VOICES = "VO_Pool";

    private static bool mAchievementInfoReady;
    private static bool mLowStatWarningShown;

    /// <summary>It is shown in place of the chosen one.</summary>
    private static RaisedPetData? mUnselectedPet;

    private bool mLoadData;
    private bool mIsLoadingRules;
    private bool mSanctuaryDataReady;
    private bool mArePointsAskedFor;
    private bool mCreateInstance;
    private bool mAllPetLoaded;
    private bool mPetNeedFinalize;
    private bool mSetFollowAvatar;
    private bool mToolbarInformed = true;

    /// <summary>The bundle of the rules, which stays as long as the manager.</summary>
    private string mRulesBundle = "";

    /// <summary>Waits for the end of a reload.</summary>
    private SceneObject? mReloadPetMsgObj;

    /// <summary>The pet has been led to the figure in this scene.</summary>
    public bool pSetFollowAvatar
    {
        get => mSetFollowAvatar;
        set => mSetFollowAvatar = value;
    }

    /// <summary>The pet's model has yet to be made.</summary>
    public bool pCreateInstance
    {
        get => mCreateInstance;
        set => mCreateInstance = value;
    }

    /// <summary>Loads the present pet anew, and tells "OnPetReloaded" with whether there is one.</summary>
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

    /// <summary>Which motions a pet gets here.</summary>
    public string PetAnimOverride(string inLevel) =>
        Array.Exists(_FullAnimLevels, level => ResourceManager.pCurrentLevel.Contains(level, StringComparison.Ordinal)) ? ALL_ANIMATIONS : inLevel;

    /// <summary>A pet's model could not be made.</summary>
    public void OnPetFailed(RaisedPetData pet)
    {
        mPetNeedFinalize = false;
        mIsReady = true;
        if (pet == mCurPetData)
        {
            AnswerReload(hasPet: false);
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
        // What it stands below goes with the scene.
        transform.SetParent(null);
        Runtime.Current.Scenes.Keep(gameObject);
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
            AttendToPet();
        }
        else if (IsActivePetDataReady() && UserRankData.pIsReady && mAchievementInfoReady)
        {
            mCreateInstance = false;
            CreatePets();
        }
        else if (!mIsReady && (UserInfo.pHasFailed || UserRankData.pHasFailed))
        {
            VlxDebug.LogError("What pets need of the player could not be loaded: the scene opens without them.");
            BeReadyWithoutPet();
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
            ForgetPet();
        }
    }

    /// <summary>Works for a new scene from now on, as its own manager says.</summary>
    private void EnterScene(SanctuaryManager other)
    {
        bool hadPet = pCurPetInstance != null;
        RemovePet();
        if (hadPet)
        {
            AvAvatar.pSubState = AvatarSubState.NORMAL;
        }
        if (!other._CreateInstance && AvAvatar.pObject != null && AvAvatar.pObject.TryGet(out AvatarController? controller))
        {
            controller.SoftReset();
        }
        ResetData();
        TakeOver(other);
        mAllPetLoaded = false;
        mCreateInstance = _CreateInstance;
        mArePointsAskedFor &= UserRankData.pIsReady;
        LoadRules();
    }

    private void ResetData()
    {
        pCurPetInstance = null;
        if (!IsActivePetDataReady())
        {
            // None was chosen yet, or the last one of its kind has gone.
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

    /// <summary>The rider gets off before the pet goes with its scene.</summary>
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

    /// <summary>Takes the present pet out of the scene, from under its rider.</summary>
    internal static void RemovePet()
    {
        Dismount();
        if (pCurPetInstance != null)
        {
            if (pCurPetInstance.AIActor != null)
            {
                // What its mind was at ends while all is still there.
                pCurPetInstance.AIActor.SetState(AISanctuaryPetFSM.CUSTOM);
            }
            Destroy(pCurPetInstance.gameObject);
        }
        pCurPetInstance = null;
    }

    /// <summary>Loads the kinds of pets and their rules. If that fails, the scene opens without a pet, and the next one tries again.</summary>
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
            VlxDebug.LogError("The rules for pets could not be loaded: the scene has none. " + inURL);
            BeReadyWithoutPet();
            return;
        }
        mRulesBundle = ResourceManager.BundleOf(inURL);
        ResourceManager.SetDontDestroy(mRulesBundle, true);
        mSanctuaryDataReady = true;
        Instantiate(template);
    }

    /// <summary>Nobody else asks for the points of the player and of the pets.</summary>
    private void LoadPoints()
    {
        if (!mArePointsAskedFor && UserInfo.pIsReady)
        {
            mArePointsAskedFor = true;
            UserRankData.Init();
            PetRankData.InitAchievementInfo(static () => { });
        }
    }

    /// <summary>The answer is whether the record is only now asked for.</summary>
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
            BeReadyWithoutPet();
        }
        mAchievementInfoReady = false;
        PetRankData.LoadUserAchievementInfo(mCurPetData, static (_, _) => mAchievementInfoReady = true, false, null);
    }

    private void BeReadyWithoutPet()
    {
        mIsReady = true;
        mPetNeedFinalize = false;
        AnswerReload(hasPet: false);
    }

    private void AnswerReload(bool hasPet)
    {
        SceneObject? waiting = mReloadPetMsgObj;
        mReloadPetMsgObj = null;
        if (waiting != null)
        {
            waiting.Send("OnPetReloaded", hasPet);
        }
    }

    private void CreatePets()
    {
        mAllPetLoaded = false;
        mCurPetData = mUnselectedPet ?? mCurPetData;
        if (mCurPetData is null)
        {
            BeReadyWithoutPet();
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
            BeReadyWithoutPet();
            return;
        }
        mPetNeedFinalize = true;
        foreach (RaisedPetData pet in shown)
        {
            pet.pRank = PetRankData.GetUserRank(pet).RankID;
            CreatePet(pet, _PetOffScreenPosition, Quaternion.Identity, gameObject, PetAnimOverride(ANIMATIONS));
        }
    }

    /// <summary>A pet of a kind that isn't known here is kept, but not seen.</summary>
    private static bool CanShow(RaisedPetData pet) => IsPetInstanceAllowed(pet) && SanctuaryData.FindSanctuaryPetTypeInfo(pet.PetTypeID) is not null;

    private static RaisedPetData[] GetPetsOfType() => RaisedPetData.pActivePets.GetValueOrDefault(pCurrentPetType) ?? [];

    /// <summary>What is due in each frame once the pets have been asked for.</summary>
    private void AttendToPet()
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
                // It has grown, and is made anew.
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
                    // The bar, and the display with it, was hidden until the scene had opened.
                    InitPetMeter();
                }
                AvAvatar.pToolbar.Send("OnPetReady", pCurPetInstance);
            }
            WarnOnce(pCurPetInstance);
        }
        Lead(pCurPetInstance);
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

    private void WarnOnce(SanctuaryPet pet)
    {
        if (mLowStatWarningShown || ResourceManager.pLevelLoadingScreen)
        {
            return;
        }
        mLowStatWarningShown = true;
        Say(Character_Mood.tired, _LowEnergyVO);
        Say(Character_Mood.angry, _LowHappinessVO);

        void Say(Character_Mood mood, AudioClip? words)
        {
            if (words != null && pet.HasMood(mood))
            {
                SoundChannel.Play(words, VOICES, 0, inForce: true);
            }
        }
    }

    /// <summary>Lets the pet follow the figure, once in a scene.</summary>
    private void Lead(SanctuaryPet pet)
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
