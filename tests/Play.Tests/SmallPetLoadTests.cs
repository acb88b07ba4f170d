/*
 * Builds a small content folder with a mouse bundle and has a `PsPet` load pets from it. The
 * constructor lays out the folder, the test starts a `GameRun` on it, and `Dispose` deletes it.
 * Three requests that cannot succeed come first, then two in quick succession, of which only the
 * later may produce a pet. After each failure, and after the pet is destroyed, the bundle must be
 * unloaded.
 */
using System.IO;
using Veltrix.Pet;

namespace Play.Tests;

/// <summary>The player's small pet is loaded from the content server.</summary>
public sealed class SmallPetLoadTests : IDisposable
{
    private readonly string content = Directory.CreateTempSubdirectory("quillhaven-bundles-").FullName;

    public SmallPetLoadTests()
    {
        // The files are linked instead of copied. Deleting the folder later removes the link but
        // leaves its target alone.
        Directory.CreateSymbolicLink(Path.Combine(content, "files"), Path.Combine(AllContent.Folder, "files"));
        string folder = Directory.CreateDirectory(Path.Combine(content, "bundles", "data", "mouse")).FullName;
        File.WriteAllText(Path.Combine(folder, "PfMouse.template.xml"), """<Object><ClipPlayer/><PsPet/></Object>""");
        // A model that loads but has no `PsPet` component, used for the third failing case.
        File.WriteAllText(Path.Combine(folder, "PfCheese.template.xml"), "<Object/>");
        // Any picture will do as a coat. The ordinal order makes it the same one at each start.
        File.Copy(
            Directory.GetFiles(AllContent.BuiltIn, "*.png", SearchOption.AllDirectories).Order(StringComparer.Ordinal).First(),
            Path.Combine(folder, "MouseCoat.png"));
    }

    public void Dispose() => Directory.Delete(content, recursive: true);

    [Fact]
    public void A_small_pet_appears_only_with_its_texture_and_unloads_its_bundle()
    {
        using var run = new GameRun(content: content);
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        new SceneObject("Camera").Add<Camera>();
        AvAvatar.pObject = new SceneObject("Figure") { Transform = { Position = new Vector3(0f, 0f, 50f) } };
        PsPet loader = new SceneObject("Loader").Add<PsPet>();
        loader.OnCurPetDataLoaded(new PetDataPet { Geometry = "" });
        // In turn the texture is missing, the model is missing, and the model is no pet. In each
        // case one part does load from the mouse bundle, and it has to be released again although
        // no pet appears.
        foreach ((string model, string coat) in new[]
        {
            ("mouse/PfMouse", "nowhere/MouseCoat"),
            ("nowhere/PfMouse", "mouse/MouseCoat"),
            ("mouse/PfCheese", "mouse/MouseCoat"),
        })
        {
            loader.Init(CreateRecord(model, coat));
            run.Hand.Wait(1f);
            Assert.Null(Finder.ByName("Pet"));
            Assert.Equal(ResourceLoadEvent.NONE, ResourceManager.GetCurrentLoadEvent("RS_DATA/mouse"));
        }

        // The second request replaces the first one, which must not create a pet when it has loaded.
        loader.Init(CreateRecord("mouse/PfMouse", "mouse/MouseCoat"));
        PetDataPet record = CreateRecord("mouse/PfMouse", "mouse/MouseCoat");
        // Only the second request carries a name, so "Pip" proves which of the two made the pet.
        record.Name = "Pip";
        loader.OnCurPetDataLoaded(record);
        run.WaitUntil(() => Finder.ByName("Pet") != null);
        run.Hand.Wait(0.5f);
        // The loader is a `PsPet` itself and is left out of the count.
        PsPet pet = Assert.Single(Finder.AllOfType<PsPet>(), found => found != loader);
        Assert.Equal(("Pip", "MouseCoat", AvAvatar.pObject.Transform), (pet.GetName(), pet._SkinTexture!.Name, pet.mAvatar));
        EngineObject.Destroy(pet.Owner);
        run.Hand.Wait(0.1f);
        Assert.Equal(ResourceLoadEvent.NONE, ResourceManager.GetCurrentLoadEvent("RS_DATA/mouse"));

        static PetDataPet CreateRecord(string model, string coat) => new() { Geometry = "RS_DATA/" + model, Texture = "RS_DATA/" + coat };
    }
}
