namespace Veltrix.Util;

/// <summary>The clock of the game: the server's time, carried on by the device's running time.</summary>
public static class ServerTime
{
    /// <summary>Called with COMPLETE or ERROR after each answer to the question for the time.</summary>
    public static Action<ServiceEvent>? OnServerTimeReady;

    private const float FIRST_PAUSE = 5f;
    private const float LONGEST_PAUSE = 120f;

    private static DateTime? mServerTime;
    private static float mLocalTime;
    private static bool mIsDeviceTime;
    private static double mOffsetSeconds;
    private static int mOpenQuestions;
    private static bool mIsAnswered;
    private static bool mIsWatched;

    public static bool pIsReady => mServerTime.HasValue;

    public static DateTime? pServerTime => mServerTime;

    public static DateTime pCurrentTime => mServerTime is { } time
        ? time.AddSeconds(mOffsetSeconds + (Runtime.Current.Time.SinceStart - mLocalTime))
        : pDeviceTime.AddSeconds(mOffsetSeconds);

    /// <summary>In UTC, but of no kind, as the server's answers are: some conversions tell kinds apart.</summary>
    private static DateTime pDeviceTime => Runtime.Current.Time.UtcNow.DateTime;

    /// <summary>
    /// Asks the server for the time, unless it is known, and again until it answers. Meanwhile the game goes on with the
    /// device's clock.
    /// </summary>
    public static void Init(bool inForceInit)
    {
        if (!pIsReady || mIsDeviceTime || inForceInit)
        {
            mIsAnswered = false;
            Ask();
            if (!mIsWatched)
            {
                mIsWatched = true;
                CoroutineRunner.RunCoroutine(AskAgain());
            }
        }
    }

    /// <summary>Whether a pause would go on for longer than it lasts: it was reckoned with a clock that has been set back since.</summary>
    public static bool IsBeyond(double pauseInSeconds, DateTime end) => end > pCurrentTime.AddSeconds(pauseInSeconds + 60.0);

    /// <summary>How long it is until something ends, as players read it: 02D:05h, 12h:28m or 09m:30s.</summary>
    public static string GetTimeLeft(DateTime end) => GameUtilities.GetTimerString(Math.Max(0, (end - pCurrentTime).TotalSeconds), useFullFormat: false, showDays: true);

    public static void ResetOffsetTime() => mOffsetSeconds = 0;

    public static void AddOffsetTime(double seconds) => mOffsetSeconds += seconds;

    public static void AddOffsetTime(string duration) => mOffsetSeconds += DateTimeExtension.GetOffsetTime(pCurrentTime, duration);

    private static void Ask()
    {
        mOpenQuestions++;
        UtilService.GetAuthoritativeTime(OnAnswer, null);
    }

    private static IEnumerator AskAgain()
    {
        for (float pause = FIRST_PAUSE; !mIsAnswered; pause = Math.Min(pause * 2f, LONGEST_PAUSE))
        {
            yield return Wait.UnscaledSeconds(pause);
            GoOnWithDeviceTime();
            if (!mIsAnswered && mOpenQuestions == 0)
            {
                Ask();
            }
        }
        mIsWatched = false;
    }

    private static void OnAnswer(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        mOpenQuestions--;
        if (inEvent == ServiceEvent.COMPLETE && inObject is DateTime time && time > DateTime.MinValue)
        {
            mIsAnswered = true;
            Store(time, isDeviceTime: false);
            OnServerTimeReady?.Invoke(ServiceEvent.COMPLETE);
            return;
        }
        GoOnWithDeviceTime();
        EngineLog.Error("GetAuthoritaveTime Failed!");
        OnServerTimeReady?.Invoke(ServiceEvent.ERROR);
    }

    /// <summary>The player can set the device's clock: it only serves until the server has been heard.</summary>
    private static void GoOnWithDeviceTime()
    {
        if (!pIsReady)
        {
            Store(pDeviceTime, isDeviceTime: true);
        }
    }

    private static void Store(DateTime time, bool isDeviceTime)
    {
        mServerTime = time;
        mLocalTime = Runtime.Current.Time.SinceStart;
        mIsDeviceTime = isDeviceTime;
    }
}
