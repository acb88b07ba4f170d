/*
 * Checks that rig parts, laid out as a tree of scene objects, end up in the right meshes.
 * RigGraphic gathers the RigPart components below its object, sorts their quads by Order and
 * scales them to its element; a change of texture starts a new run of quads, held by another
 * Graphic. The tests build the meshes directly and read them back through the local helpers
 * Corners and BuildRuns. The last test loads a rig from XML instead.
 */
namespace Engine.Tests.Content;

public sealed class RigTests
{
    [Fact]
    public void Parts_move_with_their_parents_but_are_drawn_by_order()
    {
        using var game = new Runtime(new RuntimeOptions());
        var texture = new Texture(10, 10);
        SceneObject figure = SceneObject.NewElement("Figure");
        figure.Element!.SizeDelta = new Vector2(200f, 200f);
        RigPart body = AddPart("Body", figure, new Vector2(0f, 20f), order: 5);
        RigPart tail = AddPart("Tail", body.Owner, new Vector2(10f, 0f), order: 1);
        RigGraphic graphic = figure.Add<RigGraphic>();
        // The heights alone would give a scale of 4, yet both axes use the 2 of the widths: Body
        // at (0, 20) lands at -100 + 20 * 2 = -60. Tail has the lower order and so comes first.
        graphic.FigureSize = new Vector2(100f, 50f);

        // The element is twice as wide as the figure; its lower edge is 100 below its pivot.
        Assert.Equal([new Vector2(20f, -60f), new Vector2(0f, -60f)], Corners());

        // The turn of Body makes Tail's offset (10, 0) into (0, 10), so Tail rises to 30 in the
        // figure, which is -100 + 30 * 2 = -40 in the element.
        body.Transform.LocalEulerAngles = new Vector3(0f, 0f, 90f);
        game.Step(0.1f);
        Assert.True(graphic.IsMeshStale);
        Assert.Equal([new Vector2(0f, -40f), new Vector2(0f, -60f)], Corners());

        tail.Owner.IsActive = false;
        Assert.Equal([new Vector2(0f, -60f)], Corners());

        RigPart AddPart(string name, SceneObject parent, Vector2 position, int order)
        {
            var part = new SceneObject(name, parent.Transform).Add<RigPart>();
            part.Transform.LocalPosition = new Vector3(position, 0f);
            part.Sprite = new Sprite(texture, new Rect(0f, 0f, 10f, 10f)) { Pivot = Vector2.Zero };
            part.Order = order;
            return part;
        }

        List<Vector2> Corners()
        {
            var mesh = new GraphicMesh();
            graphic.BuildMesh(mesh);
            // A part is a quad of four vertices, so taking every fourth one gives one corner per
            // part. With the sprite's pivot at zero that corner is the part's own position;
            // rounding removes the error of the rotation.
            return mesh.Vertices.ToArray().Where((_, i) => i % 4 == 0).Select(v => new Vector2(MathF.Round(v.Position.X), MathF.Round(v.Position.Y))).ToList();
        }
    }

    [Fact]
    public void Clothes_can_use_their_own_textures()
    {
        using var game = new Runtime(new RuntimeOptions());
        var (skin, wool) = (new Texture(10, 10), new Texture(10, 10));
        SceneObject figure = SceneObject.NewElement("Figure");
        AddPart("Body", skin, order: 1);
        RigPart jacket = AddPart("Jacket", wool, order: 2);
        AddPart("Head", skin, order: 3);
        AddPart("Hat", wool, order: 4);
        RigGraphic graphic = figure.Add<RigGraphic>();
        Assert.Equal([(skin, 1), (wool, 1), (skin, 1), (wool, 1)], BuildRuns());

        // Without the jacket, Body and Head are neighbours in the drawing order and share one run
        // of two quads.
        jacket.Sprite = null;
        game.Step(0.1f);
        Assert.Equal([(skin, 2), (wool, 1)], BuildRuns());

        // All parts are tinted, whichever texture they use.
        graphic.Color = Color.Black;
        Assert.All(figure.GetAllBelow<RigSlice>(), static slice => Assert.True(slice.IsMeshStale));

        // A copy of the figure draws itself, even when the original is destroyed.
        SceneObject copy = EngineObject.Instantiate(figure);
        EngineObject.Destroy(figure);
        game.Step(0.1f);
        // BuildRuns captures the variable figure, so this assignment makes it read the copy.
        figure = copy;
        Assert.Equal([(skin, 2), (wool, 1)], BuildRuns());
        figure.Get<RigGraphic>()!.Enabled = false;
        Assert.DoesNotContain(figure.GetAllBelow<RigSlice>(), static slice => slice.IsActiveAndEnabled);

        RigPart AddPart(string name, Texture texture, int order)
        {
            var part = new SceneObject(name, figure.Transform).Add<RigPart>();
            part.Sprite = new Sprite(texture, new Rect(0f, 0f, 10f, 10f));
            part.Order = order;
            return part;
        }

        IEnumerable<(Texture?, int)> BuildRuns() => figure.GetAllBelow<Graphic>().Select(static part =>
        {
            // Four vertices make a quad, so the number returned is the count of parts in a run.
            // Graphics with an empty mesh are dropped.
            var mesh = new GraphicMesh();
            part.BuildMesh(mesh);
            return (part.MainTexture, mesh.VertexCount / 4);
        }).Where(static run => run.Item2 > 0);
    }

    [Fact]
    public void A_rig_file_is_a_template()
    {
        using var game = new Runtime(new RuntimeOptions());
        var assets = new AssetSet(new MemorySource(
            ("Fox.rig.xml", """
                <Rig name="Fox" width="30" height="40">
                  <Part name="Body" x="1" y="2" order="3" sprite="none"><Part name="Eyes" x="0" y="9" order="4" sprite="none" hidden="true"/></Part>
                </Rig>
                """)),
            game.Assets);

        // Asset names ignore case: "fox" finds Fox.rig.xml.
        SceneObject fox = EngineObject.Instantiate(assets.Load<SceneObject>("fox")!);

        Assert.Equal((new Vector2(30f, 40f), new Vector2(0.5f, 0f)), (fox.Element!.Size, fox.Element.Pivot));
        Assert.Equal(new Vector3(1f, 2f, 0f), fox.Transform.Find("Body")!.LocalPosition);
        // The attribute hidden="true" becomes an inactive object, which Find still reaches by its
        // path.
        Assert.False(fox.Transform.Find("Body/Eyes")!.Owner.IsActive);
    }
}
