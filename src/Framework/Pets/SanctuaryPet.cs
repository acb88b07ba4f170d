using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>
/// A pet that the player raises: it shows a record, and has meters, moods and ages. Normally its AI controls it; it chooses its
/// animations itself only while the AI is paused or the pet is ridden.
/// </summary>
public partial class SanctuaryPet : PetBase
{
    public const uint LOG_MASK = 32;

    private const float FOLLOW_SPEED = 6f;

    /// <summary>Minimum flying skill with which it can fly.</summary>
    private const int MIN_FLYING_SKILL = 3;

    /// <summary>Receives "OnPetReady" once, and "OnUpdateActionMeters" after each action.</summary>
    [RunTime]
    public SceneObject? _MessageObject;

    /// <summary>Receives messages about what the player does with the pet.</summary>
    public SceneObject? _ActionDoneMessageObject;

    /// <summary>Bundles with more clips for the model; the pet is ready when they have been added.</summary>
    [RunTime]
    public List<AssetBundle> _AnimBundles = [];

    public string _RootBone = "Main_Root";

    /// <summary>Bones that turn when it looks at something; the first one is its head.</summary>
    public string[] _BoneHeads = ["Head_J"];

    /// <summary>Name of the object that its portrait shows; empty for its head.</summary>
    public string _PictureTargetTransformName = "";

    [RunTime]
    public AIActor_Pet? AIActor;

    private readonly List<TrailRenderer> mTrailFX = [];
    private SanctuaryPetTypeSettings? mTypeSettings;
    private Transform? mFerrunRootBone;
    private int mFlySkillLevel;
    private bool mPetAnimationLoadDone;

    /// <summary>The pet that the player tapped last.</summary>
    public static SanctuaryPet? pLastClickedPet { get; set; }

    /// <summary>The record that it shows.</summary>
    public RaisedPetData? pData { get; private set; }

    public SanctuaryPetTypeInfo? pTypeInfo { get; private set; }

    /// <summary>Receives taps; its size depends on the pet's age.</summary>
    public CapsuleCollider? pClickCollider { get; private set; }

    /// <summary>Detects obstacles during a flight.</summary>
    public Collider? pFlyCollider { get; set; }

    /// <summary>Whether it can't fly at any age.</summary>
    public bool pIsFlightless { get; set; }

    private bool pIsCurrent => SanctuaryManager.pCurPetInstance == this;

    /// <summary>Initialises a new pet with its record.</summary>
    public void Init(RaisedPetData pdata, bool noHat)
    {
        pClickCollider = Get<CapsuleCollider>();
        if (pFlyCollider == null)
        {
            Transform? colliderObject = transform.Find("FlyCollider");
            pFlyCollider = colliderObject == null ? null : colliderObject.Get<Collider>();
        }
        if (pFlyCollider != null)
        {
            pFlyCollider.Owner.IsActive = false;
        }
        (pData, pdata.pObject) = (pdata, gameObject);
        mFerrunRootBone = transform.Find(_RootBone);
        if (SanctuaryData.FindSanctuaryPetTypeInfo(pdata.PetTypeID) is { } type)
        {
            SetTypeInfo(type, updateMeter: true);
        }
        Initialize(Camera.Main, PETTING_SLOTS);
        InitBones();
        CacheMountBones();
        InitLooks(noHat);
        mFlySkillLevel = (int)GetSkillLevel(PetSkills.FLY);
        _CanFly = mFlySkillLevel >= MIN_FLYING_SKILL;
        mTrailFX.Clear();
        mTrailFX.AddRange(GetAllBelow<TrailRenderer>(includeInactive: true));
        mTrailFX.ForEach(static trail => SetTrailAlpha(trail, 0f));
        mFlyPivot = collider is var ownCollider && ownCollider != null ? new Vector3(0f, -ownCollider.Bounds.Size.Y / 2f, 0f) : Vector3.Zero;
        StartRoutine(UpdateAttackAnimState());
    }

    /// <summary>Shows another record.</summary>
    public void UpdateData(RaisedPetData pdata, bool noHat)
    {
        (pData, pdata.pObject) = (pdata, gameObject);
        UpdateAccessories(noHat);
    }

    /// <summary>Sets the pet's type, with the age from its record and the meters of the type.</summary>
    public void SetTypeInfo(SanctuaryPetTypeInfo pti, bool updateMeter)
    {
        pTypeInfo = pti;
        pIsFlightless = pti._Flightless;
        mTypeSettings = SanctuaryData.GetSanctuaryPetSettings(pti._Settings);
        if (pData is null)
        {
            return;
        }
        int age = RaisedPetData.GetAgeIndex(pData.pStage);
        if (HasAge(age))
        {
            ApplyAge(age);
        }
        if (_ActionMeterData.Length == 0)
        {
            _ActionMeterData = mTypeSettings?._ActionMeterData ?? [];
        }
        mMeterInstances = Array.ConvertAll(
            mTypeSettings?._Meters ?? [], meter => new SanctuaryPetMeterInstance(meter, SanctuaryData.GetMeter(meter._Type, pData)));
        if (updateMeter)
        {
            UpdateAllMeters();
        }
        if (_SoundMapper.Length == 0)
        {
            _SoundMapper = pti._SoundMapper;
        }
    }

    public override void SetFollowAvatar(bool follow)
    {
        base.SetFollowAvatar(follow);
        if (AIActor != null)
        {
            if (!follow && AIActor._State == AISanctuaryPetFSM.NORMAL)
            {
                AIActor.SetState(AISanctuaryPetFSM.CUSTOM);
            }
            else if (follow && !pIsMounted)
            {
                AIActor.SetState(IsSwimming() ? AISanctuaryPetFSM.SWIMMING : AISanctuaryPetFSM.NORMAL);
            }
        }
        UpdateAvatarTargetPosition();
    }

    public override void SetAvatar(Transform? avatar, bool spawnTeleportEffect, bool teleportPet)
    {
        base.SetAvatar(avatar, spawnTeleportEffect, teleportPet);
        _RunSpeed = _FlySpeed = FOLLOW_SPEED;
        if (teleportPet)
        {
            TeleportToAvatar(spawnTeleportEffect);
        }
    }

    /// <summary>Called when the player taps the pet.</summary>
    public void OnClick() => pLastClickedPet = this;

    /// <summary>Called when the player taps the pet from close enough.</summary>
    public void OnActivate()
    {
        pLastClickedPet = this;
        if (TryGet(out ObjectClickable? clickable) && clickable._ActivateObject != null && clickable._ActivateObject != gameObject)
        {
            clickable._ActivateObject.Send("OnActivate");
        }
    }

    public void SetClickableActive(bool active)
    {
        if (TryGet(out ObjectClickable? clickable))
        {
            clickable.Enabled = active;
        }
    }

    /// <summary>Sets the object that a tap activates; null disables taps.</summary>
    public void SetClickActivateObject(SceneObject? obj)
    {
        if (TryGet(out ObjectClickable? clickable))
        {
            clickable.Enabled = obj != null;
            clickable._ActivateObject = obj;
        }
    }

    public string GetHeadBoneName() => _BoneHeads is [var head, ..] ? head : "";

    protected override void OnCreated()
    {
        base.OnCreated();
        AIActor = Get<AIActor_Pet>();
    }

    protected override void OnFrame()
    {
        if (!mPetAnimationLoadDone)
        {
            FinishLoading();
            return;
        }
        MeasureMotion();
        base.OnFrame();
        if (pIsMounted)
        {
            ClearRoot(bClearPos: false);
        }
        else
        {
            OrientToNormal(mCurrentGroundNormal.Y > MIN_SLOPE_COSINE ? mCurrentGroundNormal : Vector3.UnitY, bLerp: true);
            SinkIntoWater(mFerrunRootBone, pClickCollider == null ? 0f : pClickCollider.Height);
        }
        if (pTypeInfo is null)
        {
            return;
        }
        UpdateMeterTimer();
        UpdateRopeTimer();
        UpdateMount();
        UpdatePowerUpTimer();
        if (pData is { pIsSleeping: true, pStage: not RaisedPetStage.HATCHING }
            && _SoundMapper.Length > 0
            && audio is var source
            && source != null
            && !source.IsPlaying)
        {
            PlayAnimSFX("Sleep", true);
        }
        if (pEnablePetAnim)
        {
            PetAnimUpdate();
            UpdateClipSounds();
        }
        PetFXUpdate();
        RestoreClipSpeed();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        UpdateHeightMove();
        UpdateFlightCycle();
        PlaceRiders();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (mAvatar != null)
        {
            // The follow point was destroyed when the pet was disabled.
            MakeFollowPoint();
            UpdateAvatarTargetPosition();
        }
    }

    protected override void OnDisabled()
    {
        if (animation is var clips && clips != null)
        {
            clips.Stop();
        }
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        EndPowerUp(false);
        UnregisterAvatarDamage();
        if (pData is { } data && ReferenceEquals(data.pObject, Owner))
        {
            data.pObject = null;
        }
    }

    private void FinishLoading()
    {
        _AnimBundles.ForEach(bundle => Utilities.AddAnimationClipsFromBundle(gameObject, bundle));
        _AnimBundles = [];
        if (_IdleAnimName.Length == 0)
        {
            _IdleAnimName = _AnimNameIdle;
        }
        else if (FindClip(_IdleAnimName) is not null)
        {
            animation!.Play(_IdleAnimName);
        }
        mSwimIdleAnim = _AnimNameSwim + "Idle";
        SetFlightClipLayer();
        ResetMotion();
        mPetAnimationLoadDone = true;
        if (_MessageObject != null)
        {
            SceneObject receiver = _MessageObject;
            bool isActive = receiver.IsActive;
            // An inactive object would not receive the message.
            receiver.IsActive = true;
            receiver.Send("OnPetReady", this);
            if (!isActive && receiver != null)
            {
                receiver.IsActive = false;
            }
        }
    }
}
