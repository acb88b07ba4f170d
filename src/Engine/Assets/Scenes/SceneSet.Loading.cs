namespace Engine;

public sealed partial class SceneSet
{
    private readonly List<SceneLoad> requests = [];

    /// <summary>Whether a scene is asked for that is not there yet.</summary>
    public bool IsChanging => requests.Count > 0;

    /// <summary>
    /// Changes to another scene, or adds one, at the beginning of the next frame. The scene may be built in or lie in a loaded
    /// bundle; its name ignores case.
    /// </summary>
    public void Load(string name, bool additive = false)
    {
        (AssetSet assets, AssetEntry entry) = Find(name);
        requests.Add(new SceneLoad(entry.Name, additive, assets, entry, files: null));
    }

    /// <summary>Loads a scene over several frames, while the present one goes on; its files are read beside the frames.</summary>
    public SceneLoad LoadLater(string name, bool additive = false)
    {
        (AssetSet assets, AssetEntry entry) = Find(name);
        var load = new SceneLoad(entry.Name, additive, assets, entry, assets.ReadSceneLater(entry));
        requests.Add(load);
        return load;
    }

    /// <summary>Carries out the scene changes that are due. The old objects' last hooks have run before the first hook of the new ones.</summary>
    internal void CarryOutRequests()
    {
        Runtime.Current.Assets.HandOver();
        for (int i = 0; i < requests.Count; i++)
        {
            SceneLoad request = requests[i];
            if (!request.IsDue)
            {
                continue;
            }
            requests.RemoveAt(i--);
            try
            {
                Enter(request);
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure);
            }
            request.End();
        }
    }

    private static (AssetSet Assets, AssetEntry Entry) Find(string name)
    {
        AssetLibrary library = Runtime.Current.Assets;
        return library.FindScene(name) ?? throw new ArgumentException(
            $"There is no scene \"{name}\" in the built-in content or a loaded bundle.{NearestName.Suggest(name, library.SceneNames)}");
    }

    private void Enter(SceneLoad request)
    {
        // Made before the old scene ends, so that a fault in the file leaves the game where it is.
        List<SceneObject> roots = request.MakeObjects();
        Runtime.Current.Assets.LetGoOfKeptPictures();
        var scene = new Scene(request.SceneName);
        if (!request.IsAdditive)
        {
            End(Active);
            scenes.ForEach(End);
            scenes.Clear();
            Active = scene;
        }
        scenes.Add(scene);
        foreach (SceneObject root in roots)
        {
            root.Bear(scene);
        }
        SceneObject.WakeTogether(roots);
        Runtime game = Runtime.Current;
        game.Time.SceneLoadedAt = game.Time.Now;
        game.Components.RunSceneLoaded(scene.Name);
    }

    /// <summary>Destroys a scene's objects with their last hooks, also those that such hooks make.</summary>
    private static void End(Scene scene)
    {
        for (int round = 0; round < 3 && scene.Roots.Count > 0; round++)
        {
            foreach (Transform root in scene.Roots.ToArray())
            {
                EngineObject.Destroy(root.Owner);
            }
            Runtime.Current.Graveyard.BuryAll();
        }
    }
}
