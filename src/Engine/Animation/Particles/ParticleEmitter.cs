namespace Engine;

/// <summary>
/// Emits small sprites: sparks, dust, confetti. It draws on the canvas if its object is an element, otherwise in the world, where the
/// particles face the camera. Lengths are in units of the canvas or the world; angles are in degrees, 0 to the right and 90 up.
/// </summary>
public sealed partial class ParticleEmitter : AnimatedComponent
{
    /// <summary>The sprites, of which each particle gets a random one; all must be in one texture. Without sprites the particles are soft dots.</summary>
    [Authored]
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Particles per second.</summary>
    [Authored]
    public float Rate { get; set; } = 10f;

    /// <summary>Particles that are emitted all at once, in addition to the rate: "0 20, 0.5 10".</summary>
    [Authored]
    public List<ParticleBurst> Bursts { get; set; } = [];

    /// <summary>The seconds for which it emits. If it loops, it then starts again.</summary>
    [Authored]
    public float Duration { get; set; } = 5f;

    [Authored]
    public bool Loops { get; set; } = true;

    /// <summary>Whether a looping emitter starts as if it had been emitting for a while.</summary>
    [Authored]
    public bool Prewarms { get; set; }

    /// <summary>Whether it starts when its object becomes active.</summary>
    [Authored]
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>The lifetime of a particle in seconds.</summary>
    [Authored]
    public NumberRange Lifetime { get; set; } = 1f;

    /// <summary>The initial height of a particle.</summary>
    [Authored]
    public NumberRange StartSize { get; set; } = 40f;

    /// <summary>The factor for a particle's size in the course of its life, from 0 to 1.</summary>
    [Authored]
    public AnimationCurve SizeOverLife { get; set; } = AnimationCurve.CreateLine(0f, 1f, 1f, 1f);

    /// <summary>The colour in the course of a particle's life, from 0 to 1.</summary>
    [Authored]
    public ColorRamp Colors { get; set; } = new();

    [Authored]
    public NumberRange Speed { get; set; } = 100f;

    /// <summary>The direction in which the particles fly, as an angle.</summary>
    [Authored]
    public float Direction { get; set; } = 90f;

    /// <summary>The angle over which the directions are spread; 360 is all around.</summary>
    [Authored]
    public float Spread { get; set; } = 360f;

    /// <summary>The downward acceleration, in units per second squared.</summary>
    [Authored]
    public float Gravity { get; set; }

    /// <summary>An additional velocity of the particles, in world coordinates.</summary>
    [Authored]
    public Vector3 Drift { get; set; }

    /// <summary>The initial rotation of a particle.</summary>
    [Authored]
    public NumberRange StartAngle { get; set; }

    /// <summary>The rotation speed of a particle, in degrees per second.</summary>
    [Authored]
    public NumberRange Spin { get; set; }

    /// <summary>The size of the rectangle, centred on the object, in which the particles appear.</summary>
    [Authored]
    public Vector2 Area { get; set; }

    /// <summary>Whether the particles move with the object. Otherwise they stay behind.</summary>
    [Authored]
    public bool FollowsObject { get; set; } = true;

    /// <summary>The maximum number of particles at a time.</summary>
    [Authored]
    public int MaxParticles { get; set; } = 500;

    [Authored]
    public BlendMode Blend { get; set; }
}
