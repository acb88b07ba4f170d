namespace Brindlemoor.Characters;

// When the game is paused, a reminder is scheduled for the time at which the energy is full.
public partial class EnergyManager
{
    private void OnScheduleNotifications()
    {
        if (NotificationData.pIsEnabled)
        {
            SetReminder(GameData.pInstance!);
        }
    }

    private void SetReminder(GameData data)
    {
        string id = UserInfo.pInstance?.UserID + data._EnergyFullNotification._ID;
        NotificationData.RemoveNotification(id);
        if (mEnergyData is not null && mEnergyData.pUnits <= data._MinimumThresholdEnergyForNotifTrigger * mEnergyData.pCap)
        {
            DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
            NotificationData.SetNotification(
                now.AddSeconds(mEnergyData.GetSecondsToFull(ServerTime.pCurrentTime)), id, data._EnergyFullNotification._Message.GetLocalizedString());
        }
    }
}
