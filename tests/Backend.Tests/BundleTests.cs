/*
 * Runs a real backend over a temporary content folder and a game runtime that requests bundles
 * from it. Most tests first fetch the manifest, which names each bundle's dependencies and hash,
 * and then load bundles with that hash. Loading a bundle doesn't fetch what it depends on, so a
 * test loads the dependencies first. The runtime can be replaced during a test while its user
 * folder stays, which imitates a restart of the game.
 */
using System.IO;
using System.Threading.Tasks;
using Backend.Faults;

namespace Backend.Tests;

/// <summary>Tests the whole path of a bundle: from a content folder through server, request and cache to an object in the game.</summary>
public sealed class BundleTests : IAsyncLifetime
{
    /// <summary>
    /// Row is a reference to a template and makes data/shop depend on data/common. Label is a plain
    /// string, so the name PfUnrelated in it must not create a dependency on data/other.
    /// </summary>
    private readonly TestContent content = new TestContent()
        .Add(
            "bundles/data/Shop/PfShop.template.xml",
            "<Object name=\"Shop\"><Shelf Row=\"PfRow\" Label=\"PfUnrelated\" /><Object from=\"PfRow\" name=\"First\" /></Object>")
        .Add("bundles/data/Common/PfRow.template.xml", "<Object name=\"Row\" />")
        .Add("bundles/data/Other/PfUnrelated.template.xml", "<Object />")
        .Add("bundles/scene/Market/Market.scene.xml", "<Scene><Object from=\"PfShop\" /></Scene>")
        .Add("bundles/data/Words/Words.txt", "hello")
        .Add("bundles/data/Words.fr-fr/Words.txt", "bonjour");

    /// <summary>
    /// Both are set by InitializeAsync before a test runs, which is why they are declared with
    /// null!.
    /// </summary>
    private BackendHost backend = null!;
    private Runtime game = null!;

    public async ValueTask InitializeAsync()
    {
        // The server needs the assembly of Shelf to tell its reference field from its text field.
        backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder, ContentTypes = [typeof(Shelf).Assembly] });
        StartGame();
    }

    public async ValueTask DisposeAsync()
    {
        // The game and the server use the folders of the content, so those are removed last.
        game.Dispose();
        await backend.DisposeAsync();
        content.Dispose();
    }

    [Fact]
    public void Loads_a_bundle_with_its_dependencies_and_creates_its_objects()
    {
        BundleManifest manifest = LoadManifest();
        Assert.Equal(["data/common"], manifest.GetDependencies("data/shop"));
        // Dependencies are direct ones: the market needs the shop, and data/common, which the shop
        // needs, isn't repeated here.
        Assert.Equal(["data/shop"], manifest.GetDependencies("scene/market"));
        Assert.Empty(manifest.GetDependencies("data/common"));

        // Loaded before the shop, so that the shop's reference to PfRow can be resolved.
        AssetBundle common = Load(manifest, "data/common").Bundle!;
        AssetBundle shop = Load(manifest, "data/shop").Bundle!;
        SceneObject createdShop = EngineObject.Instantiate(shop.Load<SceneObject>("pfshop")!);
        // The reference leads into the other bundle: Row is the template's object from
        // data/common.
        Assert.Equal("Row", createdShop.Get<Shelf>()!.Row!.Name);
        Assert.NotNull(createdShop.Transform.Find("First"));

        AssetBundle market = Load(manifest, "scene/market").Bundle!;
        Assert.Equal(["Market"], market.SceneNames);
        game.Scenes.Load("market");
        // One step lets the game carry out the scene change before the active scene is read.
        game.Step(0.1f);
        Assert.Equal("Market", game.Scenes.Active.Name);

        shop.Unload(withAssets: true);
        // The variable still holds a reference, so Assert.Null would fail. The comparison uses the
        // type's own operator, which treats an unloaded bundle as null.
        Assert.True(shop == null);
        Assert.True(common.Load<SceneObject>("PfRow") != null);
    }

    [Fact]
    public void Caches_only_bundles_with_the_right_hash_even_after_a_restart()
    {
        BundleManifest manifest = LoadManifest();
        ContentHash hash = manifest.GetHash("data/words");
        string address = AddressOf("data/words");

        // Fails once only, so the later requests for this bundle reach the server normally.
        backend.Faults.Add(new Fault(FaultKind.CutOff, "words", Times: 1));
        Assert.NotEmpty(game.SendAndWait(NetRequest.GetBundle(address, hash)).Error);
        // This hash is genuine but belongs to the French bundle, so the download completes and is
        // refused on comparison.
        NetRequest wrongHashRequest = game.SendAndWait(NetRequest.GetBundle(address, manifest.GetHash("data/words.fr-fr")));
        Assert.Contains("hash", wrongHashRequest.Error);
        Assert.True(wrongHashRequest.Bundle == null);
        // Neither the broken nor the mismatched download left anything in the cache.
        Assert.Empty(game.BundleCache.GetVersions("data/words"));

        Assert.False(Load(manifest, "data/words").IsFromCache);
        Assert.Equal([hash], game.BundleCache.GetVersions("data/words"));
        game.Dispose();
        StartGame();
        // From now on the server answers with errors, so a bundle that still loads must come from
        // the cache in the user folder.
        backend.Faults.Add(new Fault(FaultKind.Error));
        NetRequest cachedRequest = Load(manifest, "data/words");
        Assert.True(cachedRequest.IsFromCache);
        Assert.Equal("hello", cachedRequest.Bundle!.Load<TextAsset>("words")!.Text);
        Assert.NotEmpty(game.SendAndWait(NetRequest.GetBundle(address, hash, usesCache: false)).Error);
    }

    [Fact]
    public async Task Refuses_bundles_that_depend_on_each_other()
    {
        using TestContent cyclicContent = new TestContent()
            .Add("bundles/data/a/PfA.template.xml", "<Object><Object from=\"PfB\" /></Object>")
            .Add("bundles/data/b/PfB.template.xml", "<Object><Object from=\"PfC\" /></Object>")
            .Add("bundles/data/b/PfD.template.xml", "<Object />")
            .Add("bundles/data/c/PfC.template.xml", "<Object><Object from=\"PfD\" /></Object>");
        await using BackendHost cyclicBackend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = cyclicContent.ContentFolder });
        // PfB needs PfC and PfC needs PfD. No template is part of a circle, but PfB and PfD share
        // data/b, so the bundles are. The server starts anyway; reading the manifest throws.
        Assert.Contains("data/b needs data/c needs data/b", Assert.Throws<InvalidDataException>(() => cyclicBackend.Content.Manifest).Message);
    }

    /// <summary>
    /// Requested without a hash, since the hashes are listed in the manifest itself.
    /// </summary>
    private BundleManifest LoadManifest() =>
        game.SendAndWait(NetRequest.GetBundle(AddressOf("root/quillhaven"))).Bundle!.Load<BundleManifest>(BundleManifest.AssetName)!;

    /// <summary>
    /// Fails the test on any error, so callers may use the bundle at once. Requests that are meant
    /// to fail go to SendAndWait directly.
    /// </summary>
    private NetRequest Load(BundleManifest manifest, string name)
    {
        NetRequest request = game.SendAndWait(NetRequest.GetBundle(AddressOf(name), manifest.GetHash(name)));
        Assert.Equal("", request.Error);
        return request;
    }

    private string AddressOf(string name) => $"{backend.Address}content/Any/{name}?v=1";

    /// <summary>
    /// Uses the same user folder each time, which keeps the cache. A running game must be disposed
    /// before this is called again, because the field is overwritten.
    /// </summary>
    private void StartGame()
    {
        game = new Runtime(new RuntimeOptions { UserFolder = content.UserFolder });
        game.Assets.Types.Add(typeof(Shelf).Assembly);
    }
}

/// <summary>A component that refers to another template.</summary>
public sealed class Shelf : Component
{
    public SceneObject? Row;
    public string Label = "";
}
