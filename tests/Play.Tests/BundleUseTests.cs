using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;

namespace Play.Tests;

/// <summary>Bundles stay as long as something uses them, and no longer.</summary>
public sealed class BundleUseTests
{
    [Fact]
    public void Screens_release_what_they_loaded()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Tap("TapToStart");
        Return(run);
        VisitAll(run);
        List<string> held = ResourceManager.GetResourcesList();
        VisitAll(run);
        VisitAll(run);
        Assert.Equal(held.Order(), ResourceManager.GetResourcesList().Order());
    }

    [Fact]
    public void A_bundle_lives_as_long_as_those_that_use_it()
    {
        string content = WriteBundles(
            ("colours/PfLeaf.template.xml", "<Object/>"),
            ("meadow/PfMeadow.template.xml", """<Object><Object name="Leaf" from="PfLeaf"/></Object>"""));
        using (var run = new GameRun(content: content))
        {
            ProductConfig.Init();
            run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
            AssetBundle? meadow = null;
            ResourceManager.Load("RS_DATA/meadow", (_, _, _, loaded, _) => meadow = loaded as AssetBundle, inDontDestroy: true);
            run.PlayUntil(() => meadow != null, "the bundle");
            Assert.Equal(["RS_DATA/colours", "RS_DATA/meadow"], Held());
            for (int scenes = 0; scenes < 3; scenes++)
            {
                ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
            }
            Assert.False(ResourceManager.Unload("RS_DATA/colours"));
            Assert.Equal(["RS_DATA/colours", "RS_DATA/meadow"], Held());
            Assert.True(ResourceManager.Unload("RS_DATA/meadow"));
            Assert.Equal([], Held());
        }
        Directory.Delete(content, recursive: true);

        static IEnumerable<string> Held() => ResourceManager.GetResourcesList().Select(static line => line.Split(' ')[0])
            .Where(static url => url.StartsWith("RS_DATA/", StringComparison.Ordinal) && !url.Contains('.', StringComparison.Ordinal)).Order();
    }

    [Fact]
    public void A_damaged_asset_keeps_no_other_from_coming()
    {
        string content = WriteBundles(("meadow/Birds.ogg", "no sound"), ("meadow/PfMeadow.template.xml", "<Object/>"));
        using (var run = new GameRun(content: content))
        {
            ProductConfig.Init();
            run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
            List<ResourceLoadEvent> answers = [];
            ResourceManager.LoadAssetFromBundle("RS_DATA/meadow/Birds", OnAnswer, typeof(AudioClip));
            ResourceManager.LoadAssetFromBundle("RS_DATA/meadow/PfMeadow", OnAnswer, typeof(SceneObject));
            run.PlayUntil(() => answers.Count == 2, "both answers");
            Assert.Equal([ResourceLoadEvent.ERROR, ResourceLoadEvent.COMPLETE], answers);

            void OnAnswer(string url, ResourceLoadEvent what, float progress, object? asset, object? userData)
            {
                if (what.IsFinal())
                {
                    answers.Add(what);
                }
            }
        }
        Directory.Delete(content, recursive: true);
    }

    [Fact]
    public void A_damaged_list_of_bundles_is_fetched_again()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-manifest-");
        File.WriteAllBytes(Path.Combine(folder.FullName, "quillhaven"), BundleArchive.Pack(BundleManifest.AssetName, [], [(BundleManifest.AssetName + ".manifest", "<Manifest"u8.ToArray())]));
        using (var run = new GameRun())
        {
            ProductConfig.Init();
            run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
            string[] servers = ProductConfig.pInstance!.RootURL!;
            ProductConfig.pInstance.RootURL = ["file://" + folder.FullName];
            Assert.Equal(ResourceLoadEvent.ERROR, Load());
            ProductConfig.pInstance.RootURL = servers;
            Assert.Equal(ResourceLoadEvent.COMPLETE, Load());

            ResourceLoadEvent Load()
            {
                ResourceLoadEvent answer = ResourceLoadEvent.NONE;
                ResourceManager.Load("RS_DATA/clearing", (_, what, _, _, _) => answer = what);
                run.PlayUntil(() => answer.IsFinal(), "the answer");
                return answer;
            }
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void A_bundle_outlives_the_scene_with_those_that_are_kept()
    {
        const string path = "RS_DATA/clearing/ClearingTree";
        using var run = new GameRun();
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        SceneObject passing = Make(isKept: false);
        SceneObject staying = Make(isKept: true);
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        EngineObject.Destroy(passing);
        run.Hand.Wait(0.1f);
        Assert.Equal(ResourceLoadEvent.COMPLETE, ResourceManager.GetCurrentLoadEvent("RS_DATA/clearing"));
        EngineObject.Destroy(staying);
        run.Hand.Wait(0.1f);
        Assert.Equal(ResourceLoadEvent.NONE, ResourceManager.GetCurrentLoadEvent("RS_DATA/clearing"));

        SceneObject Make(bool isKept)
        {
            SceneObject? made = null;
            ResourceManager.LoadAssetFromBundle(path, (_, _, _, loaded, _) => made = loaded is SceneObject template ? EngineObject.Instantiate(template) : made, typeof(SceneObject));
            run.PlayUntil(() => made != null, "the tree");
            if (isKept)
            {
                run.Game.Scenes.Keep(made!);
            }
            BundleUser.Add(made!, path);
            return made!;
        }
    }

    /// <summary>Somebody of the old scene has asked for it, and somebody of the new one joins.</summary>
    [Fact]
    public void A_change_of_scenes_takes_nothing_from_those_who_still_wait()
    {
        const string path = "RS_DATA/clearing";
        using var run = new GameRun();
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        int answers = 0;
        Ask();
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        Ask();
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        run.PlayUntil(() => answers == 2, "the bundle");
        Assert.False(ResourceManager.Unload(path));
        Assert.Equal(ResourceLoadEvent.COMPLETE, ResourceManager.GetCurrentLoadEvent(path));
        Assert.True(ResourceManager.Unload(path));

        // Nobody gives this one back.
        Ask();
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        run.PlayUntil(() => answers == 3, "the bundle");
        ResourceManager.ReleaseResources(inPostponeAdditiveRelease: true);
        Assert.Equal(ResourceLoadEvent.NONE, ResourceManager.GetCurrentLoadEvent(path));

        void Ask() => ResourceManager.Load(path, (_, what, _, _, _) => answers += what == ResourceLoadEvent.COMPLETE ? 1 : 0);
    }

    [Fact]
    public void Scenes_that_are_left_while_they_load_leave_nothing_behind()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        List<string>? held = null;
        for (int round = 0; round < 4; round++)
        {
            // Each place begins to load its screens.
            foreach (HubState place in (HubState[])[HubState.INVENTORY, HubState.STORE, HubState.SUMMONS, HubState.FRIENDS, HubState.WORLD_MAP])
            {
                StateManager.pInstance!.SetState(place);
                ResourceManager.LoadLevel("Hub");
                run.PlayUntil(() => run.IsSceneReady("Hub") && StateManager.pInstance!.pState == place, place.ToString());
                StateManager.pInstance.SetState(HubState.MAIN);
                ResourceManager.LoadLevel("Hub");
                Return(run);
            }
            run.Hand.Wait(2f);
            List<string> now = [.. ResourceManager.GetResourcesList().Order()];
            Assert.Equal(held ?? now, now);
            held = now;
        }
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    [Fact]
    public void A_scene_that_was_loaded_ahead_is_entered_without_the_server()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        object? loaded = null;
        ResourceManager.PreloadLevel("Demo", (_, _, _, bundle, _) => loaded = bundle);
        run.PlayUntil(() => loaded is AssetBundle, "the scene's bundle");
        run.Game.BundleCache.Clear();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "scene/demo"));
        ResourceManager.LoadLevel("Demo");
        run.PlayUntil(() => run.Game.Scenes.Active.Name == "Demo", "the scene");
    }

    /// <summary>The load ahead ends between the old scene's last frame and the moment when the new one is wanted.</summary>
    [Fact]
    public void A_scene_is_loaded_again_when_its_load_ahead_has_just_failed()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "scene/demo", Times: 1));
        ResourceManager.PreloadLevel("Demo", null);
        ResourceManager.LoadLevel("Demo");
        run.PlayUntil(() => run.Game.Scenes.Active.Name == "Demo", "the scene");
    }

    /// <summary>Makes a content folder that has only these bundles, beside the files that ship.</summary>
    private static string WriteBundles(params (string Path, string Text)[] assets)
    {
        string content = Directory.CreateTempSubdirectory("quillhaven-bundles-").FullName;
        Directory.CreateSymbolicLink(Path.Combine(content, "files"), Path.Combine(AllContent.Folder, "files"));
        foreach ((string path, string text) in assets)
        {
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
            run.PlayUntil(() => StateManager.pInstance!.pState != HubState.MAIN && (Finder.OfType<UiCharacterSummon>() != null || Finder.OfType<Brindlemoor.Creatures.UIFriends>() != null || Finder.OfType<Brindlemoor.Characters.UICharacterInventory>() != null || UIStoreBrm.Find() != null), tab);
            run.Hand.Wait(0.5f);
            run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Main);
            Return(run);
        }
        run.Tap("Settings");
        run.PlayUntil(() => Finder.OfType<UIGameSettings>() != null, "the settings");
        run.Tap("Close");
        run.Hand.Wait(0.5f);
    }

    private static void Return(GameRun run)
    {
        run.PlayUntil(() => run.IsSceneReady("Hub") && StateManager.pInstance!.pState == HubState.MAIN, "the hub");
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null && StateManager.pInstance!.pBottomHud != null, "the hub's screen and bar");
    }
}
