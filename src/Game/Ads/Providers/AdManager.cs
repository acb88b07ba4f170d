namespace Brindlemoor.Ads;

/// <summary>Shows ads by way of the providers; there are none yet.</summary>
public class AdManager : Singleton<AdManager>
{
    public bool pIsReady => true;

    public void Init()
    {
    }
}

/// <summary>The ad settings.</summary>
public static class AdData
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }
}
