namespace Brindlemoor.Avatars;

/// <summary>The player's figure in three dimensions.</summary>
public static partial class AvAvatar
{
    public static void Destroy()
    {
    }
}
