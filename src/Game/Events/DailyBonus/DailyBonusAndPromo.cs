namespace Brindlemoor.Events;

/// <summary>The login bonus and the promotions.</summary>
public partial class DailyBonusAndPromo
{
    public static bool pIsReady => true;

    public static void Reset()
    {
    }
}
