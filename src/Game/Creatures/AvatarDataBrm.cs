namespace Brindlemoor.Creatures;

/// <summary>The player's own figure as others see it.</summary>
public static class AvatarDataBrm
{
    public static bool pIsReady => true;

    /// <summary>The record; none before it has arrived.</summary>
    public static AvatarData? pAvatarData { get; private set; }

    public static void Init()
    {
    }

    public static void Reset() => pAvatarData = null;
}
