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

    private void Pass(float seconds)
    {
        swarm.Advance(seconds, Gravity);
        float left = seconds;
        while (IsPlaying && left > 0f)
        {
            float round = Math.Max(Duration, ShortestRound);
            float step = Math.Min(left, round - time);
            Send(step, left);
            left -= step;
            if (time >= round)
            {
                time = 0f;
                IsPlaying = Loops;
            }
        }
    }

    /// <summary>Sends what is due in the next seconds of the present round. Each particle gets the age that it has at the end of the frame.</summary>
    private void Send(float seconds, float untilFrameEnd)
    {
        float share = Runtime.Current.ParticleShare;
        float rate = Rate * share;
        foreach (ParticleBurst burst in Bursts)
        {
            if (burst.Time >= time && burst.Time < time + seconds)
            {
                for (int i = 0; i < burst.Count * share; i++)
                {
                    Emit(untilFrameEnd - (burst.Time - time));
                }
            }
        }
        for (owed += rate * seconds; owed >= 1f; owed--)
        {
            Emit(untilFrameEnd - seconds + ((owed - 1f) / rate));
        }
        time += seconds;
    }

    private void Emit(float age)
    {
        if (swarm.Count >= MostParticles)
        {
            return;
        }
        float direction = (Direction + (Spread * (random.NextSingle() - 0.5f))) * (MathF.PI / 180f);
        Vector2 velocity = new Vector2(MathF.Cos(direction), MathF.Sin(direction)) * Speed.Pick(random);
        Vector2 place = Area * new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
        if (!FollowsObject)
        {
            Matrix4x4 toWorld = Transform.ToWorld;
            place = Vector2.Transform(place, toWorld);
            velocity = Vector2.TransformNormal(velocity, toWorld);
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
            Gravity);
    }
}
