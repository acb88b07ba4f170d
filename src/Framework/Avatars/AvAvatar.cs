namespace Veltrix.Avatars;

/// <summary>The player's figure in three dimensions.</summary>
public static class AvAvatar
{
    /// <summary>As a start location: the place that was set, not that of an object.</summary>
    public const string pSpawnAtSetPosition = "Position";

    public static AvatarState pState { get; set; } = AvatarState.IDLE;

    public static AvatarSubState pSubState { get; set; }

    /// <summary>The figure itself, once there is one.</summary>
    public static SceneObject? pObject { get; set; }

    /// <summary>The bar with the figure's controls; it is told "OnUpdateRank".</summary>
    public static SceneObject? pToolbar { get; set; }

    /// <summary>Where the figure enters the next scene: the name of an object there.</summary>
    public static string pStartLocation { get; set; } = "";

    public static Vector3 pStartPosition { get; set; }

    public static Quaternion pStartRotation { get; set; } = Quaternion.Identity;

    public static void Init()
    {
    }

    public static void SetActive(bool active)
    {
    }

    /// <summary>Shows or hides the controls with which the player moves the figure.</summary>
    public static void SetUIActive(bool active)
    {
    }

    public static void SetPosition(Vector3 position)
    {
        if (pObject != null)
        {
            pObject.Transform.Position = position;
        }
    }

    /// <summary>Removes the figure of a player who signs out; the next one enters anew.</summary>
    public static void Destroy()
    {
        EngineObject.Destroy(pObject);
        pObject = null;
        pToolbar = null;
        pState = AvatarState.IDLE;
        pSubState = AvatarSubState.NORMAL;
        pStartLocation = "";
        pStartPosition = default;
        pStartRotation = Quaternion.Identity;
    }
}

/// <summary>What the figure does, by the number under which it is stored.</summary>
public enum AvatarState
{
    NONE = 0,
    IDLE = 1,
    PAUSED = 16,
}

/// <summary>How the figure moves, by the number under which it is stored.</summary>
public enum AvatarSubState
{
    NORMAL = 0,
}
