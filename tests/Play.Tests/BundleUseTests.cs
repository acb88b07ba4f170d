/*
 * Watches which bundles ResourceManager holds while screens, scenes and objects come and go, and
 * how it recovers from failed loads. Some tests play through the real hub; others only initialise
 * ProductConfig, wait until it is ready, and call ResourceManager directly. WriteBundles creates
 * small content folders for cases that need special or damaged assets. The leak tests treat one
 * visit or round as the baseline and require later ones to end with the same list.
 * ReleaseResources stands for a change of scenes where no scene is actually loaded.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;

namespace Play.Tests;

/// <summary>Bundles stay loaded as long as something uses them, and no longer.</summary>
public sealed class BundleUseTests
{
    [Fact]
    public void Screens_release_what_they_loaded()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Tap("TapToStart");
        WaitForHub(run);
        // The first visit brings in whatever stays loaded for good, so the list is recorded only
        // after it.
        VisitAll(run);
        // The map hasn't been opened yet, and will appear with its pictures.
        Assert.Equal(ResourceLoadEvent.COMPLETE, ResourceManager.GetCurrentLoadEvent("RS_DATA/landwood"));
        List<string> previousResources = ResourceManager.GetResourcesList();
        VisitAll(run);
        VisitAll(run);
        // Both lists are sorted, because only their content matters and not the order in which
        // bundles were loaded.
        Assert.Equal(previousResources.Order(), ResourceManager.GetResourcesList().Order());
    }

    [Fact]
    public void A_bundle_stays_loaded_as_long_as_another_one_needs_it()
    {
        // The meadow's template takes its leaf from the other bundle, so loading the meadow must
        // load the colours too.
        string content = WriteBundles(
            ("colours/PfLeaf.template.xml", "<Object/>"),
            ("meadow/PfMeadow.template.xml", """<Object><Object name="Leaf" from="PfLeaf"/></Object>"""));
        using (var run = new GameRun(content: content))
        {
            // No scene is started here, so the test itself sets up the configuration, whose server
            // addresses are needed for loading.
            ProductConfig.Init();
            run.WaitUntil(() => ProductConfig.pIsReady);
            AssetBundle? meadow = null;
            // The flag lets the bundle outlast the three releases below, which would otherwise
            // drop it.
            ResourceManager.Load("RS_DATA/meadow", (_, _, _, loaded, _) => meadow = loaded as AssetBundle, inDontDestroy: true);
            run.WaitUntil(() => meadow != null);
            Assert.Equal(["RS_DATA/colours", "RS_DATA/meadow"], GetDataBundles());
            for (int scenes = 0; scenes < 3; scenes++)
            {
                ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
            }
            // Unloading is refused with false, because the meadow still uses this bundle.
            Assert.False(ResourceManager.Unload("RS_DATA/colours"));
            Assert.Equal(["RS_DATA/colours", "RS_DATA/meadow"], GetDataBundles());
            // With its only user gone, the second bundle is released as well, although nobody
            // unloads it by name.
            Assert.True(ResourceManager.Unload("RS_DATA/meadow"));
            Assert.Equal([], GetDataBundles());
        }
        Directory.Delete(content, recursive: true);

        // Each line starts with the address, followed by a space and further details: only the
        // part before the space is kept. Addresses with a dot are files and not bundles, so they
        // are left out.
        static IEnumerable<string> GetDataBundles() => ResourceManager.GetResourcesList().Select(static line => line.Split(' ')[0])
            .Where(static url => url.StartsWith("RS_DATA/", StringComparison.Ordinal) && !url.Contains('.', StringComparison.Ordinal)).Order();
    }

    [Fact]
    public void A_figure_that_failed_to_load_appears_when_it_is_shown_again()
    {
        string content = WriteBundles(("meadow/PfOwl.template.xml", "<Object/>"));
        using (var run = new GameRun(content: content))
        {
            ProductConfig.Init();
            run.WaitUntil(() => ProductConfig.pIsReady);
            UIFigure figure = SceneObject.NewElement("Figure", null).Add<UIFigure>();
            run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/meadow"));
            figure.ShowFigure("RS_DATA/meadow/PfOwl");
            // Waits for the failed load to end, as the figure itself gives no sign of the failure.
            run.WaitUntil(static () => !ResourceManager.IsLoading());
            run.Backend.Faults.Clear();
            // The path is the same as before, so the figure must not take it for already shown and
            // skip the load.
            figure.ShowFigure("RS_DATA/meadow/PfOwl");
            run.WaitUntil(() => figure.pFigure != null);
        }
        Directory.Delete(content, recursive: true);
    }

    [Fact]
    public void A_damaged_asset_does_not_block_the_others()
    {
        // The sound file holds plain text, so decoding it fails, while the template next to it in
        // the bundle is valid.
        string content = WriteBundles(("meadow/Birds.ogg", "no sound"), ("meadow/PfMeadow.template.xml", "<Object/>"));
        using (var run = new GameRun(content: content))
        {
            ProductConfig.Init();
            run.WaitUntil(() => ProductConfig.pIsReady);
            List<ResourceLoadEvent> responses = [];
            ResourceManager.LoadAssetFromBundle("RS_DATA/meadow/Birds", OnLoaded, typeof(AudioClip));
            ResourceManager.LoadAssetFromBundle("RS_DATA/meadow/PfMeadow", OnLoaded, typeof(SceneObject));
            run.WaitUntil(() => responses.Count == 2);
            // The responses come in the order of the requests: the sound fails, and the template
            // still loads.
            Assert.Equal([ResourceLoadEvent.ERROR, ResourceLoadEvent.COMPLETE], responses);

            void OnLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? asset, object? userData)
            {
                // Progress reports are ignored, so each request counts once and the wait for two
                // responses is exact.
                if (loadEvent.IsFinal())
                {
                    responses.Add(loadEvent);
                }
            }
        }
        Directory.Delete(content, recursive: true);
    }

    [Fact]
    public void A_damaged_bundle_manifest_is_loaded_again()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-manifest-");
        // The archive itself is intact, but the manifest in it breaks off within its first tag, so
        // the failure arises only when it is parsed.
        File.WriteAllBytes(
            Path.Combine(folder.FullName, "quillhaven"),
            BundleArchive.Pack(BundleManifest.AssetName, [], [(BundleManifest.AssetName + ".manifest", "<Manifest"u8.ToArray())]));
        using (var run = new GameRun())
        {
            ProductConfig.Init();
            run.WaitUntil(() => ProductConfig.pIsReady);
            // The real addresses are kept, so that the second attempt can use them after the first
            // was led to the damaged file.
            string[] servers = ProductConfig.pInstance!.RootURL!;
            ProductConfig.pInstance.RootURL = ["file://" + folder.FullName];
            Assert.Equal(ResourceLoadEvent.ERROR, Load());
            ProductConfig.pInstance.RootURL = servers;
            // This succeeds only if the damaged manifest was not kept from the first attempt.
            Assert.Equal(ResourceLoadEvent.COMPLETE, Load());

            ResourceLoadEvent Load()
            {
                ResourceLoadEvent result = ResourceLoadEvent.NONE;
                ResourceManager.Load("RS_DATA/clearing", (_, loadEvent, _, _, _) => result = loadEvent);
                // The callback may report progress first, so the wait lasts until the result is a
                // final one.
                run.WaitUntil(() => result.IsFinal());
                return result;
            }
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void A_bundle_stays_loaded_with_objects_that_survive_the_scene()
    {
        const string path = "RS_DATA/clearing/ClearingTree";
        using var run = new GameRun();
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        SceneObject sceneTree = CreateTree(isKept: false);
        SceneObject keptTree = CreateTree(isKept: true);
        // After this release, the loads themselves no longer hold the bundle; only the references
        // attached to the two trees do.
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        // Destroying the first tree plays the part of the scene change, which the kept tree
        // survives. The bundle must stay until that one is destroyed as well.
        EngineObject.Destroy(sceneTree);
        run.Hand.Wait(0.1f);
        Assert.Equal(ResourceLoadEvent.COMPLETE, ResourceManager.GetCurrentLoadEvent("RS_DATA/clearing"));
        EngineObject.Destroy(keptTree);
        run.Hand.Wait(0.1f);
        Assert.Equal(ResourceLoadEvent.NONE, ResourceManager.GetCurrentLoadEvent("RS_DATA/clearing"));

        SceneObject CreateTree(bool isKept)
        {
            SceneObject? tree = null;
            // A tree is created only when the template arrives; a report without one leaves the
            // variable as it is.
            ResourceManager.LoadAssetFromBundle(
                path, (_, _, _, loaded, _) => tree = loaded is SceneObject template ? EngineObject.Instantiate(template) : tree, typeof(SceneObject));
            run.WaitUntil(() => tree != null);
            if (isKept)
            {
                run.Game.Scenes.KeepOnSceneChange(tree!);
            }
            // Ties the bundle to the tree's lifetime, so that it is released when the last tree
            // using it is destroyed.
            BundleReference.Add(tree!, path);
            return tree!;
        }
    }

    /// <summary>The old scene has requested the bundle, and the new scene requests it again before it has loaded.</summary>
    [Fact]
    public void A_scene_change_keeps_bundles_that_are_requested_again()
    {
        const string path = "RS_DATA/clearing";
        using var run = new GameRun();
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        int responses = 0;
        RequestBundle();
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        RequestBundle();
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        // Both requests must be answered, even though a release came after each of them while the
        // bundle was still loading.
        run.WaitUntil(() => responses == 2);
        // The bundle was requested twice, so it takes two calls: the first gives up one use and
        // returns false, the second gives up the last and returns true.
        Assert.False(ResourceManager.Unload(path));
        Assert.Equal(ResourceLoadEvent.COMPLETE, ResourceManager.GetCurrentLoadEvent(path));
        Assert.True(ResourceManager.Unload(path));

        // This load is never released by its caller, so the next change of scenes releases it.
        RequestBundle();
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        run.WaitUntil(() => responses == 3);
        // The release during the load let it finish, as the third response shows; this one comes
        // after the load and must drop the bundle.
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        Assert.Equal(ResourceLoadEvent.NONE, ResourceManager.GetCurrentLoadEvent(path));

        // Only completed loads are counted, so a failed one would leave the waits above
        // unfulfilled.
        void RequestBundle() => ResourceManager.Load(path, (_, loadEvent, _, _, _) => responses += loadEvent == ResourceLoadEvent.COMPLETE ? 1 : 0);
    }

    [Fact]
    public void Scenes_that_are_left_while_they_load_release_their_bundles()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        List<string>? previousResources = null;
        for (int round = 0; round < 4; round++)
        {
            // Each place starts loading its screens, and is left before they have loaded.
            foreach (HubState state in (HubState[])[HubState.INVENTORY, HubState.STORE, HubState.SUMMONS, HubState.FRIENDS, HubState.WORLD_MAP])
            {
                StateManager.pInstance!.SetState(state);
                // The scene is loaded again directly after the change of state, so the place is
                // left before its screens are ready.
                ResourceManager.LoadLevel("Hub");
                run.WaitUntil(() => run.IsSceneReady("Hub") && StateManager.pInstance!.pState == state, state.ToString());
                StateManager.pInstance.SetState(HubState.MAIN);
                ResourceManager.LoadLevel("Hub");
                WaitForHub(run);
            }
            // Loads that were still under way need time to end and be released before the list is
            // read.
            run.Hand.Wait(2f);
            List<string> currentResources = [.. ResourceManager.GetResourcesList().Order()];
            // In the first round there is no earlier list, so the current one is compared with
            // itself and becomes the baseline. Each later round must match the one before it.
            Assert.Equal(previousResources ?? currentResources, currentResources);
            previousResources = currentResources;
        }
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_preloaded_scene_opens_without_the_server()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        object? loaded = null;
        ResourceManager.PreloadLevel("Demo", (_, _, _, bundle, _) => loaded = bundle);
        // The callback may also pass something other than the finished bundle, so the type is
        // checked.
        run.WaitUntil(() => loaded is AssetBundle);
        // With the cache empty and the server failing for this scene, only the bundle preloaded
        // into memory can open it.
        run.Game.BundleCache.Clear();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "scene/demo"));
        ResourceManager.LoadLevel("Demo");
        run.WaitUntil(() => run.Game.Scenes.Active.Name == "Demo");
    }

    /// <summary>The preload fails between the old scene's last frame and the moment when the new scene is needed.</summary>
    [Fact]
    public void A_scene_is_loaded_again_if_its_preload_has_failed()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        // The fault applies once: it hits the preload, and the repeated request gets through.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "scene/demo", Times: 1));
        ResourceManager.PreloadLevel("Demo", null);
        // Nothing is awaited between the two calls, so the scene is requested while its preload is
        // still pending.
        ResourceManager.LoadLevel("Demo");
        run.WaitUntil(() => run.Game.Scenes.Active.Name == "Demo");
    }

    /// <summary>Creates a content folder that contains only these bundles and the files that ship.</summary>
    private static string WriteBundles(params (string Path, string Text)[] assets)
    {
        string content = Directory.CreateTempSubdirectory("quillhaven-bundles-").FullName;
        // The shipped files are linked and not copied, so a run with this folder still finds them.
        Directory.CreateSymbolicLink(Path.Combine(content, "files"), Path.Combine(AllContent.Folder, "files"));
        foreach ((string path, string text) in assets)
        {
            // The first part of the path names the bundle: meadow/PfOwl.template.xml ends up under
            // bundles/data/meadow and is loaded as RS_DATA/meadow/PfOwl. The caller deletes the
            // folder once its run has been disposed of.
            var file = new FileInfo(Path.Combine(content, "bundles", "data", path));
            file.Directory!.Create();
            File.WriteAllText(file.FullName, text);
        }
        return content;
    }

    private static void VisitAll(GameRun run)
    {
        foreach (string tab in new[] { "Store", "Team", "Summons", "Friends" })
        {
            run.Tap(tab);
            // One condition serves the four tabs: the hub must have left its main state, and one
            // of their screens must exist. The tab's name is passed along to identify the wait.
            run.WaitUntil(
                () => StateManager.pInstance!.pState != HubState.MAIN
                    && (Finder.OfType<UiCharacterSummon>() != null
                        || Finder.OfType<Brindlemoor.Creatures.UIFriends>() != null
                        || Finder.OfType<Brindlemoor.Characters.UICharacterInventory>() != null
                        || UIStoreBrm.Find() != null),
                tab);
            run.Hand.Wait(0.5f);
            run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Main);
            WaitForHub(run);
        }
        run.Tap("Settings");
        run.WaitUntil(() => Finder.OfType<UIGameSettings>() != null);
        run.Tap("Close");
        run.Hand.Wait(0.5f);
    }

    private static void WaitForHub(GameRun run)
    {
        run.WaitUntil(() => run.IsSceneReady("Hub") && StateManager.pInstance!.pState == HubState.MAIN);
        // The main screen and the bottom bar appear later than the scene and its state, so they
        // are awaited separately before anything is tapped.
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null && StateManager.pInstance!.pBottomHud != null);
    }
}
