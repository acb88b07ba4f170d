namespace Brindlemoor.Creatures;

/// <summary>The player's own figure as others see it.</summary>
public static class AvatarDataBrm
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }
}
