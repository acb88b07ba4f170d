using Veltrix.Tweening;

namespace Veltrix.Ui;

/// <summary>One type of effect, with an entry for each graphic that it changes.</summary>
public abstract class EffectBase<TEntry> where TEntry : EffectEntry
{
    public bool _UseEffect;
    public TEntry[] _ApplyTo = [];
}

public abstract class EffectEntry
{
    public Graphic? _Widget;
}

public class PositionEffect : EffectBase<PositionEffectData>;

public class ScaleEffect : EffectBase<ScaleEffectData>;

public class ColorEffect : EffectBase<ColorEffectData>;

public class SpriteEffect : EffectBase<SpriteEffectData>;

/// <summary>The position that a graphic moves to, relative to its parent.</summary>
public class PositionEffectData : EffectEntry
{
    public float _Time = 0.1f;
    public Vector3 _Offset;
    public EaseType _PositionEffect = EaseType.EaseInOutBack;
}

public class ScaleEffectData : EffectEntry
{
    public float _Time = 0.1f;
    public Vector3 _Scale = new(1.5f, 1.5f, 0f);
    public EaseType _ScaleEffect = EaseType.EaseInOutBack;
}

public class ColorEffectData : EffectEntry
{
    public float _Time = 0.1f;
    public Color _Color = Color.Grey;
    public EaseType _ColorEffect = EaseType.EaseInOutBack;
}

public class SpriteEffectData : EffectEntry
{
    public Sprite? _Sprite;
}

public class ParticleEffect
{
    public ParticleEffectData[] _Particles = [];
}

public class ParticleEffectData
{
    public ParticleEmitter? _Particle;

    /// <summary>0 keeps the emitter's own size.</summary>
    public float _StartSize;
}
