using System.Diagnostics.CodeAnalysis;

namespace Veltrix.Pet;

// Bones, attached objects and particle effects.
public abstract partial class Character
{
    public virtual void ChangeTexture(Texture texture)
    {
    }

    public Transform? FindBoneTransform(string name) => Utilities.FindChildTransform(gameObject, name);

    /// <param name="path">Path from the creature to the bone, separated by slashes.</param>
    /// <param name="scale">The new scale.</param>
    public void SetBoneScaleFullPath(string path, Vector3 scale) => SetScale(transform.Find(path), path, scale);

    public void SetBoneScale0(string name, Vector3 scale) => SetScale(FindBoneTransform(name), name, scale);

    /// <summary>Attaches an object to a bone.</summary>
    public static void AttachObject(Transform bone, Transform obj, Vector3 offset, Vector3 scale)
    {
        obj.SetParent(bone, keepWorldPlacement: false);
        (obj.LocalPosition, obj.LocalRotation, obj.LocalScale) = (offset, Quaternion.Identity, scale);
    }

    /// <summary>Starts or stops the particle effect on a bone.</summary>
    public void SetEmitter(string name, bool on)
    {
        if (!TryFindEmitter(name, out ParticleEmitter? emitter))
        {
            return;
        }
        if (on)
        {
            emitter.Play();
        }
        else
        {
            emitter.Stop();
        }
    }

    public void DisableAllEmitters() => Array.ForEach(GetAllBelow<ParticleEmitter>(), static emitter => emitter.Stop());

    /// <summary>Changes the colour of the particle effect on a bone, but keeps its transparency over time.</summary>
    public void SetParticleColor(string name, Color color)
    {
        if (TryFindEmitter(name, out ParticleEmitter? emitter))
        {
            ColorRamp old = emitter.Colors;
            emitter.Colors = new ColorRamp(Key(0f), Key(0.25f), Key(0.5f), Key(0.75f), Key(1f));

            (float, Color) Key(float time) => (time, color with { A = old.Evaluate(time).A });
        }
    }

    protected bool TryFindEmitter(string name, [NotNullWhen(true)] out ParticleEmitter? emitter)
    {
        Transform? bone = FindBoneTransform(name);
        emitter = bone == null ? null : bone.Get<ParticleEmitter>();
        return emitter != null;
    }

    private void SetScale(Transform? bone, string name, Vector3 scale)
    {
        if (bone == null)
        {
            VlxDebug.LogError(Name + " Bone not found " + name);
            return;
        }
        bone.LocalScale = scale;
    }
}
