namespace Engine;

public sealed partial class SceneSet
{
    private readonly List<SceneLoad> requests = [];

    /// <summary>Whether a requested scene is not loaded yet.</summary>
    public bool IsChanging => requests.Count > 0;

    /// <summary>
    /// Changes to another scene, or adds one, at the beginning of the next frame. The scene can be built in or part of a loaded
    /// bundle; its name ignores case.
    /// </summary>
    public void Load(string name, bool additive = false)
    {
        (AssetSet assets, AssetEntry entry) = Find(name);
        requests.Add(new SceneLoad(entry.Name, additive, assets, entry, files: null));
    }

    /// <summary>Loads a scene over several frames while the current one continues. Its files are read in the background.</summary>
    public SceneLoad LoadInBackground(string name, bool additive = false)
    {
        (AssetSet assets, AssetEntry entry) = Find(name);
        var load = new SceneLoad(entry.Name, additive, assets, entry, assets.ReadSceneInBackground(entry));
        requests.Add(load);
        return load;
    }

    /// <summary>Carries out the scene changes that are due. The old objects' last hooks run before the first hook of the new ones.</summary>
    internal void ProcessRequests()
    {
        Runtime.Current.Assets.FinishLoads();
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
            request.MarkDone();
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
        // Created before the old scene ends, so that a fault in the file leaves the current scene as it is.
        List<SceneObject> roots = request.MakeObjects();
        Runtime.Current.Assets.ReleaseKeptPictures();
        var scene = new Scene(request.SceneName);
        if (!request.IsAdditive)
        {
            DestroyObjects(Active);
            scenes.ForEach(DestroyObjects);
            scenes.Clear();
            Active = scene;
        }
        scenes.Add(scene);
        foreach (SceneObject root in roots)
        {
            root.AddToScene(scene);
        }
        Runtime game = Runtime.Current;
        game.Time.SceneLoadedAt = game.Time.Now;
        game.Navigation.DiscardGrid();
        SceneObject.ActivateTogether(roots);
        // If a hook has used the navigation grid, the grid contains only the colliders that were enabled by then, so it must be
        // built again.
        game.Navigation.DiscardGrid();
        game.Components.RunSceneLoadedHooks(scene.Name);
    }

    /// <summary>Destroys a scene's objects. Their last hooks may create new ones; these are destroyed too, in at most two further rounds.</summary>
    private static void DestroyObjects(Scene scene)
    {
        for (int round = 0; round < 3 && scene.Roots.Count > 0; round++)
        {
            foreach (Transform root in scene.Roots.ToArray())
            {
                EngineObject.Destroy(root.Owner);
            }
            Runtime.Current.DestructionQueue.FinishAll();
        }
    }
}
