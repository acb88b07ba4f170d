/*
 * Checks two groups of scene queries: whether a camera sees an object, judged by its collider, and
 * how layer names turn into numbers and bit masks.
 */
namespace Game.Tests.World;

public sealed class SceneQueryTests
{
    [Fact]
    public void An_object_is_in_view_if_its_collider_is()
    {
        using var game = new Runtime(new RuntimeOptions());
        Camera camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(5000f, 0f, -10f);
        SceneObject box = new("Thing");
        box.Transform.Position = new Vector3(5000f, 0f, 0f);
        box.Add<BoxCollider>();
        Assert.True(Utilities.IsInView(camera, box));
        // The camera stays 5000 units away, so the box leaves the view sideways.
        box.Transform.Position = Vector3.Zero;
        Assert.False(Utilities.IsInView(camera, box));
    }

    [Fact]
    public void Ground_checks_exclude_layers_by_name()
    {
        using GameProcess process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        Assert.Equal(~Utilities.GetLayerMask("PointerOnly", "Figures", "Avatar", "IgnoreGroundRay", "Ignore Raycast"), Utilities.GetGroundRayCheckLayers());
        // Text holding a number counts as that layer, but 32 lies beyond the 32 bits of a mask and
        // gives -1, like an unknown name.
        Assert.Equal((2, 7, -1, -1), (Utilities.GetLayer("PointerOnly"), Utilities.GetLayer("7"), Utilities.GetLayer("32"), Utilities.GetLayer("Nowhere")));
        // An unknown name adds no bit, so the mask is 4 + 128 = 132.
        Assert.Equal((1 << 2) | (1 << 7), Utilities.GetLayerMask("PointerOnly", "Nowhere", "7"));
    }
}
