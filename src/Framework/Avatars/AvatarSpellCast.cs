namespace Veltrix.Avatars;

/// <summary>
/// Stands on a figure beside its controller and lets it cast a spell: with a gauntlet on its arm, a gesture and an effect. It
/// can also show the figure as something else.
/// </summary>
public partial class AvatarSpellCast : Component
{
    private const string ELBOW = "R_Elb_J";

    public float _MorphDuration = 10f;

    /// <summary>After so many seconds the cast is over.</summary>
    public float _SpellCastTime = 1.5f;

    /// <summary>So long the effect lasts, in seconds.</summary>
    public float _ParticleEffectTime = 2f;

    public string[] _CastAnimNames = [];

    /// <summary>The gauntlet, as "folder/bundle/asset".</summary>
    public string _GauntletBundleName = "RS_DATA/avatarspell/PfGauntlet";

    public string _Anim_Shoot = "Cast";
    public string _Anim_Shoot_Run = "Cast";

    /// <summary>Where the gauntlet sits on the elbow.</summary>
    public Vector3 _GauntletPositionOffset;

    public SceneObject? _ParticleEffect;

    /// <summary>Where the effect begins, as seen from the gauntlet.</summary>
    public Vector3 _ParticleOffset;

    private AvatarController? mAvatarController;
    private SceneObject? mGauntlet;
    private SceneObject? mParticleEffect;
    private bool mIsSpellCastPending;
    private bool mDetatchGauntlet;

    private AvatarStateAnims? pStateAnims => mAvatarController == null ? null : mAvatarController.pCurrentStateData?._StateAnims;

    /// <summary>Casts, as soon as the gauntlet is there.</summary>
    public void PlaySpellCastAnim()
    {
        if (mGauntlet == null)
        {
            // Before the load: what is loaded already comes at once.
            mIsSpellCastPending = true;
            AttachGauntlet();
            return;
        }
        if (pStateAnims is { } clips)
        {
            Gesture(clips);
        }
        // A cast that follows soon isn't ended by the one before.
        CancelCalls(nameof(ResetSpellCastAnim));
        CancelCalls(nameof(DestroyParticleEffects));
        StartRoutine(ShowEffect());
        CallLater(nameof(ResetSpellCastAnim), _SpellCastTime);
        CallLater(nameof(DestroyParticleEffects), _ParticleEffectTime);
    }

    /// <summary>Loads the gauntlet and puts it on.</summary>
    public void AttachGauntlet()
    {
        if (_GauntletBundleName.Split('/') is [var folder, var bundle, _])
        {
            ResourceManager.Load(folder + "/" + bundle, OnGauntletBundleReady);
            return;
        }
        VlxDebug.LogError($"\"{_GauntletBundleName}\" names no gauntlet.");
        mIsSpellCastPending = false;
    }

    public void OnGauntletBundleReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent != ResourceLoadEvent.COMPLETE || inObject is not AssetBundle bundle)
        {
            return;
        }
        bool isPending = mIsSpellCastPending;
        mIsSpellCastPending = false;
        SceneObject? template = this == null ? null : bundle.Load<SceneObject>(_GauntletBundleName.Split('/')[^1]);
        if (template == null)
        {
            VlxDebug.LogWarning($"{inURL} has no gauntlet, or nobody wants it any more.");
            ResourceManager.Unload(_GauntletBundleName);
            return;
        }
        DetatchGauntlets(mDetatchGauntlet);
        PutOn(template);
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

    /// <summary>Takes the gauntlet off after the cast.</summary>
    public void DetatchGauntletLater() => mDetatchGauntlet = true;

    /// <summary>The end of a cast.</summary>
    public void ResetSpellCastAnim()
    {
        DetatchGauntlets(mDetatchGauntlet);
        StandIdle();
    }

    public void DestroyParticleEffects()
    {
        Destroy(mParticleEffect);
        mParticleEffect = null;
    }

    protected override void OnCreated() => mAvatarController = Get<AvatarController>();

    protected override void OnDestroyed() => DestroyParticleEffects();

    private void PutOn(SceneObject template)
    {
        Destroy(mGauntlet);
        mGauntlet = Instantiate(template);
        Transform? elbow = Utilities.FindChildTransform(Owner, ELBOW);
        mGauntlet.Transform.SetParent(elbow == null ? Transform : elbow, keepWorldPlacement: false);
        mGauntlet.Transform.LocalPosition = _GauntletPositionOffset;
        mGauntlet.Transform.LocalRotation = Quaternion.Identity;
        BundleUser.Add(mGauntlet, _GauntletBundleName);
    }

    private void Gesture(AvatarStateAnims clips)
    {
        string before = mAvatarController!.pCurrentAnim;
        if (mAvatarController._MainRoot != null && MathF.Abs(MathF.IEEERemainder(mAvatarController._MainRoot.LocalEulerAngles.Y, 360f)) > 0.01f)
        {
            mAvatarController.pCurrentAnim = clips._Idle;
            AvAvatar.PlayAnimInstant(Owner, clips._Idle);
            mAvatarController.pState = AvatarState.IDLE;
        }
        // The figure does not begin to fidget meanwhile.
        mAvatarController.pFidgetTime = mAvatarController.pCurrentStateData!._FidgetTimeMax;
        bool isRunning = before.Length > 0 && (before == clips._Run || before == clips._RunLeft || before == clips._RunRight);
        AvAvatar.PlayAnim(Owner, isRunning ? _Anim_Shoot_Run : _Anim_Shoot, ClipWrap.Once);
    }

    private void StandIdle()
    {
        if (pStateAnims is { } clips)
        {
            mAvatarController!.pCurrentAnim = clips._Idle;
            AvAvatar.PlayAnim(Owner, clips._Idle, ClipWrap.Loop);
        }
    }

    /// <summary>The arm must be where this frame shows it.</summary>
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
        mParticleEffect.Transform.Rotation = Rotations.Looking(Transform.Up, -Transform.Forward);
    }
}
