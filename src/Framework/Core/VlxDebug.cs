namespace Veltrix.Consoles;

/// <summary>The log of the framework and the game. A message is written if the debug level reaches its priority, or if its mask is on.</summary>
public static class VlxDebug
{
    public const uint LOG_MASK_NONE = 0;
    public const uint LOG_MASK_ALL = 0xFFFFFFFF;

    private const int DEFAULT_PRIORITY = 50;

    public static int _Level;
    public static uint _Mask;
    public static bool _IsOverridenToError;

    public static void Log(object? message) => Log(message, DEFAULT_PRIORITY);

    public static void Log(object? message, int priority)
    {
        if (_Level >= priority)
        {
            WriteInfo(message);
        }
    }

    public static void Log(object? message, uint mask)
    {
        if ((mask & _Mask) != 0)
        {
            WriteInfo(message);
        }
    }

    /// <summary>Logs a message by priority; the parts are only joined if it is written.</summary>
    public static void LogFastP(int priority, params ReadOnlySpan<object?> parts)
    {
        if (_Level >= priority)
        {
            WriteInfo(string.Concat(parts));
        }
    }

    /// <summary>Logs a message by mask; the parts are only joined if it is written.</summary>
    public static void LogFastM(uint mask, params ReadOnlySpan<object?> parts)
    {
        if ((mask & _Mask) != 0)
        {
            WriteInfo(string.Concat(parts));
        }
    }

    public static void LogWarning(object? message, int priority = DEFAULT_PRIORITY)
    {
        if (_Level < priority)
        {
            return;
        }
        if (_IsOverridenToError)
        {
            EngineLog.Error(ConvertToText(message));
        }
        else
        {
            EngineLog.Warning(ConvertToText(message));
        }
    }

    public static void LogError(object? message, int priority = DEFAULT_PRIORITY)
    {
        if (_Level >= priority)
        {
            EngineLog.Error(ConvertToText(message));
        }
    }

    public static void LogError(object? message, uint mask)
    {
        if ((mask & _Mask) != 0)
        {
            EngineLog.Error(ConvertToText(message));
        }
    }

    /// <summary>Logs an error if the condition is false, at every debug level. The program goes on.</summary>
    public static void Assert(bool condition, string message = "--NO MESSAGE--")
    {
        if (!condition)
        {
            EngineLog.Error("ASSERT FAILED: " + message);
        }
    }

    private static void WriteInfo(object? message)
    {
        if (_IsOverridenToError)
        {
            EngineLog.Error(ConvertToText(message));
        }
        else
        {
            EngineLog.Info(ConvertToText(message));
        }
    }

    private static string ConvertToText(object? message) => Convert.ToString(message, System.Globalization.CultureInfo.InvariantCulture) ?? "";
}
