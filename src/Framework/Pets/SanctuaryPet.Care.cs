namespace Veltrix.Pet;

// Toys, food and breathing fire. The pet's AI is paused meanwhile.
public partial class SanctuaryPet
{
    private const string FIRE = "PfPrtFireFerrun", SMOKE = "PfPrtSmokeFerrun";
    private const float BALL_DISTANCE = 1.5f;

    /// <summary>Distance that its breath travels per second, as a multiple of the pet's height.</summary>
    private const float BREATH_SPEED = 2.4f;

    private static readonly Color mSmokeColor = new(0.54f, 0.52f, 0.58f);

    /// <summary>Bone to which things in its mouth are attached.</summary>
    public string _Bone_Nose = "Head_J";

    /// <summary>Played when it refuses something.</summary>
    public string _RefuseAnim = "Refuse";

    public string _TugOWarAnim = "TugOWar";

    public SceneObject? _BreathAttackBall;

    /// <summary>Whether it already breathes full fire at skill level 2.</summary>
    public bool pCanBreatheAttackNow;

    private ColorRamp? mFlameColors;
    private bool mChewToy;
    private AISanctuaryPetFSM? mPausedAIState;

    public override void DoAction(Transform? obj, Character_Action action)
    {
        base.DoAction(obj, action);
        switch (action)
        {
            case Character_Action.eat:
                PlayActionClip(GetEatBerryAnim(), ClipWrap.Hold);
                break;
            case Character_Action.userAction1:
                PlayActionClip(_TugOWarAnim, ClipWrap.Loop);
                break;
            case Character_Action.userAction2:
                PlayActionClip(GetBreathAttackAnimName(), ClipWrap.Hold);
                AimBreath();
                BreathAttack(true);
                break;
            case Character_Action.userAction8:
                PlayActionClip(_RefuseAnim, ClipWrap.Hold);
                break;
        }
    }

    /// <summary>Ends an action with its clip, but lets it pull a rope for as long as the player does.</summary>
    public override void RepeatAction()
    {
        if (mAction == Character_Action.userAction1)
        {
            UpdateRopePull();
        }
        else
        {
            base.RepeatAction();
        }
    }

    public override void ActionDone(Character_Action action, bool ended, Transform? obj)
    {
        base.ActionDone(action, ended, obj);
        ResumeAI();
        if (action == Character_Action.userAction2)
        {
            BreathAttack(false);
        }
        if (action == Character_Action.eat && mChewToy)
        {
            mChewToy = false;
            SendActionMessage("OnActionDone", PetActions.CHEWTOY);
        }
        else if (action == Character_Action.eat && mFoodItemData is { } food)
        {
            StartPowerUp(GetPowerUpType(food), GetAttributes(food));
        }
        if (action is Character_Action.eat or Character_Action.userAction8 && obj != null)
        {
            Destroy(obj.Owner);
        }
    }

    /// <summary>Gives it a toy to chew; returns false if it refuses.</summary>
    public bool DoChewToy(SceneObject toy)
    {
        if (RefusesToy(toy))
        {
            return false;
        }
        AttachChewToy(toy);
        DoEat(toy.Transform);
        mChewToy = true;
        return true;
    }

    public virtual void AttachChewToy(SceneObject toy) => PutIntoMouth(toy, PetToyType.CHEWTOY);

    public void ResetEatState() => mChewToy = false;

    /// <summary>Applies the effects of a food item at once.</summary>
    public bool DoEat(ItemData item)
    {
        mFoodItemData = item;
        UpdateActionMeters(PetActions.EAT, 1f, doUpdateSkill: true, doSave: true);
        return true;
    }

    /// <summary>
    /// Makes it eat something; the next <see cref="UpdateActionMeters"/> applies the effects of the food. Returns false if the pet is
    /// full and refuses.
    /// </summary>
    public bool DoEatFood(SceneObject food, ItemData item)
    {
        SetFoodOffset(food, PetToyType.FOOD);
        if (HasMood(Character_Mood.full))
        {
            DoAction(food.Transform, Character_Action.userAction8);
            return false;
        }
        if (RemovePowerUpScale())
        {
            SetFoodOffset(food, PetToyType.FOOD);
        }
        DoEat(food.Transform);
        mFoodItemData = item;
        return true;
    }

    /// <summary>Puts food where the pet can reach it.</summary>
    public void SetFoodOffset(SceneObject food, PetToyType type)
    {
        if (GetPetToyOffset(type) is { } offset)
        {
            food.Transform.Position = transform.TransformPoint(offset._PositionOffset);
            food.Transform.LocalScale = offset._Scale;
            food.Transform.Rotation = transform.Rotation * Rotations.FromEuler(offset._Rotation);
        }
    }

    public virtual string GetEatBerryAnim() => Runtime.Current.Random.Range(0, 2) == 0 ? "EatFireflyStanding01" : "EatFireflyStanding02";

    public void DoPickUp(SceneObject obj, PetToyType type = PetToyType.BALL)
    {
        AttachPickup(obj, type);
        if (obj.TryGet(out Body? body))
        {
            body.IsKinematic = true;
        }
    }

    public virtual void AttachPickup(SceneObject obj, PetToyType type) => PutIntoMouth(obj, type);

    public void DoDrop(SceneObject obj)
    {
        obj.Transform.SetParent(null);
        if (obj.TryGet(out Body? body))
        {
            body.IsKinematic = false;
        }
    }

    public SanctuaryPetToyOffset? GetPetToyOffset(PetToyType type)
    {
        SanctuaryPetToyOffset? found = Array.Find(pCurAgeData?._PetToyOffset ?? [], offset => offset._PetToyType == type);
        if (found is null)
        {
            EngineLog.Error($"Could not find PetToy offset : {pTypeInfo?._Name}, {pCurAgeData?._Name}, {type}", this);
        }
        return found;
    }

    /// <summary>Makes it breathe fire once. Its skill level decides how strong the fire is.</summary>
    public void DoBreathAttack() => DoAction(null, Character_Action.userAction2);

    /// <summary>Starts or stops the fire.</summary>
    public virtual void BreathAttack(bool t) => SetEmitter(FIRE, t);

    /// <summary>Attaches a ball of fire in front of its nose; null removes it.</summary>
    public virtual void SetBreathAttackBall(SceneObject? ball)
    {
        SetBreathAttackBall(ball, _Bone_Nose, new Vector3(0f, 0f, BALL_DISTANCE));
        Transform? fire = ball == null ? null : FindBoneTransform(FIRE);
        if (fire != null && fire.TryGet(out ParticleEmitter? emitter))
        {
            (emitter.Lifetime, emitter.MaxParticles, emitter.Drift) = (new NumberRange(0.3f, 2f), 300, new Vector3(0f, 0f, 19f));
        }
    }

    public virtual void SetBreathAttackBall(SceneObject? ball, string boneName, Vector3 offset)
    {
        if (ball != null)
        {
            _BreathAttackBall = ball;
            Transform? bone = FindBoneTransform(boneName);
            if (bone != null)
            {
                AttachObject(bone, ball.Transform, offset, ball.Transform.LocalScale);
            }
            ball.IsActive = true;
        }
        else if (_BreathAttackBall != null)
        {
            _BreathAttackBall.IsActive = false;
            _BreathAttackBall.Transform.SetParent(null);
            _BreathAttackBall = null;
        }
    }

    public virtual string GetBreathAttackAnimName() => GetBreathAttackSkillLevel() switch
    {
        0 => "BreatheSmokeClip",
        1 => "BreatheSmokeFire02Clip",
        2 when !pCanBreatheAttackNow => "BreatheSmokeFire02Clip",
        _ => "BreatheFireClip",
    };

    public virtual PetSkills GetBreathAttackSkill() => PetSkills.FIRE;

    public int GetBreathAttackSkillLevel() => (int)GetSkillLevel(GetBreathAttackSkill());

    public virtual void SetBreathAttackParticleColor(Color color)
    {
        SetParticleColor(FIRE, color);
        SetParticleColor(SMOKE, color);
    }

    public virtual string GetTargetAttackPrtName() => "PfPrtFerrunTargetFire";

    /// <summary>Makes it breathe in its viewing direction. Until it has learnt to breathe fire, it breathes smoke.</summary>
    private void AimBreath()
    {
        if (!TryFindEmitter(FIRE, out ParticleEmitter? breath))
        {
            return;
        }
        mFlameColors ??= breath.Colors;
        breath.Colors = mFlameColors;
        breath.Drift = transform.Forward * (BREATH_SPEED * (pCurAgeData?._ClickHeight ?? 1f));
        if (GetBreathAttackSkillLevel() == 0)
        {
            SetBreathAttackParticleColor(mSmokeColor);
        }
    }

    /// <summary>Whether the pet refuses a toy because it is angry; if so, it plays the refusing animation.</summary>
    private bool RefusesToy(SceneObject toy)
    {
        if (!HasMood(Character_Mood.angry))
        {
            return false;
        }
        toy.IsActive = false;
        DoAction(toy.Transform, Character_Action.userAction8);
        return true;
    }

    /// <summary>Plays a clip for an action of the player, and pauses the AI.</summary>
    private void PlayActionClip(string name, ClipWrap wrap)
    {
        PauseAI();
        pAnimToPlay = mLastAnimName = name;
        if (FindClip(name) is { } clip)
        {
            clip.Wrap = wrap;
            if (wrap != ClipWrap.Loop || !clip.IsPlaying)
            {
                clip.Time = 0f;
            }
            FadeTo(clip);
        }
    }

    private void PauseAI()
    {
        if (AIActor != null && !pIsMounted && AIActor._State != AISanctuaryPetFSM.IDLE)
        {
            mPausedAIState = AIActor._State;
            AIActor.SetState(AISanctuaryPetFSM.IDLE);
        }
    }

    private void ResumeAI()
    {
        pAnimToPlay = "";
        if (mPausedAIState is { } state && AIActor != null && AIActor._State == AISanctuaryPetFSM.IDLE)
        {
            AIActor.SetState(state);
        }
        mPausedAIState = null;
    }

    private void PutIntoMouth(SceneObject obj, PetToyType type)
    {
        Transform? nose = FindBoneTransform(_Bone_Nose);
        if (nose == null)
        {
            return;
        }
        SanctuaryPetToyOffset? offset = GetPetToyOffset(type);
        AttachObject(nose, obj.Transform, offset?._PositionOffset ?? Vector3.Zero, offset?._Scale ?? Vector3.One);
        obj.Transform.LocalEulerAngles = offset?._Rotation ?? Vector3.Zero;
    }
}
