namespace Brindlemoor.Ads;

/// <summary>Hands the reminders to the device while the game rests, and takes them back when the player returns.</summary>
public class AppNotifier : Component
{
    private const int APPIDLE_NOTIFICATION_TIMER = 90;
    private const int REGISTERDATA_NOTIFICATION_TIMER = 60;

    /// <summary>The last moment to set or take back reminders before they are kept.</summary>
    public static event Action? OnScheduleNotifications;

    private static bool mEnableCheatForAppIdleNotification;
    private static bool mEnableCheatForRegisterDataNotification;

    /// <summary>Calls back whoever stays away.</summary>
    public Notification _ApplicationNotPlayed = new();

    /// <summary>After how many days.</summary>
    public List<int> _ApplicationIdleNotificationDays = [];

    public LocaleString _NotificationTitle = new("Quillhaven");

    public static AppNotifier? pInstance { get; private set; }

    /// <summary>For developers: what calls back comes after a minute and a half.</summary>
    public static void EnableCheatForAppIdleNotification(bool enable) => mEnableCheatForAppIdleNotification = enable;

    /// <summary>For developers: what the game has set comes after a minute.</summary>
    public static void EnableCheatForRegisterDataNotification(bool enable) => mEnableCheatForRegisterDataNotification = enable;

    public static void EnableCheatForAllNotifications(bool enable)
    {
        EnableCheatForAppIdleNotification(enable);
        EnableCheatForRegisterDataNotification(enable);
    }

    /// <summary>Takes back what the device was to say.</summary>
    public void Init()
    {
        NotificationData.LoadData();
        CancelNotifications();
    }

    public void Notify(Notification notification, int secondsFromNow) => Notify(secondsFromNow, notification._Message.GetLocalizedString());

    public void Notify(int secondsFromNow, string message)
    {
        DateTimeOffset time = Runtime.Current.Options.TimeProvider.GetLocalNow().AddSeconds(secondsFromNow);
        Runtime.Current.Device.Reminders.Add(new DeviceReminder(time, _NotificationTitle.GetLocalizedString(), message));
    }

    public void CancelNotifications() => Runtime.Current.Device.Reminders.Clear();

    public void NotifyAppIdle()
    {
        foreach (int days in _ApplicationIdleNotificationDays)
        {
            Notify(_ApplicationNotPlayed, mEnableCheatForAppIdleNotification ? APPIDLE_NOTIFICATION_TIMER : (int)TimeSpan.FromDays(days).TotalSeconds);
        }
    }

    public void NotifyAllRegisteredData()
    {
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        foreach (NotificationData.Reminder reminder in NotificationData.GetUserData())
        {
            int seconds = mEnableCheatForRegisterDataNotification ? REGISTERDATA_NOTIFICATION_TIMER : (int)Math.Round((reminder.Time - now).TotalSeconds);
            if (seconds >= 1)
            {
                Notify(seconds, $"{reminder.UserName} {reminder.Message}".Trim());
            }
        }
    }

    protected override void OnStarted()
    {
        if (pInstance == null)
        {
            pInstance = this;
            Runtime.Current.Scenes.Keep(Owner);
            Init();
        }
        else if (pInstance != this)
        {
            Destroy(Owner);
        }
    }

    protected override void OnDestroyed()
    {
        if (pInstance == this)
        {
            pInstance = null;
        }
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused)
        {
            Init();
            return;
        }
        OnScheduleNotifications?.Invoke();
        NotificationData.SaveData();
        if (NotificationData.pAreWanted)
        {
            NotifyAppIdle();
            NotifyAllRegisteredData();
        }
    }

    public class Notification
    {
        public LocaleString _Message = new("");
    }
}
