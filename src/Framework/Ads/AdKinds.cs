namespace Veltrix.Ad;

public enum AdType
{
    NONE,
    WALL,
    VIDEO,
    REWARDED_VIDEO,
    INTERSTITIAL,
    PORTRAIT,
    LANDSCAPE,
    BANNER,
}

/// <summary>Position of an ad on the screen.</summary>
public enum AdOption
{
    NONE,
    TOP,
    CENTER,
    BOTTOM,
    LEFT,
    RIGHT,
    FULL_SCREEN,
    HIDE,
}

/// <summary>Events of the game that can show an ad. The settings and the saved counters use these names.</summary>
public enum AdEventType
{
    NONE = 0,
    GENERIC = 1,
    DAILY_BONUS = 33,
    SUMMONS = 41,
}
