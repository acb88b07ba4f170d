namespace Brindlemoor.Events;

/// <summary>The login bonus and the promotions.</summary>
public static class DailyBonusAndPromo
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset()
    {
    }
}
