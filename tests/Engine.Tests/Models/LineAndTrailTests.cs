/*
 * Draws lines and trails into a small picture and measures which pixels they cover. AddCamera sets
 * the scale, 10 pixels a unit with the world's origin at pixel 100, and each Draw also advances
 * the game by a tenth of a second, which the trail's numbers depend on.
 */
using Engine.Tests.Screens;

namespace Engine.Tests.Models;

public class LineAndTrailTests
{
    [Fact]
    public void A_line_has_the_given_width_and_faces_every_camera()
    {
        using var stage = new DrawingStage();
        var line = new SceneObject("Line").Add<LineRenderer>();
        line.Materials = [new Material { Blend = BlendMode.Normal }];
        line.Points.AddRange([new Vector3(-5f, 0f, 0f), new Vector3(5f, 0f, 0f)]);
        (line.StartWidth, line.EndWidth, line.EndColor) = (1f, 3f, Color.Red);
        Camera camera = AddCamera();
        stage.Draw();
        // The line runs from pixel 50 to 150. Its wider end is 3 units, so it covers 30 pixels
        // around the middle, from 85 to 115.
        Assert.Equal(new Rect(50f, 85f, 100f, 30f), stage.FindDrawnArea());
        // Just inside the start the colour has already faded a little towards red, which the added
        // 0.02 makes up for.
        Assert.Equal([1f, 1f], [stage.ColorAt(52f, 100f).G + 0.02f, stage.ColorAt(148f, 100f).R], static (a, b) => Math.Abs(a - b) < 0.02f);

        // Seen from above, a flat strip fixed in the world would be a thin edge. The same area
        // shows that it turns to the camera.
        camera.Transform.Position = new Vector3(0f, 10f, 0f);
        camera.Transform.LocalEulerAngles = new Vector3(90f, 0f, 0f);
        stage.Draw();
        Assert.Equal(new Rect(50f, 85f, 100f, 30f), stage.FindDrawnArea());

        // One remaining point makes no line.
        line.Points.RemoveAt(0);
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(148f, 100f));
    }

    [Fact]
    public void A_trail_follows_its_object_and_vanishes()
    {
        using var stage = new DrawingStage();
        var trail = new SceneObject("Comet").Add<TrailRenderer>();
        trail.Materials = [new Material { Blend = BlendMode.Normal }];
        trail.Lifetime = 0.5f;
        AddCamera();
        for (int i = 0; i < 10; i++)
        {
            stage.Draw();
            trail.Transform.Position += new Vector3(1f, 0f, 0f);
        }
        stage.Draw();
        // The trail covers half a second at 10 units a second. It ends at the object, whose X is 10: the edge of the picture.
        Assert.Equal(new Rect(150f, 95f, 50f, 10f), stage.FindDrawnArea());
        stage.Game.Step(0.3f);
        stage.Draw();
        // The object rests now. After 0.3 s and another frame of 0.1 s, only 0.1 s of the trail is
        // left: 10 pixels before the edge at 200.
        Assert.InRange(stage.FindDrawnArea().X, 185f, 195f);
        for (int i = 0; i < 3; i++)
        {
            stage.Draw();
        }
        Assert.Equal(Color.Clear, stage.ColorAt(199f, 100f));
    }

    /// <summary>Adds a camera that shows 20 units, at 10 pixels each.</summary>
    private static Camera AddCamera()
    {
        var camera = new SceneObject("View").Add<Camera>();
        camera.Transform.Position = new Vector3(0f, 0f, -10f);
        camera.OrthographicSize = 10f;
        // Undrawn pixels stay clear, so they can be told from drawn ones.
        camera.ClearsBackground = false;
        return camera;
    }
}
