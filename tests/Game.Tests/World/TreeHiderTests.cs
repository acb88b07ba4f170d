/*
 * Checks that TreeHider turns off the renderer of a tree that would cover the figure, and leaves
 * other trees drawn. Each case puts one tree at an offset from the camera, lets the game run
 * briefly and reads the renderer's Enabled flag.
 */
using Brindlemoor.Sanctuary;

namespace Game.Tests.World;

public sealed class TreeHiderTests
{
    /// <summary>The camera looks at the figure from a distance of 10 metres.</summary>
    [Theory]
    [InlineData("between them", 0f, 5f, false)]
    [InlineData("beside the view", 2f, 5f, true)]
    [InlineData("behind the figure", 0f, 12f, true)]
    [InlineData("next to the camera", 1.5f, 0f, false)]
    public void Trees_that_would_hide_the_figure_are_not_drawn(string place, float right, float forward, bool isDrawn)
    {
        var hand = new SimulatedInput();
        using GameProcess process = GameProcess.Begin(new RuntimeOptions { Input = hand }, AllContent.GameTypes);
        Transform camera = new SceneObject("Camera").Add<Camera>().Transform;
        camera.Position = new Vector3(50f, 3f, 20f);
        // TreeHider is given no target here; the figure is reached through this static field.
        AvAvatar.pObject = new SceneObject("Figure") { Transform = { Position = new Vector3(50f, 2f, 30f) } };
        Transform plants = new SceneObject("Plants").Transform;
        var tree = new SceneObject("Tree", plants);
        (tree.Transform.Position, tree.Transform.LocalScale) = (camera.Position + new Vector3(right, -0.7f, forward), new Vector3(2f, 4f, 2f));
        tree.Add<CapsuleCollider>();
        MeshRenderer crown = tree.Add<MeshRenderer>();
        crown.Shape = MeshShape.Box;
        // The component sits on the parent, so it has to find the tree among the children.
        plants.Owner.Add<TreeHider>();
        // The flag changes while frames run, so time has to pass before it is read.
        hand.Wait(0.1f);
        Assert.True(crown.Enabled == isDrawn, place);
    }
}
