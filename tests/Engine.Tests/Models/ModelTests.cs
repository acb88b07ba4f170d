/*
 * Loads generated model files and templates from memory and checks the resulting objects, mostly
 * by drawing them and measuring pixels. Load provides an instance in its resting pose, and
 * AddCamera fixes the scale at 20 pixels a unit, with the ground at pixel row 0 and X = 0 at
 * column 100. The later tests damage a model or name a bone that doesn't exist, and check both
 * that the rest still appears and that the error names the real cause. Expected pixels depend on
 * the column's shape, the template and the camera together.
 */
using System.Text;
using Engine.Tests.Screens;

namespace Engine.Tests.Models;

public class ModelTests
{
    /// <summary>
    /// Dresses the figure: the body turns green and a hat sits on the third bone. The extra Bone1
    /// directly below the figure has the name of a real bone but lies 9 units aside, so a search by
    /// name alone could bend the skin towards it. Other and Statue use the same mesh through its
    /// path, once as a skin and once as a rigid mesh.
    /// </summary>
    private const string Worn = """
        <Object>
          <Object from="Figure" name="Body">
            <SkinRenderer at="Body" Color="#00FF00"/>
            <Object name="Bone1" position="9 0 0"/>
            <Object at="Bone0/Bone1/Bone2"><Object name="Hat" position="0 1.25 0" scale="0.5 0.5 0.5"><MeshRenderer Shape="Box" Color="Blue"/></Object></Object>
          </Object>
          <Object name="Other" active="false"><SkinRenderer Mesh="Figure/Body"/></Object>
          <Object name="Statue" position="4 0 0"><MeshRenderer Mesh="Figure/Body"/></Object>
        </Object>
        """;

    [Fact]
    public void A_figure_bends_with_its_bones_and_carries_the_objects_on_them()
    {
        using var stage = new DrawingStage();
        SceneObject figure = Load(stage, "Worn");
        AddCamera();
        stage.Draw();
        // The statue stands at X = 4, which is pixel 180, and the column reaches 6 pixels to
        // either side.
        Assert.Equal(186f, stage.FindDrawnArea().Right);
        figure.Transform.Find("Statue")!.Owner.IsActive = false;
        stage.Draw();
        // 70 pixels are 3.5 units: the column and, on top, the hat, whose centre is 1.25 above the
        // third bone and whose half height is 0.25.
        Assert.Equal(new Rect(94f, 0f, 12f, 70f), Rounded(stage.FindDrawnArea()));
        // White parts take the renderer's green, and red parts become black in it.
        AssertHue(stage.ColorAt(100f, 10f), green: true);
        // Both paths must lead to one shared mesh, not to two loaded copies.
        Assert.Same(figure.Transform.Find("Body/Body")!.Get<SkinRenderer>()!.Mesh, figure.Transform.Find("Other")!.Get<SkinRenderer>()!.Mesh);
        Assert.True(stage.ColorAt(100f, 30f) is { R: < 0.3f, G: < 0.3f, B: < 0.3f });

        // A quarter turn to the left at the second bone tips over the two upper bones and the hat.
        figure.Transform.Find("Body/Bone0/Bone1")!.LocalEulerAngles = new Vector3(0f, 0f, 90f);
        stage.Draw();
        Rect bent = stage.FindDrawnArea();
        // The second bone is 1 unit up, so 2.5 units of the figure now point to the left: 100 - 50
        // = 50. The lower part stays, and with it the right edge at 106.
        Assert.Equal([50f, 106f], [MathF.Round(bent.X), MathF.Round(bent.Right)]);
        // The outermost pixels belong to the hat, which has to turn with its bone. Farther in is
        // the body's upper part.
        Assert.True(stage.ColorAt(55f, 20f) is { B: > 0.4f, G: < 0.3f });
        AssertHue(stage.ColorAt(65f, 20f), green: true);

        // A scale of zero must draw nothing and not fail.
        figure.Transform.LocalScale = Vector3.Zero;
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(100f, 10f));
    }

    [Fact]
    public void A_model_file_includes_its_materials_and_loads_in_the_background()
    {
        using var stage = new DrawingStage();
        byte[] picture = new Texture(1, 1, [0, 255, 0, 255]).EncodePng();
        // The extras choose the shader and its values; the picture becomes the texture. The checks
        // below read all of them back from the loaded material.
        byte[] file = ModelWriter.Column(picture: picture, extras: """{ "shader": "Pet", "_PrimaryColor": "#FF00FF", "_Gloss": 0.5 }""");
        var set = new AssetSet(new MemorySource(("Figure.glb", file), ("Worn.template.xml", Encoding.UTF8.GetBytes(Worn))), stage.Game.Assets);
        AssetLoad load = set.LoadInBackground("Worn", typeof(SceneObject));
        while (!load.IsDone)
        {
            // Background loading needs running frames to finish, so the test keeps stepping until
            // it's done.
            stage.Game.Step(0.01f);
        }
        // The model was loaded as a dependency of the template, though only the template was
        // requested.
        Assert.NotNull(set.Index.Find("Figure", AssetKind.Model)!.Model);
        Material coat = ((SceneObject)load.Asset!).GetBelow<SkinRenderer>()!.Materials[0];
        Assert.Equal(("Pet", new Color(1f, 0f, 1f), 0.5f), (coat.Shader, coat.GetOrAddValue("_PrimaryColor").Color, coat.GetOrAddValue("_Gloss").Number));
        Assert.Equal(Color.Green, coat.Texture!.Sample(0.5f, 0.5f));
    }

    [Fact]
    public void Clips_of_a_model_file_rotate_the_bones_in_the_right_direction()
    {
        using var stage = new DrawingStage();
        SceneObject figure = Load(stage, "Figure");
        var player = figure.Get<ClipPlayer>()!;
        // Load has stopped the player, so the clip must be started here.
        player.Play();
        Assert.True(player.Has("Bow"));
        // Hold keeps the last pose once the clip has ended. Otherwise the bones might no longer be
        // at their final angle after 1.2 seconds.
        player["Bow"]!.Wrap = ClipWrap.Hold;
        for (int i = 0; i < 12; i++)
        {
            stage.Game.Step(0.1f);
        }
        // The file's axes are mirrored: a turn to the left in the file is a turn to the right here.
        Assert.Equal(330f, figure.Transform.Find("Bone0/Bone1")!.LocalEulerAngles.Z, 2);
        Assert.True(figure.Transform.Find("Bone0/Bone1/Bone2")!.Position.X > 0.5f);
    }

    [Fact]
    public void A_mesh_finds_its_bones_in_another_figure()
    {
        using var stage = new DrawingStage();
        SceneObject figure = Load(stage, "Figure");
        SceneObject other = Load(stage, "Figure");
        var skin = figure.GetBelow<SkinRenderer>()!;
        SolidMesh mesh = skin.Mesh!;
        AddCamera();
        // With the second figure hidden and the first one's mesh removed, the picture must be
        // empty. This proves that what appears later is the moved skin.
        other.IsActive = false;
        skin.Mesh = null;
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(100f, 20f));

        skin.Mesh = mesh;
        // The skin now hangs below a bone of the other figure, not directly below its root, so the
        // search for bones has to go up from there.
        skin.Transform.SetParent(other.Transform.Find("Bone0"), keepWorldPlacement: false);
        other.Transform.Position = new Vector3(3f, 0f, 0f);
        other.IsActive = true;
        // Hides the other figure's own body, which would otherwise be drawn in the same place.
        other.Transform.Find("Body")!.Owner.IsActive = false;
        stage.Draw();
        // The other figure stands at X = 3: 100 + 3 * 20 = 160. The skin follows its new bones and
        // not those of the figure it came from.
        Assert.Equal(160f, stage.FindDrawnArea().Center.X, 1f);
        Assert.DoesNotContain(stage.Log, static line => line.Contains("bone", StringComparison.Ordinal));

        skin.Transform.SetParent(null);
        // Two frames are drawn without any bones to be found, yet the problem may be logged only
        // once.
        stage.Draw();
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(160f, 20f));
        Assert.Single(stage.Log, static line => line.Contains("there is no bone \"Bone", StringComparison.Ordinal));
    }

    [Fact]
    public void The_error_for_a_broken_file_contains_its_name()
    {
        using var stage = new DrawingStage();
        byte[] file = ModelWriter.Column();
        byte[] manyBones = ModelWriter.Column(bones: 61, ringsPerBone: 1, columns: 3);
        // Latin-1 maps every byte to one character and back, so the binary part survives the
        // replacement. The new number has as many digits as the old, which keeps the lengths
        // stored in the file right.
        byte[] unknownType = Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(file).Replace("5126", "5116", StringComparison.Ordinal));
        byte[] invalidRotation = [.. file];
        // Finds the last rotation of the clip by its bytes: Z is the sine of half the angle, sin
        // 15°, or about 0.259. If the writer's rotation changes, IndexOf gives -1 and the copy
        // throws, so the test can't pass unnoticed.
        byte[] lastRotation = BitConverter.GetBytes(Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(30f)).Z);
        BitConverter.GetBytes(float.NaN).CopyTo(invalidRotation, invalidRotation.AsSpan().IndexOf(lastRotation));
        var set = new AssetSet(
            new MemorySource(("Torn.glb", file[..(file.Length / 2)]), ("Long.glb", manyBones), ("Strange.glb", unknownType), ("Lost.glb", invalidRotation)),
            stage.Game.Assets);
        Assert.Contains("Strange.glb", Assert.Throws<ContentException>(() => set.Load<SceneObject>("Strange")).Message, StringComparison.Ordinal);
        // The invalid rotation is reported with the name of its clip, which tells where in the
        // file to look.
        Assert.Contains("\"Bow\"", Assert.Throws<ContentException>(() => set.Load<SceneObject>("Lost")).Message, StringComparison.Ordinal);
        Assert.Contains("Torn.glb", Assert.Throws<ContentException>(() => set.Load<SceneObject>("Torn")).Message, StringComparison.Ordinal);
        Assert.Contains("61 bones", Assert.Throws<ContentException>(() => set.Load<SceneObject>("Long")).Message, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("Worn", true)]
    [InlineData("Outer", true)]
    [InlineData("Outer", false)]
    public void A_template_is_shown_without_its_broken_model(string name, bool isBroken)
    {
        // Refers to the figure in many ways: through nested templates, paths to bones, a borrowed
        // mesh, clips and a motion graph. The bell calls two targets, the first inside the figure
        // and the second on Post, so a lost first target must not keep the second from being
        // called.
        const string Outer = """
            <Object>
              <Object from="Worn" name="Inner"><Object at="Body/Bone0"><Object name="Scarf"/></Object></Object>
              <Object at="Inner/Body/Bone0"><Object name="Belt"/></Object>
              <Object from="Twin" name="Twin" position="2 0 0"><GraphPlayer Graph="Steps"/></Object>
              <Object name="Copy"><SkinRenderer Mesh="Worn/Body/Body"/><ClipPlayer Clips="Twin/Bow"/></Object>
              <Object name="Post"><MeshRenderer Shape="Box" Color="Blue"/><Chest/><Bell Rung="#Inner/Body.Play; #Post.OnKnock(2)"/></Object>
            </Object>
            """;
        const string Steps = """
            <MotionGraph Parameters="Speed float">
              <States><Item Name="Go" MixBy="Speed"><Mix><Item Clip="Figure/Bow" At="0"/></Mix></Item></States>
            </MotionGraph>
            """;
        using var stage = new DrawingStage();
        // The templates use Chest and Bell, which the loader can only create once their assembly
        // is known.
        stage.Game.Assets.Types.Add(typeof(Content.Chest).Assembly);
        // The broken model is cut off after 500 bytes, while ^0 keeps the whole file. The other
        // four assets are intact and depend on it directly or through each other.
        var set = new AssetSet(
            new MemorySource(
                ("Figure.glb", ModelWriter.Column()[..(isBroken ? 500 : ^0)]),
                ("Worn.template.xml", Encoding.UTF8.GetBytes(Worn)),
                ("Twin.template.xml", "<Object from='Figure'/>"u8.ToArray()),
                ("Steps.asset.xml", Encoding.UTF8.GetBytes(Steps)),
                ("Outer.template.xml", Encoding.UTF8.GetBytes(Outer))),
            stage.Game.Assets);
        SceneObject instance = EngineObject.Instantiate(set.Load<SceneObject>(name)!);
        AddCamera();
        stage.Draw();
        // In Worn the hat is the only blue part, so it has to survive even if the bones that
        // should carry it are missing.
        Assert.Contains(instance.GetAllBelow<MeshRenderer>(includeInactive: true), static part => part.Color == Color.Blue);
        // Worn has no bell, so this loop checks something only for Outer. The chest must get the 2
        // written in the template, not the raised 1.
        foreach (Content.Bell bell in instance.GetAllBelow<Content.Bell>())
        {
            bell.Rung.Raise(1);
            Assert.Equal(2, bell.Owner.Get<Content.Chest>()!.Visits);
        }
        if (isBroken)
        {
            // However many references fail, the broken file is logged only once.
            Assert.Contains("Figure.glb", Assert.Single(stage.Log), StringComparison.Ordinal);
            // A new set over the same source loads everything again, so results of the first one
            // can't hide a fault.
            ContentItem[] faulty = [.. new AssetSet(set.Source, stage.Game.Assets).LoadAll().Where(static item => item.Fault is not null)];
            Assert.All(faulty, static item => Assert.StartsWith("test/Figure.glb: ", item.Fault!.Message, StringComparison.Ordinal));
            // All five assets are faulty, since each needs the figure, and each names the model
            // file as the cause instead of itself.
            Assert.Equal(5, faulty.Length);
        }
        else
        {
            Assert.Empty(stage.Log);
        }
    }

    [Fact]
    public void An_object_on_a_missing_bone_is_left_out_and_reported()
    {
        // The figure is intact here, but it has no bone called Nose. The box at that path and its
        // child Ring should vanish together, and the chest refers to that lost Ring.
        const string Nosy = """
            <Object>
              <Object from="Figure" name="Body">
                <Object at="Bone0/Nose" scale="9 9 9"><MeshRenderer Shape="Box" Color="Blue"/><Object name="Ring"/></Object>
              </Object>
              <Object name="Other"><Chest _Lid="#Ring"/></Object>
            </Object>
            """;
        using var stage = new DrawingStage();
        stage.Game.Assets.Types.Add(typeof(Content.Chest).Assembly);
        var source = new MemorySource(
            ("Figure.glb", ModelWriter.Column()),
            ("Nosy.template.xml", Encoding.UTF8.GetBytes(Nosy)),
            ("Outer.template.xml", "<Object><Object from='Nosy'/></Object>"u8.ToArray()));
        EngineObject.Instantiate(new AssetSet(source, stage.Game.Assets).Load<SceneObject>("Outer")!);
        AddCamera();
        stage.Draw();
        // The box would be 9 units or 180 pixels wide, so a width of up to 40 shows that only the
        // figure was drawn.
        Assert.InRange(stage.FindDrawnArea().Width, 1f, 40f);
        Assert.Contains("\"Bone0/Nose\"", Assert.Single(stage.Log), StringComparison.Ordinal);

        ContentItem[] faulty = [.. new AssetSet(source, stage.Game.Assets).LoadAll().Where(static item => item.Fault is not null)];
        // Outer's fault also points to the third line of the Nosy template, where the wrong path
        // is written.
        Assert.All(faulty, static item => Assert.StartsWith("test/Nosy.template.xml, line 3: ", item.Fault!.Message, StringComparison.Ordinal));
        Assert.Equal(["Nosy", "Outer"], faulty.Select(static item => item.Name).Order());
    }

    /// <summary>
    /// Returns an instance whose clips don't play, neither now nor at its start. A playing clip
    /// would bend the bones and shift the measured pixels. Both assets are in the set because Worn
    /// is built from Figure.
    /// </summary>
    private static SceneObject Load(DrawingStage stage, string name)
    {
        var set = new AssetSet(new MemorySource(("Figure.glb", ModelWriter.Column()), ("Worn.template.xml", Encoding.UTF8.GetBytes(Worn))), stage.Game.Assets);
        SceneObject instance = EngineObject.Instantiate(set.Load<SceneObject>(name)!);
        var player = instance.GetBelow<ClipPlayer>()!;
        player.Stop();
        player.PlaysAtStart = false;
        return instance;
    }

    /// <summary>Adds a camera that shows 10 units from the ground up, at 20 pixels each.</summary>
    private static void AddCamera()
    {
        var camera = new SceneObject("View").Add<Camera>();
        // Half of the view's height is 5, so a camera at Y = 5 has the ground at the lower edge.
        camera.Transform.Position = new Vector3(0f, 5f, -10f);
        camera.OrthographicSize = 5f;
        camera.ClearsBackground = false;
    }

    /// <summary>
    /// Rounds the corners and not the size, so the edges land on whole pixels.
    /// </summary>
    private static Rect Rounded(Rect area) => Rect.FromCorners(Round(area.Min), Round(area.Max));

    private static Vector2 Round(Vector2 point) => new(MathF.Round(point.X), MathF.Round(point.Y));

    /// <summary>
    /// The limits leave room for shading, which changes the brightness of a colour but should keep
    /// its hue.
    /// </summary>
    private static void AssertHue(Color color, bool green) => Assert.Equal(green, color is { G: > 0.45f, R: < 0.3f, B: < 0.3f });
}
