namespace Veltrix.Avatars;

/// <summary>
/// Lets a figure cast a spell, with a gauntlet on its arm, a gesture and an effect. Can also show another object in place of the
/// figure. Needs an AvatarController on the same object.
/// </summary>
public partial class AvatarSpellCast : Component
{
    private const string ELBOW = "R_Elb_J";

    public float _MorphDuration = 10f;

    /// <summary>Duration of a cast, in seconds.</summary>
    public float _SpellCastTime = 1.5f;

    /// <summary>Duration of the effect, in seconds.</summary>
    public float _ParticleEffectTime = 2f;

    public string[] _CastAnimNames = [];

    /// <summary>Path of the gauntlet, as "folder/bundle/asset".</summary>
    public string _GauntletBundleName = "RS_DATA/avatarspell/PfGauntlet";

    public string _Anim_Shoot = "Cast";
    public string _Anim_Shoot_Run = "Cast";

    /// <summary>Position of the gauntlet relative to the elbow.</summary>
    public Vector3 _GauntletPositionOffset;

    public SceneObject? _ParticleEffect;

    /// <summary>Position of the effect relative to the gauntlet.</summary>
    public Vector3 _ParticleOffset;

    private AvatarController? mAvatarController;
    private SceneObject? mGauntlet;
    private SceneObject? mParticleEffect;
    private bool mIsSpellCastPending;
    private bool mDetatchGauntlet;

    private AvatarStateAnims? pStateAnims => mAvatarController == null ? null : mAvatarController.pCurrentStateData?._StateAnims;

    /// <summary>Casts a spell, as soon as the gauntlet is loaded.</summary>
    public void PlaySpellCastAnim()
    {
        if (mGauntlet == null)
        {
            // Must be set before loading: a bundle that is already loaded is returned at once.
            mIsSpellCastPending = true;
            AttachGauntlet();
            return;
        }
        if (pStateAnims is { } clips)
        {
            PlayCastGesture(clips);
        }
        // The timers of the previous cast must not end this one.
        CancelCalls(nameof(ResetSpellCastAnim));
        CancelCalls(nameof(DestroyParticleEffects));
        StartRoutine(ShowEffect());
        CallLater(nameof(ResetSpellCastAnim), _SpellCastTime);
        CallLater(nameof(DestroyParticleEffects), _ParticleEffectTime);
    }

    /// <summary>Loads the gauntlet and puts it on the figure's arm.</summary>
    public void AttachGauntlet()
    {
        if (_GauntletBundleName.Split('/') is [var folder, var bundle, _])
        {
            ResourceManager.Load(folder + "/" + bundle, OnGauntletBundleReady);
            return;
        }
        VlxDebug.LogError($"_GauntletBundleName must be a path \"folder/bundle/asset\", not \"{_GauntletBundleName}\".");
        mIsSpellCastPending = false;
    }

    public void OnGauntletBundleReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        bool isPending = mIsSpellCastPending;
        mIsSpellCastPending = false;
        if (inObject is not AssetBundle bundle)
        {
            return;
        }
        SceneObject? template = this == null ? null : bundle.Load<SceneObject>(_GauntletBundleName.Split('/')[^1]);
        if (template == null)
        {
            VlxDebug.LogWarning($"The gauntlet is missing in {inURL}, or the avatar was destroyed while it was loading.");
            ResourceManager.Unload(_GauntletBundleName);
            return;
        }
        DetatchGauntlets(mDetatchGauntlet);
        EquipGauntlet(template);
        if (isPending)
        {
            PlaySpellCastAnim();
        }
    }

    public void DetatchGauntlets(bool canDetatch)
    {
        if (canDetatch)
        {
            mDetatchGauntlet = false;
            Destroy(mGauntlet);
            mGauntlet = null;
        }
    }

    /// <summary>Removes the gauntlet at the end of the cast.</summary>
    public void DetatchGauntletLater() => mDetatchGauntlet = true;

    /// <summary>Ends a cast: the figure returns to its idle animation.</summary>
    public void ResetSpellCastAnim()
    {
        DetatchGauntlets(mDetatchGauntlet);
        PlayIdleAnimation();
    }

    public void DestroyParticleEffects()
    {
        Destroy(mParticleEffect);
        mParticleEffect = null;
    }

    protected override void OnCreated() => mAvatarController = Get<AvatarController>();

    protected override void OnDestroyed() => DestroyParticleEffects();

    private void EquipGauntlet(SceneObject template)
    {
        Destroy(mGauntlet);
        mGauntlet = Instantiate(template);
        Transform? elbow = Utilities.FindChildTransform(Owner, ELBOW);
        mGauntlet.Transform.SetParent(elbow == null ? Transform : elbow, keepWorldPlacement: false);
        mGauntlet.Transform.LocalPosition = _GauntletPositionOffset;
        mGauntlet.Transform.LocalRotation = Quaternion.Identity;
        BundleReference.Add(mGauntlet, _GauntletBundleName);
    }

    private void PlayCastGesture(AvatarStateAnims clips)
    {
        string previousAnim = mAvatarController!.pCurrentAnim;
        if (mAvatarController._MainRoot != null && MathF.Abs(MathF.IEEERemainder(mAvatarController._MainRoot.LocalEulerAngles.Y, 360f)) > 0.01f)
        {
            mAvatarController.pCurrentAnim = clips._Idle;
            AvAvatar.PlayAnimInstant(Owner, clips._Idle);
            mAvatarController.pState = AvatarState.IDLE;
        }
        mAvatarController.pFidgetTime = mAvatarController.pCurrentStateData!._FidgetTimeMax;
        bool isRunning = previousAnim.Length > 0 && (previousAnim == clips._Run || previousAnim == clips._RunLeft || previousAnim == clips._RunRight);
        AvAvatar.PlayAnim(Owner, isRunning ? _Anim_Shoot_Run : _Anim_Shoot, ClipWrap.Once);
    }

    private void PlayIdleAnimation()
    {
        if (pStateAnims is { } clips)
        {
            mAvatarController!.pCurrentAnim = clips._Idle;
            AvAvatar.PlayAnim(Owner, clips._Idle, ClipWrap.Loop);
        }
    }

    /// <summary>Shows the effect at the end of the frame, when the arm has its new position.</summary>
    private IEnumerator ShowEffect()
    {
        yield return Wait.EndOfFrame;
        if (_ParticleEffect == null || mGauntlet == null)
        {
            yield break;
        }
        DestroyParticleEffects();
        mParticleEffect = Instantiate(_ParticleEffect);
        mParticleEffect.Transform.Position = mGauntlet.Transform.TransformPoint(_ParticleOffset);
        mParticleEffect.Transform.Rotation = Rotations.FromDirection(Transform.Up, -Transform.Forward);
    }
}
