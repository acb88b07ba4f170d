namespace Brindlemoor.Avatars;

/// <summary>The player's figure in three dimensions.</summary>
public static class AvAvatar
{
    public static void SetActive(bool active)
    {
    }

    public static void Destroy()
    {
    }
}
