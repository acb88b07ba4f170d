/*
 * Compares drawn pixels with positions computed by hand, for effects that depend on the camera,
 * the ground or time. AddCamera gives 10 pixels a unit around pixel 100, and each Draw advances
 * the game by 0.1 seconds, so the number of draws decides how far a particle has drifted and which
 * debug lines are left. An empty picture shows up as a clear pixel or as an infinite edge of the
 * drawn area.
 */
using Engine.Tests.Screens;

namespace Engine.Tests.Models;

/// <summary>Tests what is drawn into the world besides meshes: particles, rings on the ground, and debug lines.</summary>
public sealed class WorldEffectTests : IDisposable
{
    private readonly DrawingStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Particles_face_every_camera_and_drift()
    {
        var spark = new SceneObject("Spark").Add<ParticleEmitter>();
        spark.Sprites = [new Sprite(new Texture(1, 1, [255, 255, 255, 255]), new Rect(0f, 0f, 1f, 1f))];
        (spark.Rate, spark.Speed, spark.Lifetime, spark.StartSize) = (0f, 0f, 10f, 2f);
        // With a rate of 0, this burst is the only source, so exactly one particle is measured.
        spark.Bursts = [new ParticleBurst(0f, 1)];
        spark.Drift = new Vector3(0f, 0f, 5f);
        // The emitter's turn must affect neither the particle, which faces the camera, nor its
        // drift, which follows the world's Z axis.
        spark.Transform.LocalEulerAngles = new Vector3(0f, 70f, 0f);
        Camera camera = AddCamera(new Vector3(0f, 0f, -50f), Vector3.Zero);
        stage.Draw();
        // A size of 2 units gives 20 pixels around the middle. The drift points away from the
        // camera and can't be seen in a view without perspective.
        Assert.Equal(new Rect(90f, 90f, 20f, 20f), stage.FindDrawnArea());

        // Now seen from the left. After another 0.9 s the particle has drifted 5 units, which is to the left in this view.
        (camera.Transform.Position, camera.Transform.LocalEulerAngles) = (new Vector3(-50f, 0f, 0f), new Vector3(0f, 90f, 0f));
        for (int i = 0; i < 9; i++)
        {
            stage.Draw();
        }
        Assert.Equal(new Rect(40f, 90f, 20f, 20f), stage.FindDrawnArea());
    }

    [Fact]
    public void A_ring_lies_on_the_ground_below_its_object_also_on_a_step()
    {
        // The boxes are 1 unit high, so their tops are at -0.5 and 0.5. The second begins at Z = 0
        // and forms a step through the middle of the ring.
        AddBox(new Vector3(0f, -1f, 0f));
        AddBox(new Vector3(0f, 0f, 10f));
        var ring = new SceneObject("Ring").Add<GroundRing>();
        (ring.Radius, ring.Width, ring.Color) = (4f, 1f, Color.Red);
        ring.Transform.Position = new Vector3(0f, 1.5f, 0f);
        AddCamera(new Vector3(0f, 35f, -35f), new Vector3(45f, 0f, 0f));
        stage.Draw();
        // The ring's front is on the ground at -0.5, its back on the step at 0.5.
        Rect drawnArea = stage.FindDrawnArea();
        Assert.Equal([60f, 140f], [drawnArea.Min.X, drawnArea.Max.X], static (a, b) => Math.Abs(a - b) < 2f);
        // At 45 degrees, a unit of depth or height takes 10 * sin 45° = 7.07 pixels. The front is
        // at 4 + 0.5 = 4.5 units below the middle and the back 4.5 above it. The ring floats 0.04
        // over the surface, which makes 4.46 and 4.54.
        Assert.Equal([100f - (4.46f * 7.07f), 100f + (4.54f * 7.07f)], [drawnArea.Min.Y, drawnArea.Max.Y], static (a, b) => Math.Abs(a - b) < 2f);
        // The middle of the ring stays open.
        Assert.Equal(Color.Clear, stage.ColorAt(100f, 100f));

        // Half of the ring is beyond a ledge.
        (ring.Radius, ring.Transform.Position) = (2f, new Vector3(0f, 1.5f, -9.9f));
        stage.Draw();
        // The front reaches Z = -11.9, beyond the ground's edge at -10, and is still drawn at the
        // ground's height: 11.9 + 0.5 - 0.04 = 12.36.
        Assert.Equal(100f - (12.36f * 7.07f), stage.FindDrawnArea().Y, 2f);

        // High above the ground there is no surface for the ring, so nothing is drawn.
        ring.Transform.Position = new Vector3(0f, 8f, 0f);
        stage.Draw();
        // If no pixel is drawn, the area's lower edge stays at infinity.
        Assert.Equal(float.PositiveInfinity, stage.FindDrawnArea().X);

        (ring.Transform.Position, ring.Transform.LocalScale) = (new Vector3(0f, 1.5f, 0f), Vector3.Zero);
        // The ring is near the ground again, so only its scale of zero can be what hides it.
        stage.Draw();
        Assert.Equal(float.PositiveInfinity, stage.FindDrawnArea().X);
    }

    [Fact]
    public void Debug_lines_and_labels_are_shown_for_their_time_if_switched_on()
    {
        AddCamera(new Vector3(0f, 0f, -50f), Vector3.Zero);
        DebugLines lines = stage.Game.DebugLines;
        // Added while the lines are switched off. It would last 5 seconds, yet it must not appear
        // after they are switched on.
        lines.AddLine(Vector3.Zero, Vector3.UnitX, Color.Red, seconds: 5f);
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(105f, 100f));

        lines.IsShown = true;
        lines.AddBox(Vector3.Zero, new Vector3(4f), Color.Red);
        lines.AddLine(new Vector3(-5f, 5f, 0f), new Vector3(5f, 5f, 0f), Color.Green, seconds: 0.15f);
        lines.AddLabel(new Vector3(5f, 5f, 0f), "Here", Color.Green, seconds: 0.15f);
        var labels = (SimulatedDebugGui)stage.Game.DebugGui;
        var camera = Camera.Main!;
        // Builds the view without advancing the game, so that the box, which lasts for one frame
        // only, can still be counted.
        DrawFrame frame = stage.Game.Options.Display.BeginFrame();
        stage.Game.DrawView(camera, frame);
        // The box has 12 edges and the green line makes 13, with 4 vertices each. The red line
        // from before isn't among them.
        Assert.Equal(13 * 4, frame[0].VertexCount);
        stage.Draw();
        // This frame took 0.1 s. The box's edge at X = 2 is gone, and the green line has 0.05 s
        // left, so it vanishes with the next draw.
        Assert.Equal((Color.Clear, Color.Green), (stage.ColorAt(120f, 110f), stage.ColorAt(100f, 150f)));
        Assert.Equal(["Here"], labels.Texts);
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(100f, 150f));
    }

    /// <summary>
    /// The ground is only a collider and draws nothing, so the measured area is that of the ring
    /// alone.
    /// </summary>
    private static void AddBox(Vector3 position) =>
        new SceneObject("Ground") { Transform = { Position = position } }.Add<BoxCollider>().Size = new Vector3(20f, 1f, 20f);

    /// <summary>Adds a camera that shows 20 units, at 10 pixels each.</summary>
    private static Camera AddCamera(Vector3 position, Vector3 angles)
    {
        var camera = new SceneObject("View").Add<Camera>();
        (camera.Transform.Position, camera.Transform.LocalEulerAngles) = (position, angles);
        camera.OrthographicSize = 10f;
        camera.ClearsBackground = false;
        return camera;
    }
}
