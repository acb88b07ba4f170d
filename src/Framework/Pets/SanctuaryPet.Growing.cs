using Veltrix.Achievement;

namespace Veltrix.Pet;

// What actions bring it, how it grows, and how it sleeps.
public partial class SanctuaryPet
{
    private static readonly string[] mFoodKeys = ["Energy", "Happiness"];

    /// <summary>What each action does to the meters; empty for what its kind has.</summary>
    public PetMeterActionData[] _ActionMeterData = [];

    /// <summary>The effect over its head while it sleeps.</summary>
    public ParticleEmitter? _SleepingParticleSystem;

    /// <summary>What it eats or has eaten, until that has counted.</summary>
    private ItemData? mFoodItemData;

    /// <summary>A skill can rise more than once a day.</summary>
    public static bool pSkillNoDateCheck { get; set; } = true;

    /// <summary>The place of its age in its kind's table.</summary>
    public int pAge { get; set; }

    public PetAgeData? pCurAgeData { get; private set; }

    /// <summary>How fast it runs at its age.</summary>
    public float pRunSpeed { get; set; }

    /// <summary>How far it is on the way to its next age.</summary>
    public float pSkillLevel { get; private set; }

    /// <summary>Lets an action count.</summary>
    /// <param name="actionID">What it has done.</param>
    /// <param name="percentage">The share of what the action does to the meters; 1 for all.</param>
    /// <param name="doUpdateSkill">Whether it has learnt from it.</param>
    /// <param name="doSave">Whether the pet is saved.</param>
    public void UpdateActionMeters(PetActions actionID, float percentage, bool doUpdateSkill, bool doSave)
    {
        if (pData is not { } data)
        {
            return;
        }
        bool hasLearnt = doUpdateSkill && RaiseSkill(data, GetSkillName(actionID));
        bool hasChanged = UseFood() || ApplyAction(data, actionID, percentage);
        if (data.IsSelected)
        {
            foreach (PetActionAchievement entry in SanctuaryData.pInstance == null ? [] : SanctuaryData.pInstance._PetActionAchievement)
            {
                if (entry._Action == actionID && !(entry._PetMeterCap && IsMeterFull(entry._MeterType)))
                {
                    Award(entry._AchievementID);
                }
            }
        }
        if (_MessageObject != null)
        {
            _MessageObject.Send("OnUpdateActionMeters", actionID);
        }
        if (doSave && (hasChanged || hasLearnt))
        {
            data.SaveData();
        }
    }

    /// <summary>It has picked something up.</summary>
    public void ItemCollected()
    {
        if (SanctuaryManager.pInstance != null && SanctuaryManager.pInstance._PetCollectItemAchievementID > 0)
        {
            Award(SanctuaryManager.pInstance._PetCollectItemAchievementID);
        }
    }

    /// <summary>Whether the meters are full enough for what an action takes of them.</summary>
    public bool IsActionAllowed(PetActions action) =>
        !Array.Exists(_ActionMeterData, entry => entry._ID == action && entry._Delta < 0f && GetMeterValue(entry._MeterType) < -entry._Delta);

    /// <summary>Under which name it learns from an action; empty for nothing.</summary>
    public static string GetSkillName(PetActions action) => action switch
    {
        PetActions.CHEWTOY or PetActions.FETCHBALL or PetActions.BRUSH or PetActions.TOW or PetActions.FOLLOWLASER or PetActions.TIDEPOP => "PLAY",
        PetActions.BATH => "BATHE",
        PetActions.SLEEP or PetActions.EAT or PetActions.SHOOTFIRE or PetActions.FLIGHTSCHOOL or PetActions.TARGETPRACTICE
            or PetActions.RACING or PetActions.LAB or PetActions.RINGRUSH => action.ToString(),
        _ => "",
    };

    public float GetSkillLevel(PetSkills skill) => pData?.GetSkillLevel(skill.ToString()) ?? 0f;

    /// <summary>Whether it can grow. What it still lacks never counts as done.</summary>
    public bool CheckForSkillCompleted()
    {
        if (pCurAgeData is not { } age || pData is null or { pStage: RaisedPetStage.ADULT })
        {
            return false;
        }
        float needed = age._MinTotalSkillLevelToNextAge;
        (float reached, float lacking, float begun) = (0f, 0f, 0f);
        foreach (PetSkillRequirements requirement in age._SkillsRequired)
        {
            float level = GetSkillLevel(requirement._Skill);
            if (level >= requirement._Level)
            {
                reached += level;
            }
            else
            {
                lacking += requirement._Level;
                begun += level;
            }
        }
        pSkillLevel = lacking > 0f && reached >= needed - lacking ? begun + (needed - lacking) : reached;
        return lacking == 0f && reached >= needed;
    }

    /// <summary>Forgets what it has learnt for its next age.</summary>
    public void ResetSkills()
    {
        foreach (PetSkillRequirements requirement in pCurAgeData?._SkillsRequired ?? [])
        {
            VlxDebug.Log("Age Change Skill reset " + requirement._Skill, LOG_MASK);
            pData?.UpdateSkillData(requirement._Skill.ToString(), 0f, save: false);
        }
    }

    /// <summary>Gives it another age; false for one that its kind doesn't have. For another stage it is made anew.</summary>
    public virtual bool SetAge(int age, bool save, bool resetSkills, SceneObject? inPictureDoneReceiver)
    {
        if (pData is not { } data || !HasAge(age))
        {
            return false;
        }
        SanctuaryManager? sanctuary = SanctuaryManager.pInstance;
        RaisedPetStage stage = RaisedPetData.GetGrowthStage(age);
        if (stage != data.pStage && sanctuary != null)
        {
            (pAge, pCurAgeData) = (age, pTypeInfo!._AgeData[age]);
            sanctuary.CreateCurrentPet(data, age, inPictureDoneReceiver, save, null);
            return true;
        }
        BecomeAge(age);
        if (resetSkills)
        {
            ResetSkills();
        }
        data.SetState(stage, save);
        if (save && sanctuary != null)
        {
            sanctuary.TakePicture(gameObject, null, true);
        }
        return true;
    }

    /// <summary>Grows to the next age that its kind has; who is still a baby leaves out the next one.</summary>
    public bool GrowToNextAge()
    {
        if (pData is not { } data || pTypeInfo is not { } type || pAge >= type._AgeData.Length - 1)
        {
            VlxDebug.LogError("Pet growing :: Already reached max age");
            return false;
        }
        int next = RaisedPetData.GetAgeIndex(data.pStage) + (data.pStage == RaisedPetStage.BABY ? 2 : 1);
        VlxDebug.Log("Pet growing to " + next, LOG_MASK);
        return SetAge(next, save: true, resetSkills: true, null);
    }

    /// <summary>What is said when it has grown.</summary>
    public string GetGrowthMsg(out AudioClip? voice)
    {
        voice = pCurAgeData?._GrowVO;
        return pCurAgeData?._GrowthText.GetLocalizedString() ?? "";
    }

    public void DoSleep() => pData?.SetSleepMode(true, true);

    public void DoWakeUp()
    {
        pData?.SetSleepMode(false, true);
        if (!IsGone(pUiPetMeter))
        {
            pUiPetMeter.SetVisibility(true);
        }
    }

    /// <summary>One of the questions before it goes to sleep.</summary>
    public string GetSleepMsg(out AudioClip? voice)
    {
        voice = null;
        if (pTypeInfo is not { _SleepText.Length: > 0 } type)
        {
            return "";
        }
        int lot = Runtime.Current.Random.Range(0, type._SleepText.Length);
        voice = lot < type._SleepMsgVO.Length ? type._SleepMsgVO[lot] : null;
        return type._SleepText[lot].GetLocalizedString();
    }

    public string GetWakeMsg(out AudioClip? voice)
    {
        voice = pTypeInfo?._WakeMsgVO;
        return pTypeInfo?._WakeupText.GetLocalizedString() ?? "";
    }

    /// <param name="active">Whether it sleeps.</param>
    /// <param name="defaultParticle">The template of the effect for a pet that has none.</param>
    public void SetSleepParticle(bool active, Transform? defaultParticle)
    {
        if (_SleepingParticleSystem == null && defaultParticle != null)
        {
            Transform? head = FindBoneTransform(GetHeadBoneName());
            SceneObject made = Instantiate(defaultParticle.Owner, head == null ? transform : head);
            (made.Transform.LocalPosition, made.Transform.Rotation) = (Vector3.Zero, Quaternion.Identity);
            _SleepingParticleSystem = made.GetBelow<ParticleEmitter>();
        }
        if (_SleepingParticleSystem == null)
        {
            return;
        }
        if (active)
        {
            _SleepingParticleSystem.Play();
        }
        else
        {
            _SleepingParticleSystem.Stop();
        }
    }

    private bool HasAge(int age) => pTypeInfo is { } type && age >= 0 && age < type._AgeData.Length;

    private void BecomeAge(int age)
    {
        PetAgeData data = pTypeInfo!._AgeData[age];
        (pAge, pCurAgeData, pRunSpeed) = (age, data, data._RunSpeed);
        Array.ForEach(data._BoneInfo, bone => SetBoneScale0(bone._BoneName, bone._Scale));
        (_WalkSpeed, _RunSpeed) = (data._WalkSpeed, data._RunSpeed);
        SizeClickCollider();
    }

    private void SizeClickCollider()
    {
        if (pClickCollider != null && pCurAgeData is { } age)
        {
            (pClickCollider.Radius, pClickCollider.Height, pClickCollider.Center) = (age._ClickRadius, age._ClickHeight, age._ClickCenter);
        }
    }

    /// <summary>The answer is whether the skill has risen, as it can once a day.</summary>
    private static bool RaiseSkill(RaisedPetData data, string key)
    {
        if (key.Length == 0)
        {
            return false;
        }
        if (data.GetSkillData(key) is { Value: not 0f } skill && !pSkillNoDateCheck && ServerTime.pCurrentTime.Date <= skill.UpdateDate.Date)
        {
            VlxDebug.Log($"{key} already updated today :{skill.UpdateDate.Date.ToString(Utilities.pEnglish)}", LOG_MASK);
            return false;
        }
        data.UpdateSkillData(key, data.GetSkillLevel(key) + 1f, save: false);
        return true;
    }

    /// <summary>Lets what it has eaten count; the answer is whether that was good for a meter.</summary>
    private bool UseFood()
    {
        if (mFoodItemData is not { } food)
        {
            return false;
        }
        mFoodItemData = null;
        bool counts = false;
        string kind = SanctuaryManager.pCurPetData is { } present ? SanctuaryData.FindSanctuaryPetTypeInfo(present.PetTypeID)?._Name ?? "" : "";
        foreach (string key in mFoodKeys)
        {
            if (GetMeterTypeByKey(key) is { } meter && (food.HasAttribute(kind + key) || food.HasAttribute(key)))
            {
                UpdateMeter(meter, food.GetAttribute(kind + key, food.GetAttribute(key, 0f)));
                counts = true;
            }
        }
        return counts;
    }

    private bool ApplyAction(RaisedPetData data, PetActions action, float share)
    {
        bool hasChanged = false;
        foreach (PetMeterActionData entry in _ActionMeterData)
        {
            if (entry._ID == action && (entry._Delta > 0f || !data.pFoodEffect.ContainsKey((int)entry._MeterType)))
            {
                UpdateMeter(entry._MeterType, entry._Delta * share);
                hasChanged = true;
            }
        }
        return hasChanged;
    }

    /// <summary>Counts what a pet has been given. It may have been made anew since, or another may be there.</summary>
    private static void CountPoints(AchievementReward reward)
    {
        if (reward is not { PointTypeID: UserRankType.PetRank, EntityID: { } pet, Amount: { } points })
        {
            return;
        }
        if (SanctuaryManager.pInstance != null && SanctuaryManager.pCurPetData?.EntityID == pet)
        {
            SanctuaryManager.pInstance.AddXP(points);
        }
        else
        {
            PetRankData.AddPoints(pet, points);
        }
    }

    private void Award(int achievement) => AchievementService.SetUserAchievementAndGetReward(achievement, SignIn.Own(AchievementEventHandler), null);

    private void AchievementEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError($"!!!{inType} failed!!!!");
        }
        else if (inEvent == ServiceEvent.COMPLETE && IsGone(inObject))
        {
            VlxDebug.LogError($"!!!{inType} did not return valid object!!!!");
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            Array.ForEach(inObject as AchievementReward[] ?? [], CountPoints);
        }
    }
}
