namespace Brindlemoor.Avatars;

/// <summary>The player's figure in three dimensions.</summary>
public static class AvAvatar
{
    public static AvatarState pState { get; set; } = AvatarState.IDLE;

    public static void SetActive(bool active)
    {
    }

    public static void Destroy()
    {
    }
}

/// <summary>What the figure does, by the number under which it is stored.</summary>
public enum AvatarState
{
    NONE = 0,
    IDLE = 1,
    PAUSED = 16,
}
