using System.ComponentModel;

namespace Veltrix.Analytics;

/// <summary>Analytics events. The value is the ID that the agents use, the description is the event's name.</summary>
public enum AnalyticEvent
{
    NONE = 0,
    GENERIC = 1,

    [Description("Enter")]
    ENTER = 2,

    [Description("Exit")]
    EXIT = 3,

    [Description("EnterApp")]
    ENTER_APP = 110,

    [Description("SystemInfo")]
    SYSTEM_INFO = 166,

    [Description("App_SessionEnded")]
    APP_SESSION_ENDED = 190,

    [Description("App_Launched")]
    APP_LAUNCHED = 192,

    [Description("App_SessionResume")]
    APP_SESSION_RESUME = 205,

    [Description("AdsWatched")]
    ADS_WATCHED = 211,
}

public enum EngineApplicationEvent
{
    SCREEN_VISIT,
    CUTSCENE_START,
    CUTSCENE_SKIP,
}

public enum EngineOnBoardingEvent
{
    FIRST_INTERACTION,
    TUTORIAL_START,
    TUTORIAL_STEP,
    TUTORIAL_COMPLETE,
    TUTORIAL_SKIP,
}

public enum EngineProgressionEvent
{
    GAME_START = 0,
    GAME_OVER = 1,
    LEVEL_START = 2,
    LEVEL_COMPLETE = 3,
    LEVEL_FAIL = 4,
    LEVEL_QUIT = 5,
    LEVEL_SKIP = 6,
    LEVEL_UP = 8,
}

public enum EngineEngagementEvent
{
    PUSH_NOTIFICATION_ENABLE,
    PUSH_NOTIFICATION_CLICK,
    CHAT_MESSAGE_SENT,
    ACHIEVEMENT_UNLOCKED,
    ACHIEVEMENT_STEP,
    USER_SIGNUP,
    SOCIAL_SHARE,
    SOCIAL_ACCEPT,
}

public enum EngineMonetizationEvent
{
    STORE_OPENED = 0,
    STORE_ITEM_CLICKED = 1,
    IAP_ITEM_ACQUIRED = 3,
    IAP_ITEM_SPENT = 4,
    AD_OFFER = 5,
    AD_START = 6,
    AD_COMPLETE = 7,
    AD_SKIP = 8,
    POST_AD_ACTION = 9,
}

/// <summary>Type of currency that a store accepts, or that something is paid with.</summary>
public enum CurrencyKind
{
    Soft,
    Premium,
}

/// <summary>What players can share with each other.</summary>
public enum ShareKind
{
    None,
    Text,
    Picture,
    Invitation,
    Achievement,
}

/// <summary>The network where players share something, or with which they have logged in.</summary>
public enum SocialNetwork
{
    None,
    Forest,
}

/// <summary>The network that supplies an ad.</summary>
public enum AdNetwork
{
    None,
    AdMob,
}
