namespace Veltrix.LoadScreens;

/// <summary>Loads a scene straight away, without the load screen and the transition.</summary>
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

    public void StartLoading() => Runtime.Current.Scenes.LoadLater(_SceneToLoad);
}
