namespace Brindlemoor.Sanctuary;

/// <summary>
/// Leads the player's figure from one of its scenes into the other, and the player back to where they came from. It stands in
/// each of these scenes, and puts the figure away when the player goes where there is none.
/// </summary>
public class FigureWays : Component
{
    private const string HUB = "Hub";
    private const string WORKBENCH = "Workbench";
    private const string LOAD_SCREEN = "PfFigureLoadScreen";

    private static readonly string[] Scenes = ["AvatarRoom", "Sanctuary"];

    /// <summary>From where the player came into the figure's scenes.</summary>
    private static string mOrigin = "";

    /// <summary>Goes to another scene of the figure, which is seen on the way.</summary>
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

    /// <summary>Goes back to the workbench if the player came from there, else into the forest.</summary>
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
