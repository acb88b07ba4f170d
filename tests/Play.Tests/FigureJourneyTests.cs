namespace Play.Tests;

/// <summary>How the player's figure is moved from one scene to the next.</summary>
public sealed class FigureJourneyTests
{
    /// <summary>The platform is destroyed with the old scene. If the figure were destroyed with it, no scene that needs it could open any more.</summary>
    [Fact]
    public void A_figure_on_a_platform_survives_a_change_of_scene()
    {
        using var run = new GameRun();
        LaunchSettings.Set(LaunchSettings.FirstScene, "Sanctuary");
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Tap("TapToStart");
        run.WaitUntil(() => run.IsSceneReady("Sanctuary"));
        SceneObject figure = AvAvatar.pObject!;
        BoxCollider lift = new SceneObject("Lift") { Tag = "Platform" }.Add<BoxCollider>();
        (lift.Transform.Position, lift.Size) = (AvAvatar.position + new Vector3(0f, 5f, 0f), new Vector3(3f, 1f, 3f));
        AvAvatar.SetPosition(AvAvatar.position + new Vector3(0f, 6f, 0f));
        run.WaitUntil(() => figure.Transform.Parent == lift.Transform);

        ResourceManager.LoadLevel("AvatarRoom");
        run.WaitUntil(() => run.IsSceneReady("AvatarRoom"));
        Assert.Null(figure.Transform.Parent);
        ResourceManager.LoadLevel("Sanctuary");
        run.WaitUntil(() => run.IsSceneReady("Sanctuary"));
        Assert.Same(figure, AvAvatar.pObject);
        Assert.Equal((AvatarState.IDLE, null), (AvAvatar.pState, figure.Transform.Parent));
        Assert.Empty(run.Errors);
    }
}
