/*
 * Uses the fox, the walker and the sliders of the valley page and checks the resulting positions,
 * rotations and materials. Place and Walk move the walker and let the simulation run on, so a
 * check sees the settled state. The test framework creates a new instance for each test, so each
 * starts with a fresh valley.
 */
using Brindlemoor.Workbench;

namespace Game.Tests.Workbench;

/// <summary>Tests the workbench page with the 3D valley.</summary>
public sealed class ValleyTests : IDisposable
{
    private readonly WorkbenchStage stage = new("Space");

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_fox_finds_a_path_to_the_tapped_position()
    {
        Transform fox = stage.Find<ValleyFox>("Fox").Transform;
        Camera view = stage.Find<Camera>("View");
        // Each path starts where the last one ended. The second target lies 1.8 units up, the
        // height that the walker reaches by the stairs below.
        foreach (Vector3 position in new[] { new Vector3(-4.4f, 0f, 1.6f), new Vector3(4f, 1.8f, 4.6f), new Vector3(1f, 0f, 3.4f) })
        {
            stage.Hand.Tap(view.WorldToScreen(position).AsVector2());
            stage.Hand.Wait(8f);
            Assert.True(Vector3.Distance(position, fox.Position) < 0.4f, $"It was called to {position} and is at {fox.Position}.");
        }
    }

    [Fact]
    public void The_walker_pushes_the_ball_wades_jumps_and_climbs_the_stairs()
    {
        Transform walker = stage.Find<ValleyWalker>("Walker").Transform;
        Transform ball = stage.Find<Body>("Ball").Transform;
        // Starts 1.2 units to the left of the ball, so that walking right runs into it.
        Place(walker, ball.Position - new Vector3(1.2f, 0f, 0f));
        Vector3 before = ball.Position;
        Walk(KeyCode.Right, 1f);
        stage.Hand.Wait(2f);
        Assert.True(ball.Position.X > before.X + 1.5f, $"The ball went from {before} to {ball.Position}.");

        Place(walker, new Vector3(-1f, 0.2f, -2.6f));
        Walk(KeyCode.Left, 1.6f);
        // The walker started at 0.2 and must now stand lower, in the water.
        Assert.InRange(walker.Position.Y, -1.2f, -0.4f);

        Place(walker, new Vector3(5f, 0.2f, -1f));
        // Read after Place has waited, so it is the height of the ground and not the 0.2 that was
        // set.
        float ground = walker.Position.Y;
        stage.Hand.HeldKeys.Add(KeyCode.Space);
        stage.Hand.Wait(0.3f);
        stage.Hand.HeldKeys.Clear();
        // Checked while the walker is in the air. One second later it must be back on the ground.
        Assert.True(walker.Position.Y > ground + 0.7f, $"jumped {walker.Position.Y - ground}");
        stage.Hand.Wait(1f);
        Assert.Equal(ground, walker.Position.Y, 0.05f);
        Walk(KeyCode.Up, 2.2f);
        Assert.Equal(1.8f, walker.Position.Y, 0.1f);
    }

    [Fact]
    public void The_fox_is_dressed_photographed_and_moved_by_sliders()
    {
        ValleyFox fox = stage.Find<ValleyFox>("Fox");
        int initialChildCount = fox._Head.ChildCount;
        Transform knee = fox._Clips.Transform.Find("Hips/ThighL")!;
        stage.Hand.Wait(0.3f);
        // Taken before the slider moves, as the pose to compare with.
        Quaternion standingRotation = knee.LocalRotation;
        Vector2 slider = WorkbenchStage.CenterOf(stage.Find<ClipSlider>("Sit")._Bar);
        stage.Hand.Drag(slider, slider + new Vector2(400f, 0f));
        stage.Hand.Wait(0.2f);
        Assert.True(Rotations.GetAngle(standingRotation, knee.LocalRotation) > 20f, "it sits");

        stage.Tap("Hat");
        // The hat hangs below the head as one more child, and a second tap must remove it again.
        Assert.Equal(initialChildCount + 1, fox._Head.ChildCount);
        stage.Tap("Hat");
        Assert.Equal(initialChildCount, fox._Head.ChildCount);

        Color fur = fox._Body.OwnMaterial(0).GetOrAddValue("_PrimaryColor").Color;
        stage.Tap("Coat");
        Assert.NotEqual(fur, fox._Body.OwnMaterial(0).GetOrAddValue("_PrimaryColor").Color);
        stage.Tap("Snap");
        Assert.True(stage.Find<RawImageElement>("Picture").Texture!.IsRenderTarget);
    }

    /// <summary>
    /// Moves the walker directly, without walking, then gives it half a second to settle.
    /// </summary>
    private void Place(Transform walker, Vector3 position)
    {
        walker.Position = position;
        stage.Hand.Wait(0.5f);
    }

    /// <summary>
    /// Releases all held keys afterwards, not only this one, and lets the walker come to rest.
    /// </summary>
    private void Walk(KeyCode key, float seconds)
    {
        stage.Hand.HeldKeys.Add(key);
        stage.Hand.Wait(seconds);
        stage.Hand.HeldKeys.Clear();
        stage.Hand.Wait(0.3f);
    }
}
