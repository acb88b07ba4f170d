/*
 * Tests workbench pages whose results lie in a 3D view or in pixels: the first four tests use a
 * WorkbenchStage and compare positions, speeds, the camera or a texture before and after simulated
 * input. The last one starts its own GameProcess with a software display, because it calls Bitmap
 * directly and needs no page. Movement is checked after generous waits and with tolerances, while
 * pixels must match exactly.
 */
using Veltrix.Graphics;
using Veltrix.Splines;
using Veltrix.Ui;

namespace Game.Tests.Workbench;

/// <summary>Tests the pages of the workbench about paths, cameras and pictures.</summary>
public sealed class WorldPagesTests
{
    [Fact]
    public void The_pet_goes_over_the_hills_and_waits_at_the_gate_until_it_is_let_through()
    {
        using var stage = new WorkbenchStage("Paths");
        SplineControl pet = stage.Find<SplineControl>("Pet");
        // Two laps are needed because the pet may start beyond the hills; the climb is checked
        // only in the second, which runs the whole way from gate to gate.
        for (int lap = 0; lap < 2; lap++)
        {
            float highest = 0f;
            // Waits until the button can be used, but for no more than 30 seconds (300 times 0.1),
            // and notes the greatest height on the way.
            for (int i = 0; i < 300 && !stage.Find<UIWidget>("SendOn").pInteractable; i++)
            {
                stage.Hand.Wait(0.1f);
                highest = Math.Max(highest, pet.transform.Position.Y);
            }
            stage.Hand.Wait(1.5f);
            Assert.Equal(0f, pet.Speed);
            // Below -0.9 the pet faces the negative z direction to within about 26 degrees.
            Assert.True(pet.transform.Forward.Z < -0.9f, "it looks at the visitor");
            Assert.True(lap == 0 || highest > 0.8f, $"it climbs the hills, but came only up to {highest}");
            stage.Tap("SendOn");
            stage.Hand.Wait(2f);
            Assert.Equal(1.8f, pet.Speed, 0.001f);
        }
    }

    [Fact]
    public void The_person_walks_to_the_tapped_position()
    {
        using var stage = new WorkbenchStage("Paths");
        SplineControl person = stage.Find<SplineControl>("Person");
        Camera view = stage.Find<Camera>("View");
        // Each target is given as x, z and the height of the ground there. The height is needed to
        // find the right point on the screen: the second target lies 1.2 up.
        foreach ((float x, float z, float height) in new[] { (-2f, -2.5f, 0f), (-0.8f, 2.2f, 1.2f) })
        {
            stage.Tap("Facing");
            stage.Hand.Tap(view.WorldToScreen(new Vector3(x, height, z)).AsVector2());
            stage.Hand.Wait(6f);
            Assert.Equal(0f, Vector3.Distance(new Vector3(x, height, z), person.transform.Position), 0.2f);
            Assert.Equal(0f, person.Speed);
        }
    }

    [Fact]
    public void Two_fingers_zoom_and_rotate_the_island()
    {
        using var stage = new WorkbenchStage("TwoFingers");
        Transform view = stage.Find<Camera>("View").Transform;
        Vector3 before = view.Position;
        // Finger 0 rests while finger 1 circles it and moves away: from 200 to 390 units and
        // through 0.95 radians, about 54 degrees. The spreading brings the camera closer and the
        // turning rotates the view.
        for (int i = 0; i < 20; i++)
        {
            float angle = i * 0.05f;
            // The list holds the complete touches of a frame, so it is built anew each time; the
            // constant ids 0 and 1 mark them as the same two fingers.
            stage.Hand.Touches.Clear();
            stage.Hand.Touches.Add(new TouchPoint(0, new Vector2(500f, 500f)));
            stage.Hand.Touches.Add(new TouchPoint(1, new Vector2(500f, 500f) + (new Vector2(MathF.Sin(angle), MathF.Cos(angle)) * (200f + (10f * i)))));
            stage.Hand.Wait(1f / 60f);
        }
        float releaseDistance = view.Position.Length();
        stage.Hand.Touches.Clear();
        stage.Hand.Wait(1f);
        Assert.True(releaseDistance < before.Length() - 1f, "closer");
        // Both fingers are lifted by now, so any further approach comes from the remaining
        // momentum.
        Assert.True(view.Position.Length() < releaseDistance - 0.1f, "it glides on");
        Assert.True(MathF.Abs(view.Position.X) > 2f, "turned");
    }

    [Fact]
    public void A_drawing_is_coloured_in_stamped_saved_and_read_again()
    {
        using var stage = new WorkbenchStage("Bitmap");
        Texture sheet = stage.Find<UIWidget>("Paper").pTexture!;
        // Copies the pixels, so that what happens to the sheet later can't change the array it is
        // compared with.
        byte[] drawing = [.. sheet.Pixels];
        stage.Tap("Paper");
        byte[] coloured = [.. sheet.Pixels];
        Assert.NotEqual(drawing, coloured);
        // Saving must come before the stamps, as Read is expected to bring back the coloured sheet
        // without them.
        stage.Tap("Save");
        foreach (string tool in new[] { "Stretch", "Tile", "Aligned", "Flip", "Write" })
        {
            byte[] before = [.. sheet.Pixels];
            stage.Tap(tool);
            // Write is exempt from the check that the tool changes the sheet; the others must
            // leave a visible mark.
            Assert.True(tool == "Write" || !before.SequenceEqual(sheet.Pixels), tool);
        }
        stage.Tap("Read");
        Assert.Equal(coloured, sheet.Pixels);
        stage.Tap("Alpha");
        stage.Tap("INVERSE");
        stage.Tap("Anew");
        Assert.Equal(drawing, sheet.Pixels);

        Material water = stage.Find<ScrollUV>("Water").pMaterial!;
        float startOffset = water.Offset.X;
        stage.Hand.Wait(0.5f);
        // The offset falls by 0.2 in half a second, so the water moves at 0.4 a second.
        Assert.Equal(0.2f, startOffset - water.Offset.X, 0.01f);
    }

    [Fact]
    public void A_text_is_rendered_into_a_bitmap()
    {
        var canvas = new Vector2(1080f, 1920f);
        using var process = GameProcess.Begin(
            new RuntimeOptions { Display = new SoftwareDisplay(canvas), CanvasSize = canvas, BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        Transform world = EngineObject.Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>("PfWorkbenchBitmapWorld")!).Transform;
        var picture = new Bitmap(new Texture(400, 100));
        picture.InitializeTextRenderer(world.Find("Pen"), world.Find("Writing")!);
        picture.RenderText("Moss", syncBuffer: true);
        // With syncBuffer the colours can be read right after the call. Pixels that are more than
        // half opaque count as writing.
        int widePixels = picture._Colors.Count(static color => color.A > 0.5f);
        picture.RenderText("i", syncBuffer: true);
        int narrowPixels = picture._Colors.Count(static color => color.A > 0.5f);
        // The long word must cover over twice as many pixels as the single letter, which also
        // shows that the first text was wiped. The lower limit of 50 rules out an empty picture.
        Assert.True(widePixels > 2 * narrowPixels && narrowPixels > 50, $"{widePixels} and {narrowPixels} pixels");
        Assert.False(world.Find("Writing")!.Owner.IsActive);

        // There are so many new letters that their texture grows while the text is drawn.
        world.Find("Writing/Line")!.Get<TextElement>()!.Size = 90f;
        picture.RenderText("ABCDEFGHIJKLMNOPQRSTUVWXYZ", syncBuffer: true);
        // The second rendering finds its letters ready in the texture, so it shows whether the
        // growth has damaged the first.
        Color[] firstColors = picture._Colors;
        picture.RenderText("ABCDEFGHIJKLMNOPQRSTUVWXYZ", syncBuffer: true);
        Assert.Equal(picture._Colors, firstColors);
    }
}
