namespace Brindlemoor.Ads;

/// <summary>The places that may ask for an ad.</summary>
public enum AdEventType
{
    NONE = 0,
    SUMMONS = 41,
}

public enum AdType
{
    NONE = 0,
    REWARDED_VIDEO = 3,
}

/// <summary>Shows ads by way of the providers; there are none yet.</summary>
public class AdManager : Singleton<AdManager>
{
    public bool pIsReady => true;

    /// <summary>Asks the providers to show an ad; the object is told "OnAdWatched" when it has ended.</summary>
    public static void DisplayAd(AdEventType eventType, AdType adType, SceneObject listener) => listener.Send("OnAdWatched", false);

    public void Init()
    {
    }

    /// <summary>Whether a place can have ads at all.</summary>
    public bool AdSupported(AdEventType eventType, AdType type) => false;

    public bool AdAvailable(AdEventType eventType, AdType type, bool showErrorMessage) => false;

    /// <summary>The items that an ad may bring, parted by commas.</summary>
    public virtual string GetAdReward(AdEventType eventType) => "";
}

/// <summary>The ad settings.</summary>
public static class AdData
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }
}
