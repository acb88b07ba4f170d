namespace Engine;

/// <summary>One particle: where it is, how it moves, and how old it is.</summary>
internal struct Particle
{
    public Vector3 Place;
    public Vector3 Velocity;
    public float Angle;
    public float Spin;
    public float Size;
    public float Age;
    public float Lifetime;
    public int Sprite;

    public void Advance(float seconds, float gravity, Vector3 drift)
    {
        Age += seconds;
        Velocity.Y -= gravity * seconds;
        Place += (Velocity + drift) * seconds;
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
    public void Add(Particle particle, float age, float gravity, Vector3 drift)
    {
        if (Count == particles.Length)
        {
            Array.Resize(ref particles, Count * 2);
        }
        particle.Advance(age, gravity, drift);
        particles[Count++] = particle;
    }

    /// <summary>Moves all particles and removes those whose time is over.</summary>
    public void Advance(float seconds, float gravity, Vector3 drift)
    {
        int kept = 0;
        for (int i = 0; i < Count; i++)
        {
            particles[i].Advance(seconds, gravity, drift);
            if (particles[i].Age < particles[i].Lifetime)
            {
                particles[kept++] = particles[i];
            }
        }
        Count = kept;
    }

    /// <summary>Adds the particles to a flat mesh.</summary>
    public void Build(GraphicMesh mesh, ParticleEmitter look, in Matrix4x4 toLocal, Color tint)
    {
        foreach (ref readonly Particle particle in particles.AsSpan(0, Count))
        {
            if (IsSeen(particle, look, tint, out Sprite sprite, out Vector2 right, out Vector2 up, out uint color))
            {
                var place = new Vector2(particle.Place.X, particle.Place.Y);
                mesh.AddQuad(
                    Vector2.Transform(place - right - up, toLocal),
                    Vector2.Transform(place - right + up, toLocal),
                    Vector2.Transform(place + right + up, toLocal),
                    Vector2.Transform(place + right - up, toLocal),
                    sprite.Uv,
                    color);
            }
        }
    }

    /// <summary>Writes four corners for each particle, which face whoever is turned like this.</summary>
    public void Write(Span<Vertex> room, ParticleEmitter look, in Matrix4x4 toWorld, float scale, Quaternion turn, Color tint)
    {
        Vector3 across = Vector3.Transform(Vector3.UnitX, turn) * scale;
        Vector3 above = Vector3.Transform(Vector3.UnitY, turn) * scale;
        for (int i = 0; i < Count; i++)
        {
            Span<Vertex> corners = room.Slice(i * 4, 4);
            corners.Clear();
            if (IsSeen(particles[i], look, tint, out Sprite sprite, out Vector2 right, out Vector2 up, out uint color))
            {
                var place = Vector3.Transform(particles[i].Place, toWorld);
                Vector3 half = (across * right.X) + (above * right.Y);
                Vector3 high = (across * up.X) + (above * up.Y);
                Rect uv = sprite.Uv;
                corners[0] = new Vertex(place - half - high, new Vector2(uv.X, uv.Top), color);
                corners[1] = new Vertex(place - half + high, new Vector2(uv.X, uv.Y), color);
                corners[2] = new Vertex(place + half + high, new Vector2(uv.Right, uv.Y), color);
                corners[3] = new Vertex(place + half - high, new Vector2(uv.Right, uv.Top), color);
            }
        }
    }

    /// <summary>The smallest upright box that holds the places of all particles.</summary>
    public Bounds PlacesIn(in Matrix4x4 toWorld)
    {
        Bounds all = default;
        for (int i = 0; i < Count; i++)
        {
            var place = Vector3.Transform(particles[i].Place, toWorld);
            var one = new Bounds(place, place);
            all = i == 0 ? one : all.With(one);
        }
        return all;
    }

    /// <summary>Half the width and half the height of a particle, turned as it is; false while nothing of it is to be seen.</summary>
    private static bool IsSeen(in Particle particle, ParticleEmitter look, Color tint, out Sprite sprite, out Vector2 right, out Vector2 up, out uint color)
    {
        float life = Math.Min(particle.Age / particle.Lifetime, 1f);
        float height = particle.Size * look.SizeOverLife.Evaluate(life);
        Color now = look.Colors.Evaluate(life) * tint;
        sprite = look.SpriteOf(particle.Sprite);
        (float sin, float cos) = MathF.SinCos(particle.Angle * (MathF.PI / 180f));
        right = new Vector2(cos, sin) * (height * sprite.Size.X / sprite.Size.Y / 2f);
        up = new Vector2(-sin, cos) * (height / 2f);
        color = now.ToRgba32();
        return height > 0f && now.A > 0f;
    }
}
