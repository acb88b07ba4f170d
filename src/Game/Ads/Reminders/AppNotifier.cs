namespace Brindlemoor.Ads;

/// <summary>Schedules reminders on the device when the game is paused, and removes them when the player returns.</summary>
public class AppNotifier : Component
{
    private const int APPIDLE_NOTIFICATION_TIMER = 90;
    private const int REGISTERDATA_NOTIFICATION_TIMER = 60;

    /// <summary>Raised when the game is paused: the last chance to add or remove reminders before they are saved.</summary>
    public static event Action? OnScheduleNotifications;

    private static bool mEnableCheatForAppIdleNotification;
    private static bool mEnableCheatForRegisterDataNotification;

    /// <summary>Reminder for a player who has not played for some days.</summary>
    public Notification _ApplicationNotPlayed = new();

    /// <summary>Days without playing after which <see cref="_ApplicationNotPlayed"/> is shown.</summary>
    public List<int> _ApplicationIdleNotificationDays = [];

    public LocaleString _NotificationTitle = new("Quillhaven");

    public static AppNotifier? pInstance { get; private set; }

    /// <summary>For testing: shows the reminder for absent players after 90 seconds.</summary>
    public static void EnableCheatForAppIdleNotification(bool enable) => mEnableCheatForAppIdleNotification = enable;

    /// <summary>For testing: shows the reminders that the game has set after 60 seconds.</summary>
    public static void EnableCheatForRegisterDataNotification(bool enable) => mEnableCheatForRegisterDataNotification = enable;

    public static void EnableCheatForAllNotifications(bool enable)
    {
        EnableCheatForAppIdleNotification(enable);
        EnableCheatForRegisterDataNotification(enable);
    }

    /// <summary>Loads the saved reminders and removes those that are scheduled on the device.</summary>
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
            Runtime.Current.Scenes.KeepOnSceneChange(Owner);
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
        if (NotificationData.pIsEnabled)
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
