using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>
/// A pet that the player raises: it shows a record, and has meters, moods and ages. Its mind leads it; it chooses its clips
/// itself only where that rests or somebody rides.
/// </summary>
public partial class SanctuaryPet : PetBase
{
    public const uint LOG_MASK = 32;

    private const float FOLLOW_SPEED = 6f;

    /// <summary>The least flying skill with which it flies.</summary>
    private const int FLYING = 3;

    /// <summary>Told "OnPetReady" once, and "OnUpdateActionMeters" with each action.</summary>
    [RunTime]
    public SceneObject? _MessageObject;

    /// <summary>Told what the player has come to with the pet.</summary>
    public SceneObject? _ActionDoneMessageObject;

    /// <summary>More clips for the model; it is ready when it has them.</summary>
    [RunTime]
    public List<AssetBundle> _AnimBundles = [];

    public string _RootBone = "Main_Root";

    /// <summary>The bones that turn when it looks at something; the first one is its head.</summary>
    public string[] _BoneHeads = ["Head_J"];

    /// <summary>What its portrait shows; empty for its head.</summary>
    public string _PictureTargetTransformName = "";

    /// <summary>Its mind.</summary>
    [RunTime]
    public AIActor_Pet? AIActor;

    private readonly List<TrailRenderer> mTrailFX = [];
    private SanctuaryPetTypeSettings? mTypeSettings;
    private Transform? mFerrunRootBone;
    private int mFlySkillLevel;
    private bool mPetAnimationLoadDone;

    /// <summary>The pet that was tapped last.</summary>
    public static SanctuaryPet? pLastClickedPet { get; set; }

    /// <summary>The record that it shows.</summary>
    public RaisedPetData? pData { get; private set; }

    public SanctuaryPetTypeInfo? pTypeInfo { get; private set; }

    /// <summary>Feels taps; its size goes by the age.</summary>
    public CapsuleCollider? pClickCollider { get; private set; }

    /// <summary>Meets what is in the way of a flight.</summary>
    public Collider? pFlyCollider { get; set; }

    /// <summary>It can't fly at any age.</summary>
    public bool pIsFlightless { get; set; }

    private bool pIsCurrent => SanctuaryManager.pCurPetInstance == this;

    /// <summary>Gives a new pet its record.</summary>
    public void Init(RaisedPetData pdata, bool noHat)
    {
        pClickCollider = Get<CapsuleCollider>();
        if (pFlyCollider == null)
        {
            Transform? feeler = transform.Find("FlyCollider");
            pFlyCollider = feeler == null ? null : feeler.Get<Collider>();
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
        _CanFly = mFlySkillLevel >= FLYING;
        mTrailFX.Clear();
        mTrailFX.AddRange(GetAllBelow<TrailRenderer>(includeInactive: true));
        mTrailFX.ForEach(static trail => ShowTrail(trail, 0f));
        mFlyPivot = collider is var own && own != null ? new Vector3(0f, -own.Bounds.Size.Y / 2f, 0f) : Vector3.Zero;
        StartRoutine(UpdateAttackAnimState());
    }

    /// <summary>Shows another record.</summary>
    public void UpdateData(RaisedPetData pdata, bool noHat)
    {
        (pData, pdata.pObject) = (pdata, gameObject);
        UpdateAccessories(noHat);
    }

    /// <summary>Makes it one of a kind, at the age of its record and with that kind's meters.</summary>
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
            BecomeAge(age);
        }
        if (_ActionMeterData.Length == 0)
        {
            _ActionMeterData = mTypeSettings?._ActionMeterData ?? [];
        }
        mMeterInstances = Array.ConvertAll(mTypeSettings?._Meters ?? [], meter => new SanctuaryPetMeterInstance(meter, SanctuaryData.GetMeter(meter._Type, pData)));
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

    /// <summary>The message that it was tapped.</summary>
    public void OnClick() => pLastClickedPet = this;

    /// <summary>The message that it was tapped from near enough.</summary>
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

    /// <summary>Only with an object to activate it can be tapped.</summary>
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
            BecomeReady();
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
            OrientToNormal(mCurrentGroundNormal.Y > STEEP ? mCurrentGroundNormal : Vector3.UnitY, bLerp: true);
            SinkIntoWater(mFerrunRootBone, pClickCollider == null ? 0f : pClickCollider.Height);
        }
        if (pTypeInfo is null)
        {
            return;
        }
        PassMeterTime();
        PassCareTime();
        UpdateMount();
        PassPowerUpTime();
        if (pData is { pIsSleeping: true, pStage: not RaisedPetStage.HATCHING } && _SoundMapper.Length > 0 && audio is var source && source != null && !source.IsPlaying)
        {
            PlayAnimSFX("Sleep", true);
        }
        if (pEnablePetAnim)
        {
            PetAnimUpdate();
            HearMotions();
        }
        PetFXUpdate();
        RestoreClipSpeed();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        PassHeightMove();
        PassFlightCycle();
        PlaceRiders();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (mAvatar != null)
        {
            // It went when the pet was disabled.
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

    private void BecomeReady()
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
        PutFlightClipsOnTheirLayer();
        BeginMeasuring();
        mPetAnimationLoadDone = true;
        if (_MessageObject != null)
        {
            SceneObject receiver = _MessageObject;
            bool isActive = receiver.IsActive;
            receiver.IsActive = true;
            receiver.Send("OnPetReady", this);
            if (!isActive && receiver != null)
            {
                receiver.IsActive = false;
            }
        }
    }
}
