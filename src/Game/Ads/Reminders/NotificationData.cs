namespace Brindlemoor.Ads;

/// <summary>The reminders that the device shows while the game is closed.</summary>
public static partial class NotificationData
{
    private static string mUserID = "";

    /// <summary>The present user's reminders by id.</summary>
    public static Dictionary<string, (DateTime Time, string Message)> pNotifications { get; } = [];

    /// <summary>Whether the player wants reminders, and everything is there to write them.</summary>
    public static bool pAreWanted =>
        GameData.pInstance != null && GamePairData.pPairData is { } pairs && !pairs.GetBoolValue(DataManager.TOGGLE_LOCAL_NOTIF, defaultVal: false);

    public static void SetCurrentUser(string userID, string userName) => mUserID = userID;

    /// <summary>Sets or replaces a reminder; ids that don't name the current user are ignored.</summary>
    public static void SetNotification(DateTime time, string id, string message)
    {
        if (id.Contains(mUserID, StringComparison.Ordinal))
        {
            pNotifications[id] = (time, message);
        }
    }

    public static void RemoveNotification(string id) => pNotifications.Remove(id);

    public static void Reset()
    {
        mUserID = "";
        pNotifications.Clear();
    }
}
