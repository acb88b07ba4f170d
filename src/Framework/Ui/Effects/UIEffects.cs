using Veltrix.Sounds;

namespace Veltrix.Ui;

/// <summary>A set of effects for a widget: sound, position, scale, colour, sprites and particles.</summary>
public class UIEffects
{
    public Sound _Clip = new();
    public PositionEffect _PositionEffect = new();
    public ScaleEffect _ScaleEffect = new();
    public ColorEffect _ColorEffect = new();
    public SpriteEffect _SpriteEffect = new();
    public ParticleEffect _ParticleEffect = new();

    /// <summary>Maximum time in seconds for which the set stays applied; no limit unless it is above 0.</summary>
    public float _MaxDuration = -1f;

    private SoundChannel? mChannel;

    /// <summary>Returns an effect's entry for a graphic, or null if the effect is not in use or has none.</summary>
    public static TEntry? FindEntry<TEntry>(EffectBase<TEntry>? effect, Graphic graphic) where TEntry : EffectEntry =>
        effect is { _UseEffect: true } ? Array.Find(effect._ApplyTo, entry => entry._Widget == graphic) : null;

    /// <summary>Starts or stops the sound and the particles.</summary>
    public void Play(bool on)
    {
        PlayParticle(on);
        PlaySound(on);
    }

    public void PlaySound(bool on)
    {
        if (on && _Clip._AudioClip != null && _Clip._Settings._Pool.Length > 0)
        {
            mChannel = _Clip.Play();
        }
        else if (!on)
        {
            if (mChannel != null && SoundChannel.ClipCompare(mChannel.pClip, _Clip._AudioClip))
            {
                mChannel.Stop();
            }
            mChannel = null;
        }
    }

    public void PlayParticle(bool play)
    {
        foreach (ParticleEffectData entry in _ParticleEffect._Particles)
        {
            if (entry._Particle == null)
            {
                continue;
            }
            if (!play)
            {
                entry._Particle.Stop();
                continue;
            }
            if (entry._StartSize != 0f)
            {
                entry._Particle.StartSize = entry._StartSize;
            }
            entry._Particle.Play();
        }
    }
}
