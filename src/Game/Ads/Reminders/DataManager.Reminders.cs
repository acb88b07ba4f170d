namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    /// <summary>Whose reminders were looked at; this manager outlasts its players.</summary>
    private string? mRemindedUser;

    protected override void OnFrame()
    {
        string userID = UserInfo.pInstance?.UserID ?? "";
        if (userID != mRemindedUser && GameData.pIsReady)
        {
            mRemindedUser = userID;
            SetFirstSessionReminders(GameData.pInstance!, userID);
        }
    }

    /// <summary>
    /// Reminds a player who stays away after the first session. The reminders are set once on a device, as soon as the first
    /// battle is over, and taken back whenever the player returns.
    /// </summary>
    private static void SetFirstSessionReminders(GameData data, string userID)
    {
        NotificationData.SetCurrentUser(userID, "");
        DeviceStore store = Runtime.Current.Store;
        bool isStarting = StringUtil.Parse(store.GetText(FIRST_SESSION_KEY, "true"), true) && GameData.pIsFirstBattleDone;
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        foreach (GameData.Notification reminder in data._FirstSessionAppIdleNotifications)
        {
            if (isStarting)
            {
                NotificationData.SetNotification(now.AddMinutes(reminder._NotificationTime), userID + reminder._ID, reminder._Message.GetLocalizedString());
            }
            else
            {
                NotificationData.RemoveNotification(userID + reminder._ID);
            }
        }
        if (isStarting)
        {
            store.SetText(FIRST_SESSION_KEY, "False");
        }
    }
}
