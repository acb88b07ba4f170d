using System.Linq;

namespace Brindlemoor.Ads;

/// <summary>The present player's reminders, by their ids. Each id has the player's own in it.</summary>
public static partial class NotificationData
{
    private const string KEY = "NDATA";

    private static readonly Dictionary<string, Reminder> mNotificationData = [];

    public static string CurrentUserID { get; private set; } = "";

    public static string CurrentUserName { get; private set; } = "";

    /// <summary>Whether the player wants reminders, and everything is there to write them.</summary>
    public static bool pAreWanted =>
        GameData.pInstance != null && GamePairData.pPairData is { } pairs && !pairs.GetBoolValue(DataManager.TOGGLE_LOCAL_NOTIF, defaultVal: false);

    private static DateTime pNow => Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;

    /// <summary>Whose reminders are kept from now on; those of others go.</summary>
    public static void SetCurrentUser(string id, string name)
    {
        (CurrentUserID, CurrentUserName) = (id, name);
        foreach (string other in mNotificationData.Keys.Where(static key => !IsOwn(key)).ToArray())
        {
            mNotificationData.Remove(other);
        }
    }

    /// <summary>Sets or replaces a reminder; ids that don't name the current user are ignored.</summary>
    public static void SetNotification(DateTime fireTime, string uId, string message)
    {
        if (uId.Length > 0 && IsOwn(uId))
        {
            mNotificationData[uId] = new Reminder(fireTime, CurrentUserName, message);
        }
    }

    public static void RemoveNotification(string uId) => mNotificationData.Remove(uId);

    public static bool IsNotificationAvailable(string key) => mNotificationData.ContainsKey(key);

    /// <summary>When a reminder is due; the earliest date when there is none.</summary>
    public static DateTime GetNotificationTime(string key) => mNotificationData.TryGetValue(key, out Reminder reminder) ? reminder.Time : default;

    /// <summary>Drops what is no longer to come.</summary>
    public static void ValidateData()
    {
        DateTime now = pNow;
        foreach (string past in mNotificationData.Where(pair => pair.Value.Time <= now).Select(static pair => pair.Key).ToArray())
        {
            mNotificationData.Remove(past);
        }
    }

    /// <summary>Keeps the reminders on the device.</summary>
    public static void SaveData()
    {
        ValidateData();
        Runtime.Current.Store.SetText(KEY, Pack(mNotificationData));
    }

    /// <summary>Brings back those that the device has kept.</summary>
    public static void LoadData()
    {
        foreach ((string id, Reminder reminder) in Unpack(Runtime.Current.Store.GetText(KEY, "0000")))
        {
            if (IsOwn(id))
            {
                mNotificationData[id] = reminder;
            }
        }
    }

    public static IReadOnlyCollection<Reminder> GetUserData() => mNotificationData.Values;

    public static void Reset()
    {
        CurrentUserID = "";
        CurrentUserName = "";
        mNotificationData.Clear();
    }

    private static bool IsOwn(string id) => id.Contains(CurrentUserID, StringComparison.Ordinal);

    /// <summary>When to say what, and to whom.</summary>
    public readonly record struct Reminder(DateTime Time, string UserName, string Message);
}
