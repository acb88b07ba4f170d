namespace Veltrix.Util;

/// <summary>The clock of the game: the server's time, carried on by the device's running time.</summary>
public static class ServerTime
{
    /// <summary>Called with COMPLETE or ERROR after each answer to the question for the time.</summary>
    public static Action<ServiceEvent>? OnServerTimeReady;

    private static DateTime? mServerTime;
    private static float mLocalTime;
    private static bool mIsDeviceTime;
    private static double mOffsetSeconds;

    public static bool pIsReady => mServerTime.HasValue;

    public static DateTime? pServerTime => mServerTime;

    public static DateTime pCurrentTime => mServerTime is { } time
        ? time.AddSeconds(mOffsetSeconds + (Runtime.Current.Time.SinceStart - mLocalTime))
        : Runtime.Current.Time.UtcNow.UtcDateTime.AddSeconds(mOffsetSeconds);

    /// <summary>Asks the server for the time, unless it is known.</summary>
    public static void Init(bool inForceInit)
    {
        if (!pIsReady || mIsDeviceTime || inForceInit)
        {
            UtilService.GetAuthoritativeTime(OnAnswer, null);
        }
    }

    public static void ResetOffsetTime() => mOffsetSeconds = 0;

    public static void AddOffsetTime(double seconds) => mOffsetSeconds += seconds;

    public static void AddOffsetTime(string duration) => mOffsetSeconds += DateTimeExtension.GetOffsetTime(pCurrentTime, duration);

    private static void OnAnswer(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.COMPLETE && inObject is DateTime time && time > DateTime.MinValue)
        {
            Store(time, isDeviceTime: false);
            OnServerTimeReady?.Invoke(ServiceEvent.COMPLETE);
        }
        else if (inEvent is ServiceEvent.COMPLETE or ServiceEvent.ERROR)
        {
            // The device's clock can be set by the player: it only serves until the server has been heard.
            if (!pIsReady && !Utilities.IsConnectedToWWW())
            {
                Store(Runtime.Current.Time.UtcNow.UtcDateTime, isDeviceTime: true);
            }
            EngineLog.Error("GetAuthoritaveTime Failed!");
            OnServerTimeReady?.Invoke(ServiceEvent.ERROR);
        }
    }

    private static void Store(DateTime time, bool isDeviceTime)
    {
        mServerTime = time;
        mLocalTime = Runtime.Current.Time.SinceStart;
        mIsDeviceTime = isDeviceTime;
    }
}
