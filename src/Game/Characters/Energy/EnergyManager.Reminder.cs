namespace Brindlemoor.Characters;

// When the game is put away, the device is told when all energy will be back.
public partial class EnergyManager
{
    private void OnScheduleNotifications()
    {
        if (NotificationData.pAreWanted)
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
            NotificationData.SetNotification(now.AddSeconds(mEnergyData.GetSecondsToFull(ServerTime.pCurrentTime)), id, data._EnergyFullNotification._Message.GetLocalizedString());
        }
    }
}
