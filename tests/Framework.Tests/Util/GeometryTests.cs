/*
 * Checks the scale that makes an object span a given number of pixels at a marker's position, by
 * projecting the result back through the camera.
 */
namespace Framework.Tests.Util;

public sealed class GeometryTests
{
    [Fact]
    public void An_object_is_scaled_to_a_given_length_on_the_screen()
    {
        using GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(Utilities).Assembly);
        Camera camera = new SceneObject("Camera").Add<Camera>();
        camera.IsOrthographic = false;
        Transform marker = new SceneObject("Marker").Transform;
        marker.Position = new Vector3(0f, 0f, 10f);
        MeshRenderer box = new SceneObject("Box").Add<MeshRenderer>();
        box.Shape = MeshShape.Box;

        // A box with edges of 1 has a diagonal of √3, so this is its scaled length in the world.
        float diagonal = MathF.Sqrt(3f) * Utilities.GetScaleProportion(box, 120f, 200f, camera, marker);
        Vector3 half = Vector3.UnitY * (diagonal / 2f);
        Assert.Equal(200f, camera.WorldToScreen(marker.Position + half).Y - camera.WorldToScreen(marker.Position - half).Y, 0.1f);
    }
}
