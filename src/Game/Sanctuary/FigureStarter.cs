namespace Brindlemoor.Sanctuary;

/// <summary>Has the player's figure come into a scene, which waits until it is dressed.</summary>
[Requires(typeof(ObjectStatus))]
public class FigureStarter : Component
{
    /// <summary>The bar with the figure's controls.</summary>
    public SceneObject _Toolbar;

    private ObjectStatus mStatus;

    protected override void OnStarted()
    {
        mStatus = Get<ObjectStatus>()!;
        AvAvatar.pToolbar = _Toolbar;
        AvatarData.Init();
    }

    protected override void OnFrame() => mStatus.pIsReady = AvatarData.pIsReady && AvAvatar.pObject != null;
}
