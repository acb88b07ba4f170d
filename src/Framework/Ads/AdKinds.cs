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

/// <summary>Where on the screen an ad may lie.</summary>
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

/// <summary>The places that may ask for an ad. The settings and the saved numbers go by these names.</summary>
public enum AdEventType
{
    NONE = 0,
    GENERIC = 1,
    DAILY_BONUS = 33,
    SUMMONS = 41,
}
