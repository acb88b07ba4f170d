namespace Veltrix.Pet;

// Effects that are shown while one of the pet's meters is full enough, only one at a time.
public partial class SanctuaryPet
{
    private SceneObject? mMoodPrtEffect;
    private PetMoodParticleData? mCurrMoodPrtData;
    private bool mDisableMoodParticle;

    public SceneObject? pMoodPrtEffect => mMoodPrtEffect == null ? null : mMoodPrtEffect;

    /// <param name="key">Name of a meter; empty to end the effect.</param>
    /// <param name="isForcePlay">Whether to show the effect even if the meter is too low.</param>
    public void PlayPetMoodParticle(string key, bool isForcePlay)
    {
        if (key.Length == 0)
        {
            StopPetMoodParticles();
        }
        else if (GetMeterTypeByKey(key) is { } type)
        {
            PlayPetMoodParticle(type, isForcePlay);
        }
    }

    public void PlayPetMoodParticle(SanctuaryPetMeterType type, bool isForcePlay)
    {
        if (mDisableMoodParticle)
        {
            StopPetMoodParticles();
            return;
        }
        if (Array.Find(pCurAgeData?._MoodParticlesOnPet ?? [], entry => entry._Type == type) is not { } effect
            || (!effect._AllowInLowDevice && Platform.IsLowMemoryDevice()))
        {
            return;
        }
        bool isShown = mCurrMoodPrtData?._Type == type;
        if (!isForcePlay && !PetMoodParticleAllowed(type, effect._ThresholdPercentage))
        {
            if (isShown)
            {
                StopPetMoodParticles();
            }
            return;
        }
        if (isShown && mMoodPrtEffect != null)
        {
            return;
        }
        if (!isShown)
        {
            StopPetMoodParticles();
        }
        mCurrMoodPrtData = effect;
        ResourceManager.LoadAssetFromBundle(effect._ParticleObject, OnMoodPrtEffectEventHandler, typeof(SceneObject), inUserData: effect);
    }

    public bool PetMoodParticleAllowed(SanctuaryPetMeterType type, int threshold) =>
        pData is { } data && SanctuaryData.GetMaxMeter(type, data) is > 0f and var maximum && MathF.Ceiling(GetMeterValue(type) / maximum * 100f) >= threshold;

    public void StopPetMoodParticles()
    {
        if (mMoodPrtEffect != null)
        {
            Destroy(mMoodPrtEffect);
        }
        (mMoodPrtEffect, mCurrMoodPrtData) = (null, null);
    }

    /// <param name="ignore">Whether these effects are disabled from now on.</param>
    public void SetMoodParticleIgnore(bool ignore)
    {
        mDisableMoodParticle = ignore;
        if (ignore)
        {
            StopPetMoodParticles();
        }
    }

    private void OnMoodPrtEffectEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError("Error !!! downloading mood particle effect");
        }
        if (inEvent != ResourceLoadEvent.COMPLETE)
        {
            return;
        }
        if (this == null || mCurrMoodPrtData is not { } data || data != inUserData || mMoodPrtEffect != null)
        {
            ResourceManager.Unload(inURL);
            return;
        }
        mMoodPrtEffect = MakeEffect(inURL, (SceneObject)inObject!, data._ParentBone, data._ParticleOffset);
        mMoodPrtEffect.Name = data._ParticleObject[(data._ParticleObject.LastIndexOf('/') + 1)..];
    }

    /// <summary>Attaches a loaded effect to a bone, or to the pet itself if the bone is missing.</summary>
    private SceneObject MakeEffect(string url, SceneObject template, string bone, Vector3 offset)
    {
        SceneObject effect = Instantiate(template);
        BundleReference.Add(effect, url);
        Transform? parent = bone.Length == 0 ? null : FindBoneTransform(bone);
        AttachObject(parent == null ? transform : parent, effect.Transform, offset, Vector3.One);
        return effect;
    }
}
