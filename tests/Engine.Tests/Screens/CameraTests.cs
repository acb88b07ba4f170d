/*
 * Checks how a camera maps the world to the screen, what it draws and where, both directly and
 * through a canvas or a texture. Most expected numbers follow from one scale: the orthographic
 * size is half the visible height, so pixels per unit are the screen height divided by twice that
 * size. The tests place a camera, draw a frame where pixels matter, and compare positions or
 * colours.
 */
namespace Engine.Tests.Screens;

public class CameraTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void World_positions_are_converted_to_screen_positions_and_back(bool isOrthographic)
    {
        using var stage = new DrawingStage(width: 200f, height: 100f);
        Camera camera = AddCamera(new Vector3(3f, 4f, -10f));
        camera.IsOrthographic = isOrthographic;
        // Both projections must give the same numbers at a distance of 5. Size 5 shows 10 units in
        // 100 pixels, and a field of view of 90 degrees also shows 5 units up and down there,
        // since the tangent of 45 degrees is 1. So one unit to the right is 10 pixels.
        camera.OrthographicSize = 5f;
        camera.FieldOfView = 90f;
        // Turned so that the camera's axes differ from those of the world.
        camera.Transform.LocalEulerAngles = new Vector3(0f, 20f, 0f);
        Vector3 ahead = camera.Transform.Position + (camera.Transform.Forward * 5f);
        Assert.Equal(new Vector3(100f, 50f, 5f), Round(camera.WorldToScreen(ahead)));
        Assert.Equal(new Vector3(110f, 100f, 5f), Round(camera.WorldToScreen(ahead + camera.Transform.Right + (camera.Transform.Up * 5f))));
        var position = new Vector3(1f, 2f, 3f);
        Vector3 screenPoint = camera.WorldToScreen(position);
        Assert.Equal(position, Round(camera.ScreenToWorld(screenPoint)));
        Ray ray = camera.ScreenToRay(new Vector2(screenPoint.X, screenPoint.Y));
        // The cross product is zero only if the position lies on the line of the ray.
        Assert.Equal(0f, Vector3.Cross(position - ray.Origin, ray.Direction).Length(), 2);
    }

    [Fact]
    public void A_clip_area_cuts_the_picture_without_moving_the_rest()
    {
        using var stage = new DrawingStage();
        Camera camera = AddCamera(new Vector3(0f, 0f, -10f));
        camera.OrthographicSize = 100f;
        // A cleared background would fill the picture with pixels, and the drawn area would no
        // longer be that of the sprite.
        camera.ClearsBackground = false;
        var sprite = new SceneObject("Sprite").Add<SpriteRenderer>();
        // One pixel at density 0.01 is 100 units wide, and one unit is one pixel here. Centred at
        // x = 20, the sprite covers 70 to 170 across and 50 to 150 upwards.
        sprite.Sprite = new Sprite(new Texture(1, 1, [255, 255, 255, 255]), new Rect(0f, 0f, 1f, 1f), density: 0.01f);
        sprite.Transform.Position = new Vector3(20f, 0f, 0f);
        stage.Draw();
        Assert.Equal(new Rect(70f, 50f, 100f, 100f), stage.FindDrawnArea());
        // The area spans 40 to 110 upwards, so the sprite keeps its place and loses what is above
        // 110, which leaves a height of 60.
        camera.ClipArea = new Rect(0f, 40f, 200f, 70f);
        stage.Draw();
        Assert.Equal(new Rect(70f, 50f, 100f, 60f), stage.FindDrawnArea());
        // The sprite isn't on the layer this mask selects, so nothing is drawn.
        camera.LayerMask = 2;
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(100f, 100f));
    }

    [Fact]
    public void A_canvas_shown_by_a_camera_lies_in_the_world_beneath_the_overlay()
    {
        using var stage = new DrawingStage();
        Camera camera = AddCamera(new Vector3(50f, 50f, -10f));
        // Shows 100 units in 200 pixels, so the cell from 10 to 30 units covers pixels 20 to 60.
        // The green overlay starts at pixel 50 and hides the rest of it.
        camera.OrthographicSize = 50f;
        Canvas grid = stage.AddCanvas("Grid");
        grid.Camera = camera;
        var gridRect = (ElementRect)grid.Transform;
        // The stage stretches new canvases, so the anchors are set to a point to give this one a
        // size and place of its own.
        gridRect.AnchorMin = gridRect.AnchorMax = gridRect.Pivot = Vector2.Zero;
        gridRect.Size = new Vector2(100f, 100f);
        gridRect.Position = Vector3.Zero;
        ImageElement cell = stage.AddImage(new Rect(10f, 10f, 20f, 20f), Color.Red, grid.Transform);
        cell.CatchesPointer = true;
        stage.AddImage(new Rect(50f, 0f, 50f, 200f), Color.Green);
        stage.Draw();
        Assert.Equal([Color.Red, Color.Green, Color.Black], [stage.ColorAt(30f, 30f), stage.ColorAt(55f, 30f), stage.ColorAt(10f, 10f)]);
        Assert.Equal(new Vector3(20f, 30f, 0f), Round(grid.ScreenToWorld(new Vector2(40f, 60f))));
        Assert.Equal(new Vector3(40f, 60f, 0f), Round(new Vector3(grid.WorldToScreen(new Vector3(20f, 30f, 0f)), 0f)));
        Assert.True(cell.IsHitBy(grid.ScreenToRay(new Vector2(30f, 30f))));
        // Pixel 15 is 7.5 units, just short of the cell, while pixel 30 is 15 units and inside.
        Assert.False(cell.IsHitBy(grid.ScreenToRay(new Vector2(15f, 15f))));
    }

    [Fact]
    public void A_camera_draws_into_a_texture_that_others_show()
    {
        using var stage = new DrawingStage();
        Camera camera = AddCamera(new Vector3(0f, 0f, -10f));
        camera.Target = new Texture(10, 20) { IsRenderTarget = true };
        camera.BackgroundColor = Color.Blue;
        camera.OrthographicSize = 10f;
        var box = new SceneObject("Box").Add<SpriteRenderer>();
        // The box is 10 units wide and starts at the centre, so it fills the upper right quarter.
        // Sampling finds it at 0.25, since the second coordinate counts from the top.
        box.Sprite = new Sprite(new Texture(1, 1, [255, 255, 255, 255]), new Rect(0f, 0f, 1f, 1f), density: 0.1f) { Pivot = Vector2.Zero };
        camera.DrawNow();
        Assert.Equal([Color.White, Color.Blue], [camera.Target.Sample(0.75f, 0.25f), camera.Target.Sample(0.75f, 0.75f)]);
        // A camera that draws into a texture isn't taken as the main one.
        Assert.Null(Camera.Main);
    }

    [Fact]
    public void A_forced_aspect_squeezes_what_the_camera_shows()
    {
        using var stage = new DrawingStage();
        Camera camera = AddCamera(new Vector3(0f, 0f, -10f));
        camera.OrthographicSize = 10f;
        // The square screen now shows 40 by 20 units, so a unit is 5 pixels wide and 10 high. The
        // box of 20 by 10 becomes a square from 50 to 150, and the samples lie 2 pixels to either
        // side of its edge.
        camera.ForcedAspect = 2f;
        Assert.Equal(new Vector3(150f, 150f, 10f), Round(camera.WorldToScreen(new Vector3(10f, 5f, 0f))));
        var box = new SceneObject("Box").Add<MeshRenderer>();
        box.Transform.LocalScale = new Vector3(20f, 10f, 1f);
        stage.Draw();
        Assert.NotEqual(Color.Black, stage.ColorAt(52f, 52f));
        Assert.Equal([Color.Black, Color.Black], [stage.ColorAt(48f, 100f), stage.ColorAt(100f, 48f)]);
    }

    private static Camera AddCamera(Vector3 position)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = position;
        return camera;
    }

    /// <summary>
    /// Takes off the rounding noise of the matrices, so that vectors can be compared exactly.
    /// </summary>
    private static Vector3 Round(Vector3 v) => new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2), MathF.Round(v.Z, 2));
}
