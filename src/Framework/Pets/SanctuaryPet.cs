namespace Veltrix.Pet;

// What the sanctuary, its displays and a pet's mind ask of a pet. These operations only hold their places so far.
public partial class SanctuaryPet : PetBase
{
    /// <summary>The pet that was tapped last.</summary>
    public static SanctuaryPet? pLastClickedPet { get; set; }

    /// <summary>Somebody has mounted it, or left its back.</summary>
    public Action<bool, PetSpecialSkillType>? OnPetMount { get; set; }

    /// <summary>It jumps with its rider, or may jump again.</summary>
    public Action<bool>? OnPetJump { get; set; }

    /// <summary>The record that it shows.</summary>
    public RaisedPetData? pData { get; private set; }

    public SanctuaryPetTypeInfo? pTypeInfo => pData is null ? null : SanctuaryData.FindSanctuaryPetTypeInfo(pData.PetTypeID);

    public PetAgeData? pCurAgeData { get; private set; }

    /// <summary>Its meters stand still.</summary>
    public bool pMeterPaused { get; set; }

    /// <summary>It chooses its motions by itself.</summary>
    public bool pEnablePetAnim { get; set; } = true;

    /// <summary>What its mind has it play; empty for nothing.</summary>
    public string pAnimToPlay { get; set; } = "";

    /// <summary>How it carries its rider.</summary>
    public PetSpecialSkillType pCurrentSkillType { get; private set; }

    public float pSkillLevel { get; private set; }

    public bool pMountPending { get; private set; }

    public void Init(RaisedPetData pdata, bool noHat) => UpdateData(pdata, noHat);

    /// <summary>Shows another record.</summary>
    public void UpdateData(RaisedPetData pdata, bool noHat) => pData = pdata;

    public void SetTypeInfo(SanctuaryPetTypeInfo pti, bool updateMeter)
    {
    }

    public void SetClickActivateObject(SceneObject? obj)
    {
    }

    public string GetHeadBoneName() => "";

    // Meters and moods.
    public float GetMeterValue(SanctuaryPetMeterType type) => 0f;

    public SanctuaryPetMeterInstance? GetPetMeter(SanctuaryPetMeterType type) => null;

    public bool IsMeterFull(SanctuaryPetMeterType type) => false;

    public void SetMeter(SanctuaryPetMeterType type, float val, bool forceUpdate)
    {
    }

    public void UpdateMeter(SanctuaryPetMeterType type, float deltaVal)
    {
    }

    public void UpdateAllMeters()
    {
    }

    public void RegisterAvatarDamage()
    {
    }

    public void PlayPetMoodParticle(SanctuaryPetMeterType type, bool isForcePlay)
    {
    }

    public void StopPetMoodParticles()
    {
    }

    // Actions, skills, growth and sleep.
    public void UpdateActionMeters(PetActions actionID, float percentage, bool doUpdateSkill, bool doSave)
    {
    }

    public bool IsActionAllowed(PetActions action) => false;

    public float GetSkillLevel(PetSkills skill) => pData?.GetSkillLevel(skill.ToString()) ?? 0f;

    /// <summary>Whether it can grow.</summary>
    public bool CheckForSkillCompleted() => false;

    /// <summary>False for an age that its kind doesn't have.</summary>
    public virtual bool SetAge(int age, bool save, bool resetSkills, SceneObject? inPictureDoneReceiver) => false;

    public bool GrowToNextAge() => false;

    public void DoSleep()
    {
    }

    public void DoWakeUp()
    {
    }

    public void SetSleepParticle(bool active, Transform? defaultParticle)
    {
    }

    // Looks.
    public void SetColors(Color primary, Color secondary, Color tertiary, bool bSaveData)
    {
    }

    public void UpdateAccessories(bool noHat)
    {
    }

    public virtual void SetAccessory(RaisedPetAccType type, SceneObject? obj, Texture? newTexture)
    {
    }

    // Care and play.
    public bool SetTOW(SceneObject? toy) => false;

    public void SetBrush(Transform? brush)
    {
    }

    public bool DoChewToy(SceneObject toy) => false;

    public bool DoEatFood(SceneObject food, ItemData item) => false;

    public void DoPickUp(SceneObject obj, PetToyType type = PetToyType.BALL)
    {
    }

    public void DoDrop(SceneObject obj)
    {
    }

    public virtual void BreathAttack(bool t)
    {
    }

    // Riding.
    public bool IsMountAllowed() => false;

    public void Mount(SceneObject avatar, PetSpecialSkillType inSkill)
    {
    }

    public void StartMount(SceneObject avatar, PetSpecialSkillType inSkill)
    {
    }

    public void OnFlyDismountImmediate(SceneObject avatar, bool falltoGround)
    {
    }

    // Motions and effects.
    public void PlayAnimLoop(string name)
    {
    }

    public void PlayAnimOnce(string name)
    {
    }

    public void OrientToNormal(Vector3 n, bool bLerp)
    {
    }

    /// <param name="to">0 ends a move that goes on.</param>
    public void MoveToHeight(float to)
    {
    }

    public bool IsPetSwimIdle() => false;
}
