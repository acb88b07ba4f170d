namespace Brindlemoor.Ads;

/// <summary>Asks now and then how the game pleases.</summary>
public static class RateTheGame
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }
}
