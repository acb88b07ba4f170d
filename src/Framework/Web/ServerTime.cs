namespace Veltrix.Util;

/// <summary>The clock of the game: the server's time plus the time that has passed on the device since the response.</summary>
public static class ServerTime
{
    /// <summary>Called after each request for the time, with COMPLETE or ERROR.</summary>
    public static Action<ServiceEvent>? OnServerTimeReady;

    private const float MIN_SECONDS_BETWEEN_RETRIES = 5f;
    private const float MAX_SECONDS_BETWEEN_RETRIES = 120f;

    private static DateTime? mServerTime;
    /// <summary>Seconds from the game's start to the moment when <see cref="mServerTime"/> was set.</summary>
    private static float mLocalTime;
    private static bool mIsDeviceTime;
    /// <summary>Added by a developer command, to test what happens at other times.</summary>
    private static double mOffsetSeconds;
    private static int mPendingRequests;
    private static bool mHasResponse;
    private static bool mIsRetrying;

    public static bool pIsReady => mServerTime.HasValue;

    public static DateTime? pServerTime => mServerTime;

    public static DateTime pCurrentTime => mServerTime is { } time
        ? time.AddSeconds(mOffsetSeconds + (Runtime.Current.Time.RealSecondsSinceStart - mLocalTime))
        : pDeviceTime.AddSeconds(mOffsetSeconds);

    /// <summary>In UTC but without a time-zone kind, like the server's times, because some conversions depend on the kind.</summary>
    private static DateTime pDeviceTime => Runtime.Current.Time.UtcNow.DateTime;

    /// <summary>Requests the time from the server unless it is known, and retries until the server responds. Until then, the device's clock is used.</summary>
    public static void Init(bool inForceInit)
    {
        if (!pIsReady || mIsDeviceTime || inForceInit)
        {
            mHasResponse = false;
            RequestTime();
            if (!mIsRetrying)
            {
                mIsRetrying = true;
                CoroutineRunner.RunCoroutine(RetryUntilResponse());
            }
        }
    }

    /// <summary>
    /// Whether a pause ends more than a minute later than its length allows. This happens if its end was calculated before the clock
    /// was set back.
    /// </summary>
    public static bool EndsTooLate(double pauseInSeconds, DateTime end) => end > pCurrentTime.AddSeconds(pauseInSeconds + 60.0);

    /// <summary>
    /// Returns the whole seconds until a time, rounded up: 0 only once it has come. Countdowns show this, so that they agree with
    /// each other.
    /// </summary>
    public static double GetSecondsLeft(DateTime end) => GetSecondsLeft(end, pCurrentTime);

    /// <param name="now">The current time in the time zone of <paramref name="end"/>.</param>
    public static double GetSecondsLeft(DateTime end, DateTime now) => Math.Max(Math.Ceiling((end - now).TotalSeconds), 0.0);

    /// <summary>
    /// Returns whether a countdown is due for an update, which is whenever a new second begins on this clock. So all countdowns change in
    /// the same frame.
    /// </summary>
    /// <param name="lastSecond">The second of the last update, which the caller keeps; 0 before the first one.</param>
    /// <param name="interval">The seconds between two updates, if a countdown changes more rarely.</param>
    public static bool IsUpdateDue(ref long lastSecond, float interval = 1f)
    {
        long second = pCurrentTime.Ticks / TimeSpan.TicksPerSecond;
        long passed = second - lastSecond;
        if (passed >= 0 && passed < interval)
        {
            return false;
        }
        lastSecond = second;
        return true;
    }

    /// <summary>Returns the time left as text, such as 02D:05h, 12h:28m or 09m:30s.</summary>
    public static string FormatTimeLeft(DateTime end) => GameUtilities.GetTimerString(GetSecondsLeft(end), useFullFormat: false, showDays: true);

    public static void ResetOffsetTime() => mOffsetSeconds = 0;

    public static void AddOffsetTime(double seconds) => mOffsetSeconds += seconds;

    public static void AddOffsetTime(string duration) => mOffsetSeconds += DateTimeExtension.GetOffsetTime(pCurrentTime, duration);

    private static void RequestTime()
    {
        mPendingRequests++;
        UtilService.GetAuthoritativeTime(OnResponse, null);
    }

    private static IEnumerator RetryUntilResponse()
    {
        for (float pause = MIN_SECONDS_BETWEEN_RETRIES; !mHasResponse; pause = Math.Min(pause * 2f, MAX_SECONDS_BETWEEN_RETRIES))
        {
            yield return Wait.UnscaledSeconds(pause);
            UseDeviceTime();
            if (!mHasResponse && mPendingRequests == 0)
            {
                RequestTime();
            }
        }
        mIsRetrying = false;
    }

    private static void OnResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        mPendingRequests--;
        if (inEvent == ServiceEvent.COMPLETE && inObject is DateTime time && time > DateTime.MinValue)
        {
            mHasResponse = true;
            Store(time, isDeviceTime: false);
            OnServerTimeReady?.Invoke(ServiceEvent.COMPLETE);
            return;
        }
        UseDeviceTime();
        EngineLog.Error("GetAuthoritaveTime Failed!");
        OnServerTimeReady?.Invoke(ServiceEvent.ERROR);
    }

    /// <summary>Uses the device's clock, but only until the server has responded, because the player can change it.</summary>
    private static void UseDeviceTime()
    {
        if (!pIsReady)
        {
            Store(pDeviceTime, isDeviceTime: true);
        }
    }

    private static void Store(DateTime time, bool isDeviceTime)
    {
        mServerTime = time;
        mLocalTime = Runtime.Current.Time.RealSecondsSinceStart;
        mIsDeviceTime = isDeviceTime;
    }
}
