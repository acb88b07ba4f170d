namespace Engine;

/// <summary>One particle: where it is, how it moves, and how old it is.</summary>
internal struct Particle
{
    public Vector2 Place;
    public Vector2 Velocity;
    public float Angle;
    public float Spin;
    public float Size;
    public float Age;
    public float Lifetime;
    public int Sprite;

    public void Advance(float seconds, float gravity)
    {
        Age += seconds;
        Velocity.Y -= gravity * seconds;
        Place += Velocity * seconds;
        Angle += Spin * seconds;
    }
}

/// <summary>The particles of an emitter, the oldest first.</summary>
internal sealed class ParticleSwarm
{
    private Particle[] particles = new Particle[16];

    public int Count { get; private set; }

    public void Clear() => Count = 0;

    /// <summary>Adds a particle that has been on its way for some time of this frame.</summary>
    public void Add(Particle particle, float age, float gravity)
    {
        if (Count == particles.Length)
        {
            Array.Resize(ref particles, Count * 2);
        }
        particle.Advance(age, gravity);
        particles[Count++] = particle;
    }

    /// <summary>Moves all particles and removes those whose time is over.</summary>
    public void Advance(float seconds, float gravity)
    {
        int kept = 0;
        for (int i = 0; i < Count; i++)
        {
            particles[i].Advance(seconds, gravity);
            if (particles[i].Age < particles[i].Lifetime)
            {
                particles[kept++] = particles[i];
            }
        }
        Count = kept;
    }

    public void Build(GraphicMesh mesh, ParticleEmitter look, in Matrix4x4 toLocal, Color tint)
    {
        foreach (ref readonly Particle particle in particles.AsSpan(0, Count))
        {
            float life = Math.Min(particle.Age / particle.Lifetime, 1f);
            float height = particle.Size * look.SizeOverLife.Evaluate(life);
            Color color = look.Colors.Evaluate(life) * tint;
            if (height <= 0f || color.A <= 0f)
            {
                continue;
            }
            Sprite sprite = look.SpriteOf(particle.Sprite);
            float width = height * sprite.Size.X / sprite.Size.Y;
            (float sin, float cos) = MathF.SinCos(particle.Angle * (MathF.PI / 180f));
            Vector2 right = new Vector2(cos, sin) * (width / 2f);
            Vector2 up = new Vector2(-sin, cos) * (height / 2f);
            mesh.AddQuad(
                Vector2.Transform(particle.Place - right - up, toLocal),
                Vector2.Transform(particle.Place - right + up, toLocal),
                Vector2.Transform(particle.Place + right + up, toLocal),
                Vector2.Transform(particle.Place + right - up, toLocal),
                sprite.Uv,
                color.ToRgba32());
        }
    }
}
