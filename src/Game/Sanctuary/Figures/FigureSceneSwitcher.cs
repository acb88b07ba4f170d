namespace Brindlemoor.Sanctuary;

/// <summary>
/// Changes between the scenes in which the player's figure walks, and returns to the scene from which the player came. Each of these
/// scenes contains this component; it hides the figure when the player leaves for another scene.
/// </summary>
public class FigureSceneSwitcher : Component
{
    private const string HUB = "Hub";
    private const string WORKBENCH = "Workbench";
    private const string LOAD_SCREEN = "PfFigureLoadScreen";

    private static readonly string[] Scenes = ["AvatarRoom", "Sanctuary"];

    /// <summary>The scene from which the player entered the figure's scenes.</summary>
    private static string mOrigin = "";

    /// <summary>Loads another of the figure's scenes, with the figure on the loading screen.</summary>
    public static void GoTo(string scene)
    {
        if (ResourceManager.pLevelLoading || ResourceManager.pLevelLoadingScreen)
        {
            return;
        }
        SceneObject? screen = ResourceManager.ShowLoadScreen(LOAD_SCREEN);
        if (screen != null && screen.TryGet(out AvatarLoadingUI? figure))
        {
            figure.SetupAvatar(screen.Transform.Find("Marker"));
            figure.SetLoadProcessor(ResourceManager.LoadLevel, scene);
        }
        else
        {
            ResourceManager.LoadLevel(scene);
        }
    }

    /// <summary>Returns to the workbench if the player came from there, otherwise to the forest.</summary>
    public static void GoBack() => ResourceManager.LoadLevel(mOrigin == WORKBENCH ? WORKBENCH : HUB);

    protected override void OnCreated()
    {
        if (Array.IndexOf(Scenes, ResourceManager.pLastLevel) < 0)
        {
            mOrigin = ResourceManager.pLastLevel;
        }
    }

    protected override void OnDestroyed()
    {
        if (Array.IndexOf(Scenes, ResourceManager.pLevelToLoad) < 0)
        {
            AvAvatar.SetOnlyAvatarActive(false);
            AvAvatar.EnableAllInputs(true);
        }
    }
}
