/*
 * Steps a runtime by hand and checks how many particles an emitter keeps alive, what mesh they
 * build and where they are drawn. AddEmitter puts a silenced emitter on the shared owner object,
 * so a test sets its values first and then calls Play. Wait turns a span of seconds into frames of
 * a chosen length.
 */
namespace Engine.Tests.Animation;

public sealed class ParticleTests : IDisposable
{
    /// <summary>
    /// Field initializers run in textual order, so the runtime exists before the scene object is
    /// made.
    /// </summary>
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly SceneObject owner = SceneObject.NewElement("Sparks");

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.25f)]
    public void The_number_of_particles_does_not_depend_on_the_frame_rate(float frameSeconds)
    {
        ParticleEmitter emitter = AddEmitter();
        emitter.Rate = 20f;
        emitter.Bursts = [new ParticleBurst(0.5f, 7)];
        emitter.Duration = 1f;
        emitter.Loops = false;
        emitter.Lifetime = 1.5f;
        emitter.Play();
        Wait(0.75f, frameSeconds);
        // At 0.75 s the rate has given 20 × 0.75 = 15 particles and the burst at 0.5 s adds 7,
        // which makes 22. The range leaves room for one that is still due.
        Assert.InRange(emitter.Count, 21, 22);
        Wait(0.5f, frameSeconds);
        // Emission ended at 1 s with 20 + 7 = 27 particles. At 1.25 s none has reached its
        // lifetime of 1.5 s, so the emitter is alive but no longer playing.
        Assert.InRange(emitter.Count, 26, 27);
        Assert.True(!emitter.IsPlaying && emitter.IsAlive);
        // Particles born near 1 s die near 2.5 s, and this wait ends at 2.75 s.
        Wait(1.5f, frameSeconds);
        Assert.False(emitter.IsAlive);
    }

    [Fact]
    public void A_low_particle_density_emits_fewer_particles()
    {
        game.ParticleDensity = 0.25f;
        ParticleEmitter emitter = AddEmitter();
        emitter.Rate = 40f;
        emitter.Bursts = [new ParticleBurst(0f, 8), new ParticleBurst(0.1f, 1)];
        emitter.Lifetime = 5f;
        emitter.Play();
        Wait(1f, 0.1f);
        // A quarter of the rate gives 10 particles and a quarter of the first burst gives 2. The
        // burst of one scales to 0.25, so the range accepts a total with or without it.
        Assert.InRange(emitter.Count, 12, 13);
    }

    [Fact]
    public void Particles_fly_grow_and_fade_as_configured()
    {
        ParticleEmitter emitter = AddEmitter();
        emitter.Rate = 0f;
        emitter.Bursts = [new ParticleBurst(0f, 1)];
        emitter.Lifetime = 1f;
        emitter.Speed = 100f;
        emitter.Direction = 0f;
        emitter.Spread = 0f;
        emitter.StartSize = 10f;
        emitter.SizeOverLife = AnimationCurve.CreateLine(0f, 1f, 1f, 3f);
        emitter.Colors = ColorRamp.Parse("White, Clear", null);
        emitter.Play();
        game.Step(0.25f);
        game.Step(0.25f);
        var mesh = new GraphicMesh();
        owner.Get<ParticleElement>()!.BuildMesh(mesh);
        Assert.Equal(4, mesh.VertexCount);
        // At age 0.5 s the particle has flown 100 × 0.5 = 50 along x, and the curve gives 10 × 2 =
        // 20 as its size. Opposite corners therefore lie 10 to either side of (50, 0).
        Assert.Equal((new Vector3(40f, -10f, 0f), new Vector3(60f, 10f, 0f)), (mesh.Vertices[0].Position, mesh.Vertices[2].Position));
        Assert.Equal(new Color(0.5f, 0.5f, 0.5f, 0.5f).ToRgba32(), mesh.Vertices[0].Color);
        emitter.Stop(clear: true);
        Assert.False(emitter.IsAlive);
    }

    [Fact]
    public void Particles_can_stay_behind_when_their_object_moves()
    {
        ParticleEmitter emitter = AddEmitter();
        emitter.FollowsObject = false;
        emitter.Speed = 0f;
        emitter.Area = Vector2.Zero;
        emitter.Prewarms = true;
        emitter.Play();
        // No step has run since Play, so these particles come from prewarming alone.
        Assert.True(emitter.Count > 5);
        owner.Transform.Position += new Vector3(100f, 0f, 0f);
        var mesh = new GraphicMesh();
        emitter.BuildMesh(mesh, Color.White);
        // The mesh is relative to the object, so particles left at the old place appear at -100.
        // The mean of two opposite corners is the centre, whatever the size.
        Assert.Equal(-100f, (mesh.Vertices[0].Position.X + mesh.Vertices[2].Position.X) / 2f, 2);
    }

    [Fact]
    public void Particles_are_drawn_on_canvases_and_in_the_world()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0f, 0f, -10f);
        new SceneObject("Dust").Add<ParticleEmitter>().Bursts = [new ParticleBurst(0f, 3)];
        SceneObject canvas = SceneObject.NewElement("Canvas");
        canvas.Add<Canvas>();
        SceneObject sparks = SceneObject.NewElement("Sparks", canvas.Transform);
        sparks.Add<ParticleEmitter>().Bursts = [new ParticleBurst(0f, 5)];
        game.Step(0.02f);
        game.Step(0.02f);
        DrawFrame frame = ((NoDisplay)game.Options.Display).Frame;
        // Each particle is a quad of 4 vertices. The world's pass comes before the canvas's pass.
        Assert.Equal([3 * 4, 5 * 4], Enumerable.Range(0, frame.PassCount).Select(i => frame[i].VertexCount));
    }

    private ParticleEmitter AddEmitter()
    {
        var emitter = owner.Add<ParticleEmitter>();
        // Clears whatever the new emitter has begun by itself, so that only the test's own Play
        // counts.
        emitter.Stop(clear: true);
        game.Step(0f);
        return emitter;
    }

    private void Wait(float seconds, float frameSeconds)
    {
        // The tolerance absorbs float error in the sum; without it, 75 additions of 0.01 could end
        // just below 0.75 and cause an extra frame.
        for (float passed = 0f; passed < seconds - 0.001f; passed += frameSeconds)
        {
            game.Step(frameSeconds);
        }
    }
}
