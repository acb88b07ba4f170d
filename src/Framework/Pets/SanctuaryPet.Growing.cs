using Veltrix.Achievement;

namespace Veltrix.Pet;

// The effects of actions on the pet, growing up, and sleeping.
public partial class SanctuaryPet
{
    private static readonly string[] mFoodKeys = ["Energy", "Happiness"];

    /// <summary>Effects of each action on the meters; empty to use those of its type.</summary>
    public PetMeterActionData[] _ActionMeterData = [];

    /// <summary>Effect above its head while it sleeps.</summary>
    public ParticleEmitter? _SleepingParticleSystem;

    /// <summary>Food whose effects have not been applied yet.</summary>
    private ItemData? mFoodItemData;

    /// <summary>Whether a skill can rise more than once a day.</summary>
    public static bool pSkillNoDateCheck { get; set; } = true;

    /// <summary>Index of its age in the table of its type.</summary>
    public int pAge { get; set; }

    public PetAgeData? pCurAgeData { get; private set; }

    /// <summary>Running speed at its age.</summary>
    public float pRunSpeed { get; set; }

    /// <summary>Progress towards its next age, as a sum of skill levels.</summary>
    public float pSkillLevel { get; private set; }

    /// <summary>Applies the effects of an action to the meters, skills and achievements.</summary>
    /// <param name="actionID">The action that the pet has done.</param>
    /// <param name="percentage">Fraction of the action's effect on the meters; 1 for all of it.</param>
    /// <param name="doUpdateSkill">Whether the action raises a skill.</param>
    /// <param name="doSave">Whether the pet is saved.</param>
    public void UpdateActionMeters(PetActions actionID, float percentage, bool doUpdateSkill, bool doSave)
    {
        if (pData is not { } data)
        {
            return;
        }
        bool hasLearnt = doUpdateSkill && RaiseSkill(data, GetSkillName(actionID));
        bool hasChanged = ApplyFood() || ApplyAction(data, actionID, percentage);
        if (data.IsSelected)
        {
            foreach (PetActionAchievement entry in SanctuaryData.pInstance == null ? [] : SanctuaryData.pInstance._PetActionAchievement)
            {
                if (entry._Action == actionID && !(entry._PetMeterCap && IsMeterFull(entry._MeterType)))
                {
                    ReportAchievement(entry._AchievementID);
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

    /// <summary>Counts an item that the pet has picked up towards an achievement.</summary>
    public void ItemCollected()
    {
        if (SanctuaryManager.pInstance != null && SanctuaryManager.pInstance._PetCollectItemAchievementID > 0)
        {
            ReportAchievement(SanctuaryManager.pInstance._PetCollectItemAchievementID);
        }
    }

    /// <summary>Whether the meters are full enough for an action.</summary>
    public bool IsActionAllowed(PetActions action) =>
        !Array.Exists(_ActionMeterData, entry => entry._ID == action && entry._Delta < 0f && GetMeterValue(entry._MeterType) < -entry._Delta);

    /// <summary>Returns the name of the skill that an action raises; empty for none.</summary>
    public static string GetSkillName(PetActions action) => action switch
    {
        PetActions.CHEWTOY or PetActions.FETCHBALL or PetActions.BRUSH or PetActions.TOW or PetActions.FOLLOWLASER or PetActions.TIDEPOP => "PLAY",
        PetActions.BATH => "BATHE",
        PetActions.SLEEP or PetActions.EAT or PetActions.SHOOTFIRE or PetActions.FLIGHTSCHOOL or PetActions.TARGETPRACTICE
            or PetActions.RACING or PetActions.LAB or PetActions.RINGRUSH => action.ToString(),
        _ => "",
    };

    public float GetSkillLevel(PetSkills skill) => pData?.GetSkillLevel(skill.ToString()) ?? 0f;

    /// <summary>
    /// Updates <see cref="pSkillLevel"/>, and returns whether the pet can grow. A skill that is too low can't be replaced by higher
    /// levels of others.
    /// </summary>
    public bool CheckForSkillCompleted()
    {
        if (pCurAgeData is not { } age || pData is null)
        {
            return false;
        }
        float requiredLevels = age._MinTotalSkillLevelToNextAge;
        VlxDebug.LogFastM(LOG_MASK, "Check pet skills, needed = ", requiredLevels);
        if (pData.pStage == RaisedPetStage.ADULT)
        {
            return false;
        }
        (float reachedLevels, float missingLevels, float partialLevels) = (0f, 0f, 0f);
        foreach (PetSkillRequirements requirement in age._SkillsRequired)
        {
            float level = GetSkillLevel(requirement._Skill);
            VlxDebug.LogFastM(LOG_MASK, "---- Checking ", requirement._Skill, " = ", level);
            if (level >= requirement._Level)
            {
                reachedLevels += level;
            }
            else
            {
                missingLevels += requirement._Level;
                partialLevels += level;
            }
        }
        pSkillLevel = missingLevels > 0f && reachedLevels >= requiredLevels - missingLevels ? partialLevels + (requiredLevels - missingLevels) : reachedLevels;
        if (missingLevels > 0f)
        {
            return false;
        }
        bool isReady = reachedLevels >= requiredLevels;
        VlxDebug.LogFastM(LOG_MASK, isReady ? "Check pet skills Met total = " : "Check pet skills NOT MET total = ", reachedLevels);
        return isReady;
    }

    /// <summary>Resets the skills that the pet needs to grow from its current age.</summary>
    public void ResetSkills()
    {
        foreach (PetSkillRequirements requirement in pCurAgeData?._SkillsRequired ?? [])
        {
            VlxDebug.Log("Age Change Skill reset " + requirement._Skill, LOG_MASK);
            pData?.UpdateSkillData(requirement._Skill.ToString(), 0f, save: false);
        }
    }

    /// <summary>
    /// Changes its age; returns false if its type doesn't have that age. If the stage changes, the pet is created again and keeps its
    /// skills, whatever <paramref name="resetSkills"/> says.
    /// </summary>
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
        ApplyAge(age);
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

    /// <summary>Grows to the next age of its type; a baby skips one.</summary>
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

    /// <summary>Returns the message for the player when it has grown.</summary>
    public string GetGrowthMsg(out AudioClip? voice)
    {
        voice = pCurAgeData?._GrowVO;
        return pCurAgeData?._GrowthText.GetLocalizedString() ?? "";
    }

    public void DoSleep() => pData?.SetSleepMode(true, true);

    public void DoWakeUp()
    {
        pData?.SetSleepMode(false, true);
        if (!IsNullOrDestroyed(pUiPetMeter))
        {
            pUiPetMeter.SetVisibility(true);
        }
    }

    /// <summary>Returns one of the questions that are asked before it goes to sleep.</summary>
    public string GetSleepMsg(out AudioClip? voice)
    {
        voice = null;
        if (pTypeInfo is not { _SleepText.Length: > 0 } type)
        {
            return "";
        }
        int index = Runtime.Current.Random.Range(0, type._SleepText.Length);
        voice = index < type._SleepMsgVO.Length ? type._SleepMsgVO[index] : null;
        return type._SleepText[index].GetLocalizedString();
    }

    public string GetWakeMsg(out AudioClip? voice)
    {
        voice = pTypeInfo?._WakeMsgVO;
        return pTypeInfo?._WakeupText.GetLocalizedString() ?? "";
    }

    /// <param name="active">Whether it sleeps.</param>
    /// <param name="defaultParticle">Template of the effect, for a pet that has none.</param>
    public void SetSleepParticle(bool active, Transform? defaultParticle)
    {
        if (_SleepingParticleSystem == null && defaultParticle != null)
        {
            Transform? head = FindBoneTransform(GetHeadBoneName());
            SceneObject effect = Instantiate(defaultParticle.Owner, head == null ? transform : head);
            (effect.Transform.LocalPosition, effect.Transform.Rotation) = (Vector3.Zero, Quaternion.Identity);
            _SleepingParticleSystem = effect.GetBelow<ParticleEmitter>();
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

    private void ApplyAge(int age)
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

    /// <summary>Returns whether the skill has risen. Without <see cref="pSkillNoDateCheck"/>, that is possible once a day.</summary>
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

    /// <summary>Applies the effects of the food that it has eaten; returns whether that changed a meter.</summary>
    private bool ApplyFood()
    {
        if (mFoodItemData is not { } food)
        {
            return false;
        }
        mFoodItemData = null;
        bool hasMeterChanged = false;
        string typeName = SanctuaryManager.pCurPetData is { } currentPet ? SanctuaryData.FindSanctuaryPetTypeInfo(currentPet.PetTypeID)?._Name ?? "" : "";
        foreach (string key in mFoodKeys)
        {
            if (GetMeterTypeByKey(key) is { } meter && (food.HasAttribute(typeName + key) || food.HasAttribute(key)))
            {
                UpdateMeter(meter, food.GetAttribute(typeName + key, food.GetAttribute(key, 0f)));
                hasMeterChanged = true;
            }
        }
        return hasMeterChanged;
    }

    private bool ApplyAction(RaisedPetData data, PetActions action, float fraction)
    {
        bool hasChanged = false;
        foreach (PetMeterActionData entry in _ActionMeterData)
        {
            if (entry._ID == action && (entry._Delta > 0f || !data.pFoodEffect.ContainsKey((int)entry._MeterType)))
            {
                UpdateMeter(entry._MeterType, entry._Delta * fraction);
                hasChanged = true;
            }
        }
        return hasChanged;
    }

    /// <summary>Adds points that a pet has received. By now the pet may have been created again, or another one may be the current one.</summary>
    private static void AddPetPoints(AchievementReward reward)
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

    private void ReportAchievement(int achievement) =>
        AchievementService.SetUserAchievementAndGetReward(achievement, UserSession.LimitToCurrentUser(AchievementEventHandler), null);

    private void AchievementEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError($"!!!{inType} failed!!!!");
        }
        else if (inEvent == ServiceEvent.COMPLETE && IsNullOrDestroyed(inObject))
        {
            VlxDebug.LogError($"!!!{inType} did not return valid object!!!!");
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            Array.ForEach(inObject as AchievementReward[] ?? [], AddPetPoints);
        }
    }
}
