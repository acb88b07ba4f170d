namespace Engine;

public sealed partial class ParticleEmitter
{
    private const float WarmUpStepSeconds = 1f / 30f;
    private const float MinDurationSeconds = 0.01f;

    private readonly ParticleSwarm swarm = new();
    private Random random = new(0);
    private ParticleElement? element;
    private float time;
    private float pendingParticles;

    /// <summary>Whether it is emitting particles.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Whether it is emitting particles, or some still exist.</summary>
    public bool IsAlive => IsPlaying || swarm.Count > 0;

    /// <summary>The number of existing particles.</summary>
    public int Count => swarm.Count;

    internal Texture Texture => GetSprite(0).Texture;

    /// <summary>Starts emitting from the beginning. Existing particles stay.</summary>
    public void Play()
    {
        IsPlaying = true;
        time = 0f;
        pendingParticles = 0f;
        if (Prewarms && Loops)
        {
            float warmUpSeconds = Math.Max(Duration, Lifetime.Max);
            for (float simulatedSeconds = 0f; simulatedSeconds < warmUpSeconds; simulatedSeconds += WarmUpStepSeconds)
            {
                Simulate(WarmUpStepSeconds);
            }
        }
    }

    /// <summary>Stops emitting. Existing particles stay until the end of their lives, unless <paramref name="clear"/> is true.</summary>
    public void Stop(bool clear = false)
    {
        IsPlaying = false;
        if (clear)
        {
            Clear();
        }
    }

    /// <summary>Removes all particles.</summary>
    public void Clear()
    {
        swarm.Clear();
        element?.MarkChanged();
    }

    /// <summary>Adds the particles to a mesh in the object's own coordinates.</summary>
    internal void BuildMesh(GraphicMesh mesh, Color tint)
    {
        Matrix4x4 toLocal = Matrix4x4.Identity;
        if (FollowsObject || Matrix4x4.Invert(Transform.ToWorld, out toLocal))
        {
            swarm.AddToMesh(mesh, this, toLocal, tint);
        }
    }

    /// <summary>Draws the particles in the world, for a camera.</summary>
    internal void Draw(DrawPass pass, ReadOnlySpan<int> triangleIndices, Color tint)
    {
        Span<Vertex> vertices = pass.Reserve(swarm.Count * 4, triangleIndices, Texture, Blend, null);
        Matrix4x4 toWorld = FollowsObject ? Transform.ToWorld : Matrix4x4.Identity;
        swarm.Write(vertices, this, toWorld, FollowsObject ? Math.Abs(Transform.WorldScale.Y) : 1f, pass.Rotation, tint);
    }

    internal Bounds Bounds => swarm.CalculateBounds(FollowsObject ? Transform.ToWorld : Matrix4x4.Identity);

    internal Sprite GetSprite(int index) => Sprites.Length == 0 ? Runtime.Current.Animations.DefaultParticleSprite : Sprites[index % Sprites.Length];

    internal override void Advance(float seconds)
    {
        if (IsAlive)
        {
            Simulate(seconds);
            element?.MarkChanged();
        }
    }

    private protected override void Begin()
    {
        // The emitter has random numbers of its own, so that the number of particles doesn't change random results in the game.
        random = new Random(Runtime.Current.Options.Seed + Id);
        if (Transform is ElementRect)
        {
            element = Get<ParticleElement>() ?? Owner.Add<ParticleElement>();
            element.Emitter = this;
            element.Blend = Blend;
        }
        else
        {
            (Get<ParticleRenderer>() ?? Owner.Add<ParticleRenderer>()).Emitter = this;
        }
        if (PlaysAtStart)
        {
            Play();
        }
    }

    private protected override void End() => Stop(clear: true);

    /// <summary>The drift in the coordinates of the particles.</summary>
    private Vector3 ParticleDrift => Drift != Vector3.Zero && FollowsObject && Matrix4x4.Invert(Transform.ToWorld, out Matrix4x4 toLocal)
        ? Vector3.TransformNormal(Drift, toLocal)
        : Drift;

    private void Simulate(float seconds)
    {
        Vector3 drift = ParticleDrift;
        swarm.Advance(seconds, Gravity, drift);
        float secondsLeft = seconds;
        while (IsPlaying && secondsLeft > 0f)
        {
            float cycleLength = Math.Max(Duration, MinDurationSeconds);
            float step = Math.Min(secondsLeft, cycleLength - time);
            EmitDueParticles(step, secondsLeft, drift);
            secondsLeft -= step;
            if (time >= cycleLength)
            {
                time = 0f;
                IsPlaying = Loops;
            }
        }
    }

    /// <summary>Emits what is due in the next seconds of the current cycle. Each particle gets the age that it has at the end of the frame.</summary>
    private void EmitDueParticles(float seconds, float secondsUntilFrameEnd, Vector3 drift)
    {
        float density = Runtime.Current.ParticleDensity;
        float rate = Rate * density;
        foreach (ParticleBurst burst in Bursts)
        {
            if (burst.Time >= time && burst.Time < time + seconds)
            {
                for (int i = 0; i < burst.Count * density; i++)
                {
                    Emit(secondsUntilFrameEnd - (burst.Time - time), drift);
                }
            }
        }
        for (pendingParticles += rate * seconds; pendingParticles >= 1f; pendingParticles--)
        {
            Emit(secondsUntilFrameEnd - seconds + ((pendingParticles - 1f) / rate), drift);
        }
        time += seconds;
    }

    private void Emit(float age, Vector3 drift)
    {
        if (swarm.Count >= MaxParticles)
        {
            return;
        }
        float direction = (Direction + (Spread * (random.NextSingle() - 0.5f))) * (MathF.PI / 180f);
        Vector3 velocity = new Vector3(MathF.Cos(direction), MathF.Sin(direction), 0f) * Speed.Pick(random);
        var position = new Vector3(Area * new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f), 0f);
        if (!FollowsObject)
        {
            Matrix4x4 toWorld = Transform.ToWorld;
            position = Vector3.Transform(position, toWorld);
            velocity = Vector3.TransformNormal(velocity, toWorld);
        }
        swarm.Add(
            new Particle
            {
                Position = position,
                Velocity = velocity,
                Angle = StartAngle.Pick(random),
                Spin = Spin.Pick(random),
                Size = StartSize.Pick(random),
                Lifetime = Lifetime.Pick(random),
                SpriteIndex = Sprites.Length == 0 ? 0 : random.Next(Sprites.Length),
            },
            age,
            Gravity,
            drift);
    }
}
