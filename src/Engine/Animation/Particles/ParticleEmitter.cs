namespace Engine;

/// <summary>
/// Sends out small sprites: sparks, dust, confetti. It draws on a canvas when its object is an element, else in the world,
/// where they face the camera. Lengths are units of where it draws; angles are degrees, 0 to the right and 90 up.
/// </summary>
public sealed partial class ParticleEmitter : AnimatedComponent
{
    /// <summary>The sprites among which each particle gets one; they lie in one texture. Without sprites the particles are soft dots.</summary>
    [Authored]
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Particles a second.</summary>
    [Authored]
    public float Rate { get; set; } = 10f;

    /// <summary>Particles that come all at once, in addition to the rate: "0 20, 0.5 10".</summary>
    [Authored]
    public List<ParticleBurst> Bursts { get; set; } = [];

    /// <summary>Seconds for which the emitter sends; one that loops begins again then.</summary>
    [Authored]
    public float Duration { get; set; } = 5f;

    [Authored]
    public bool Loops { get; set; } = true;

    /// <summary>Looks at its start as if it had been sending for a while.</summary>
    [Authored]
    public bool Prewarms { get; set; }

    /// <summary>Begins whenever its object becomes active.</summary>
    [Authored]
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>Seconds that a particle lives.</summary>
    [Authored]
    public NumberRange Lifetime { get; set; } = 1f;

    /// <summary>The height of a particle at its start.</summary>
    [Authored]
    public NumberRange StartSize { get; set; } = 40f;

    /// <summary>The share of its size that a particle has in the course of its life, 0 to 1.</summary>
    [Authored]
    public AnimationCurve SizeOverLife { get; set; } = AnimationCurve.Line(0f, 1f, 1f, 1f);

    /// <summary>The colour in the course of its life, 0 to 1.</summary>
    [Authored]
    public ColorRamp Colors { get; set; } = new();

    [Authored]
    public NumberRange Speed { get; set; } = 100f;

    /// <summary>Where the particles fly to.</summary>
    [Authored]
    public float Direction { get; set; } = 90f;

    /// <summary>The angle over which they scatter; 360 is everywhere.</summary>
    [Authored]
    public float Spread { get; set; } = 360f;

    /// <summary>How much faster they fall every second.</summary>
    [Authored]
    public float Gravity { get; set; }

    /// <summary>A speed in the world that the particles get beside their own.</summary>
    [Authored]
    public Vector3 Drift { get; set; }

    /// <summary>How a particle is turned at its start.</summary>
    [Authored]
    public NumberRange StartAngle { get; set; }

    /// <summary>Degrees that a particle turns every second.</summary>
    [Authored]
    public NumberRange Spin { get; set; }

    /// <summary>The particles begin anywhere in a rectangle of this size about the object's place.</summary>
    [Authored]
    public Vector2 Area { get; set; }

    /// <summary>The particles move with the object; otherwise they stay behind.</summary>
    [Authored]
    public bool FollowsObject { get; set; } = true;

    /// <summary>So many can live at a time.</summary>
    [Authored]
    public int MostParticles { get; set; } = 500;

    [Authored]
    public BlendMode Blend { get; set; }
}
