namespace Engine;

public sealed partial class ParticleEmitter
{
    private const float WarmUpStep = 1f / 30f;
    private const float ShortestRound = 0.01f;

    private readonly ParticleSwarm swarm = new();
    private Random random = new(0);
    private ParticleElement? element;
    private float time;
    private float owed;

    /// <summary>Whether it sends out particles.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Whether it sends, or particles are still there.</summary>
    public bool IsAlive => IsPlaying || swarm.Count > 0;

    /// <summary>How many particles are there.</summary>
    public int Count => swarm.Count;

    internal Texture Texture => SpriteOf(0).Texture;

    /// <summary>Begins to send from the start; particles that are there live on.</summary>
    public void Play()
    {
        IsPlaying = true;
        time = 0f;
        owed = 0f;
        if (Prewarms && Loops)
        {
            float needed = Math.Max(Duration, Lifetime.Max);
            for (float passed = 0f; passed < needed; passed += WarmUpStep)
            {
                Pass(WarmUpStep);
            }
        }
    }

    /// <summary>Sends no more; the particles that are there live on unless they shall vanish.</summary>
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
            swarm.Build(mesh, this, toLocal, tint);
        }
    }

    /// <summary>Adds the particles to what a camera sees of the world.</summary>
    internal void Draw(DrawPass pass, ReadOnlySpan<int> quads, Color tint)
    {
        Span<Vertex> room = pass.Open(swarm.Count * 4, quads, Texture, Blend, null);
        Matrix4x4 toWorld = FollowsObject ? Transform.ToWorld : Matrix4x4.Identity;
        swarm.Write(room, this, toWorld, FollowsObject ? Math.Abs(Transform.WorldScale.Y) : 1f, pass.Turn, tint);
    }

    internal Bounds Bounds => swarm.PlacesIn(FollowsObject ? Transform.ToWorld : Matrix4x4.Identity);

    internal Sprite SpriteOf(int number) => Sprites.Length == 0 ? Runtime.Current.Animations.Dot : Sprites[number % Sprites.Length];

    internal override void Advance(float seconds)
    {
        if (IsAlive)
        {
            Pass(seconds);
            element?.MarkChanged();
        }
    }

    private protected override void Begin()
    {
        // Its own chance: how many sparks fly must not change what the game draws by lot.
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

    private protected override void Rest() => Stop(clear: true);

    /// <summary>The drift as the particles count it.</summary>
    private Vector3 DriftNow => Drift != Vector3.Zero && FollowsObject && Matrix4x4.Invert(Transform.ToWorld, out Matrix4x4 toLocal)
        ? Vector3.TransformNormal(Drift, toLocal)
        : Drift;

    private void Pass(float seconds)
    {
        Vector3 drift = DriftNow;
        swarm.Advance(seconds, Gravity, drift);
        float left = seconds;
        while (IsPlaying && left > 0f)
        {
            float round = Math.Max(Duration, ShortestRound);
            float step = Math.Min(left, round - time);
            Send(step, left, drift);
            left -= step;
            if (time >= round)
            {
                time = 0f;
                IsPlaying = Loops;
            }
        }
    }

    /// <summary>Sends what is due in the next seconds of the present round. Each particle gets the age that it has at the end of the frame.</summary>
    private void Send(float seconds, float untilFrameEnd, Vector3 drift)
    {
        float share = Runtime.Current.ParticleShare;
        float rate = Rate * share;
        foreach (ParticleBurst burst in Bursts)
        {
            if (burst.Time >= time && burst.Time < time + seconds)
            {
                for (int i = 0; i < burst.Count * share; i++)
                {
                    Emit(untilFrameEnd - (burst.Time - time), drift);
                }
            }
        }
        for (owed += rate * seconds; owed >= 1f; owed--)
        {
            Emit(untilFrameEnd - seconds + ((owed - 1f) / rate), drift);
        }
        time += seconds;
    }

    private void Emit(float age, Vector3 drift)
    {
        if (swarm.Count >= MostParticles)
        {
            return;
        }
        float direction = (Direction + (Spread * (random.NextSingle() - 0.5f))) * (MathF.PI / 180f);
        Vector3 velocity = new Vector3(MathF.Cos(direction), MathF.Sin(direction), 0f) * Speed.Pick(random);
        var place = new Vector3(Area * new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f), 0f);
        if (!FollowsObject)
        {
            Matrix4x4 toWorld = Transform.ToWorld;
            place = Vector3.Transform(place, toWorld);
            velocity = Vector3.TransformNormal(velocity, toWorld);
        }
        swarm.Add(
            new Particle
            {
                Place = place,
                Velocity = velocity,
                Angle = StartAngle.Pick(random),
                Spin = Spin.Pick(random),
                Size = StartSize.Pick(random),
                Lifetime = Lifetime.Pick(random),
                Sprite = Sprites.Length == 0 ? 0 : random.Next(Sprites.Length),
            },
            age,
            Gravity,
            drift);
    }
}
