namespace Veltrix.LoadScreens;

/// <summary>Loads a scene directly, without the load screen and the transition scene.</summary>
public class SceneLoader : Component
{
    public string _SceneToLoad = "";

    /// <summary>Shown while the scene loads.</summary>
    public SceneObject? _LoadingScenePrefab;

    public void LoadToScene()
    {
        LoadLoadingUi();
        StartLoading();
    }

    public void LoadLoadingUi()
    {
        if (_LoadingScenePrefab != null)
        {
            Instantiate(_LoadingScenePrefab);
        }
    }

    public void StartLoading() => Runtime.Current.Scenes.LoadInBackground(_SceneToLoad);
}
