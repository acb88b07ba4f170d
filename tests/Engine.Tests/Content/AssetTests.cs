/*
 * Checks how assets are indexed, loaded, shared, unloaded and resolved across sources. Tests on
 * built-in content first write files into a temporary folder and then call Start, which creates a
 * runtime that reads from it. Tests on asset sets and bundles use sources held in memory instead.
 * Dispose ends the runtime before it deletes the folder.
 */
using System.IO;
using StbImageWriteSharp;

namespace Engine.Tests.Content;

public sealed class AssetTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("assets").FullName;
    /// <summary>
    /// Stays null in a test that never calls Start.
    /// </summary>
    private Runtime? game;

    public void Dispose()
    {
        game?.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Assets_are_found_by_name_and_shared()
    {
        WritePicture("art/Leaves.png", 8, 4);
        Write("art/Leaves.sheet.xml", """
            <SpriteSheet texture="Leaves.png" density="2">
              <Sprite name="Oak" x="2" y="1" width="4" height="2" border="1 1 0 0" pivot="0 1"/>
            </SpriteSheet>
            """);
        Write("words.txt", "ähre");
        Write("notes.md", "no asset");
        AssetLibrary assets = Start();

        var oak = assets.LoadBuiltIn<Sprite>("oak")!;
        // Names ignore case, and asking for a base type finds the same shared instance.
        Assert.Same(oak, assets.LoadBuiltIn("OAK", typeof(EngineObject)));
        // The rectangle and border stay in pixels, while the size is divided by the density: 4 × 2
        // pixels at density 2 give 2 × 1.
        Assert.Equal(
            ("Oak", new Rect(2f, 1f, 4f, 2f), new Vector2(2f, 1f), new Vector4(1f, 1f, 0f, 0f), new Vector2(0f, 1f)),
            (oak.Name, oak.PixelRect, oak.Size, oak.Border, oak.Pivot));
        Assert.Same(assets.LoadBuiltIn<Texture>("leaves"), oak.Texture);
        // Releases the pixels in memory, which are then loaded again.
        oak.Texture.MarkCopied();
        // The index is row 2, column 7 of a picture 8 pixels wide, 4 bytes each. The red value
        // there equals the column.
        Assert.Equal((byte)7, oak.Texture.Pixels[(2 * 8 * 4) + (7 * 4)]);
        // A picture can also be loaded as a sprite that covers all of it.
        Assert.Equal(new Vector2(8f, 4f), assets.LoadBuiltIn<Sprite>("Leaves")!.Size);
        Assert.Equal("ähre", assets.LoadBuiltIn<TextAsset>("words")!.Text);
        // The name exists, but as a sprite and not as a texture, so the kind has to match.
        Assert.Null(assets.LoadBuiltIn<Texture>("Oak"));
        Assert.Null(assets.LoadBuiltIn<EngineObject>("notes"));
    }

    [Fact]
    public void Two_assets_of_a_kind_and_name_are_an_error()
    {
        Write("a/words.txt", "");
        Write("b/Words.txt", "");
        // The names clash even though folder and case differ. The message gives the path relative
        // to the content folder.
        Assert.Contains("a/words.txt already", Assert.Throws<ContentException>(() => Start().LoadBuiltIn<TextAsset>("words")).Message);
    }

    [Fact]
    public void Pictures_of_a_template_are_decoded_in_the_background()
    {
        WritePicture("Leaves.png", 8, 4);
        Write("Tree.template.xml", "<Object><Leaf _Picture='Leaves'/></Object>");
        AssetLibrary assets = Start();
        // Makes the Leaf component known, so that the template's element of that name can be
        // created.
        assets.Types.Add(typeof(Leaf).Assembly);

        AssetLoad load = assets.LoadBuiltInInBackground<SceneObject>("Tree");
        AssetLoad missing = assets.LoadBuiltInInBackground<SceneObject>("Bush");
        Assert.False(load.IsDone);
        Assert.True(game!.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(5)));
        // The picture is decoded before any step has run. The step below then completes the load
        // from it.
        Assert.NotNull(assets.BuiltIn.Index.Find("Leaves", AssetKind.Picture)!.DecodedPicture);
        game.Step(0.1f);

        Assert.Equal(8, ((SceneObject)load.Asset!).Get<Leaf>()!._Picture!.Texture.Width);
        // A missing asset completes with null rather than staying pending.
        Assert.Equal((true, null), (missing.IsDone, missing.Asset));
    }

    [Fact]
    public void Unused_assets_are_unloaded_and_used_ones_stay_the_same()
    {
        Write("a.txt", "a");
        Write("b.txt", "b");
        AssetLibrary assets = Start();
        TextAsset a = assets.LoadBuiltIn<TextAsset>("a")!;
        // The load happens in a separate method that is never inlined, so no leftover reference in
        // this method's frame keeps the asset alive through the collection.
        LoadAndForget(assets);

        assets.UnloadUnused();
        GC.Collect();

        // Only the asset still referenced by the local variable survives, since that variable is
        // used again below.
        Assert.Equal([a], assets.GetLoaded<TextAsset>());
        Assert.Same(a, assets.LoadBuiltIn<TextAsset>("a"));
        Assert.Equal("b", assets.LoadBuiltIn<TextAsset>("b")!.Text);

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static void LoadAndForget(AssetLibrary assets) => assets.LoadBuiltIn<TextAsset>("b");
    }

    [Fact]
    public void A_source_finds_its_own_assets_first_then_those_it_depends_on_then_built_in_ones()
    {
        Write("x.txt", "built in");
        Write("z.txt", "built in");
        AssetLibrary assets = Start();
        var dependency = new AssetSet(new MemorySource(("x.txt", "other"), ("y.txt", "other")), assets);
        var set = new AssetSet(new MemorySource(("y.txt", "own")), assets) { Dependencies = { dependency } };

        // x exists in the dependency and built in, and the dependency wins; y exists in the set
        // and the dependency, and the set wins; z is only built in.
        Assert.Equal(["other", "own", "built in"], new[] { "x", "y", "z" }.Select(name => ((TextAsset)set.LoadUsable(name, typeof(TextAsset))!).Text));
        // Load searches the set's own source alone, unlike LoadUsable.
        Assert.Null(set.Load<TextAsset>("x"));
    }

    [Fact]
    public void A_bundle_needs_the_models_whose_meshes_and_clips_it_uses()
    {
        // The part before the slash names the model, so Fox/Body needs the bundle that holds
        // Fox.glb. The model files are empty, so their names must be enough to decide.
        var bundles = new Dictionary<string, AssetSource>
        {
            ["dance"] = new MemorySource(
                ("Dancer.template.xml", "<Object><MeshRenderer Mesh=\"Fox/Body\" /><ClipPlayer DefaultClip=\"Bear/Walk\" /></Object>")),
            ["foxes"] = new MemorySource(("Fox.glb", "")),
            ["bears"] = new MemorySource(("Bear.glb", "")),
        };
        // The result is in the order of names, not in the order of use, where the fox comes first.
        Assert.Equal(["bears", "foxes"], new BundleDependencies(bundles, new MemorySource(("Readme.txt", "")), []).GetDependencies("dance"));
    }

    private AssetLibrary Start() => (game = new Runtime(new RuntimeOptions { BuiltInContentFolder = folder })).Assets;

    private void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
        File.WriteAllText(Path.Combine(folder, path), text);
    }

    /// <summary>Writes a picture in which the red value of each pixel is its column.</summary>
    private void WritePicture(string path, int width, int height)
    {
        byte[] pixels = new byte[width * height * 4];
        for (int i = 0; i < width * height; i++)
        {
            (pixels[i * 4], pixels[(i * 4) + 3]) = ((byte)(i % width), 255);
        }
        // Creates the folder if needed; the empty file is then replaced by the picture.
        Write(path, "");
        using FileStream file = File.Create(Path.Combine(folder, path));
        new ImageWriter().WritePng(pixels, width, height, ColorComponents.RedGreenBlueAlpha, file);
    }

    public sealed class Leaf : Component
    {
        /// <summary>
        /// The template's attribute has exactly this field's name.
        /// </summary>
        public Sprite? _Picture;
    }
}
