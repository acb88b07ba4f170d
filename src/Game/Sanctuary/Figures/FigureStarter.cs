namespace Brindlemoor.Sanctuary;

/// <summary>Has the player's figure come into a scene, which waits until it is dressed.</summary>
[Requires(typeof(ObjectStatus))]
public class FigureStarter : Component
{
    /// <summary>The bar with the figure's controls.</summary>
    public SceneObject _Toolbar;

    /// <summary>The camera that follows the figure. It is off until there is one.</summary>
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
            // The ground is looked over for ways while the load screen still stands, and not at the first tap.
            NavGround.Nearest(Vector3.Zero, 1f, -1, out _);
            mStatus.pIsReady = true;
        }
        if (mStatus.pIsReady && _View != null && AvAvatar.pAvatarCam != _View)
        {
            _View.IsActive = true;
        }
    }
}
