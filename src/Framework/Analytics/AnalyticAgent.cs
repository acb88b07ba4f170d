namespace Veltrix.Analytics;

/// <summary>What happened, by the number under which the agents know it.</summary>
public enum AnalyticEvent
{
    ENTER = 2,
    EXIT = 3,
    ENTER_APP = 110,
    SYSTEM_INFO = 166,
    APP_LAUNCHED = 192,
}

public enum EngineOnBoardingEvent
{
    FIRST_INTERACTION,
    TUTORIAL_START,
    TUTORIAL_STEP,
    TUTORIAL_COMPLETE,
    TUTORIAL_SKIP,
}

public enum EngineApplicationEvent
{
    SCREEN_VISIT,
}

public enum EngineProgressionEvent
{
    LEVEL_START = 2,
    LEVEL_COMPLETE = 3,
    LEVEL_FAIL = 4,
    LEVEL_QUIT = 5,
    LEVEL_UP = 8,
}

public enum EngineMonetizationEvent
{
    STORE_OPENED = 0,
    IAP_ITEM_ACQUIRED = 3,
}

public enum CurrencyKind
{
    Soft,
    Premium,
}

/// <summary>Hands what happens to every registered analytics agent; none is registered yet.</summary>
public static class AnalyticAgent
{
    public static void StartSession()
    {
    }

    public static void LogEvent(AnalyticEvent inEventId) => LogEvent(inEventId, "", "");

    public static void LogEvent(AnalyticEvent inEventId, string inMessage, string inValue)
    {
    }

    public static void LogEvent(string inEventName, IReadOnlyDictionary<string, object> parameters)
    {
    }

    public static void LogOnBoardingEvent(EngineOnBoardingEvent inEvent, string tutorialKey, int stepIndex)
    {
    }

    public static void LogApplicationEvent(EngineApplicationEvent inEvent, string name, IReadOnlyDictionary<string, object>? parameters = null)
    {
    }

    public static void LogProgressionEvent(EngineProgressionEvent inEvent, string name, IReadOnlyDictionary<string, object>? parameters = null)
    {
    }

    public static void LogMonetizationEvent(
        EngineMonetizationEvent inEvent,
        CurrencyKind storeType,
        CurrencyKind currencyType,
        string transactionContext,
        float amount,
        string itemID,
        string itemType,
        string level,
        string transactionID,
        IReadOnlyDictionary<string, object>? parameters = null)
    {
    }
}
