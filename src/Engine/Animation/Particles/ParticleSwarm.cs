/*
 * Simulates an emitter's particles as plain structs in one growing array and turns them into
 * quads. Only the first Count slots are valid: Add appends, Advance compacts, and both move
 * particles through Particle.Advance. AddToMesh and Write share TryGetQuad for size, rotation,
 * sprite and colour, then lay the quad flat on a canvas or turn it towards a camera. Write fills
 * four vertices per particle, so its span must be sized from Count after the last Add or Advance.
 */
namespace Engine;

internal struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    /// <summary>
    /// In degrees, as is Spin per second; TryGetQuad converts it to radians.
    /// </summary>
    public float Angle;
    public float Spin;
    /// <summary>
    /// The height before the emitter's size curve is applied; the width follows from the sprite's
    /// proportions.
    /// </summary>
    public float Size;
    public float Age;
    public float Lifetime;
    public int SpriteIndex;

    public void Advance(float seconds, float gravity, Vector3 drift)
    {
        Age += seconds;
        Velocity.Y -= gravity * seconds;
        // Uses the velocity that gravity has just changed. Drift shifts the position but isn't
        // stored in Velocity, so it doesn't build up over frames.
        Position += (Velocity + drift) * seconds;
        Angle += Spin * seconds;
    }
}

/// <summary>The particles of an emitter, the oldest first.</summary>
internal sealed class ParticleSwarm
{
    private Particle[] particles = new Particle[16];

    public int Count { get; private set; }

    /// <summary>
    /// Keeps the array for reuse; slots from Count onwards hold stale particles that nothing reads.
    /// </summary>
    public void Clear() => Count = 0;

    /// <summary>Adds a particle that was emitted earlier in this frame, and moves it accordingly.</summary>
    public void Add(Particle particle, float age, float gravity, Vector3 drift)
    {
        if (Count == particles.Length)
        {
            Array.Resize(ref particles, Count * 2);
        }
        // An age beyond the lifetime is not rejected here; such a particle stays until the next
        // Advance.
        particle.Advance(age, gravity, drift);
        particles[Count++] = particle;
    }

    /// <summary>Moves all particles and removes those whose lifetime is over.</summary>
    public void Advance(float seconds, float gravity, Vector3 drift)
    {
        int aliveCount = 0;
        for (int i = 0; i < Count; i++)
        {
            particles[i].Advance(seconds, gravity, drift);
            if (particles[i].Age < particles[i].Lifetime)
            {
                // Survivors move forward in order. aliveCount never exceeds i, so no unread
                // particle is overwritten: if the second of three dies, the third moves to slot 1
                // and Count becomes 2.
                particles[aliveCount++] = particles[i];
            }
        }
        Count = aliveCount;
    }

    /// <summary>Adds the particles to a canvas mesh.</summary>
    public void AddToMesh(GraphicMesh mesh, ParticleEmitter emitter, in Matrix4x4 toLocal, Color tint)
    {
        foreach (ref readonly Particle particle in particles.AsSpan(0, Count))
        {
            if (TryGetQuad(particle, emitter, tint, out Sprite sprite, out Vector2 right, out Vector2 up, out uint color))
            {
                var position = new Vector2(particle.Position.X, particle.Position.Y);
                mesh.AddQuad(
                    Vector2.Transform(position - right - up, toLocal),
                    Vector2.Transform(position - right + up, toLocal),
                    Vector2.Transform(position + right + up, toLocal),
                    Vector2.Transform(position + right - up, toLocal),
                    sprite.Uv,
                    color);
            }
        }
    }

    /// <summary>Writes four vertices for each particle, which faces a camera with the given rotation.</summary>
    public void Write(Span<Vertex> vertices, ParticleEmitter emitter, in Matrix4x4 toWorld, float scale, Quaternion rotation, Color tint)
    {
        Vector3 cameraRight = Vector3.Transform(Vector3.UnitX, rotation) * scale;
        Vector3 cameraUp = Vector3.Transform(Vector3.UnitY, rotation) * scale;
        for (int i = 0; i < Count; i++)
        {
            Span<Vertex> corners = vertices.Slice(i * 4, 4);
            // An invisible particle keeps its four slots as identical default vertices, a quad
            // without area, so particle i always starts at vertex i * 4.
            corners.Clear();
            if (TryGetQuad(particles[i], emitter, tint, out Sprite sprite, out Vector2 right, out Vector2 up, out uint color))
            {
                var position = Vector3.Transform(particles[i].Position, toWorld);
                // The rotated 2D vectors are re-expressed in the camera's axes, which already
                // include the scale.
                Vector3 halfWidth = (cameraRight * right.X) + (cameraUp * right.Y);
                Vector3 halfHeight = (cameraRight * up.X) + (cameraUp * up.Y);
                Rect uv = sprite.Uv;
                corners[0] = new Vertex(position - halfWidth - halfHeight, new Vector2(uv.X, uv.Top), color);
                corners[1] = new Vertex(position - halfWidth + halfHeight, new Vector2(uv.X, uv.Y), color);
                corners[2] = new Vertex(position + halfWidth + halfHeight, new Vector2(uv.Right, uv.Y), color);
                corners[3] = new Vertex(position + halfWidth - halfHeight, new Vector2(uv.Right, uv.Top), color);
            }
        }
    }

    /// <summary>Returns the smallest axis-aligned box that contains the positions of all particles.</summary>
    public Bounds CalculateBounds(in Matrix4x4 toWorld)
    {
        Bounds all = default;
        for (int i = 0; i < Count; i++)
        {
            var position = Vector3.Transform(particles[i].Position, toWorld);
            var particleBounds = new Bounds(position, position);
            // The first box replaces the default one, as a union with that would draw in the
            // origin. Without particles the default is returned.
            all = i == 0 ? particleBounds : all.Union(particleBounds);
        }
        return all;
    }

    /// <summary>
    /// Returns a particle's sprite and colour, and half of its width and height as rotated vectors. The result is false if the
    /// particle is invisible.
    /// </summary>
    private static bool TryGetQuad(
        in Particle particle, ParticleEmitter emitter, Color tint, out Sprite sprite, out Vector2 right, out Vector2 up, out uint color)
    {
        // Capped because Add can store a particle that is already past its lifetime.
        float lifeFraction = Math.Min(particle.Age / particle.Lifetime, 1f);
        float height = particle.Size * emitter.SizeOverLife.Evaluate(lifeFraction);
        Color currentColor = emitter.Colors.Evaluate(lifeFraction) * tint;
        sprite = emitter.GetSprite(particle.SpriteIndex);
        (float sin, float cos) = MathF.SinCos(particle.Angle * (MathF.PI / 180f));
        // With a height of 1 and a 64 by 32 sprite, this vector is 1 long and up is 0.5; at 90
        // degrees right points along +Y and up along -X.
        right = new Vector2(cos, sin) * (height * sprite.Size.X / sprite.Size.Y / 2f);
        up = new Vector2(-sin, cos) * (height / 2f);
        color = currentColor.ToRgba32();
        return height > 0f && currentColor.A > 0f;
    }
}
