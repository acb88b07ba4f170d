/*
 * Checks how meshes are drawn by the graphics card. One test draws the same scene with the
 * software display and in a real window and compares the two pictures; the other draws into a
 * render target and looks at two points. Draw builds the game anew for each display, runs one step
 * and takes the picture before the game is disposed, so both pictures come from equal scenes.
 */
namespace Desktop.Tests;

public sealed class MeshTests
{
    public static TheoryData<string> Shaders => ["Diffuse", "Self-Illumin/Diffuse", "Additive", "MrwHighlight", "Avatar", "AvatarSplash", "Pet"];

    /// <summary>The graphics card must bend, hide, light and colour a figure like the software display of the tests, pixel by pixel.</summary>
    [Theory]
    [MemberData(nameof(Shaders))]
    public void A_bent_figure_looks_the_same_with_and_without_a_window(string shader)
    {
        // Half of the 400 x 600 canvas is 200 x 300 pixels, the default size of TestWindow, so
        // bytes at the same index belong to the same pixel.
        Texture softwarePicture = Draw(new SoftwareDisplay(TestWindow.Canvas, 0.5f), shader, static display => ((SoftwareDisplay)display).Screen);
        using var window = new TestWindow();
        Texture windowPicture = Draw(window.Display, shader, _ => window.Picture);

        int differing = 0;
        int bright = 0;
        for (int i = 0; i < softwarePicture.Pixels.Length; i += 4)
        {
            // Takes the largest difference in red, green or blue; the fourth byte, alpha, is left
            // out.
            int difference = Enumerable.Range(i, 3).Max(part => Math.Abs(softwarePicture.Pixels[part] - windowPicture.Pixels[part]));
            differing += difference > 8 ? 1 : 0;
            // The background has 0.1 per channel, about 26 of 255, so its sum of about 78 doesn't
            // count as bright.
            bright += windowPicture.Pixels[i] + windowPicture.Pixels[i + 1] + windowPicture.Pixels[i + 2] > 200 ? 1 : 0;
        }
        // Comes before the checks, so that the pictures of a failed comparison can be looked at.
        // The folder has to exist.
        if (Environment.GetEnvironmentVariable("QUILLHAVEN_PICTURES") is { Length: > 0 } folder)
        {
            System.IO.File.WriteAllBytes(System.IO.Path.Combine(folder, shader.Replace('/', '-') + "-drawn.png"), softwarePicture.EncodePng());
            System.IO.File.WriteAllBytes(System.IO.Path.Combine(folder, shader.Replace('/', '-') + "-shown.png"), windowPicture.EncodePng());
        }
        // Between a quarter and 58 percent of the 60,000 pixels must be bright; otherwise two
        // empty pictures would pass as equal.
        Assert.InRange(bright, 15000, 35000);
        // Pixels at edges may differ.
        Assert.InRange(differing, 0, 400);
    }

    /// <summary>Render targets are drawn upside down, which reverses the winding order of the triangles.</summary>
    [Fact]
    public void A_camera_with_a_render_target_draws_front_faces()
    {
        using var window = new TestWindow();
        using var game = new Runtime(new RuntimeOptions { CanvasSize = TestWindow.Canvas, Display = window.Display });
        var box = new SceneObject("Box").Add<MeshRenderer>();
        box.Shape = MeshShape.Box;
        box.Materials = [new Material { Shader = "Self-Illumin/Diffuse", Color = Color.Red }];
        // If back faces were drawn in place of front faces, this smaller box would stand before
        // the red rear wall of the outer one, and the centre of the picture wouldn't be red.
        var innerBox = new SceneObject("Within").Add<MeshRenderer>();
        innerBox.Shape = MeshShape.Box;
        innerBox.Transform.LocalScale = new Vector3(0.5f);
        var camera = new SceneObject("View").Add<Camera>();
        camera.OrthographicSize = 1f;
        camera.Transform.Position = new Vector3(0f, 0f, -5f);
        camera.Target = new Texture(8, 8) { IsRenderTarget = true };
        game.Step(0.1f);
        camera.DrawNow();
        // The centre falls on the box, the point at a tenth beside it on the background.
        Assert.Equal(Color.Red, camera.Target.Sample(0.5f, 0.5f));
        Assert.Equal(Color.Black, camera.Target.Sample(0.1f, 0.1f));
    }

    private static Texture Draw(IDisplay display, string shader, Func<IDisplay, Texture> pictureOf)
    {
        using var game = new Runtime(new RuntimeOptions { CanvasSize = TestWindow.Canvas, Display = display });
        var files = new AssetSet(new MemorySource(("Figure.glb", ModelWriter.Column())), game.Assets);
        Texture checkerboard = Drawings.MakeTexture(2, Color.Red, Color.Blue, Color.Clear, Color.White);
        // The tiling of 2 by 3 goes past the edge of the texture. Its unequal numbers would also
        // reveal swapped axes.
        checkerboard.Repeats = true;
        var material = new Material { Shader = shader, Texture = shader == "Pet" ? null : checkerboard, Tiling = new Vector2(2f, 3f) };
        material.GetOrAddValue("_RimColor").Color = Color.Yellow;
        material.GetOrAddValue("_RimPower").Number = 2f;
        foreach ((string name, Color color) in new[]
        {
            ("_SkinColor", Color.Green),
            ("_EyeColor", Color.Cyan),
            ("_WarColor", Color.Magenta),
            ("_PrimaryColor", Color.Yellow),
            ("_SecondaryColor", Color.Green),
            ("_TertiaryColor", Color.Blue),
        })
        {
            material.GetOrAddValue(name).Color = color;
        }
        foreach (string name in new[] { "_DetailTex", "_DetailMask", "_Decal2", "_DecalTex" })
        {
            material.GetOrAddValue(name).Texture = checkerboard;
        }
        for (int i = 0; i < 2; i++)
        {
            SceneObject figure = EngineObject.Instantiate(files.Load<SceneObject>("Figure")!);
            figure.GetBelow<SkinRenderer>()!.Materials = [material];
            figure.Transform.Position = new Vector3(0.4f - i, 0f, i * 0.6f);
            // The figures stand at x 0.4 and -0.6, the second 0.6 farther along z. Its negative
            // scale mirrors it, which reverses the winding order of its triangles.
            figure.Transform.LocalScale = new Vector3(i == 0 ? 1f : -1f, 1f, 1f);
            // Keeps the clip from moving the bones that are posed below.
            figure.Get<ClipPlayer>()!.Enabled = false;
            figure.Transform.Find("Bone0/Bone1")!.LocalEulerAngles = new Vector3(20f, 0f, 40f);
            // Unequal factors change normals in another way than positions, which turning a bone
            // alone wouldn't show.
            figure.Transform.Find("Bone0/Bone1/Bone2")!.LocalScale = new Vector3(2f, 0.7f, 1f);
        }
        var ground = new SceneObject("Ground").Add<MeshRenderer>();
        ground.Shape = MeshShape.Box;
        ground.Transform.Position = new Vector3(0f, -0.5f, 0f);
        // With a length of 30 around z 0, the ground runs on behind the camera at z -5.
        ground.Transform.LocalScale = new Vector3(3f, 0.2f, 30f);
        var camera = new SceneObject("View").Add<Camera>();
        camera.IsOrthographic = false;
        camera.Transform.Position = new Vector3(0f, 2.5f, -5f);
        camera.Transform.LocalEulerAngles = new Vector3(15f, 0f, 0f);
        camera.BackgroundColor = new Color(0.1f, 0.1f, 0.1f);
        game.Step(0.1f);
        return pictureOf(display);
    }
}
