namespace Brindlemoor.Sanctuary;

/// <summary>Brings the player's figure into a scene. The scene counts as ready only when the figure is dressed.</summary>
[Requires(typeof(ObjectStatus))]
public class FigureStarter : Component
{
    /// <summary>The bar with the figure's controls.</summary>
    public SceneObject _Toolbar;

    /// <summary>The camera that follows the figure. It is inactive until the figure exists.</summary>
    public SceneObject? _View;

    private ObjectStatus mStatus;

    protected override void OnStarted()
    {
        mStatus = Get<ObjectStatus>()!;
        AvAvatar.pToolbar = _Toolbar;
        AvatarData.Init();
    }

    protected override void OnFrame()
    {
        if (!mStatus.pIsReady && AvatarData.pIsReady && AvAvatar.pObject != null)
        {
            // Prepares path-finding while the loading screen is still shown, and not at the first tap.
            NavGround.TryFindNearest(Vector3.Zero, 1f, -1, out _);
            mStatus.pIsReady = true;
        }
        if (mStatus.pIsReady && _View != null && AvAvatar.pAvatarCam != _View)
        {
            _View.IsActive = true;
        }
    }
}
