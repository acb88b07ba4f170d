namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    /// <summary>ID of the user whose reminders were last set up. This object outlives a change of user.</summary>
    private string? mReminderUserID;

    protected override void OnFrame()
    {
        string userID = UserInfo.pInstance?.UserID ?? "";
        if (userID != mReminderUserID && GameData.pIsReady)
        {
            mReminderUserID = userID;
            SetFirstSessionReminders(GameData.pInstance!, userID);
        }
    }

    /// <summary>
    /// Sets reminders for a player who stays away after the first session. They are set once per device, after the first battle, and
    /// removed when the player returns.
    /// </summary>
    private static void SetFirstSessionReminders(GameData data, string userID)
    {
        NotificationData.SetCurrentUser(userID, "");
        DeviceStore store = Runtime.Current.Store;
        bool isFirstSession = StringUtil.Parse(store.GetText(FIRST_SESSION_KEY, "true"), true) && GameData.pIsFirstBattleDone;
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        foreach (GameData.Notification reminder in data._FirstSessionAppIdleNotifications)
        {
            if (isFirstSession)
            {
                NotificationData.SetNotification(now.AddMinutes(reminder._NotificationTime), userID + reminder._ID, reminder._Message.GetLocalizedString());
            }
            else
            {
                NotificationData.RemoveNotification(userID + reminder._ID);
            }
        }
        if (isFirstSession)
        {
            store.SetText(FIRST_SESSION_KEY, "False");
        }
    }
}
