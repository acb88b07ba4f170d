using System.Linq;

namespace Brindlemoor.Ads;

/// <summary>The current player's reminders by ID. Each ID contains the user ID.</summary>
public static partial class NotificationData
{
    private const string KEY = "NDATA";

    private static readonly Dictionary<string, Reminder> mNotificationData = [];

    public static string CurrentUserID { get; private set; } = "";

    public static string CurrentUserName { get; private set; } = "";

    /// <summary>Whether the player has reminders switched on and the data for them is loaded.</summary>
    public static bool pIsEnabled =>
        GameData.pInstance != null && GamePairData.pPairData is { } pairs && !pairs.GetBoolValue(DataManager.TOGGLE_LOCAL_NOTIF, defaultVal: false);

    private static DateTime pNow => Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;

    /// <summary>Sets the user whose reminders are kept, and removes those of other users.</summary>
    public static void SetCurrentUser(string id, string name)
    {
        (CurrentUserID, CurrentUserName) = (id, name);
        foreach (string other in mNotificationData.Keys.Where(static key => !IsForCurrentUser(key)).ToArray())
        {
            mNotificationData.Remove(other);
        }
    }

    /// <summary>Adds or replaces a reminder. IDs that do not contain the current user's ID are ignored.</summary>
    public static void SetNotification(DateTime fireTime, string uId, string message)
    {
        if (uId.Length > 0 && IsForCurrentUser(uId))
        {
            mNotificationData[uId] = new Reminder(fireTime, CurrentUserName, message);
        }
    }

    public static void RemoveNotification(string uId) => mNotificationData.Remove(uId);

    public static bool IsNotificationAvailable(string key) => mNotificationData.ContainsKey(key);

    /// <summary>Returns when a reminder is due, or the earliest possible date if it does not exist.</summary>
    public static DateTime GetNotificationTime(string key) => mNotificationData.TryGetValue(key, out Reminder reminder) ? reminder.Time : default;

    /// <summary>Removes reminders whose time has passed.</summary>
    public static void ValidateData()
    {
        DateTime now = pNow;
        foreach (string past in mNotificationData.Where(pair => pair.Value.Time <= now).Select(static pair => pair.Key).ToArray())
        {
            mNotificationData.Remove(past);
        }
    }

    /// <summary>Saves the reminders that are still due on the device.</summary>
    public static void SaveData()
    {
        ValidateData();
        Runtime.Current.Store.SetText(KEY, Pack(mNotificationData));
    }

    /// <summary>Loads the current user's reminders from the device.</summary>
    public static void LoadData()
    {
        foreach ((string id, Reminder reminder) in Unpack(Runtime.Current.Store.GetText(KEY, "0000")))
        {
            if (IsForCurrentUser(id))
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

    private static bool IsForCurrentUser(string id) => id.Contains(CurrentUserID, StringComparison.Ordinal);

    /// <summary>A message for a user, and when to show it.</summary>
    public readonly record struct Reminder(DateTime Time, string UserName, string Message);
}
